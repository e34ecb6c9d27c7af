namespace Fenwaith.Tests;

/// <summary>
/// Gives a thing its true, hollow shape while it stands on level ground, and a closed skin when it tilts or hangs in the air.
/// </summary>
public sealed class ConvexSwitch : Component
{
    private const float NearGround = 2, RayLength = 1000;

    private Collider? _collider;
    private double lastControl = double.NegativeInfinity;

    /// <summary>Degrees.</summary>
    public float agleForSwitch { get; set; } = 15;

    /// <summary>Seconds between two looks; 0: each frame.</summary>
    public float timeControl { get; set; }

    public override void Started()
    {
        _collider = Node.Get<Collider>();
        if (_collider?.Form.Mesh == null) Log.Error("Mesh collider not present !");
    }

    public override void Frame()
    {
        if (_collider?.Form.Mesh is not { } mesh || Clock.Now < lastControl + timeControl) return;
        lastControl = Clock.Now;
        if (!Rays.First(Node.Position, -Node.Up, RayLength, Layers.Usual, out var hit)) return;
        var angle = float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(Node.Up, hit.Normal), -1, 1)));
        var kind = angle > agleForSwitch || hit.Distance > NearGround ? FormKind.Hull : FormKind.Mesh;
        if (_collider.Form.Kind != kind) _collider.Form = new(kind, default, mesh);
    }
}
