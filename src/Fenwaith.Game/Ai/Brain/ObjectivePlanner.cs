namespace Fenwaith.Game;

/// <summary>Decides which bots capture and defend flags and bases ("portals"). All players and bots know where those are.</summary>
internal sealed class ObjectivePlanner(
    BotSurroundings surroundings, BotDestinations destinations, TeamHandicap handicap, TeamCensus census, List<AIController> bots)
{
    private const int LargeTeamSize = 4; // teams with this many bots send two of them to the enemy flag or base, and keep one at their own
    private const int MaxDuelVehicles = 2; // the last two vehicles attack no flags: if each took one, neither could deliver it

    /// <summary>Radius around a flag or base in which guards patrol, in metres.</summary>
    public const float GuardRadius = 35;

    private const float FlagDefenceRadius = 150; // bots this close to their own flag return to it as soon as an enemy starts to capture it
    private const double MaxInterceptSeconds = 60; // after this time, the thief of a flag is probably hiding
    private const float MinEscortDistance = 8, MaxEscortDistance = 20; // from the teammate who carries the enemy flag, in metres

    /// <summary>Whether bots may go for flags and bases yet. New players get a fight first, and both teams wait equally long.</summary>
    private bool IsAttackTime =>
        surroundings.BattleSeconds > ExpertSystem.GetAbility(ParameterType.SecondsToRaid, handicap.League);

    /// <summary>When it's time to attack, a team's fastest bots go for the enemy flag or base, and the slowest guards its own.</summary>
    public BotObjective Choose(AIController bot)
    {
        if (bot is not { Vehicle: { } vehicle, OwnPortal: { } ownPortal, EnemyPortal: { } enemyPortal }) return BotObjective.None;
        var speedRank = CompareSpeedWithTeammates(bot, vehicle);
        var isOwnPortalInDanger = IsInDanger(ownPortal, bot, vehicle);
        if (ownPortal.IsCarriedBy(vehicle)) return BotObjective.DeliverFlag; // the bot has recovered its team's own flag
        // A bot that carries the enemy flag drives home and waits there until its team's own flag is back, unless no teammate is left to
        // recover it.
        if (enemyPortal.IsCarriedBy(vehicle) && !(isOwnPortalInDanger && speedRank.IsAlone)) return BotObjective.DeliverFlag;

        var canAttack = IsAttackTime && surroundings.VehiclesLeftCount > MaxDuelVehicles;
        var attackerCount = speedRank.IsLarge ? 2 : 1;
        var isAmongFastest = speedRank.FasterCount < attackerCount;
        var isEnemyFlagCarried = enemyPortal is CtfFlag { Carrier.IsDestroyed: false };
        if (isAmongFastest && canAttack && !isEnemyFlagCarried) return BotObjective.Raid;
        // The enemy flag can only be delivered while the team's own flag is at home, so the bots recover their own flag first.
        if (isOwnPortalInDanger)
            return speedRank.IsLarge && CanIntercept(vehicle, ownPortal, enemyPortal) ? BotObjective.Intercept : BotObjective.Save;
        if (isAmongFastest && isEnemyFlagCarried) return BotObjective.Raid; // escorts the carrier
        return speedRank.SlowerCount == 0 && NeedsGuard(speedRank, canAttack) ? BotObjective.Guard : BotObjective.None;
    }

    private static bool IsInDanger(CtfPortal ownPortal, AIController bot, VehicleController vehicle) => ownPortal switch
    {
        // The wreck of a carrier keeps the flag until somebody takes it.
        CtfFlag { Carrier: { } carrier } => carrier.IsDestroyed || bot.IsEnemy(carrier),
        CtfFlag { CaptureProgress: > 0 } => Vector3.Distance(ownPortal.Node.Position, vehicle.Node.Position) < FlagDefenceRadius,
        CtbBase ownBase => ownBase.IsUnderAttack,
        _ => false,
    };

    private bool NeedsGuard(TeamRank speedRank, bool canAttack)
    {
        if (canAttack) return speedRank.IsLarge;
        // When players fight each other, they could win by driving straight to an unguarded flag, so one bot guards it from the start.
        return speedRank.FasterCount > 0 && census.HasOpposingPlayers && handicap.League > BotLeague.Novice;
    }

    /// <summary>Finds the position to which a bot has to drive for its objective.</summary>
    /// <returns>Null if the bot is already where it should be.</returns>
    public Vector3? FindPosition(BotObjective objective, AIController bot)
    {
        if (bot is not { Vehicle: { } vehicle, OwnPortal: { } ownPortal, EnemyPortal: { } enemyPortal }) return null;
        return objective switch
        {
            BotObjective.Raid when enemyPortal.CanBeCapturedBy(vehicle) => null,
            BotObjective.Raid when enemyPortal is CtfFlag { Carrier.IsDestroyed: false } =>
                destinations.FindPositionAround(bot, enemyPortal.CurrentPosition, MinEscortDistance, MaxEscortDistance),
            BotObjective.Raid => ChoosePointBeyond(enemyPortal.CurrentPosition, vehicle),
            BotObjective.DeliverFlag => ownPortal.Contains(vehicle) ? null : ChoosePointBeyond(ownPortal.Node.Position, vehicle),
            BotObjective.Intercept => destinations.FindPositionAround(bot, enemyPortal.Node.Position, 0, GuardRadius),
            BotObjective.Save when ownPortal is CtfFlag => ChoosePointBeyond(ownPortal.CurrentPosition, vehicle),
            // Guards the team's own flag or base, or saves the base.
            _ => destinations.FindPositionAround(bot, ownPortal.Node.Position, 0, GuardRadius),
        };
    }

    /// <summary>Whether the bot should wait at the enemy flag for the thief of its own flag, because it's nearer than the thief.</summary>
    private static bool CanIntercept(VehicleController vehicle, CtfPortal ownPortal, CtfPortal enemyPortal)
    {
        if (ownPortal is not CtfFlag { Carrier: { IsDestroyed: false } thief } flag) return false;
        if (Clock.Now >= flag.LastMoveTime + MaxInterceptSeconds) return false;
        var enemyFlagPosition = enemyPortal.Node.Position;
        return Vector3.DistanceSquared(vehicle.Node.Position, enemyFlagPosition)
            < Vector3.DistanceSquared(thief.Node.Position, enemyFlagPosition);
    }

    /// <summary>Counts the faster and slower bots on the team. Of equally fast ones, the first on the list counts as faster.</summary>
    private TeamRank CompareSpeedWithTeammates(AIController bot, VehicleController vehicle)
    {
        var (fasterCount, slowerCount) = (0, 0);
        var isListedBefore = true;
        foreach (var teammate in bots)
        {
            if (teammate == bot) isListedBefore = false;
            else if (teammate.Vehicle is { IsGone: false, IsDestroyed: false } teammateVehicle && !bot.IsEnemy(teammateVehicle))
            {
                var speedDifference = GetMaxSpeed(teammateVehicle) - GetMaxSpeed(vehicle);
                if (speedDifference > 0 || (speedDifference == 0 && isListedBefore)) fasterCount++;
                else slowerCount++;
            }
        }
        return new(fasterCount, slowerCount);
    }

    private static float GetMaxSpeed(VehicleController vehicle) => vehicle.Drive?.MaxSpeed ?? 0;

    /// <summary>A random point beyond the position. Vehicles stop short of their destination, but have to drive over a flag.</summary>
    private static Vector3 ChoosePointBeyond(Vector3 position, VehicleController vehicle)
    {
        const float minDistance = 4, maxDistance = 12;
        var direction = position - vehicle.Node.Position;
        return position + direction / MathF.Max(direction.Length(), 1) * Dice.NextFloat(minDistance, maxDistance);
    }

    /// <summary>How a bot's speed compares with that of the other bots on its team.</summary>
    private readonly record struct TeamRank(int FasterCount, int SlowerCount)
    {
        public bool IsAlone => FasterCount + SlowerCount == 0;
        public bool IsLarge => FasterCount + SlowerCount + 1 >= LargeTeamSize;
    }
}
