namespace Fenwaith.Game;

/// <summary>
/// A drive on wheels. Each wheel has a spring of its own to follow the ground, and turns as fast as the ground passes below it.
/// </summary>
public class DriveParameters : TrackStrafeController
{
    private const float DegreesPerRadian = 180 / MathF.PI;

    /// <summary>
    /// A vehicle counts as standing still if the sum of its speed and steering is below this. The threshold isn't 0, because the values of
    /// a remote vehicle fade out gradually.
    /// </summary>
    private const float StandingThreshold = 0.1f;

    private RunningGear _gear = new([], new(track: null), new(track: null));

    /// <summary>The movement that wheels and tracks show.</summary>
    private RollingMotion _motion;

    public IReadOnlyList<CarAxle> axles { get; set; } = [];
    public Node? leftTrack { get; set; }
    public Node? rightTrack { get; set; }

    /// <summary>How far the track's texture scrolls in a minute for each km/h, in texture lengths.</summary>
    public float trackTextureSpeed { get; set; } = 1;

    public override DriveAnimation Animation => _motion.ToAnimation();

    public override void OnCreated()
    {
        base.OnCreated();
        _gear = RunningGear.Create(Node, axles, leftTrack, rightTrack);
    }

    public override void OnFrame()
    {
        if (IsBot && IsAnimatedEachFrame) Roll(_motion, Clock.Delta);
        if (ActiveControls is not { } controls) return;
        UpdateStrafing(controls);
        ReadInput(controls);
        MirrorSteeringInReverse();
        UpdateWheels(Input.Throttle, Input.Steering);
    }

    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel)
    {
        var normal = Suspension.SmoothNormal(Vector3.Normalize(_gear.PlaceOnGround(Ground, Node.Up)));
        ShowMovement(steer);
        return Hull.IsOnOneCorner ? Vector3.UnitY : normal;
    }

    public override Vector3 GetDynamicHeight()
    {
        var height = Ground.GetHeightAtCorners(RobotGround.GroundLayers, out var standingCornerCount);
        Hull.IsOnOneCorner = standingCornerCount == 1;
        return Suspension.GetStepToGround(height);
    }

    public override void AnimateRemoteVehicle(DriveAnimation received)
    {
        _motion = new(Animation.MoveTowards(received));
        Animate(Animation, Clock.Delta);
    }

    public override void Animate(DriveAnimation animation, float seconds)
    {
        var motion = new RollingMotion(animation);
        if (Vehicle is { IsLocal: false })
        {
            Speed = motion.Kmh;
            _gear.PlaceOnGround(Ground, Node.Up);
        }
        Roll(motion, seconds);
    }

    /// <summary>
    /// Animates the drive at the robot's current speed. A bot's drive is animated in <see cref="OnFrame"/> instead, because it moves in
    /// physics steps.
    /// </summary>
    protected void ShowMovement(float steer)
    {
        _motion = new(Speed, steer);
        if (!IsBot) Roll(_motion, Clock.Delta);
    }

    private void Roll(RollingMotion motion, float seconds)
    {
        var (kmh, steering) = motion;
        Engines.SetDust(MathF.Abs(kmh) + MathF.Abs(steering) > StandingThreshold);
        var distance = kmh * MetresPerSecondPerKmh * seconds;
        var yawChange = steering * VehicleRotationSpeed * seconds / DegreesPerRadian;
        _gear.RollWheels(distance, yawChange);
        var trackDifference = kmh == 0 ? steering * MaxSpeed / 2 : 0; // the tracks run in opposite directions to turn on the spot
        _gear.RunTracks(
            left: seconds * (kmh + trackDifference) * trackTextureSpeed / 60,
            right: seconds * (kmh - trackDifference) * trackTextureSpeed / 60);
    }
}
