namespace Fenwaith.Game;

/// <summary>
/// The drive of robots on wheels or tracks. The wheels are only shown: each has a spring of its own to follow the ground, and turns as fast
/// as the ground passes below it.
/// </summary>
public class DriveParameters : TrackStrafeController
{
    private RunningGear _gear = null!; // created with the component
    private RollingMotion _motion; // the movement that wheels and tracks show

    public IReadOnlyList<CarAxle> axles { get; set; } = [];
    public Node? leftTrack { get; set; }
    public Node? rightTrack { get; set; }

    /// <summary>How far the track's texture scrolls in a minute for each km/h, in texture lengths.</summary>
    public float trackTextureSpeed { get; set; } = 1;

    public override DriveAnimation Animation => _motion.ToAnimation();

    public override void OnCreated()
    {
        base.OnCreated();
        _gear = new(Node, axles, leftTrack, rightTrack);
    }

    public override void OnFrame()
    {
        if (IsBot && IsAnimatedEachFrame) Roll(_motion, Clock.Delta);
        if (ActiveControls is not { } controls) return;
        UpdateStrafing(controls);
        ReadInput(controls, isMirroredInReverse: true);
        Drive(Input);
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
            Motion.Speed = motion.Kmh;
            _gear.PlaceOnGround(Ground);
        }
        Roll(motion, seconds);
    }

    protected override Vector3? MeasureGroundNormal() => Vector3.Normalize(_gear.PlaceOnGround(Ground));

    protected override float MeasureGroundHeight()
    {
        var height = Ground.GetHeightAtCorners(RobotGround.GroundLayers, out var standingCornerCount);
        Motion.IsOnOneCorner = standingCornerCount == 1;
        return height;
    }

    protected override void ShowMovement(float steering)
    {
        _motion = new(Speed, steering);
        if (!IsBot) Roll(_motion, Clock.Delta); // a bot moves in physics steps, but its wheels turn in each frame
    }

    private void Roll(RollingMotion motion, float seconds)
    {
        Engines.SetDust(motion.IsVisible);
        _gear.RollWheels(
            distance: motion.Kmh * RobotMotion.MetresPerSecondPerKmh * seconds,
            yawChange: motion.Steering * TurnSpeed * seconds / (180 / MathF.PI));
        // to turn on the spot, the tracks run in opposite directions
        var trackDifference = motion.Kmh == 0 ? motion.Steering * MaxSpeed / 2 : 0;
        _gear.RunTracks(
            left: seconds * (motion.Kmh + trackDifference) * trackTextureSpeed / 60,
            right: seconds * (motion.Kmh - trackDifference) * trackTextureSpeed / 60);
    }
}

/// <summary>The drive of a robot that rolls on a ball. The robot stands on a single point, and leans with the ground around it.</summary>
public sealed class RolloParameters : DriveParameters
{
    private const float MinEdgeDepth = 1.3f, MaxNormalChange = 10;

    public RolloParameters() => Suspension.MaxNormalChange = MaxNormalChange;

    public override void OnTouched(in Contact contact) => HandleCollision(contact, recoilImpulse: 0);

    protected override Vector3? MeasureGroundNormal() =>
        Ground.GetNormal(-Node.Up, RobotGround.GroundLayers, RobotGround.GroundLayers, MinEdgeDepth);

    protected override float MeasureGroundHeight() => Ground.GetHeightAtCentre(RobotGround.GroundLayers);
}

/// <summary>
/// Drives a robot without visible moving parts. The robot leans with the ground below its corners. No vehicle uses this drive yet, because
/// all current robots on wheels have wheels that turn.
/// </summary>
public sealed class DriveGotchaParameters : DriveParameters
{
    private const float MinEdgeDepth = 1;

    protected override Vector3? MeasureGroundNormal() =>
        Ground.GetNormal(-Vector3.UnitY, RobotGround.SolidLayers, RobotGround.SolidLayers, MinEdgeDepth);
}
