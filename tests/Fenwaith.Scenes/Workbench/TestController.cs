namespace Fenwaith.Tests;

/// <summary>Moves the node "Sphere" and shows the frame rate.</summary>
public sealed class TestController : Component
{
    private const float UpdateIntervalSeconds = 0.5f, DegreesPerSecond = 30;

    private Node? sphere;
    private double fpslastview;
    private int accel, steer;

    public required Label fpsText { get; init; }

    /// <summary>Speed of the node in kilometres per hour.</summary>
    public float speed { get; set; } = 30;

    public override void OnStarted() => sphere = Scenes.Find("Sphere");

    /// <param name="direction">Positive to steer right, negative to steer left.</param>
    public void setSteer(int direction) => steer = direction;
    public void setAccel(int direction) => accel = direction;

    public override void OnFrame()
    {
        if (Clock.Now > fpslastview + UpdateIntervalSeconds)
        {
            fpslastview = Clock.Now;
            fpsText.Text = $"{(int)(1 / Clock.Delta)} frames a second";
        }
        if (sphere.OrNull() == null) return;
        sphere!.Position += sphere.Forward * (MathF.Sign(accel) * speed * 1000 / 3600 * Clock.Delta);
        sphere.Rotation = Rotations.FromAngles(new(0, sphere.Angles.Y + MathF.Sign(steer) * DegreesPerSecond * Clock.Delta, 0));
    }
}
