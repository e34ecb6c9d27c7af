namespace Fenwaith.Game;

/// <summary>The field of view of the hangar's camera. It is wider on narrow screens, so that nothing is cut off at the sides.</summary>
public sealed class CameraAspect : Component
{
    /// <summary>Field of view on a wide screen, in degrees.</summary>
    public const float DefaultFieldOfView = 36;

    private const float NarrowScreenFactor = 57.35f / 43.36f, MinNarrowness = 1.25f, DefaultAspect = 16 / 9f;
    private const float MinZoom = 0.45f, MaxZoom = 1.2f, ZoomSpeed = 8;

    /// <summary>
    /// Radius of a vehicle that fits the default field of view, in metres. For other sizes, the field of view compensates for half of the
    /// difference, by a factor between <see cref="MinSizeFactor"/> and <see cref="MaxSizeFactor"/>.
    /// </summary>
    private const float DefaultRadius = 4.6f, MinSizeFactor = 0.88f, MaxSizeFactor = 1.22f;

    private float _zoom = 1, _sizeFactor = 1;

    public required Camera Camera { get; init; }

    private static float ScreenFactor => DefaultAspect * Screen.Height / Screen.Width >= MinNarrowness ? NarrowScreenFactor : 1;
    private float TargetFieldOfView => DefaultFieldOfView * ScreenFactor * _sizeFactor * _zoom;

    public override void Created()
    {
        Camera.FieldOfView = DefaultFieldOfView * ScreenFactor;
        Camera.IsCloseUp = true;
    }

    public override void Frame()
    {
        Camera.FieldOfView = MathUtils.Lerp(Camera.FieldOfView, TargetFieldOfView, MathUtils.LerpFactor(ZoomSpeed, Clock.Delta));
        Camera.IsLowQuality = UserSettings.Instance.IsGameGraphicsLowQuality; // several places change this setting
    }

    /// <summary>Applies the field of view for the current vehicle immediately instead of gradually.</summary>
    public void Setup3DCamera() => Camera.FieldOfView = TargetFieldOfView;

    public void Reset() => (_zoom, _sizeFactor) = (1, 1);

    /// <summary>Adapts the field of view to a vehicle whose farthest point is this many metres from its centre.</summary>
    public void FitRadius(float reach) => _sizeFactor = Math.Clamp(0.5f + reach / DefaultRadius / 2, MinSizeFactor, MaxSizeFactor);

    /// <param name="steps">Positive to zoom in.</param>
    public void Zoom(float steps) => ZoomIn(MathF.Pow(0.9f, -steps));

    /// <summary>Zooms in by a factor.</summary>
    public void ZoomIn(float times) => _zoom = Math.Clamp(_zoom / times, MinZoom, MaxZoom);
}
