namespace Fenwaith.Engine;

/// <summary>Keeps a point visible by making everything between it and the camera see-through within a circle.</summary>
/// <param name="Radius">Radius of the circle in metres.</param>
/// <param name="Transparency">Transparency of the circle, from 0 (none) to 1 (as much as possible).</param>
public readonly record struct SeeThroughArea(Vector3 Centre, float Radius, float Transparency);

/// <summary>Draws the scene as seen from its node, along the node's forward axis.</summary>
public sealed class Camera : Component
{
    /// <summary>Whether this is the main camera. If several are live, the newest one is used.</summary>
    public bool IsMain { get; set; }

    /// <summary>Drawing order among cameras and screen layers; higher ones are drawn on top.</summary>
    public int DrawingOrder { get; set; }

    /// <summary>Mask of the layers that the camera draws; all but "VehicleInfo" by default.</summary>
    public int Mask { get; set; } = ~(1 << Layers.VehicleInfoLayer);

    /// <summary>Vertical field of view in degrees.</summary>
    public float FieldOfView { get; set; } = 60;
    public float HorizontalFieldOfView => 2 * float.RadiansToDegrees(MathF.Atan(HalfHeightPerMetre * Aspect));

    /// <summary>Half of the view's height at a distance of one metre: the tangent of half the field of view.</summary>
    internal float HalfHeightPerMetre => MathF.Tan(FieldOfView * MathF.PI / 360); // 360, because it's half of the angle

    /// <summary>Height of the view in metres for an orthographic camera; 0 for a perspective camera.</summary>
    public float OrthoHeight { get; set; }

    /// <summary>Keeps the object that the camera follows visible behind other objects.</summary>
    public SeeThroughArea TargetSeeThrough { get; set; }

    /// <summary>Keeps the object that the player aims at visible behind other objects.</summary>
    public SeeThroughArea AimSeeThrough { get; set; }

    /// <summary>Lights and glowing particles nearer than this, in metres, fade. At half of it, they are gone.</summary>
    public float GlowFadeDistance { get; set; }

    /// <summary>Whether to use a quarter of the pixels and simpler models.</summary>
    /// <remarks>The image is opaque then, and covers everything below.</remarks>
    public bool IsLowQuality { get; set; }

    /// <summary>Whether the camera shows a few objects up close, always in detail, as in the hangar.</summary>
    /// <remarks>Without focus, the game then saves power.</remarks>
    public bool IsCloseUp { get; set; }

    /// <summary>The part of the screen that the camera fills, as fractions from the lower left corner.</summary>
    public (float X, float Y, float Width, float Height) View { get; set; } = (0, 0, 1, 1);

    public float Aspect => Screen.Width * View.Width / (Screen.Height * View.Height);

    /// <summary>Converts a world position to pixels from the lower left corner.</summary>
    /// <remarks>Z is the depth, negative behind the camera.</remarks>
    public Vector3 ToScreen(Vector3 worldPosition)
    {
        var viewPosition = ToView(worldPosition);
        return new(viewPosition.X * Screen.Width, viewPosition.Y * Screen.Height, viewPosition.Z);
    }

    /// <summary>Converts a world position to fractions of the screen.</summary>
    /// <remarks>Z is the depth. Behind the camera, it is negative, and x and y are mirrored.</remarks>
    public Vector3 ToView(Vector3 worldPosition)
    {
        var localPosition = Vector3.Transform(worldPosition - Node.Position, Quaternion.Conjugate(Node.Rotation));
        var halfHeight = OrthoHeight > 0 ? OrthoHeight / 2 : localPosition.Z * HalfHeightPerMetre;
        if (halfHeight == 0) halfHeight = 1e-6f; // beside the camera, where nothing can be projected
        var (x, y) = (localPosition.X / (halfHeight * Aspect), localPosition.Y / halfHeight);
        return new(View.X + (x + 1) / 2 * View.Width, View.Y + (y + 1) / 2 * View.Height, localPosition.Z);
    }

    public (Vector3 Origin, Vector3 Direction) GetRayThrough(Vector2 pixel)
    {
        // Position in the view, relative to its centre. Y runs from -1 to 1.
        var x = ((pixel.X / Screen.Width - View.X) / View.Width * 2 - 1) * Aspect;
        var y = (pixel.Y / Screen.Height - View.Y) / View.Height * 2 - 1;
        if (OrthoHeight > 0) return (Node.ToWorld(new Vector3(x, y, 0) * (OrthoHeight / 2)), Node.Forward);
        Vector3 localDirection = new(x * HalfHeightPerMetre, y * HalfHeightPerMetre, 1);
        return (Node.Position, Vector3.Normalize(Vector3.Transform(localDirection, Node.Rotation)));
    }

    internal override void OnActivated() => Drawables.Cameras.Add(this);
    internal override void OnDeactivated() => Drawables.Cameras.Remove(this);
}
