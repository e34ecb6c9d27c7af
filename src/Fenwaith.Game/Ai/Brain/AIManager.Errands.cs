namespace Fenwaith.Game;

// Decides which bots go for flags and bases. Every bot knows where these are, as every player sees it on the screen.
public sealed partial class AIManager
{
    /// <summary>A side with at least this many bots sends a second one to raid, and keeps one at home.</summary>
    private const int ManyBots = 4;

    /// <summary>
    /// With no more vehicles left than this, nobody raids: each would only take the other's flag and then wait for their own.
    /// </summary>
    private const int DuelVehicleCount = 2;

    /// <summary>Metres around its own flag or base within which a guard patrols.</summary>
    internal const float GuardMetres = 35;

    /// <summary>Metres from its flag within which a bot returns as soon as an enemy begins to take it.</summary>
    private const float NearFlagMetres = 150;

    /// <summary>
    /// Seconds for which bots wait at the enemies' flag for the thief of their own, who has to bring it there. After that the thief is
    /// probably hiding, and they go after it.
    /// </summary>
    private const double InterceptSeconds = 60;

    /// <summary>Metres that escorts keep from the friend who carries the enemies' flag.</summary>
    private const float MinEscortMetres = 8, MaxEscortMetres = 20;

    /// <summary>
    /// Once it is time to raid, the fastest bots of a side go for the enemies' flag or base, and the slowest one guards its own.
    /// </summary>
    public Errand FindErrand(AIController bot)
    {
        if (bot is not { tankController: { } tank, MyPortal: { } own, EnemyPortal: { } theirs }) return Errand.None;
        var (faster, slower) = CompareWithFriends(bot, tank);
        var isInDanger = own switch
        {
            CtfFlag { Carrier: { } holder } => holder.IsDestroyed || bot.IsEnemy(holder),
            CtfFlag { Taken: > 0 } => Vector3.Distance(own.Node.Position, tank.Node.Position) < NearFlagMetres,
            CtbBase place => place.IsUnderAttack,
            _ => false,
        };
        // A bot with the enemies' flag waits at home for its own flag, unless no friend is left to fetch that.
        if (own.IsOn(tank) || theirs.IsOn(tank) && !(isInDanger && faster + slower == 0)) return Errand.BringHome;
        var isMany = faster + slower + 1 >= ManyBots;
        var isCarried = theirs is CtfFlag { Carrier.IsDestroyed: false };
        var isTime = IsTimeToRaid && _vehiclesLeft > DuelVehicleCount;
        var isRaider = faster < (isMany ? 2 : 1) && (isCarried || isTime);
        if (isRaider && !isCarried) return Errand.Raid;
        // The enemies' flag is worth nothing while the own flag is away.
        if (isInDanger) return isMany && CanIntercept(tank, own, theirs) ? Errand.Intercept : Errand.Save;
        if (isRaider) return Errand.Raid;
        // When players fight each other, driving straight to an unguarded flag would win more battles than fighting.
        var isGuarded = isTime ? isMany : faster > 0 && HasOpposingPlayers && League > BotLeague.Novice;
        return isGuarded && slower == 0 ? Errand.Guard : Errand.None;
    }

    /// <returns>Null when the bot is already where it should be.</returns>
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
    /// Whether the bot can reach the enemies' place before the thief of its own flag. False when the thief has taken too long.
    /// </summary>
    private static bool CanIntercept(VehicleController tank, CtfPortal own, CtfPortal theirs)
    {
        if (own is not CtfFlag { Carrier: { IsDestroyed: false } thief } flag) return false;
        if (Clock.Now >= flag.MovedAt + InterceptSeconds) return false;
        var goal = theirs.Node.Position;
        return Vector3.DistanceSquared(tank.Node.Position, goal) < Vector3.DistanceSquared(thief.Node.Position, goal);
    }

    /// <summary>
    /// Gives newcomers a fight before anyone runs off with their flag. Both sides start at the same time, however well their bots fight.
    /// </summary>
    private bool IsTimeToRaid =>
        GameManager.Instance?.GetGameTimeElapsed() > ExpertSystem.GetParameters(ParameterType.SecondsToRaid, League);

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

    /// <summary>A point a few metres behind the place: a path ends some metres early, and a flag has to be driven over.</summary>
    private static Vector3 PointBehind(Vector3 place, VehicleController tank)
    {
        const float least = 4, most = 12;
        var way = place - tank.Node.Position;
        return place + way / MathF.Max(way.Length(), 1) * Dice.NextFloat(least, most);
    }
}
