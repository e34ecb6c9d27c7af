namespace Fenwaith.Game;

/// <summary>
/// Finds a bot's target. The bot sees only what a player in its place could see. Each scan checks the line of sight to at most one new
/// enemy.
/// </summary>
internal sealed class BotVision(AIController bot)
{
    /// <summary>Distance in metres within which a bot also notices enemies outside its field of view.</summary>
    private const float NoticeRadius = 30;

    /// <summary>Seconds for which a bot remembers who has hit it. It notices that enemy even outside its field of view.</summary>
    private const float AttackerMemorySeconds = 5;

    /// <summary>Seconds for which the bot keeps its target after losing sight of it.</summary>
    private const float TargetMemorySeconds = 0.7f;

    /// <summary>
    /// When a bot looks for the nearest enemy, the distance to its current target is multiplied by this. Keeps the bot from changing
    /// targets too often.
    /// </summary>
    private const float CurrentTargetDistanceFactor = 0.6f;
    /// <summary>
    /// When a bot looks for the nearest enemy, the distance to an enemy that has recently hit the bot is multiplied by this.
    /// </summary>
    private const float AggressorDistanceFactor = 0.7f;
    /// <summary>
    /// When a bot looks for the nearest enemy, the distance to an enemy that is capturing the flag or base of the bot's team is multiplied
    /// by this.
    /// </summary>
    private const float CapturerDistanceFactor = 0.4f;

    private static readonly int _visionLayerMask = GameLayerUtils.GetAITankRaycastLayerMask();

    private int _nextVehicleIndex;
    private double _targetFirstSeenTime, _targetLastSeenTime, _lastHitTime = double.NegativeInfinity;
    private VehicleController? _agresorTankController;

    public BotAccuracy Accuracy => field ??= new(bot, this);

    /// <summary>The enemy in sight that the bot fights.</summary>
    public VehicleController? Target { get; private set; }

    /// <summary>The target if a player drives it.</summary>
    public VehicleController? TargetedPlayer => Target is { IsBot: false } player ? player : null;

    /// <summary>Reaction time: a bot doesn't fire the moment it sees an enemy.</summary>
    public bool HasReacted => Clock.Now > ReactionTime;

    /// <summary>When the bot begins to fire at its target.</summary>
    public double ReactionTime => _targetFirstSeenTime + bot.GetParameter(ParameterType.SecondsToReact);

    /// <summary>The enemy who has recently hit the bot.</summary>
    public VehicleController? Aggressor
    {
        get
        {
            if (_agresorTankController is not { IsGone: false, IsDestroyed: false } shooter) return null;
            return Clock.Now < _lastHitTime + AttackerMemorySeconds ? shooter : null;
        }
    }

    /// <summary>Called when a shot hits the bot, even if it does no damage.</summary>
    public void OnHit(VehicleController shooter)
    {
        if (!bot.IsEnemy(shooter)) return;
        if (Aggressor == null && Target == null) bot.RequestDecision();
        if (Aggressor != null && Aggressor != shooter) return;
        _agresorTankController = shooter;
        _lastHitTime = Clock.Now;
    }

    public void Scan()
    {
        if (AIManager.Instance is not { } manager) return;
        if (Target is { } enemy) WatchTarget(enemy, manager.Sightings);
        LookForBetterTarget(manager);
    }

    /// <summary>Gives up the target if it is destroyed or has been out of sight for too long.</summary>
    private void WatchTarget(VehicleController enemy, Sightings sightings)
    {
        var isFighting = enemy is { IsGone: false, IsDestroyed: false };
        if (isFighting && CanSee(enemy))
        {
            _targetLastSeenTime = Clock.Now;
            sightings.Report(enemy);
        }
        else if (!isFighting || Clock.Now > _targetLastSeenTime + TargetMemorySeconds) SelectTarget(null);
    }

