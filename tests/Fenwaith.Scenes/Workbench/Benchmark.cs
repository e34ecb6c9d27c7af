/*
 * Drives in two alternating phases: it turns on the spot without throttle until the heading is
 * within 2 degrees, then goes straight at full throttle until the next point is closer than 5.
 * OnFrame lets Drive set the controls, then passes them to the ScriptedDriver on the same node,
 * which must exist. Waypoints must not be empty while driving.
 */
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Drives a vehicle from point to point, so that the same route can be observed and timed repeatedly.</summary>
public sealed class Benchmark : Component
{
    private const float ArrivalDistance = 5, MaxAngleError = 2, FullSteerAngle = 30;

    private int index, _currentLap = 1;
    private double _nextFireTime;
    private ScriptedDriver _driver = null!;

    public required Vector3[] Waypoints { get; init; }
    public bool IsDriving { get; set; } = true;
    public bool IsRepeating { get; set; }
    public int LapCount { get; set; } = 1;
    public bool IsFiring { get; set; }

    /// <summary>Seconds between two shots.</summary>
    public float FireInterval { get; set; } = 2;

    public float Steering { get; private set; }
    public float Throttle { get; private set; }
    public bool IsTurningToNextPoint { get; private set; } = true;

    public override void OnStarted() => _driver = Node.Get<ScriptedDriver>()!;

    public override void OnFrame()
    {
        if (IsDriving) Drive();
        _driver.Throttle = Throttle;
        _driver.Steering = Steering;
        if (_driver.Vehicle.isMine) GameManager.Instance?.playerCamera?.LookAlong(Node);
        // Despite its name, _nextFireTime holds the time of the last shot, so the interval is
        // added here.
        if (!IsFiring || Clock.Now < _nextFireTime + FireInterval) return;
        _nextFireTime = Clock.Now;
        _driver.Vehicle.Weapons.FireGuns();
        RunAfter(0.5, () => _driver.Vehicle.Weapons.StopFire());
    }

    public void RotateToNextPosition() => (IsTurningToNextPoint, Throttle) = (true, 0);

    private void Drive()
    {
        var direction = Waypoints[index] - Node.Position;
        var heading = float.RadiansToDegrees(MathF.Atan2(direction.X, direction.Z));
        var remainingAngle = Angles.ToSigned(heading - Node.Angles.Y);
        // Steers in proportion to the angle: 15 degrees give 0.5, and 30 or more give full
        // steering.
        Steering = IsTurningToNextPoint ? Math.Clamp(remainingAngle / FullSteerAngle, -1, 1) : 0;
        if (IsTurningToNextPoint)
        {
            if (MathF.Abs(remainingAngle) < MaxAngleError) (IsTurningToNextPoint, Throttle) = (false, 1);
            return;
        }
        Node.Rotation = Rotations.FromAngles(new(0, heading, 0));
        if (new Vector2(direction.X, direction.Z).Length() < ArrivalDistance) StartNextLeg();
    }

    private void StartNextLeg()
    {
        RotateToNextPosition();
        index = (index + 1) % Waypoints.Length;
        if (index != 0) return;
        // The increment inside the log text is what counts laps, so it must survive if the message
        // goes. With IsRepeating and a LapCount of 3, driving goes on at 2 and 3 and stops at 4,
        // after three laps.
        Log.Info($"actual loop {++_currentLap}");
        if (IsRepeating && LapCount >= _currentLap) return;
        (Steering, _currentLap, IsDriving) = (0, 1, false);
    }
}
