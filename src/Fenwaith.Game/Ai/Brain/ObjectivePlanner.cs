namespace Fenwaith.Game;

/// <summary>
/// Decides which bots capture and defend flags and bases. All players and bots know where those are. When it's time to attack, a team's
/// fastest bots go for the enemy flag or base. The others recover their own flag or save their own base, and the slowest one guards it.
/// </summary>
internal sealed class ObjectivePlanner(
    BotSurroundings surroundings, TeamHandicap handicap, TeamCensus census, List<AIController> bots)
{
    private const int LargeTeamSize = 4; // a team with this many bots sends two of them to attack, and keeps a guard
    private const int MaxDuelVehicles = 2; // if both took a flag, neither could deliver it
    private const float FlagDefenceRadius = 150; // bots within it return when an enemy starts to capture the flag
    private const double MaxInterceptSeconds = 60; // after this time, the thief of a flag is probably hiding

    private bool CanAttack => IsAttackTime && surroundings.VehiclesLeftCount > MaxDuelVehicles;

    /// <summary>Whether bots may go for flags and bases yet. New players get a fight first, and both teams wait equally long.</summary>
    private bool IsAttackTime =>
        surroundings.BattleSeconds > ExpertSystem.GetAbility(ParameterType.SecondsToRaid, handicap.League);

    public BotObjective Choose(AIController bot)
    {
        if (bot is not { Vehicle: { } vehicle, OwnFlagOrBase: { } ownFlagOrBase, EnemyFlagOrBase: { } enemyFlagOrBase })
            return BotObjective.None;

        var team = CompareSpeedWithTeammates(bot, vehicle);
        var isOwnInDanger = IsInDanger(ownFlagOrBase, bot, vehicle);

        var hasRecoveredOwnFlag = ownFlagOrBase.IsCarriedBy(vehicle);
        if (hasRecoveredOwnFlag) return BotObjective.DeliverFlag;

        // A bot with the enemy flag waits at home until its team's own flag is back. The last bot has to recover that one itself.
        var mustRecoverOwnFlag = isOwnInDanger && team.IsLastBot;
        if (enemyFlagOrBase.IsCarriedBy(vehicle) && !mustRecoverOwnFlag) return BotObjective.DeliverFlag;

        var isAttacker = team.FasterCount < team.AttackerCount;
        var isEnemyFlagCarried = enemyFlagOrBase is CtfFlag { Carrier.IsDestroyed: false };
        if (isAttacker && CanAttack && !isEnemyFlagCarried) return BotObjective.Raid;

        // The enemy flag can only be delivered while the team's own flag is at home.
        if (isOwnInDanger)
        {
            var canIntercept = team.IsLarge && CanIntercept(vehicle, ownFlagOrBase, enemyFlagOrBase);
            return canIntercept ? BotObjective.Intercept : BotObjective.Save;
        }
        if (isAttacker && isEnemyFlagCarried) return BotObjective.Raid; // escorts the carrier
        return team.SlowerCount == 0 && NeedsGuard(team) ? BotObjective.Guard : BotObjective.None;
    }

    private static bool IsInDanger(CtfPortal ownFlagOrBase, AIController bot, VehicleController vehicle)
    {
        if (ownFlagOrBase is CtbBase ownBase) return ownBase.IsUnderAttack;
        if (ownFlagOrBase is not CtfFlag flag) return false;
        // Anybody can take the flag from a wreck.
        if (flag.Carrier is { } carrier) return bot.IsEnemy(carrier) || carrier.IsDestroyed;
        var isBeingCaptured = flag.CaptureProgress > 0;
        return isBeingCaptured && Vector3.Distance(flag.Node.Position, vehicle.Node.Position) < FlagDefenceRadius;
    }

    private bool NeedsGuard(TeamRank team)
    {
        if (CanAttack) return team.IsLarge;
        // Players who fight each other could win by driving straight to an unguarded flag.
        return team.FasterCount > 0 && census.HasOpposingPlayers && handicap.League > BotLeague.Novice;
    }

    /// <summary>Whether the bot should wait at the enemy flag for the thief of its own flag, because it's nearer than the thief.</summary>
    private static bool CanIntercept(VehicleController vehicle, CtfPortal ownFlagOrBase, CtfPortal enemyFlagOrBase)
    {
        if (ownFlagOrBase is not CtfFlag { Carrier: { IsDestroyed: false } thief } flag) return false;
        if (Clock.Now >= flag.LastMoveTime + MaxInterceptSeconds) return false;
        var enemyFlagPosition = enemyFlagOrBase.Node.Position;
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
                var countsAsFaster = speedDifference > 0 || (speedDifference == 0 && isListedBefore);
                if (countsAsFaster) fasterCount++;
                else slowerCount++;
            }
        }
        return new(fasterCount, slowerCount);
    }

    private static float GetMaxSpeed(VehicleController vehicle) => vehicle.Drive?.MaxSpeed ?? 0;

    /// <summary>How many other bots on its team are faster or slower than a bot.</summary>
    private readonly record struct TeamRank(int FasterCount, int SlowerCount)
    {
        public bool IsLastBot => FasterCount + SlowerCount == 0;
        public bool IsLarge => FasterCount + SlowerCount + 1 >= LargeTeamSize;

        /// <summary>How many of the team's bots go for the enemy flag or base.</summary>
        public int AttackerCount => IsLarge ? 2 : 1;
    }
}
