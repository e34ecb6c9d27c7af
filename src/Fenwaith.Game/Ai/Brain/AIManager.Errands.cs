namespace Fenwaith.Game;

// Who goes for flags and bases. All know where these are: every player's screen shows it.
public sealed partial class AIManager
{
    /// <summary>A side of so many bots sends a second one, and keeps one at home.</summary>
    private const int ManyBots = 4;

    /// <summary>The last two fight it out: each would only take the other's flag, and wait for his own.</summary>
    private const int Duel = 2;

    /// <summary>Metres around the own flag or base in which its guard moves about.</summary>
    internal const float GuardMetres = 35;

    /// <summary>Metres within which a bot comes back to its flag as soon as somebody begins to take it.</summary>
    private const float NearFlag = 150;

    /// <summary>
    /// Seconds for which bots wait where an enemy must bring their flag. Who has not come by then hides, and they go for him.
    /// </summary>
    private const double WaitsForThief = 60;

    /// <summary>Metres from whoever carries the enemies' flag at which others go with him.</summary>
    private const float NearCarrier = 8, FarFromCarrier = 20;

    /// <summary>
    /// When the time has come, the fastest bots of a side go for the enemies' flag or base, and the slowest one stays near the own.
    /// </summary>
    public Errand FindErrand(AIController bot)
    {
        if (bot is not { tankController: { } tank, MyPortal: { } own, EnemyPortal: { } theirs }) return Errand.None;
        var (faster, slower) = CompareWithFriends(bot, tank);
        var isInDanger = own switch
        {
            CtfFlag { Carrier: { } holder } => holder.IsDestroyed || bot.IsEnemy(holder),
            CtfFlag { Taken: > 0 } => Vector3.Distance(own.Node.Position, tank.Node.Position) < NearFlag,
            CtbBase place => place.IsUnderAttack,
            _ => false,
        };
        // With the enemies' flag it waits at home for its own, unless nobody is left who could fetch that.
        if (own.IsOn(tank) || theirs.IsOn(tank) && !(isInDanger && faster + slower == 0)) return Errand.BringHome;
        var isMany = faster + slower + 1 >= ManyBots;
        var isCarried = theirs is CtfFlag { Carrier.IsDestroyed: false };
        var isTime = IsTimeToRaid && _left > Duel;
        var isRaider = faster < (isMany ? 2 : 1) && (isCarried || isTime);
        if (isRaider && !isCarried) return Errand.Raid;
        // Without the own flag the other one is worth nothing.
        if (isInDanger) return isMany && IsBefore(tank, own, theirs) ? Errand.Intercept : Errand.Save;
        if (isRaider) return Errand.Raid;
        // Between players, whoever drove straight to a flag without a guard would win more battles than he who fights.
        var isGuarded = isTime ? isMany : faster > 0 && HasRivals && League > BotLeague.Novice;
        return isGuarded && slower == 0 ? Errand.Guard : Errand.None;
    }

    /// <returns>None when it is where it should be.</returns>
    public Vector3? FindPlaceFor(Errand errand, AIController bot)
    {
        if (bot is not { tankController: { } tank, MyPortal: { } own, EnemyPortal: { } theirs }) return null;
        return errand switch
        {
            Errand.Raid when theirs.CanBeTakenBy(tank) => null,
            Errand.Raid when theirs is CtfFlag { Carrier.IsDestroyed: false } =>
                FindPlaceAround(bot, theirs.Whereabouts, NearCarrier, FarFromCarrier),
            Errand.Raid => Beyond(theirs.Whereabouts, tank),
            Errand.BringHome => own.Holds(tank) ? null : Beyond(own.Node.Position, tank),
            Errand.Intercept => FindPlaceAround(bot, theirs.Node.Position, 0, GuardMetres),
            Errand.Save when own is CtfFlag => Beyond(own.Whereabouts, tank),
            _ => FindPlaceAround(bot, own.Node.Position, 0, GuardMetres),
        };
    }

    /// <summary>Whether it can be at the enemies' place before the one who brings its own flag there, unless he takes too long.</summary>
    private static bool IsBefore(VehicleController tank, CtfPortal own, CtfPortal theirs)
    {
        if (own is not CtfFlag { Carrier: { IsDestroyed: false } thief } flag) return false;
        if (Clock.Now >= flag.MovedAt + WaitsForThief) return false;
        var goal = theirs.Node.Position;
        return Vector3.DistanceSquared(tank.Node.Position, goal) < Vector3.DistanceSquared(thief.Node.Position, goal);
    }

    /// <summary>
    /// A newcomer gets his fight before anybody runs off with his flag. Both sides set off at the same time, however well each one fights.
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

    /// <summary>A way ends some metres before its last point, and a flag has to be driven over.</summary>
    private static Vector3 Beyond(Vector3 place, VehicleController tank)
    {
        const float least = 4, most = 12;
        var way = place - tank.Node.Position;
        return place + way / MathF.Max(way.Length(), 1) * Dice.Real(least, most);
    }
}
