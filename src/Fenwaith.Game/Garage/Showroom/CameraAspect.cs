namespace Fenwaith.Game;

/// <summary>The lens of the hangar's camera. On a narrow screen it sees more, so that nothing is cut at the sides.</summary>
public sealed class CameraAspect : Component
{
    /// <summary>Degrees, on a wide screen.</summary>
    public const float Usual = 36;

    private const float Narrow = 57.35f / 43.36f, NarrowFrom = 1.25f, WidthOfUsual = 16 / 9f;
    private const float Nearest = 0.45f, Farthest = 1.2f, Pace = 8;

    /// <summary>The reach of a vehicle that fills the picture well. Small ones are brought half-way nearer.</summary>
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
        Camera.IsCoarse = UserSettings.Instance.IsGameGraphicsLowQuality; // the options, a backup and the first battle all choose it
    }

    /// <summary>For the vehicle that stands there, at once in place of gliding.</summary>
    public void Setup3DCamera() => Camera.FieldOfView = Goal;

    public void Reset() => (_zoom, _size) = (1, 1);

    /// <summary>For a vehicle whose farthest point is so many metres from its middle.</summary>
    public void Fit(float reach) => _size = Math.Clamp(0.5f + reach / UsualReach / 2, Smallest, Largest);

    /// <param name="steps">Above 0 brings things nearer.</param>
    public void Zoom(float steps) => Enlarge(MathF.Pow(0.9f, -steps));

    /// <summary>What is seen looks so many times as large.</summary>
    public void Enlarge(float times) => _zoom = Math.Clamp(_zoom / times, Nearest, Farthest);
}
