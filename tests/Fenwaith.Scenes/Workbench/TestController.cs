namespace Fenwaith.Tests;

/// <summary>Moves the node "Sphere" and shows the frame rate.</summary>
public sealed class TestController : Component
{
    private const float UpdateIntervalSeconds = 0.5f, DegreesPerSecond = 30;

    private Node? _sphere;
    private double _lastFpsUpdateTime;
    private int _throttle, _steering;

    public required Label FrameRateLabel { get; init; }

    /// <summary>Speed of the node in kilometres per hour.</summary>
    public float Speed { get; set; } = 30;

    public override void OnStarted() => _sphere = Scenes.Find("Sphere");

    /// <param name="direction">Positive to steer right, negative to steer left.</param>
    public void SetSteering(int direction) => _steering = direction;
    public void SetThrottle(int direction) => _throttle = direction;

    public override void OnFrame()
    {
        if (Clock.Now > _lastFpsUpdateTime + UpdateIntervalSeconds)
        {
            _lastFpsUpdateTime = Clock.Now;
            FrameRateLabel.Text = $"{(int)(1 / Clock.Delta)} frames a second";
        }
        if (_sphere.OrNull() == null) return;
        _sphere!.Position += _sphere.Forward * (MathF.Sign(_throttle) * Speed * 1000 / 3600 * Clock.Delta);
        _sphere.Rotation = Rotations.FromAngles(new(0, _sphere.Angles.Y + MathF.Sign(_steering) * DegreesPerSecond * Clock.Delta, 0));
    }
}
