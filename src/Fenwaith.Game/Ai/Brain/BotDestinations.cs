namespace Fenwaith.Game;

/// <summary>
/// Chooses where bots go: of several random positions, the one farthest from the bot's teammates and from their destinations.
/// </summary>
internal sealed class BotDestinations(AIManager manager, List<AIController> bots, List<AICheckpoint> checkpoints)
{
    /// <summary>Largest error in metres when a bot estimates the position of an enemy that it only hears.</summary>
    private const float HearingErrorMetres = 70;

    /// <summary>
    /// Largest error in metres when a bot estimates the position of an enemy that it only hears, late in a battle. Bots hear better then.
    /// </summary>
    private const float EndgameHearingErrorMetres = 25;

    private const int MaxPositionAttempts = 4;

    /// <summary>Layers that can hide a vehicle: the terrain and the fixed objects on it.</summary>
    private static readonly int _coverLayerMask = 1 << GameLayerUtils.GetDefaultLayer() | Layers.DrawnMeshesFlag;

    /// <summary>Finds the position to which a bot has to drive for an action. Null if there is none.</summary>
    public Vector3? Find(AIAction action, AIController bot)
    {
        const float turnMetres = 25;
        var target = bot.Vision.Target;
        return action switch
        {
            AIAction.MoveToEnemyUnit => FindPositionNear(bot, target),
            AIAction.MoveToHumanEnemyUnit => FindPositionNear(bot, bot.Vision.TargetedPlayer),
            AIAction.MoveToAgresor => FindPositionNear(bot, bot.Vision.Aggressor),
            AIAction.Flank => FindFlank(bot, target),
            AIAction.TakeCover when Dice.NextFloat(0, 1) < bot.GetParameter(ParameterType.CoverChance) => FindCover(bot, target),
            AIAction.TakeCover => FindFlank(bot, target),
            AIAction.RotateBack => bot.Node.Position - bot.Node.Forward * turnMetres,
            AIAction.MoveToEnemyPortal => manager.Objectives.FindPosition(BotObjective.Raid, bot),
            AIAction.MoveToMyPortal => manager.Objectives.FindPosition(bot.Mission.Objective, bot),
            AIAction.MoveToRandomCheckPoint when !manager.IsEndgame => FindCheckpoint(bot),
            AIAction.MoveToRandomCheckPoint or AIAction.Search => FindEnemyPosition(bot),
            _ => throw new ArgumentOutOfRangeException(nameof(action), action, "Unknown action: add a case for it here."),
        };
    }

    /// <summary>A position around a random checkpoint of the map.</summary>
    public Vector3 FindCheckpoint(AIController bot)
    {
        if (checkpoints.Count == 0)
        {
            Log.Warn("No AICheckpoints on AIManager!");
            return bot.Node.Position;
        }
        return ChooseFreest(bot, _ =>
        {
            var checkpoint = checkpoints[Dice.NextInteger(0, checkpoints.Count)];
            return Horizontal.ChoosePointAround(checkpoint.Node.Position, 0, checkpoint.Radius);
        });
    }

    /// <summary>
    /// Finds a new destination for a bot: near an enemy that its team has recently seen, or else near a random enemy that the bot hears. If
    /// no enemy is left, the destination is a checkpoint.
    /// </summary>
    public Vector3 FindEnemyPosition(AIController bot)
    {
        var minDistance = bot.settings.minDistanceToEnemy;
        if (manager.Sightings.FindNearest(bot) is { } sightingPosition)
            return FindPositionAround(bot, sightingPosition, minDistance, bot.settings.maxDistanceToEnemy);
        var enemyCount = 0;
        VehicleController? heardEnemy = null;
        foreach (var vehicle in manager.Vehicles)
            if (!vehicle.IsDestroyed && bot.IsEnemy(vehicle) && Dice.NextInteger(0, ++enemyCount) == 0) heardEnemy = vehicle;
        if (heardEnemy == null) return FindCheckpoint(bot);
        var hearingError = manager.IsEndgame ? EndgameHearingErrorMetres : HearingErrorMetres;
        return FindPositionAround(bot, heardEnemy.Node.Position, minDistance, hearingError);
    }

    public Vector3? FindPositionNear(AIController bot, VehicleController? enemy)
    {
        if (enemy == null) return null;
        return FindPositionAround(bot, enemy.Node.Position, bot.settings.minDistanceToEnemy, bot.settings.maxDistanceToEnemy);
    }

