namespace Fenwaith.Game;

/// <summary>
/// The drive of robots on wheels or tracks. The wheels are only shown: each has a spring of its own to follow the ground, and turns as fast
/// as the ground passes below it.
/// </summary>
public partial class DriveParameters : TrackStrafeController
{
    private const float DegreesPerRadian = 180 / MathF.PI, SecondsPerMinute = 60;

    private RunningGear _gear = null!; // created with the component
    private RollingMotion _rollingMotion; // the movement that wheels and tracks show, and that other clients receive

    public IReadOnlyList<CarAxle> Axles { get; set; } = [];
    public Node? LeftTrack { get; set; }
    public Node? RightTrack { get; set; }

    /// <summary>How far the track's texture scrolls in a minute for each km/h, in texture lengths.</summary>
    public float TrackTextureSpeed { get; set; } = 1;

    public override DriveAnimation Animation => _rollingMotion.ToAnimation();

    public override void OnCreated()
    {
        base.OnCreated();
        _gear = new(Node, Axles, LeftTrack, RightTrack);
    }

    /// <summary>Drives the player's own robot. The AI drives bots in physics steps, in which their wheels would turn jerkily.</summary>
    public override void OnFrame()
    {
        if (IsBot && IsAnimatedEachFrame) TurnWheels(_rollingMotion, Clock.Delta);
        if (ActiveControls is not { } controls) return;
        UpdateStrafing(controls);
        ReadInput(controls, isMirroredInReverse: true);
        Drive(Input);
    }

    protected override void ShowMovement(float steering)
    {
        _rollingMotion = new(Speed, steering);
        if (!IsBot) TurnWheels(_rollingMotion, Clock.Delta);
    }

    public override void AnimateRemoteVehicle(DriveAnimation received)
    {
        _rollingMotion = new(Animation.MoveTowards(received));
        Animate(Animation, Clock.Delta);
    }

    public override void Animate(DriveAnimation animation, float seconds)
    {
        var motion = new RollingMotion(animation);
        var isRemote = Vehicle is { IsLocal: false };
        if (isRemote)
        {
            Motion.Speed = motion.Kmh;
            _gear.PlaceOnGround(Ground);
        }
        TurnWheels(motion, seconds);
    }

    private void TurnWheels(RollingMotion motion, float seconds)
    {
        Engines.SetDust(motion.IsVisible);
        var distance = motion.Kmh * RobotMotion.MetresPerSecondPerKmh * seconds;
        var yawChange = motion.Steering * TurnSpeed * seconds / DegreesPerRadian;
        _gear.RollWheels(distance, yawChange);
        // To turn on the spot, the tracks run in opposite directions, at up to half the maximum speed.
        var isOnSpot = motion.Kmh == 0;
        var turnKmh = isOnSpot ? motion.Steering * MaxSpeed / 2 : 0;
        _gear.RunTracks(left: GetTextureLengths(motion.Kmh + turnKmh), right: GetTextureLengths(motion.Kmh - turnKmh));

        float GetTextureLengths(float kmh) => seconds * kmh * TrackTextureSpeed / SecondsPerMinute;
    }

    protected override IGroundSensor CreateGroundSensor() => new WheelSensor(Ground, _gear);
}
