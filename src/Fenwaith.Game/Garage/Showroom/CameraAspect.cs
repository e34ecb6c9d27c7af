namespace Fenwaith.Game;

/// <summary>The lens of the hangar's camera. On a narrow screen it sees more, so that nothing is cut at the sides.</summary>
public sealed class CameraAspect : Component
{
    /// <summary>Degrees, on a wide screen.</summary>
    public const float Usual = 36;

    private const float Narrow = 57.35f / 43.36f, NarrowFrom = 1.25f, WidthOfUsual = 16 / 9f;
    private const float Nearest = 0.45f, Farthest = 1.2f, Pace = 8;

    private float _zoom = 1;

    public required Camera Camera { get; init; }

    private static float Fit => WidthOfUsual * Screen.Height / Screen.Width >= NarrowFrom ? Narrow : 1;

    public override void Created() => Camera.FieldOfView = Usual * Fit;

    public override void Frame() => Camera.FieldOfView = MathUtils.Lerp(Camera.FieldOfView, Usual * Fit * _zoom, MathUtils.ShareOfWay(Pace, Clock.Delta));

    public void Reset() => _zoom = 1;

    /// <param name="steps">Above 0 brings things nearer.</param>
    public void Zoom(float steps) => _zoom = Math.Clamp(_zoom * MathF.Pow(0.9f, steps), Nearest, Farthest);
}
