namespace Fenwaith.Game;

/// <summary>Finds a bot's target. The bot sees only what a player could see. Each scan checks the line of sight to one new enemy.</summary>
internal sealed class BotVision(AIController bot)
{
    private const float NoticeMetres = 30; // within this distance, a bot also notices enemies outside its field of view
    private const float AggressorMemorySeconds = 5; // a bot notices who has hit it even outside its field of view
    private const float TargetMemorySeconds = 0.7f; // the bot keeps its target this long after losing sight of it

    // A bot prefers the enemy with the lowest cost. These factors reduce the cost of some enemies, as if they were nearer.
    private const float CurrentTargetFactor = 0.6f; // keeps the bot from changing targets too often
    private const float AggressorFactor = 0.7f; // for the enemy who has recently hit the bot
    private const float FlagThreatFactor = 0.4f; // for an enemy who threatens the flag or base of the bot's team

    private readonly LineOfSight _lineOfSight = new(bot);
    private int _nextVehicleIndex; // where the next scan continues in the list, so that each vehicle gets checked
    private double _targetFirstSeenTime, _targetLastSeenTime, _lastHitTime = double.NegativeInfinity;
    private VehicleController? _lastAggressor;

    public BotAccuracy Accuracy => field ??= new(bot, this);
    public VehicleController? Target { get; private set; }
    public VehicleController? TargetedPlayer => Target is { IsBot: false } player ? player : null;
    public bool IsTargetIntact => Target is { IsGone: false, IsDestroyed: false };

    /// <summary>When the bot begins to fire at its target. It takes a moment to react after it has seen an enemy.</summary>
    public double ReadyToFireTime => _targetFirstSeenTime + bot.GetAbility(ParameterType.SecondsToReact);

    /// <summary>The enemy who has recently hit the bot. If several have, the first one counts until the bot forgets it.</summary>
    public VehicleController? Aggressor
    {
        get
        {
            var isRemembered = Clock.Now < _lastHitTime + AggressorMemorySeconds;
            return isRemembered && _lastAggressor is { IsGone: false, IsDestroyed: false } ? _lastAggressor : null;
        }
    }

    /// <summary>Called when a shot hits the bot, even if it does no damage.</summary>
    public void OnHit(VehicleController shooter)
    {
        if (!bot.IsEnemy(shooter)) return;
        var hasOtherAggressor = Aggressor != null && Aggressor != shooter;
        if (hasOtherAggressor) return;
        var isSurprised = Aggressor == null && Target == null;
        _lastAggressor = shooter;
        _lastHitTime = Clock.Now;
        if (isSurprised) bot.RequestDecision();
    }

    public void Scan()
    {
        if (bot.Manager is not { } manager || bot.Vehicle is not { } ownVehicle) return;
        if (Target is { } target) WatchTarget(target, manager.Sightings);
        LookForBetterTarget(manager, ownVehicle);
    }

    /// <summary>Gives up the target if it is destroyed or has been out of sight for too long.</summary>
    private void WatchTarget(VehicleController target, Sightings sightings)
    {
        if (IsTargetIntact && _lineOfSight.CanSee(target))
        {
            _targetLastSeenTime = Clock.Now;
            sightings.Report(target);
            return;
        }
        var isForgotten = Clock.Now > _targetLastSeenTime + TargetMemorySeconds;
        if (!IsTargetIntact || isForgotten) SelectTarget(enemy: null);
    }

    /// <summary>Selects the next enemy that the bot prefers to its target, if the bot can see that enemy.</summary>
    private void LookForBetterTarget(AIManager manager, VehicleController ownVehicle)
    {
        if (FindBetterTarget(manager.Vehicles, ownVehicle) is not { } enemy || !_lineOfSight.CanSee(enemy)) return;
        manager.Sightings.Report(enemy);
        SelectTarget(enemy);
    }

    /// <summary>Finds the next enemy worth a look. Continues in the list where the previous scan ended.</summary>
    private VehicleController? FindBetterTarget(List<VehicleController> vehicles, VehicleController ownVehicle)
    {
        for (var checkedCount = 0; checkedCount < vehicles.Count; checkedCount++)
        {
            var vehicle = vehicles[_nextVehicleIndex++ % vehicles.Count];
            if (vehicle.IsDestroyed || vehicle == Target || !bot.IsEnemy(vehicle)) continue;
            if (!IsInFieldOfView(vehicle, ownVehicle)) continue;
            if (Target == null || GetCost(vehicle, ownVehicle) <= GetCost(Target, ownVehicle)) return vehicle;
        }
        return null;
    }

    private void SelectTarget(VehicleController? enemy)
    {
        Target = enemy;
        _targetFirstSeenTime = _targetLastSeenTime = Clock.Now;
        bot.RequestDecision();
    }

    /// <summary>Rates a target; lower is better. A degree away from the gun costs as much as a metre.</summary>
    private float GetCost(VehicleController enemy, VehicleController ownVehicle)
    {
        var direction = enemy.Node.Position - bot.Node.Position;
        var cost = direction.Length() + GetDegreesFromGun(direction, ownVehicle);
        if (enemy == Target) cost *= CurrentTargetFactor;
        if (enemy == Aggressor) cost *= AggressorFactor;
        if (bot.ThreatensFlagOrBase(enemy)) cost *= FlagThreatFactor;
        return enemy.IsBot ? cost : cost / bot.GetAbility(ParameterType.Agresivity); // aggressive bots prefer players
    }

    private bool IsInFieldOfView(VehicleController enemy, VehicleController ownVehicle)
    {
        var direction = enemy.Node.Position - bot.Node.Position;
        var distance = direction.Length();
        if (distance > ownVehicle.Stats.ViewRange) return false;
        if (distance < NoticeMetres || enemy == Aggressor || bot.ThreatensFlagOrBase(enemy)) return true;
        return GetDegreesFromGun(direction, ownVehicle) < bot.GetAbility(ParameterType.DegreesInSight);
    }

    private float GetDegreesFromGun(Vector3 direction, VehicleController ownVehicle) =>
        Rotations.DegreesBetween((ownVehicle.Joints.Turret ?? bot.Node).Forward, direction);
}
