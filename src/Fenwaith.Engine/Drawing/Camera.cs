namespace Fenwaith.Engine;

/// <summary>Keeps a point visible: whatever stands between it and the camera is see-through within a circle.</summary>
/// <param name="Radius">Radius of the circle in metres.</param>
/// <param name="Openness">How see-through it is, from 0 (not at all) to 1 (as much as possible).</param>
public readonly record struct SeeThroughArea(Vector3 Middle, float Radius, float Openness);

/// <summary>Draws the scene as seen from its node, along the node's forward axis.</summary>
public sealed class Camera : Component
{
    private static readonly List<Camera> _live = [];

    /// <summary>Marks the main camera. If several are live, the newest one counts.</summary>
    public bool IsMain { get; set; }

    /// <summary>Drawing order among all cameras and screen layers; higher ones are in front.</summary>
    public int Order { get; set; }

    /// <summary>Mask of the layers that the camera draws; all but "VehicleInfo" by default.</summary>
    public int Mask { get; set; } = ~(1 << 12);

    /// <summary>Vertical field of view in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    /// <summary>Horizontal field of view in degrees. It grows with the width of the window.</summary>
    public float HorizontalFieldOfView => 2 * float.RadiansToDegrees(MathF.Atan(MathF.Tan(FieldOfView * MathF.PI / 360) * Aspect));

    /// <summary>Height of the view in metres for an orthographic camera; 0 for one with perspective.</summary>
    public float OrthoHeight { get; set; }

    /// <summary>Keep the object that the camera follows, and the one it aims at, visible behind others.</summary>
    public SeeThroughArea TargetSeeThrough { get; set; }
    public SeeThroughArea AimSeeThrough { get; set; }

    /// <summary>
    /// Metres from which glowing particles and flashes are at full strength. Closer ones fade, and at half this distance they are
    /// invisible.
    /// </summary>
    public float GlowFadeDistance { get; set; }

    /// <summary>
    /// Low graphics quality for slow computers: a quarter of the pixels, and simpler models. The camera's picture is opaque, so it hides
    /// everything drawn before it.
    /// </summary>
    public bool IsLowQuality { get; set; }

    /// <summary>
    /// For a few objects that the player looks at closely, outside battles: low quality doesn't simplify their models, and the frame rate
    /// drops while the player uses another window.
    /// </summary>
    public bool IsCloseUp { get; set; }

    /// <summary>The part of the screen that the camera fills, 0 to 1 from the lower left corner.</summary>
    public (float X, float Y, float Width, float Height) View { get; set; } = (0, 0, 1, 1);

    public float Aspect => Screen.Width * View.Width / (Screen.Height * View.Height);

    internal static Camera? Main => _live.FindLast(static camera => camera.IsMain);
    internal static IReadOnlyList<Camera> Live => _live;

    /// <summary>Converts a point in the world to pixels from the lower left corner. Z is its depth, negative behind the camera.</summary>
    public Vector3 ToScreen(Vector3 world)
    {
        var view = ToView(world);
        return new(view.X * Screen.Width, view.Y * Screen.Height, view.Z);
    }

    /// <summary>Converts a point in the world to screen coordinates from 0 to 1. Z is its depth, negative behind the camera.</summary>
    public Vector3 ToView(Vector3 world)
    {
        var local = Vector3.Transform(world - Node.Position, Quaternion.Conjugate(Node.Rotation));
        var half = OrthoHeight > 0 ? OrthoHeight / 2 : local.Z * MathF.Tan(FieldOfView * MathF.PI / 360);
        if (half == 0) half = 1e-6f;
        var (x, y) = (local.X / (half * Aspect), local.Y / half);
        return new(View.X + (x + 1) / 2 * View.Width, View.Y + (y + 1) / 2 * View.Height, local.Z);
    }

    /// <summary>Returns the ray from the camera through a pixel.</summary>
    public (Vector3 From, Vector3 Direction) RayThrough(Vector2 pixel)
    {
        var x = ((pixel.X / Screen.Width - View.X) / View.Width * 2 - 1) * Aspect;
        var y = (pixel.Y / Screen.Height - View.Y) / View.Height * 2 - 1;
        if (OrthoHeight > 0) return (Node.ToWorld(new Vector3(x, y, 0) * (OrthoHeight / 2)), Node.Forward);
        var slope = MathF.Tan(FieldOfView * MathF.PI / 360);
        return (Node.Position, Vector3.Normalize(Vector3.Transform(new(x * slope, y * slope, 1), Node.Rotation)));
    }

    internal override void WentLive() => _live.Add(this);
    internal override void WentOff() => _live.Remove(this);
    internal static void Reset() => _live.Clear();
}
