namespace Fenwaith.Game;

// Decides which bots capture and defend flags and bases. Bots always know where these are, because players see them on the screen too.
public sealed partial class AIManager
{
    /// <summary>Teams with at least this many bots send two of them to the enemy flag or base, and keep one at their own.</summary>
    private const int LargeTeamSize = 4;

    /// <summary>
    /// When only this many vehicles are left, bots stop going for flags. In a duel, both would only take each other's flag and then wait
    /// for their own.
    /// </summary>
    private const int DuelVehicleCount = 2;

    /// <summary>Radius around a flag or base in which guards patrol, in metres.</summary>
    internal const float GuardMetres = 35;

    /// <summary>Bots within this many metres of their own flag return to it as soon as an enemy starts to capture it.</summary>
    private const float NearFlagMetres = 150;

    /// <summary>
    /// Seconds for which bots wait at the enemy flag for the enemy who has stolen their own flag, and has to bring it there. After that,
    /// the thief is probably hiding, so the bots go looking for it.
    /// </summary>
    private const double InterceptSeconds = 60;

    /// <summary>Minimum distance that escorts keep from the teammate who carries the enemy flag, in metres.</summary>
    private const float MinEscortMetres = 8;
    /// <summary>Maximum distance between escorts and the teammate who carries the enemy flag, in metres.</summary>
    private const float MaxEscortMetres = 20;

    /// <summary>
    /// Decides what a bot does about flags and bases. When it is time to attack, the fastest bots of a team go for the enemy flag or base,
    /// and the slowest one guards its own.
    /// </summary>
    public Errand FindErrand(AIController bot)
    {
        if (bot is not { tankController: { } tank, MyPortal: { } own, EnemyPortal: { } theirs }) return Errand.None;
        var (faster, slower) = CompareWithFriends(bot, tank);
        var isInDanger = own switch
        {
            CtfFlag { Carrier: { } holder } => holder.IsDestroyed || bot.IsEnemy(holder),
            CtfFlag { TakingProgress: > 0 } => Vector3.Distance(own.Node.Position, tank.Node.Position) < NearFlagMetres,
            CtbBase place => place.IsUnderAttack,
            _ => false,
        };
        // A bot that carries the enemy flag drives home and waits there until its team's own flag is back, unless no teammate is left to
        // recover it.
        if (own.IsOn(tank) || theirs.IsOn(tank) && !(isInDanger && faster + slower == 0))
            return Errand.BringHome;
        var isMany = faster + slower + 1 >= LargeTeamSize;
        var isCarried = theirs is CtfFlag { Carrier.IsDestroyed: false };
        var isTime = IsTimeToRaid && _vehiclesLeft > DuelVehicleCount;
        var isRaider = faster < (isMany ? 2 : 1) && (isCarried || isTime);
        if (isRaider && !isCarried) return Errand.Raid;
        // Delivering the enemy flag only counts while the team's own flag is at home, so the own flag has to be recovered first.
        if (isInDanger)
            return isMany && CanIntercept(tank, own, theirs) ? Errand.Intercept : Errand.Save;
        if (isRaider) return Errand.Raid;
        // When players fight each other, they could win by driving straight to an unguarded flag, so one bot guards it from the start.
        var isGuarded = isTime ? isMany : faster > 0 && HasOpposingPlayers && League > BotLeague.Novice;
        return isGuarded && slower == 0 ? Errand.Guard : Errand.None;
    }

    /// <summary>Finds the position to which a bot has to drive for its objective.</summary>
    /// <returns>Null if the bot is already where it should be.</returns>
    public Vector3? FindPlaceFor(Errand errand, AIController bot)
    {
        if (bot is not { tankController: { } tank, MyPortal: { } own, EnemyPortal: { } theirs }) return null;
        return errand switch
        {
            Errand.Raid when theirs.CanBeTakenBy(tank) => null,
            Errand.Raid when theirs is CtfFlag { Carrier.IsDestroyed: false } =>
                FindPlaceAround(bot, theirs.CurrentPosition, MinEscortMetres, MaxEscortMetres),
            Errand.Raid => PointBehind(theirs.CurrentPosition, tank),
            Errand.BringHome => own.Contains(tank) ? null : PointBehind(own.Node.Position, tank),
            Errand.Intercept => FindPlaceAround(bot, theirs.Node.Position, 0, GuardMetres),
            Errand.Save when own is CtfFlag => PointBehind(own.CurrentPosition, tank),
            _ => FindPlaceAround(bot, own.Node.Position, 0, GuardMetres),
        };
    }

    /// <summary>
    /// Whether the bot is closer to the enemy flag than the thief, who has to bring the stolen flag there. False if the thief has already
    /// taken too long.
    /// </summary>
    private static bool CanIntercept(VehicleController tank, CtfPortal own, CtfPortal theirs)
    {
        if (own is not CtfFlag { Carrier: { IsDestroyed: false } thief } flag) return false;
        if (Clock.Now >= flag.MovedAt + InterceptSeconds) return false;
        var goal = theirs.Node.Position;
        return Vector3.DistanceSquared(tank.Node.Position, goal)
            < Vector3.DistanceSquared(thief.Node.Position, goal);
    }

    /// <summary>
    /// Whether bots may go for flags and bases yet. They wait at first, so that new players get a fight before they lose their flag. Both
    /// teams wait equally long, even if their bots have different skill levels.
    /// </summary>
    private bool IsTimeToRaid =>
        GameManager.Instance?.GetGameTimeElapsed() > ExpertSystem.GetParameters(ParameterType.SecondsToRaid, League);

    /// <summary>Counts how many of the bot's teammates have a faster vehicle, and how many a slower one. Only bots count.</summary>
    private (int Faster, int Slower) CompareWithFriends(AIController bot, VehicleController tank)
    {
        var (faster, slower) = (0, 0);
        var isBefore = true;
        foreach (var friend in _aiControllers)
        {
            if (friend == bot) isBefore = false;
            else if (friend.tankController is { IsGone: false, IsDestroyed: false } other && !bot.IsEnemy(other))
            {
                var ahead = SpeedOf(other) - SpeedOf(tank);
                if (ahead > 0 || (ahead == 0 && isBefore)) faster++;
                else slower++;
            }
        }
        return (faster, slower);
    }

    private static float SpeedOf(VehicleController vehicle) => vehicle.ParametersController?.MaxSpeed ?? 0;

    /// <summary>
    /// A point a few metres beyond the position, as seen from the vehicle. Vehicles stop some metres short of their destination, but have
    /// to drive over a flag.
    /// </summary>
    private static Vector3 PointBehind(Vector3 place, VehicleController tank)
    {
        const float least = 4, most = 12;
        var way = place - tank.Node.Position;
        return place + way / MathF.Max(way.Length(), 1) * Dice.NextFloat(least, most);
    }
}
