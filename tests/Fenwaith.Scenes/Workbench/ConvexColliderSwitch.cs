namespace Fenwaith.Tests;

/// <summary>
/// Uses an object's exact, hollow shape as its collider while it stands upright on the ground, and its convex hull while it tilts or is in
/// the air.
/// </summary>
public sealed class ConvexColliderSwitch : Component
{
    private const float MaxGroundDistance = 2, RayLength = 1000;

    private Collider? _collider;
    private double _lastCheckTime = double.NegativeInfinity;

    /// <summary>Tilt in degrees at which the collider switches to the convex hull.</summary>
    public float SwitchAngle { get; set; } = 15;

    /// <summary>Seconds between two checks, or 0 to check in each frame.</summary>
    public float CheckIntervalSeconds { get; set; }

    public override void OnStarted()
    {
        _collider = Node.Get<Collider>();
        if (_collider?.Shape.Mesh == null) Log.Error("Mesh collider not present !");
    }

    public override void OnFrame()
    {
        if (_collider?.Shape.Mesh is not { } mesh || Clock.Now < _lastCheckTime + CheckIntervalSeconds) return;
        _lastCheckTime = Clock.Now;
        if (!Rays.Raycast(Node.Position, -Node.Up, RayLength, Layers.DefaultMask, out var hit)) return;
        var angle = float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(Node.Up, hit.Normal), -1, 1)));
        var kind = angle > SwitchAngle || hit.Distance > MaxGroundDistance ? ShapeKind.Hull : ShapeKind.Mesh;
        if (_collider.Shape.Kind != kind) _collider.Shape = new(kind, default, mesh);
    }
}
