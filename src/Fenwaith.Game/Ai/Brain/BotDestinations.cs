namespace Fenwaith.Game;

/// <summary>Chooses where bots go: to enemies, to their flanks, into cover or to checkpoints.</summary>
/// <param name="checkpoints">Places of the map between which bots roam.</param>
internal sealed class BotDestinations(
    BotSurroundings surroundings, Sightings sightings, HidingPlaces hidingPlaces, PositionChooser positions,
    List<AICheckpoint> checkpoints)
{
    private const float HearingErrorMetres = 70, EndgameHearingErrorMetres = 25; // bots hear better late in a battle

    /// <summary>Finds the position to which a bot has to drive for an action. Null if there is none.</summary>
    public Vector3? Find(AIAction action, AIController bot)
    {
        const float turnMetres = 25; // a destination this far behind the bot makes it turn around
        var target = bot.Vision.Target;
        return action switch
        {
            AIAction.MoveToEnemyUnit => FindFightingPosition(bot, target),
            AIAction.MoveToHumanEnemyUnit => FindFightingPosition(bot, bot.Vision.TargetedPlayer),
            AIAction.MoveToAgresor => FindFightingPosition(bot, bot.Vision.Aggressor),
            AIAction.Flank => FindFlank(bot, target),
            AIAction.TakeCover => KnowsToTakeCover(bot) ? FindCover(bot, target) : FindFlank(bot, target),
            AIAction.RotateBack => bot.Node.Position - bot.Node.Forward * turnMetres,
            AIAction.MoveToRandomCheckPoint when !surroundings.IsEndgame => FindCheckpoint(bot),
            AIAction.MoveToRandomCheckPoint or AIAction.Search => FindEnemyPosition(bot),
            _ => throw new ArgumentOutOfRangeException(nameof(action), action, "Unknown action: add a case for it here."),
        };
    }

    public Vector3 FindCheckpoint(AIController bot)
    {
        if (checkpoints.Count == 0)
        {
            Log.Warn("No AICheckpoints on AIManager!");
            return bot.Node.Position;
        }
        return positions.Choose(bot, _ =>
        {
            var checkpoint = checkpoints[Dice.NextInteger(0, checkpoints.Count)];
            return Horizontal.ChoosePointAround(checkpoint.Node.Position, 0, checkpoint.Radius);
        });
    }

    /// <summary>Finds a position near an enemy that the team has seen, or else near one that the bot hears, or at a checkpoint.</summary>
    /// <remarks>Bots hear one enemy at random, at any distance, but know its position only roughly.</remarks>
    public Vector3 FindEnemyPosition(AIController bot)
    {
        if (sightings.FindNearest(bot) is { } sightingPosition) return FindFightingPosition(bot, sightingPosition);
        if (ChooseRandomEnemy(bot) is not { } heardEnemy) return FindCheckpoint(bot);
        var hearingError = surroundings.IsEndgame ? EndgameHearingErrorMetres : HearingErrorMetres;
        var minDistance = bot.Settings.minDistanceToEnemy;
        return positions.ChooseAround(bot, heardEnemy.Node.Position, minDistance, maxDistance: hearingError);
    }

    private VehicleController? ChooseRandomEnemy(AIController bot)
    {
        var enemyCount = 0;
        VehicleController? chosenEnemy = null;
        foreach (var vehicle in surroundings.Vehicles)
        {
            if (vehicle.IsDestroyed || !bot.IsEnemy(vehicle)) continue;
            enemyCount++;
            // Each further enemy is less likely to replace the chosen one, so that all have the same chance.
            if (Dice.NextInteger(0, enemyCount) == 0) chosenEnemy = vehicle;
        }
        return chosenEnemy;
    }

    private Vector3? FindFightingPosition(AIController bot, VehicleController? enemy) =>
        enemy == null ? null : FindFightingPosition(bot, enemy.Node.Position);

    /// <summary>A position at the distance from an enemy at which the bot likes to fight.</summary>
    private Vector3 FindFightingPosition(AIController bot, Vector3 enemyPosition) =>
        positions.ChooseAround(bot, enemyPosition, bot.Settings.minDistanceToEnemy, bot.Settings.maxDistanceToEnemy);

    /// <summary>A position beside or behind the enemy, as seen from the bot.</summary>
    private Vector3? FindFlank(AIController bot, VehicleController? enemy)
    {
        const float minRadians = 0.9f, maxRadians = 2.2f;
        if (enemy == null) return null;
        var directionToBot = bot.Node.Position - enemy.Node.Position;
        var angleToBot = MathF.Atan2(directionToBot.X, directionToBot.Z);
        return positions.Choose(bot, attempt =>
        {
            var side = attempt % 2 == 0 ? 1 : -1; // tries both sides of the enemy in turn
            var angle = angleToBot + side * Dice.NextFloat(minRadians, maxRadians);
            var (sin, cos) = MathF.SinCos(angle);
            var distance = Dice.NextFloat(bot.Settings.minDistanceToEnemy, bot.Settings.maxDistanceToEnemy);
            return enemy.Node.Position + new Vector3(sin, 0, cos) * distance;
        });
    }

    /// <summary>Decides at random, because skilled bots take cover more often.</summary>
    private static bool KnowsToTakeCover(AIController bot) =>
        Dice.NextFloat(0, 1) < bot.GetAbility(ParameterType.CoverChance);

    /// <summary>A position hidden from the enemy or, late in the battle, at its flank, because the bot should keep moving.</summary>
    private Vector3? FindCover(AIController bot, VehicleController? enemy)
    {
        if (enemy == null) return null;
        var hiddenPosition = surroundings.IsEndgame ? null : hidingPlaces.Find(bot.Node.Position, enemy);
        return hiddenPosition ?? FindFlank(bot, enemy);
    }
}