    /// <summary>A position beside or behind the enemy, as seen from the bot.</summary>
    public Vector3? FindFlank(AIController bot, VehicleController? enemy)
    {
        const float minAngle = 0.9f, maxAngle = 2.2f;
        if (enemy == null) return null;
        var directionToBot = bot.Node.Position - enemy.Node.Position;
        var heading = MathF.Atan2(directionToBot.X, directionToBot.Z);
        return ChooseFreest(bot, attempt =>
        {
            var (sin, cos) = MathF.SinCos(heading + (attempt % 2 == 0 ? 1 : -1) * Dice.NextFloat(minAngle, maxAngle));
            var distance = Dice.NextFloat(bot.settings.minDistanceToEnemy, bot.settings.maxDistanceToEnemy);
            return enemy.Node.Position + new Vector3(sin, 0, cos) * distance;
        });
    }

    /// <summary>
    /// A position hidden from the enemy. If there is none, or late in the battle, a position at the enemy's flank, because the bot should
    /// keep moving.
    /// </summary>
    public Vector3? FindCover(AIController bot, VehicleController? enemy)
    {
        if (enemy == null) return null;
        var hiddenPosition = manager.IsEndgame ? null : FindHiddenPosition(bot.Node.Position, enemy);
        return hiddenPosition ?? FindFlank(bot, enemy);
    }

    /// <summary>The nearest position around a point that the enemy can't see. Null if there is none.</summary>
    public Vector3? FindHiddenPosition(Vector3 centre, VehicleController enemy)
    {
        const int directionCount = 8;
        const float stepMetres = 12, vehicleHeight = 1.5f;
        if (Terrain.Active is not { } terrain) return null;
        var enemyEyePosition = enemy.Joints.TurretPosition;
        var firstDirection = Dice.NextInteger(0, directionCount);
        for (var distance = stepMetres; distance <= 2 * stepMetres; distance += stepMetres)
            for (var i = 0; i < directionCount; i++)
            {
                var (sin, cos) = MathF.SinCos((firstDirection + i) * MathF.Tau / directionCount);
                var position = centre + new Vector3(sin, 0, cos) * distance;
                position.Y = terrain.HeightAt(position);
                if (!manager.Pathfinder.IsFree(position)) continue;
                var lineOfSight = position + new Vector3(0, vehicleHeight, 0) - enemyEyePosition;
                if (Rays.Raycast(enemyEyePosition, Vector3.Normalize(lineOfSight), lineOfSight.Length(), _coverLayerMask, out _))
                    return position;
            }
        return null;
    }

    /// <summary>A position at a distance between the two limits from the centre.</summary>
    public Vector3 FindPositionAround(AIController bot, Vector3 centre, float minDistance, float maxDistance) =>
        ChooseFreest(bot, _ => Horizontal.ChoosePointAround(centre, minDistance, maxDistance));

    /// <summary>Chooses the position with the greatest clearance from a few proposals.</summary>
    /// <param name="propose">Returns a random position for the number of the attempt.</param>
    private Vector3 ChooseFreest(AIController bot, Func<int, Vector3> propose)
    {
        var (bestPosition, bestClearance) = (bot.Node.Position, float.NegativeInfinity);
        for (var attempt = 0; attempt < MaxPositionAttempts; attempt++)
        {
            var position = propose(attempt);
            var clearance = GetClearance(bot, position);
            if (clearance > bestClearance) (bestPosition, bestClearance) = (position, clearance);
        }
        return bestPosition;
    }

    /// <summary>
    /// Squared distance from a position to the nearest teammate or teammate's destination. It is much reduced if the position isn't free.
    /// </summary>
    private float GetClearance(AIController bot, Vector3 position)
    {
        var clearance = float.MaxValue;
        foreach (var teammate in bots)
        {
            if (teammate == bot || teammate.tankController is not { IsDestroyed: false } vehicle || bot.IsEnemy(vehicle)) continue;
            var squaredDistance = Vector3.DistanceSquared(teammate.Node.Position, position);
            var squaredDestinationDistance = Vector3.DistanceSquared(teammate.Driver.Destination, position);
            clearance = Math.Min(clearance, Math.Min(squaredDistance, squaredDestinationDistance));
        }
        return manager.Pathfinder.IsFree(position) ? clearance : clearance / 100;
    }
}
