namespace Fenwaith.Game;

/// <summary>The visible wheels and tracks of a robot.</summary>
public sealed class RunningGear(SprungWheel[] wheels, TrackTexture leftTrack, TrackTexture rightTrack)
{
    private const float SuspensionSpeed = 3;

    public static RunningGear Create(Node robot, IReadOnlyList<CarAxle> axles, Node? leftTrack, Node? rightTrack)
    {
        List<SprungWheel> wheels = [];
        foreach (var axle in axles)
        {
            if (axle.leftWheelJoint is { } left) wheels.Add(new(axle, left, axle.leftBone, robot));
            if (axle.rightWheelJoint is { } right) wheels.Add(new(axle, right, axle.rightBone, robot));
        }
        return new([.. wheels], new(leftTrack), new(rightTrack));
    }

    /// <param name="distance">How far the robot has driven, in metres.</param>
    /// <param name="yawChange">How far the robot has turned, in radians.</param>
    public void RollWheels(float distance, float yawChange)
    {
        foreach (var wheel in wheels) wheel.Roll(distance, yawChange);
    }

    /// <summary>Moves each track by some lengths of its texture.</summary>
    public void RunTracks(float left, float right)
    {
        leftTrack.Run(left);
        rightTrack.Run(right);
    }

    /// <summary>Lowers each wheel to the ground below it.</summary>
    /// <returns>The sum of the ground's normals.</returns>
    public Vector3 PlaceOnGround(RobotGround ground, Vector3 up)
    {
        var normalSum = Vector3.UnitY;
        foreach (var wheel in wheels)
        {
            if (wheel.Axle.IsUpper) continue;
            // ignores the suspension, which moves only the visible wheel
            var restPosition = wheel.Joint.Position - up * wheel.HeightOffset;
            if (ground.FindGroundBelow(restPosition, startHeight: 1, -up, RobotGround.GroundLayers, out var hit, out var depth))
            {
                wheel.GroundDistance = depth;
                normalSum += hit.Normal;
            }
            wheel.UpdateSuspension(Clock.Delta * SuspensionSpeed);
        }
        return normalSum;
    }
}
