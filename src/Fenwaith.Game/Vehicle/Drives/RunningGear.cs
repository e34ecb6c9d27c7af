namespace Fenwaith.Game;

/// <summary>The visible wheels and tracks of a robot.</summary>
public sealed class RunningGear
{
    private const float DegreesPerRadian = 180 / MathF.PI;

    private readonly Node _robot;
    private readonly SprungWheel[] _wheels;
    private readonly TrackTexture _leftTrack, _rightTrack;

    public RunningGear(Node robot, IReadOnlyList<CarAxle> axles, Node? leftTrack, Node? rightTrack)
    {
        List<SprungWheel> wheels = [];
        foreach (var axle in axles)
        {
            if (axle.LeftWheel is { } left) wheels.Add(new(axle, left, axle.LeftBone, robot));
            if (axle.RightWheel is { } right) wheels.Add(new(axle, right, axle.RightBone, robot));
        }
        _robot = robot;
        _wheels = [.. wheels];
        _leftTrack = new(leftTrack);
        _rightTrack = new(rightTrack);
    }

    /// <summary>Rolls and steers the wheels as fast as the ground passes below them.</summary>
    /// <param name="turnSpeed">How fast the robot turns, in degrees per second, positive to the right.</param>
    public void RollWheels(float kmh, float turnSpeed, float seconds)
    {
        var distance = kmh * RobotMotion.MetresPerSecondPerKmh * seconds;
        var yawChange = turnSpeed * seconds / DegreesPerRadian;
        foreach (var wheel in _wheels) wheel.Roll(distance, yawChange);
    }

    /// <summary>Moves each track by some lengths of its texture.</summary>
    public void RunTracks(float left, float right)
    {
        _leftTrack.Run(left);
        _rightTrack.Run(right);
    }

    /// <summary>Lowers each wheel to the ground below it.</summary>
    /// <returns>The sum of the ground's normals below the wheels, and of an upward one in case there is no ground.</returns>
    public Vector3 PlaceOnGround(GroundProbe probe)
    {
        var up = _robot.Up;
        var normalSum = Vector3.UnitY;
        foreach (var wheel in _wheels) normalSum += wheel.FollowGround(probe, up);
        return normalSum;
    }
}
