using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Drives a vehicle from point to point, so that the same route can be observed and timed repeatedly.</summary>
public sealed class Benchmark : Component
{
    private const float deltaDistance = 5, StraightEnough = 2, FullSteer = 30;

    private int index, actualLoop = 1;
    private double fireTime;
    private ScriptedDriver _driver = null!;

    public required Vector3[] points { get; init; }
    public bool enable { get; set; } = true;
    public bool loop { get; set; }
    public int numberLoops { get; set; } = 1;
    public bool fire { get; set; }

    /// <summary>Seconds between two shots.</summary>
    public float fireDelay { get; set; } = 2;

    public float steer { get; private set; }
    public float accel { get; private set; }
    public bool rotateToNextPosition { get; private set; } = true;

    public override void Started() => _driver = Node.Get<ScriptedDriver>()!;

    public override void Frame()
    {
        if (enable) Drive();
        _driver.Accel = accel;
        _driver.Steer = steer;
        if (_driver.Vehicle.isMine) GameManager.Instance?.playerCamera?.SetRotationByTank(Node);
        if (!fire || Clock.Now < fireTime + fireDelay) return;
        fireTime = Clock.Now;
        _driver.Vehicle.Fire();
        After(0.5, _driver.Vehicle.StopFire);
    }

    public void RotateToNextPosition() => (rotateToNextPosition, accel) = (true, 0);

    private void Drive()
    {
        var way = points[index] - Node.Position;
        var heading = float.RadiansToDegrees(MathF.Atan2(way.X, way.Z));
        var left = MathUtils.ClampAngleWithin180(heading - Node.Angles.Y);
        steer = rotateToNextPosition ? Math.Clamp(left / FullSteer, -1, 1) : 0;
        if (rotateToNextPosition)
        {
            if (MathF.Abs(left) < StraightEnough) (rotateToNextPosition, accel) = (false, 1);
            return;
        }
        Node.Rotation = Rotations.FromAngles(new(0, heading, 0));
        if (new Vector2(way.X, way.Z).Length() < deltaDistance) GoOn();
    }

    private void GoOn()
    {
        RotateToNextPosition();
        index = (index + 1) % points.Length;
        if (index != 0) return;
        Log.Info($"actual loop {++actualLoop}");
        if (loop && numberLoops >= actualLoop) return;
        (steer, actualLoop, enable) = (0, 1, false);
    }
}
