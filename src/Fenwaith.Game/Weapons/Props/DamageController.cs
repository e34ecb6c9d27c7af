namespace Fenwaith.Game;

/// <summary>An area that damages the vehicles in it, such as lava.</summary>
public sealed partial class DamageController : Component
{
    private const float SecondsBetweenSplashes = 0.35f;

    /// <summary>The vehicles in the area, each with the number of its colliders that are inside.</summary>
    private readonly Dictionary<VehicleController, int> _vehiclesInside = [];
    private double _lastSplashTime;

    public int MinDamage { get; set; } = 5; // smallest number of hit points that one damage tick takes
    public int MaxDamage { get; set; } = 10; // largest number of hit points that one damage tick takes
    public float SecondsBetweenDamage { get; set; } = 1;
    public float MiddleTierFactor { get; set; } = 5; // for the damage to players of the middle tiers
    public float UpperTierFactor { get; set; } = 10; // and for those of the upper tiers

    public override void OnVolumeEntered(Collider other)
    {
        if (GameManager.Instance is not { } battle || FindVehicle(battle, other) is not { } vehicle) return;
        var colliderCount = _vehiclesInside.GetValueOrDefault(vehicle) + 1;
        _vehiclesInside[vehicle] = colliderCount;
        if (colliderCount > 1) return; // another part of the vehicle is already in the area
        vehicle.HazardDamage ??= new(vehicle, battle.Damage)
        {
            MinDamage = MinDamage,
            MaxDamage = MaxDamage,
            MiddleTierFactor = MiddleTierFactor,
            UpperTierFactor = UpperTierFactor,
            SecondsBetweenDamage = SecondsBetweenDamage,
        };
    }

    public override void OnVolumeLeft(Collider other)
    {
        if (GameManager.Instance is not { } battle || FindVehicle(battle, other) is not { } vehicle) return;
        if (!_vehiclesInside.TryGetValue(vehicle, out var colliderCount)) return;
        if (colliderCount > 1)
        {
            _vehiclesInside[vehicle] = colliderCount - 1;
            return;
        }
        _vehiclesInside.Remove(vehicle);
        vehicle.HazardDamage = null;
    }

    /// <summary>Shows splashes around the vehicles inside, on every client.</summary>
    public override void OnFrame()
    {
        if (_vehiclesInside.Count == 0 || Clock.Now < _lastSplashTime + SecondsBetweenSplashes) return;
        if (Liquid.Instance is not { } liquid) return;
        _lastSplashTime = Clock.Now;
        foreach (var vehicle in _vehiclesInside.Keys)
        {
            if (vehicle.IsGone) continue;
            var offset = vehicle.Node.Right * Dice.NextFloat(-1.5f, 1.5f) + vehicle.Node.Forward * Dice.NextFloat(-2, 2);
            var position = (vehicle.Node.Position + offset) with { Y = liquid.Level };
            ExplosionManager.Instance?.ShowHitEffect(liquid.SplashEffect, position, Vector3.UnitY);
        }
    }

    private static VehicleController? FindVehicle(GameManager battle, Collider collider) =>
        VehicleNodeNames.IsAffectedByHazards(collider) ? battle.Vehicles.FindByPart(collider.Node) : null;
}
