namespace Fenwaith.Engine;

/// <summary>A round window from the eye to a point that shall be seen, whatever stands between them.</summary>
/// <param name="Radius">In metres.</param>
/// <param name="Openness">How clearly: 0 not at all, 1 as well as it can be.</param>
public readonly record struct Unveiling(Vector3 Middle, float Radius, float Openness);

/// <summary>Shows the scene from its node, looking along its forward axis.</summary>
public sealed class Camera : Component
{
    private static readonly List<Camera> _live = [];

    /// <summary>Of several main cameras the newest live one counts.</summary>
    public bool IsMain { get; set; }

    /// <summary>Cameras and screen layers share one order; higher is in front.</summary>
    public int Order { get; set; }

    /// <summary>The layers that it draws: all but "VehicleInfo" unless set.</summary>
    public int Mask { get; set; } = ~(1 << 12);

    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    /// <summary>The same from side to side: a wide window shows more.</summary>
    public float FieldOfViewAcross => 2 * float.RadiansToDegrees(MathF.Atan(MathF.Tan(FieldOfView * MathF.PI / 360) * Aspect));

    /// <summary>Above 0: no perspective, and so many metres high.</summary>
    public float FlatHeight { get; set; }

    /// <summary>For what the camera follows, and for what it aims at.</summary>
    public Unveiling Unveiled { get; set; }
    public Unveiling UnveiledAim { get; set; }

    /// <summary>Metres from which light is seen in full. Nearer to the eye it fades, and from halfway on there is none.</summary>
    public float LightFrom { get; set; }

    /// <summary>
    /// For weak machines: fewer pixels, stretched over its place, and plainer things. Whatever lies behind its picture is covered.
    /// </summary>
    public bool IsCoarse { get; set; }

    /// <summary>
    /// For a few things that the player looks at closely, and never in a battle: a coarse picture doesn't make them plainer, and while he is at
    /// other windows few pictures will do.
    /// </summary>
    public bool IsCloseUp { get; set; }

    /// <summary>The part of the screen, 0 to 1 from the lower left corner.</summary>
    public (float X, float Y, float Width, float Height) View { get; set; } = (0, 0, 1, 1);

    public float Aspect => Screen.Width * View.Width / (Screen.Height * View.Height);

    internal static Camera? Main => _live.FindLast(static camera => camera.IsMain);
    internal static IReadOnlyList<Camera> Live => _live;

    /// <summary>Pixel of a point of the world, from the lower left corner; z is its depth, negative behind the camera.</summary>
    public Vector3 ToScreen(Vector3 world)
    {
        var view = ToView(world);
        return new(view.X * Screen.Width, view.Y * Screen.Height, view.Z);
    }

    /// <summary>The same with the screen running from 0 to 1.</summary>
    public Vector3 ToView(Vector3 world)
    {
        var local = Vector3.Transform(world - Node.Position, Quaternion.Conjugate(Node.Rotation));
        var half = FlatHeight > 0 ? FlatHeight / 2 : local.Z * MathF.Tan(FieldOfView * MathF.PI / 360);
        if (half == 0) half = 1e-6f;
        var (x, y) = (local.X / (half * Aspect), local.Y / half);
        return new(View.X + (x + 1) / 2 * View.Width, View.Y + (y + 1) / 2 * View.Height, local.Z);
    }

    /// <summary>The line of sight through a pixel.</summary>
    public (Vector3 From, Vector3 Direction) RayThrough(Vector2 pixel)
    {
        var x = ((pixel.X / Screen.Width - View.X) / View.Width * 2 - 1) * Aspect;
        var y = (pixel.Y / Screen.Height - View.Y) / View.Height * 2 - 1;
        if (FlatHeight > 0) return (Node.ToWorld(new Vector3(x, y, 0) * (FlatHeight / 2)), Node.Forward);
        var slope = MathF.Tan(FieldOfView * MathF.PI / 360);
        return (Node.Position, Vector3.Normalize(Vector3.Transform(new(x * slope, y * slope, 1), Node.Rotation)));
    }

    internal override void WentLive() => _live.Add(this);
    internal override void WentOff() => _live.Remove(this);
    internal static void Reset() => _live.Clear();
}
