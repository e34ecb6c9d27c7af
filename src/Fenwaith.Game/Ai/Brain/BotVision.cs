namespace Fenwaith.Game;

/// <summary>Finds a bot's target. The bot sees only what a player could see. Each scan checks the line of sight to one new enemy.</summary>
internal sealed class BotVision(AIController bot)
{
    private const float NoticeRadius = 30; // distance in metres within which a bot also notices enemies outside its field of view
    private const float AggressorMemorySeconds = 5; // a bot notices who has hit it even outside its field of view
    private const float TargetMemorySeconds = 0.7f; // seconds for which the bot keeps its target after losing sight of it

    // A bot prefers the enemy with the lowest cost. These factors reduce the cost of some enemies, as if they were nearer.

    private const float CurrentTargetFactor = 0.6f; // keeps the bot from changing targets too often
    private const float AggressorFactor = 0.7f; // for the enemy who has recently hit the bot
    private const float ThiefFactor = 0.4f; // for an enemy who is capturing the flag or base of the bot's team, or carrying its flag

    private readonly LineOfSight _lineOfSight = new(bot);
    private int _nextVehicleIndex; // where the next scan continues in the list of vehicles, so that each of them gets checked
    private double _targetFirstSeenTime, _targetLastSeenTime, _lastHitTime = double.NegativeInfinity;
    private VehicleController? _lastAggressor;

    public BotAccuracy Accuracy => field ??= new(bot, this);
    public VehicleController? Target { get; private set; }
    public VehicleController? TargetedPlayer => Target is { IsBot: false } player ? player : null;

    /// <summary>When the bot begins to fire at its target. It takes a moment to react after it has seen an enemy.</summary>
    public double ReadyToFireTime => _targetFirstSeenTime + bot.GetParameter(ParameterType.SecondsToReact);

    public VehicleController? Aggressor => _lastAggressor is { IsGone: false, IsDestroyed: false } aggressor
        && Clock.Now < _lastHitTime + AggressorMemorySeconds ? aggressor : null;

    /// <summary>Called when a shot hits the bot, even if it does no damage.</summary>
    public void OnHit(VehicleController shooter)
    {
        if (!bot.IsEnemy(shooter)) return;
        if (Aggressor == null && Target == null) bot.RequestDecision();
        if (Aggressor != null && Aggressor != shooter) return;
        _lastAggressor = shooter;
        _lastHitTime = Clock.Now;
    }

    public void Scan()
    {
        if (bot is not { Manager: { } manager, Vehicle: { } ownVehicle }) return;
        if (Target is { } target) WatchTarget(target, manager.Sightings);
        LookForBetterTarget(manager, ownVehicle);
    }

    /// <summary>Gives up the target if it is destroyed or has been out of sight for too long.</summary>
    private void WatchTarget(VehicleController target, Sightings sightings)
    {
        var isFighting = target is { IsGone: false, IsDestroyed: false };
        if (isFighting && _lineOfSight.CanSee(target))
        {
            _targetLastSeenTime = Clock.Now;
            sightings.Report(target);
        }
        else if (!isFighting || Clock.Now > _targetLastSeenTime + TargetMemorySeconds) SelectTarget(enemy: null);
    }

    /// <summary>Selects the next enemy that the bot prefers to its target, if the bot can see that enemy.</summary>
    private void LookForBetterTarget(AIManager manager, VehicleController ownVehicle)
    {
        if (FindBetterTarget(manager.Vehicles, ownVehicle) is not { } enemy || !_lineOfSight.CanSee(enemy)) return;
        manager.Sightings.Report(enemy);
        SelectTarget(enemy);
    }

    private VehicleController? FindBetterTarget(List<VehicleController> vehicles, VehicleController ownVehicle)
    {
        for (var i = 0; i < vehicles.Count; i++)
        {
            var vehicle = vehicles[_nextVehicleIndex++ % vehicles.Count];
            if (vehicle.IsDestroyed || vehicle == Target || !bot.IsEnemy(vehicle)) continue;
            if (IsInView(vehicle, ownVehicle) && GetCost(vehicle, ownVehicle) <= GetCost(Target, ownVehicle)) return vehicle;
        }
        return null;
    }

    private void SelectTarget(VehicleController? enemy)
    {
        Target = enemy;
        _targetFirstSeenTime = _targetLastSeenTime = Clock.Now;
        bot.RequestDecision();
    }

    /// <summary>Rates a target by its distance in metres and the angle to it in degrees. The bot prefers the lowest cost.</summary>
    private float GetCost(VehicleController? enemy, VehicleController ownVehicle)
    {
        if (enemy == null) return float.PositiveInfinity;
        var direction = enemy.Node.Position - bot.Node.Position;
        var cost = direction.Length() + GetDegreesFromGun(direction, ownVehicle);
        if (enemy == Target) cost *= CurrentTargetFactor;
        if (enemy == Aggressor) cost *= AggressorFactor;
        if (bot.IsThief(enemy)) cost *= ThiefFactor;
        return enemy.IsBot ? cost : cost / bot.GetParameter(ParameterType.Agresivity);
    }

    private bool IsInView(VehicleController enemy, VehicleController ownVehicle)
    {
        var direction = enemy.Node.Position - bot.Node.Position;
        var distance = direction.Length();
        if (distance > ownVehicle.Stats.ViewRange) return false;
        if (distance < NoticeRadius || enemy == Aggressor || bot.IsThief(enemy)) return true;
        return GetDegreesFromGun(direction, ownVehicle) < bot.GetParameter(ParameterType.DegreesInSight);
    }

    private float GetDegreesFromGun(Vector3 direction, VehicleController ownVehicle) =>
        Rotations.DegreesBetween((ownVehicle.Joints.Turret ?? bot.Node).Forward, direction);
}
