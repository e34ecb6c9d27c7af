namespace Fenwaith.Game;

/// <summary>
/// Controls the field of view of the hangar's camera. It's wider on narrow screens, so that nothing is cut off at the sides.
/// </summary>
public sealed class CameraAspect : Component
{
    /// <summary>Field of view on a wide screen, in degrees.</summary>
    public const float DefaultFieldOfView = 36;

    private const float NarrowScreenFactor = 57.35f / 43.36f, NarrowScreenThreshold = 1.25f, DefaultAspect = 16 / 9f;
    private const float MinZoom = 0.45f, MaxZoom = 1.2f, ZoomSpeed = 8;

    /// <summary>
    /// Radius in metres of a vehicle that fits the default field of view. For larger and smaller vehicles, the field of view changes by
    /// half as much as the radius.
    /// </summary>
    private const float DefaultRadius = 4.6f;

    /// <summary>Minimum factor by which a small vehicle reduces the field of view.</summary>
    private const float MinSizeFactor = 0.88f;

    /// <summary>Maximum factor by which a large vehicle increases the field of view.</summary>
    private const float MaxSizeFactor = 1.22f;

    private float _zoom = 1, _sizeFactor = 1;

    public required Camera Camera { get; init; }

    private static float FieldOfViewFactor =>
        DefaultAspect * Screen.Height / Screen.Width >= NarrowScreenThreshold ? NarrowScreenFactor : 1;
    private float TargetFieldOfView => DefaultFieldOfView * FieldOfViewFactor * _sizeFactor * _zoom;

    public override void OnCreated()
    {
        Camera.FieldOfView = DefaultFieldOfView * FieldOfViewFactor;
        Camera.IsCloseUp = true;
    }

    public override void OnFrame()
    {
        Camera.FieldOfView = Smoothing.Lerp(Camera.FieldOfView, TargetFieldOfView, Smoothing.GetFactor(ZoomSpeed, Clock.Delta));
        Camera.IsLowQuality = UserSettings.Instance.IsGameGraphicsLowQuality; // the setting can change at any time
    }

    /// <summary>Applies the current vehicle's field of view immediately instead of gradually.</summary>
    public void Setup3DCamera() => Camera.FieldOfView = TargetFieldOfView;

    public void Reset() => (_zoom, _sizeFactor) = (1, 1);

    /// <summary>Adapts the field of view to the size of a vehicle.</summary>
    /// <param name="radius">Metres from the centre of the vehicle to its farthest point.</param>
    public void AdaptToVehicleSize(float radius) =>
        _sizeFactor = Math.Clamp(0.5f + radius / DefaultRadius / 2, MinSizeFactor, MaxSizeFactor);

    /// <param name="steps">Number of steps. Positive steps zoom in, negative ones zoom out.</param>
    public void Zoom(float steps) => ZoomIn(MathF.Pow(0.9f, -steps));

    /// <summary>Zooms in by this factor. Factors below 1 zoom out.</summary>
    public void ZoomIn(float factor) => _zoom = Math.Clamp(_zoom / factor, MinZoom, MaxZoom);
}
