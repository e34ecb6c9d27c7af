namespace Fenwaith.Game;

/// <summary>A place that harms whoever stands in it, such as lava.</summary>
public sealed class DamageController : Component
{
    /// <summary>Seconds between two splashes around a vehicle.</summary>
    private const float SplashSeconds = 0.35f;

    private readonly Dictionary<VehicleController, int> _collidersInside = [];
    private double _splashedAt;

    /// <summary>
    /// Hit points that it takes at a time, the seconds between two times, and factors for players of the middle and the upper tiers.
    /// </summary>
    public int MinDamage { get; set; } = 5;
    public int MaxDamage { get; set; } = 10;
    public float DamageDelayInSecond { get; set; } = 1;
    public float MiddleCoef { get; set; } = 5;
    public float VeteranCoef { get; set; } = 10;

    public override void VolumeEntered(Collider other)
    {
        if (VehicleOf(other) is not { } vehicle) return;
        var count = _collidersInside[vehicle] = _collidersInside.GetValueOrDefault(vehicle) + 1;
        if (count > 1) return; // another part of it
        GameManager.Instance?.AddVehicleToDamaged(vehicle, MinDamage, MaxDamage, MiddleCoef, VeteranCoef, DamageDelayInSecond);
    }

    public override void VolumeLeft(Collider other)
    {
        if (VehicleOf(other) is not { } vehicle || !_collidersInside.TryGetValue(vehicle, out var count)) return;
        if (count > 1) _collidersInside[vehicle] = count - 1;
        else
        {
            _collidersInside.Remove(vehicle);
            GameManager.Instance?.RemoveVehicleFromDamaged(vehicle);
        }
    }

    /// <summary>Everybody sees who stands in it.</summary>
    public override void Frame()
    {
        if (_collidersInside.Count == 0 || Clock.Now < _splashedAt + SplashSeconds) return;
        if (Liquid.Instance is not { } liquid) return;
        _splashedAt = Clock.Now;
        foreach (var vehicle in _collidersInside.Keys)
        {
            if (vehicle.IsGone) continue;
            var aside = vehicle.Node.Right * Dice.Real(-1.5f, 1.5f) + vehicle.Node.Forward * Dice.Real(-2, 2);
            var place = (vehicle.Node.Position + aside) with { Y = liquid.Level };
            ExplosionManager.Instance?.CreatePooledExplosion(liquid.Splash, place, Vector3.UnitY);
        }
    }

    private static VehicleController? VehicleOf(Collider collider) =>
        VehicleController.IsHarmedThrough(collider) ? GameManager.Instance?.GetTankControllerByChild(collider.Node) : null;
}
