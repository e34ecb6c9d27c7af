namespace Fenwaith.Game;

/// <summary>The field of view of the player's camera. It's narrow in the sniper view.</summary>
public sealed class CameraLens
{
    private const float ZoomSpeed = 10, FieldOfViewPrecision = 0.1f;
    private const float MaxSniperFieldOfView = 16, DegreesPerZoomLevel = 0.15f;
    private const float GlowFadeDistance = 4, GlowFadeDistanceInScope = 8; // closer effects would glare

    private float _sniperFieldOfView = MaxSniperFieldOfView;
    public Camera? Camera { get; private set; }
    public float NormalFieldOfView { get; private set; }
    public bool IsSniper { get; private set; }

    /// <summary>Slows the camera's rotation in the sniper view, so that the image moves as fast as normal.</summary>
    public float RotationSpeedFactor => IsSniper ? _sniperFieldOfView / NormalFieldOfView : 1;

    public void SetUp(Camera camera)
    {
        Camera = camera;
        NormalFieldOfView = camera.FieldOfView;
        camera.GlowFadeDistance = GlowFadeDistance;
    }

    public static float GetSniperFieldOfView(float zoomLevel) => MaxSniperFieldOfView - DegreesPerZoomLevel * zoomLevel;

    public void SetZoomLevel(float zoomLevel) => _sniperFieldOfView = GetSniperFieldOfView(zoomLevel);
    public void NarrowSniperFieldOfView(float degrees) => _sniperFieldOfView = Math.Min(_sniperFieldOfView, degrees);

    /// <summary>Converts an angle above the crosshair to a height, as a fraction of the screen's upper half.</summary>
    public float GetHeightOnScreen(float degreesUp) => Camera == null
        ? 0
        : MathF.Tan(float.DegreesToRadians(degreesUp)) / MathF.Tan(float.DegreesToRadians(Camera.FieldOfView / 2));

    public void SetSniper(bool isSniper)
    {
        IsSniper = isSniper;
        Camera?.GlowFadeDistance = isSniper ? GlowFadeDistanceInScope : GlowFadeDistance;
    }

    public void ResetFieldOfView() => Camera?.FieldOfView = NormalFieldOfView;

    /// <param name="wideFieldOfView">The field of view outside the sniper view. On a slope, it's wider than normal.</param>
    public void Update(float wideFieldOfView, float seconds)
    {
        if (Camera is not { } camera) return;
        var targetFieldOfView = IsSniper ? _sniperFieldOfView : wideFieldOfView;
        var factor = Smoothing.GetFactor(ZoomSpeed, seconds);
        camera.FieldOfView = Smoothing.Lerp(camera.FieldOfView, targetFieldOfView, factor, FieldOfViewPrecision);
    }
}
