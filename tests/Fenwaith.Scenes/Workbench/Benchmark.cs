using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Drives a vehicle from point to point, so that the same route can be observed and timed repeatedly.</summary>
public sealed class Benchmark : Component
{
    private const float deltaDistance = 5, MaxAngleError = 2, FullSteerAngle = 30;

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

    public override void OnStarted() => _driver = Node.Get<ScriptedDriver>()!;

    public override void OnFrame()
    {
        if (enable) Drive();
        _driver.Throttle = accel;
        _driver.Steering = steer;
        if (_driver.Vehicle.isMine) GameManager.Instance?.playerCamera?.SetRotationByTank(Node);
        if (!fire || Clock.Now < fireTime + fireDelay) return;
        fireTime = Clock.Now;
        _driver.Vehicle.Fire();
        After(0.5, _driver.Vehicle.StopFire);
    }

    public void RotateToNextPosition() => (rotateToNextPosition, accel) = (true, 0);

    private void Drive()
    {
        var direction = points[index] - Node.Position;
        var heading = float.RadiansToDegrees(MathF.Atan2(direction.X, direction.Z));
        var remainingAngle = MathUtils.ClampAngleWithin180(heading - Node.Angles.Y);
        steer = rotateToNextPosition ? Math.Clamp(remainingAngle / FullSteerAngle, -1, 1) : 0;
        if (rotateToNextPosition)
        {
            if (MathF.Abs(remainingAngle) < MaxAngleError) (rotateToNextPosition, accel) = (false, 1);
            return;
        }
        Node.Rotation = Rotations.FromAngles(new(0, heading, 0));
        if (new Vector2(direction.X, direction.Z).Length() < deltaDistance) StartNextLeg();
    }

    private void StartNextLeg()
    {
        RotateToNextPosition();
        index = (index + 1) % points.Length;
        if (index != 0) return;
        Log.Info($"actual loop {++actualLoop}");
        if (loop && numberLoops >= actualLoop) return;
        (steer, actualLoop, enable) = (0, 1, false);
    }
}
