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

    private readonly LineOfSight _lineOfSight = new(bot);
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
        if (bot.Manager is not { } manager) return;
        if (Target is { } enemy) WatchTarget(enemy, manager.Sightings);
        LookForBetterTarget(manager);
    }

    /// <summary>Gives up the target if it is destroyed or has been out of sight for too long.</summary>
    private void WatchTarget(VehicleController enemy, Sightings sightings)
    {
        var isFighting = enemy is { IsGone: false, IsDestroyed: false };
        if (isFighting && _lineOfSight.CanSee(enemy))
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
            if (!_lineOfSight.CanSee(vehicle)) return;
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
        if (distance > bot.Vehicle!.Stats.ViewRange) return false;
        return distance < NoticeRadius || enemy == Aggressor || bot.IsThief(enemy)
            || GetDegreesFromGun(direction) < bot.GetParameter(ParameterType.DegreesInSight);
    }

    private float GetDegreesFromGun(Vector3 direction) =>
        Rotations.DegreesBetween((bot.Vehicle!.Joints.Turret ?? bot.Node).Forward, direction);
}