    /// <summary>Checks the line of sight to the next enemy that the bot would prefer to its target.</summary>
    private void LookForBetterTarget(AIManager manager)
    {
        for (var i = 0; i < manager.Vehicles.Count; i++)
        {
            var vehicle = manager.Vehicles[_nextVehicleIndex++ % manager.Vehicles.Count];
            if (vehicle.IsDestroyed || vehicle == Target || !bot.IsEnemy(vehicle)) continue;
            if (!IsInView(vehicle) || GetWeightedDistance(vehicle) > GetWeightedDistance(Target)) continue;
            if (!CanSee(vehicle)) return;
            manager.Sightings.Report(vehicle);
            SelectTarget(vehicle);
            return;
        }
    }

    private void SelectTarget(VehicleController? enemy)
    {
        Target = enemy;
        _targetFirstSeenTime = _targetLastSeenTime = Clock.Now;
        bot.RequestDecision();
    }

    /// <summary>
    /// Distance to an enemy in metres, weighted by importance: the bot prefers the target with the lowest result. Each degree that the gun
    /// has to turn adds one metre.
    /// </summary>
    private float GetWeightedDistance(VehicleController? enemy)
    {
        if (enemy == null) return float.PositiveInfinity;
        var direction = enemy.Node.Position - bot.Node.Position;
        var distance = direction.Length() + GetDegreesFromGun(direction);
        if (enemy == Target) distance *= CurrentTargetDistanceFactor;
        if (enemy == Aggressor) distance *= AggressorDistanceFactor;
        if (bot.IsThief(enemy)) distance *= CapturerDistanceFactor;
        return enemy.IsBot ? distance : distance / bot.GetParameter(ParameterType.Agresivity);
    }

    private bool IsInView(VehicleController enemy)
    {
        var direction = enemy.Node.Position - bot.Node.Position;
        var distance = direction.Length();
        if (distance > bot.tankController!.Stats.ViewRange) return false;
        return distance < NoticeRadius || enemy == Aggressor || bot.IsThief(enemy)
            || GetDegreesFromGun(direction) < bot.GetParameter(ParameterType.DegreesInSight);
    }

    private float GetDegreesFromGun(Vector3 direction) =>
        Rotations.DegreesBetween((bot.tankController!.Joints.Turret ?? bot.Node).Forward, direction);

    /// <summary>Whether the bot sees a random point on the enemy's hull. Each call checks another point.</summary>
    public bool CheckVisibility(VehicleController enemyVehicle, out Vector3 visiblePoint)
    {
        var enemyNode = enemyVehicle.Node;
        var rightOffset = Dice.NextFloat(-bot.settings.visRightExtent, bot.settings.visRightExtent);
        var forwardOffset = Dice.NextFloat(-bot.settings.visForwardExtent, bot.settings.visForwardExtent);
        var upOffset = Dice.NextFloat(0.5f * bot.settings.visUpExtent, bot.settings.visUpExtent);
        visiblePoint = enemyNode.Position + enemyNode.Right * rightOffset + enemyNode.Forward * forwardOffset + enemyNode.Up * upOffset;
        return !enemyVehicle.IsDestroyed && CanSee(enemyVehicle, visiblePoint);
    }

    private bool CanSee(VehicleController vehicle) => CanSee(vehicle, vehicle.Joints.TurretPosition);

    private bool CanSee(VehicleController vehicle, Vector3 targetPoint)
    {
        var turretPosition = bot.tankController!.Joints.TurretPosition;
        var distance = Vector3.Distance(turretPosition, targetPoint);
        if (distance > bot.tankController.Stats.ViewRange) return false;
        foreach (var hit in Rays.RaycastAll(turretPosition, (targetPoint - turretPosition) / distance, distance, _visionLayerMask))
        {
            var node = hit.Collider.Node;
            if (GameLayerUtils.StopsShells(hit.Collider) && !bot.tankController.IsItMyChild(node)) return vehicle.IsItMyChild(node);
        }
        return true;
    }
}
