namespace Fenwaith.Game;

/// <summary>Adapts the hangar camera's field of view to the screen's shape and the displayed vehicle's size.</summary>
public class HangarLens : Component
{
    public const float DefaultFieldOfView = 36;
    private const float WideAspect = 16 / 9f;

    /// <summary>A 16:9 screen is at least this many times as wide as a narrow one. 4:3 is narrow, 3:2 isn't.</summary>
    private const float NarrowScreenThreshold = 1.25f;

    /// <summary>On narrow screens, this factor for the field of view shows about as much of the hangar's width.</summary>
    private const float NarrowScreenFactor = 57.35f / 43.36f;

    // Limits for the factor by which zooming changes the field of view. The smallest one shows the item largest.
    private const float MinZoomFactor = 0.45f, MaxZoomFactor = 1.2f;

    /// <summary>Factor for the field of view when the player zooms in by one step.</summary>
    private const float ZoomStepFactor = 0.9f;

    /// <summary>How quickly the field of view changes. See <see cref="Smoothing.GetFactor"/>.</summary>
    private const float ChangeSpeed = 8;

    /// <summary>Radius in metres of a vehicle that fits the default field of view.</summary>
    private const float DefaultRadius = 4.6f;

    // Limits for the factor by which the size of a vehicle changes the field of view
    private const float MinSizeFactor = 0.88f, MaxSizeFactor = 1.22f;

    private float _zoomFactor = 1, _sizeFactor = 1; // for the field of view

    public required Camera Camera { get; init; }

    /// <summary>Factor by which the screen's shape changes the field of view.</summary>
    private static float ScreenFactor
    {
        get
        {
            var wideScreenWidth = WideAspect * Screen.Height;
            var isNarrow = wideScreenWidth / Screen.Width >= NarrowScreenThreshold;
            return isNarrow ? NarrowScreenFactor : 1;
        }
    }

    protected float TargetFieldOfView => DefaultFieldOfView * ScreenFactor * _sizeFactor * _zoomFactor;

    public override void OnCreated()
    {
        Camera.FieldOfView = DefaultFieldOfView * ScreenFactor;
        Camera.IsCloseUp = true;
    }

    public override void OnFrame()
    {
        var changeFactor = Smoothing.GetFactor(ChangeSpeed, Clock.Delta);
        Camera.FieldOfView = Smoothing.Lerp(Camera.FieldOfView, TargetFieldOfView, changeFactor);
        Camera.IsLowQuality = UserSettings.Instance.Options.IsLowQuality; // the setting can change at any time
    }

    /// <summary>Ends the zoom, and forgets the size of the vehicle.</summary>
    public void Reset() => (_zoomFactor, _sizeFactor) = (1, 1);

    /// <summary>Adapts the field of view to the size of a vehicle. It changes by half as much as the radius.</summary>
    /// <param name="radius">Metres from the centre of the vehicle to its farthest point.</param>
    public void AdaptToVehicleSize(float radius) =>
        _sizeFactor = Math.Clamp(0.5f + radius / DefaultRadius / 2, MinSizeFactor, MaxSizeFactor);

    /// <param name="steps">Number of steps. Positive steps zoom in, negative ones zoom out.</param>
    public void ZoomBySteps(float steps) => Magnify(MathF.Pow(ZoomStepFactor, -steps));

    /// <param name="factor">How many times as large the item is shown as before. Values below 1 zoom out.</param>
    public void Magnify(float factor) => _zoomFactor = Math.Clamp(_zoomFactor / factor, MinZoomFactor, MaxZoomFactor);
}
