namespace Fenwaith.Game;

// Vision: a bot sees only what a player in its place could see. Each scan checks the line of sight to at most one new enemy.
public sealed partial class AIController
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

    /// <summary>Deviation of a shot that is meant to miss, in metres.</summary>
    private const float MissSpreadMetres = 15;

    /// <summary>Distance in metres at which a bot's accuracy has dropped to its minimum.</summary>
    private const float LongRangeMetres = 280;
    /// <summary>Fraction of its accuracy that a bot loses at long range.</summary>
    private const float LongRangeAccuracyLoss = 0.5f;
    /// <summary>Speed above which a target counts as moving, in km/h.</summary>
    private const float MinMovingKmh = 12;
    /// <summary>A bot's accuracy against a moving target, as a fraction of its normal accuracy.</summary>
    private const float MovingTargetAccuracyFactor = 0.9f;
    /// <summary>Seconds for which a bot aims less accurately after it has begun to fire at a new target.</summary>
    private const float HastyFireSeconds = 1;
    /// <summary>A bot's accuracy during its first shots at a new target, as a fraction of its normal accuracy.</summary>
    private const float HastyFireAccuracyFactor = 0.4f;
    /// <summary>A bot's accuracy at full leniency, as a fraction of its normal accuracy. Bots are lenient with new players.</summary>
    private const float LeniencyAccuracyFactor = 0.1f;

    private static readonly int _visionLayerMask = GameLayerUtils.GetAITankRaycastLayerMask();

    private int _nextVehicleIndex;
    private double _targetFirstSeenTime, _targetLastSeenTime, _lastHitTime = double.NegativeInfinity;
    private VehicleController? _agresorTankController;
    private readonly List<VehicleController> _proximityTanks = [];

    /// <summary>The bot's target, chosen among the enemies in sight.</summary>
    public VehicleController? VisibleTank { get; private set; }

    /// <summary>Reaction time: a bot doesn't fire the moment it sees an enemy.</summary>
    public bool HasReacted => Clock.Now > _targetFirstSeenTime + GetParameter(ParameterType.SecondsToReact);

    /// <summary>Deviation of the next shot in metres: at random, either 0 for an accurate shot or <see cref="MissSpreadMetres"/>.</summary>
    public float ScatteringOfShotting
    {
        get
        {
            if (VisibleTank is not { } target) return MissSpreadMetres;
            var rangeFraction = Math.Min(1, Vector3.Distance(target.Node.Position, Node.Position) / LongRangeMetres);
            var accuracy = GetParameter(ParameterType.ScatteringOfShotting) * (1 - LongRangeAccuracyLoss * rangeFraction);
            if (target.CurrentSpeed > MinMovingKmh) accuracy *= MovingTargetAccuracyFactor;
            accuracy *= float.Lerp(1, LeniencyAccuracyFactor, GetLeniency(target));
            if (Clock.Now < _targetFirstSeenTime + GetParameter(ParameterType.SecondsToReact) + HastyFireSeconds)
                accuracy *= HastyFireAccuracyFactor;
            return Dice.NextFloat(0, 1) < accuracy ? 0 : MissSpreadMetres;
        }
    }

    private VehicleController? Aggressor
    {
        get
        {
            if (_agresorTankController is not { IsGone: false, IsDestroyed: false } shooter) return null;
            return Clock.Now < _lastHitTime + AttackerMemorySeconds ? shooter : null;
        }
    }

    /// <summary>
    /// How much the bot goes easy on an enemy, from 0 (not at all) to 1. Always 0 for an enemy that is capturing the flag or base of the
    /// bot's team, because that can end the battle.
    /// </summary>
    public float GetLeniency(VehicleController enemy) => IsThief(enemy) ? 0 : AIManager.Instance?.GetLeniency(enemy) ?? 0;

    /// <summary>Called when a shot hits the bot, even if it does no damage.</summary>
    public void HitMe(VehicleController shooter)
    {
        if (!IsEnemy(shooter)) return;
        if (Aggressor == null && VisibleTank == null) RequestDecision();
        if (Aggressor != null && Aggressor != shooter) return;
        _agresorTankController = shooter;
        _lastHitTime = Clock.Now;
    }

    /// <summary>Called when a rocket has been fired at the bot. The bot may raise its shield.</summary>
    public void RocketFireToMe()
    {
        if (tankController?.IsShieldReload() != true) return;
        if (Dice.NextFloat(0, 1) < GetParameter(ParameterType.ShieldChance)) tankController.ActivateMyShield();
    }

    // List of the vehicles near the bot, of both teams. AIManager updates the list of one bot per frame.
    public void AddProximity(VehicleController vehicle) => _proximityTanks.Add(vehicle);
    public void ClearProximity() => _proximityTanks.Clear();
    public bool InProximity(VehicleController vehicle) => _proximityTanks.Contains(vehicle);
    public int GetProximityCount() => _proximityTanks.Count;
    public VehicleController GetProximity(int index) => _proximityTanks[index];

    private void ScanForEnemies()
    {
        if (AIManager.Instance is not { } manager) return;
        if (VisibleTank is { } enemy)
        {
            if (enemy is { IsGone: false, IsDestroyed: false } && CanSee(enemy))
            {
                _targetLastSeenTime = Clock.Now;
                manager.ReportSighting(enemy);
            }
            else if (enemy.IsGone || enemy.IsDestroyed || Clock.Now > _targetLastSeenTime + TargetMemorySeconds) SelectTarget(null);
        }
        for (var i = 0; i < manager.Vehicles.Count; i++)
        {
            var vehicle = manager.Vehicles[_nextVehicleIndex++ % manager.Vehicles.Count];
            if (vehicle.IsDestroyed || vehicle == VisibleTank || !IsEnemy(vehicle)) continue;
            if (!IsInView(vehicle) || GetWeightedDistance(vehicle) > GetWeightedDistance(VisibleTank)) continue;
            if (CanSee(vehicle))
            {
                manager.ReportSighting(vehicle);
                SelectTarget(vehicle);
            }
            break; // check only one new enemy per scan
        }
    }

    private void SelectTarget(VehicleController? enemy)
    {
        VisibleTank = enemy;
        _targetFirstSeenTime = _targetLastSeenTime = Clock.Now;
        RequestDecision();
    }

    /// <summary>
    /// Distance to an enemy in metres, weighted by importance: the bot prefers the target with the lowest result. Each degree that the gun
    /// has to turn adds one metre.
    /// </summary>
    private float GetWeightedDistance(VehicleController? enemy)
    {
        if (enemy == null) return float.PositiveInfinity;
        var direction = enemy.Node.Position - Node.Position;
        var distance = direction.Length() + GetDegreesFromGun(direction);
        if (enemy == VisibleTank) distance *= CurrentTargetDistanceFactor;
        if (enemy == Aggressor) distance *= AggressorDistanceFactor;
        if (IsThief(enemy)) distance *= CapturerDistanceFactor;
        return enemy.IsBot ? distance : distance / GetParameter(ParameterType.Agresivity);
    }

    private bool IsInView(VehicleController enemy)
    {
        var direction = enemy.Node.Position - Node.Position;
        var distance = direction.Length();
        if (distance > tankController!.viewRange) return false;
        return distance < NoticeRadius || enemy == Aggressor || IsThief(enemy)
            || GetDegreesFromGun(direction) < GetParameter(ParameterType.DegreesInSight);
    }

    private float GetDegreesFromGun(Vector3 direction) =>
        Rotations.DegreesBetween((tankController!.GetJointTurret() ?? Node).Forward, direction);

    /// <summary>Whether the bot sees a random point on the enemy's hull. Each call checks another point.</summary>
    public bool CheckVisibility(VehicleController enemyVehicle, out Vector3 visiblePoint)
    {
        var enemyNode = enemyVehicle.Node;
        var rightOffset = Dice.NextFloat(-settings.visRightExtent, settings.visRightExtent);
        var forwardOffset = Dice.NextFloat(-settings.visForwardExtent, settings.visForwardExtent);
        var upOffset = Dice.NextFloat(0.5f * settings.visUpExtent, settings.visUpExtent);
        visiblePoint = enemyNode.Position + enemyNode.Right * rightOffset + enemyNode.Forward * forwardOffset + enemyNode.Up * upOffset;
        return !enemyVehicle.IsDestroyed && CanSee(enemyVehicle, visiblePoint);
    }

    private bool CanSee(VehicleController vehicle) => CanSee(vehicle, vehicle.GetJointTurretPosition());

    private bool CanSee(VehicleController vehicle, Vector3 targetPoint)
    {
        var turretPosition = tankController!.GetJointTurretPosition();
        var distance = Vector3.Distance(turretPosition, targetPoint);
        if (distance > tankController.viewRange) return false;
        foreach (var hit in Rays.RaycastAll(turretPosition, (targetPoint - turretPosition) / distance, distance, _visionLayerMask))
        {
            var node = hit.Collider.Node;
            if (GameLayerUtils.StopsShells(hit.Collider) && !tankController.IsItMyChild(node)) return vehicle.IsItMyChild(node);
        }
        return true;
    }
}
