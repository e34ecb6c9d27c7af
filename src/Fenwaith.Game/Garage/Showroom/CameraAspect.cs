namespace Fenwaith.Game;

/// <summary>The field of view of the hangar's camera. It is wider on narrow screens, so that nothing is cut off at the sides.</summary>
public sealed class CameraAspect : Component
{
    /// <summary>Field of view on a wide screen, in degrees.</summary>
    public const float Usual = 36;

    private const float Narrow = 57.35f / 43.36f, NarrowFrom = 1.25f, WidthOfUsual = 16 / 9f;
    private const float Nearest = 0.45f, Farthest = 1.2f, Pace = 8;

    /// <summary>
    /// Metres from the centre to the farthest point of a vehicle that fills the screen well. For other sizes, the field of view makes up
    /// for half of the difference, within these limits.
    /// </summary>
    private const float UsualReach = 4.6f, Smallest = 0.88f, Largest = 1.22f;

    private float _zoom = 1, _size = 1;

    public required Camera Camera { get; init; }

    private static float Narrowness => WidthOfUsual * Screen.Height / Screen.Width >= NarrowFrom ? Narrow : 1;
    private float Goal => Usual * Narrowness * _size * _zoom;

    public override void Created()
    {
        Camera.FieldOfView = Usual * Narrowness;
        Camera.IsCloseUp = true;
    }

    public override void Frame()
    {
        Camera.FieldOfView = MathUtils.Lerp(Camera.FieldOfView, Goal, MathUtils.ShareOfWay(Pace, Clock.Delta));
        Camera.IsCoarse = UserSettings.Instance.IsGameGraphicsLowQuality; // several places change this setting
    }

    /// <summary>Applies the field of view for the current vehicle at once instead of gradually.</summary>
    public void Setup3DCamera() => Camera.FieldOfView = Goal;

    public void Reset() => (_zoom, _size) = (1, 1);

    /// <summary>Adapts the field of view to a vehicle whose farthest point is this many metres from its centre.</summary>
    public void Fit(float reach) => _size = Math.Clamp(0.5f + reach / UsualReach / 2, Smallest, Largest);

    /// <param name="steps">Positive to zoom in.</param>
    public void Zoom(float steps) => Enlarge(MathF.Pow(0.9f, -steps));

    /// <summary>Zooms in by a factor.</summary>
    public void Enlarge(float times) => _zoom = Math.Clamp(_zoom / times, Nearest, Farthest);
}
