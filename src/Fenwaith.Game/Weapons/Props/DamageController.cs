namespace Fenwaith.Game;

/// <summary>An area that damages the vehicles in it, such as lava.</summary>
public sealed class DamageController : Component
{
    /// <summary>Seconds between two splashes around a vehicle.</summary>
    private const float SecondsBetweenSplashes = 0.35f;

    private readonly Dictionary<VehicleController, int> _collidersInside = [];
    private double _lastSplashTime;

    /// <summary>Smallest number of hit points that one damage tick takes.</summary>
    public int MinDamage { get; set; } = 5;

    /// <summary>Largest number of hit points that one damage tick takes.</summary>
    public int MaxDamage { get; set; } = 10;

    /// <summary>Seconds between two damage ticks.</summary>
    public float DamageDelayInSecond { get; set; } = 1;

    /// <summary>Factor for the damage to players of the middle tiers.</summary>
    public float MiddleCoef { get; set; } = 5;

    /// <summary>Factor for the damage to players of the upper tiers.</summary>
    public float VeteranCoef { get; set; } = 10;

    public override void OnVolumeEntered(Collider other)
    {
        if (GetVehicle(other) is not { } vehicle) return;
        var count = _collidersInside[vehicle] = _collidersInside.GetValueOrDefault(vehicle) + 1;
        if (count > 1) return; // another part of the vehicle is already in the area
        GameManager.Instance?.AddVehicleToDamaged(vehicle, MinDamage, MaxDamage, MiddleCoef, VeteranCoef, DamageDelayInSecond);
    }

    public override void OnVolumeLeft(Collider other)
    {
        if (GetVehicle(other) is not { } vehicle || !_collidersInside.TryGetValue(vehicle, out var count)) return;
        if (count > 1) _collidersInside[vehicle] = count - 1;
        else
        {
            _collidersInside.Remove(vehicle);
            GameManager.Instance?.RemoveVehicleFromDamaged(vehicle);
        }
    }

    /// <summary>Shows splashes around the vehicles inside, on every client.</summary>
    public override void OnFrame()
    {
        if (_collidersInside.Count == 0 || Clock.Now < _lastSplashTime + SecondsBetweenSplashes) return;
        if (Liquid.Instance is not { } liquid) return;
        _lastSplashTime = Clock.Now;
        foreach (var vehicle in _collidersInside.Keys)
        {
            if (vehicle.IsGone) continue;
            var offset = vehicle.Node.Right * Dice.NextFloat(-1.5f, 1.5f) + vehicle.Node.Forward * Dice.NextFloat(-2, 2);
            var position = (vehicle.Node.Position + offset) with { Y = liquid.Level };
            ExplosionManager.Instance?.CreatePooledExplosion(liquid.SplashEffect, position, Vector3.UnitY);
        }
    }

    private static VehicleController? GetVehicle(Collider collider) =>
        VehicleController.IsAffectedByHazards(collider) ? GameManager.Instance?.Vehicles.FindByPart(collider.Node) : null;
}
