namespace Fenwaith.Game;

/// <summary>Water or lava that fills the map's hollows. Shells fly through it to the ground, but splash where they entered it.</summary>
public sealed class Liquid : Component, IRegistered
{
    public required float Level { get; init; } // height of the surface in metres
    public bool IsLava { get; init; }
    public static Liquid? Instance => Registry<Liquid>.NewestComponent;

    public ExplosionEnum SplashEffect => IsLava ? ExplosionEnum.CartridgeHitLava : ExplosionEnum.CartridgeHitWater;

    /// <summary>If a hit on the ground is below the surface, finds the point at which the projectile entered the liquid.</summary>
    /// <param name="direction">Direction of the projectile, with a length of 1.</param>
    public bool TryGetSurfaceHit(in Hit hit, Vector3 direction, out Hit surfaceHit)
    {
        const float maxDirectionY = -0.05f; // a flatter shot would have entered the liquid far away
        var distance = (hit.Point.Y - Level) / MathF.Min(direction.Y, maxDirectionY);
        surfaceHit = hit with { Point = (hit.Point - direction * distance) with { Y = Level }, Normal = Vector3.UnitY };
        return hit.Point.Y < Level;
    }
}

/// <summary>Moves the surface of water or lava a little, so that its edges are never still.</summary>
public sealed class WaterAnimator : Component
{
    public float HorizontalAmplitude { get; set; } = 0.5f; // how far the surface moves sideways, in metres
    public float VerticalAmplitude { get; set; } = 0.05f; // how far the surface moves up and down, in metres
    public float CycleSeconds { get; set; } = 9;

    public override void OnFrame()
    {
        var cycleCount = Clock.Now / CycleSeconds;
        var (sin, cos) = MathF.SinCos((float)(cycleCount % 1) * MathF.Tau);
        var height = MathF.Sin((float)(cycleCount * 2 % 1) * MathF.Tau) * VerticalAmplitude;
        Node.LocalPosition = new(sin * HorizontalAmplitude, height, cos * HorizontalAmplitude);
    }
}

/// <summary>Notifies vehicles when they enter or leave water. The node needs a trigger volume.</summary>
public sealed class RiverTankDetector : Component
{
    private const string TankWaterColliderName = "TankWaterCollider";

    public override void OnVolumeEntered(Collider other) => GetVehicle(other)?.Spray.EnterWater();
    public override void OnVolumeLeft(Collider other) => GetVehicle(other)?.Spray.LeaveWater();

    private static VehicleController? GetVehicle(Collider collider) =>
        collider.Node.Name == TankWaterColliderName ? GameManager.Instance?.Vehicles.FindByPart(collider.Node) : null;
}
