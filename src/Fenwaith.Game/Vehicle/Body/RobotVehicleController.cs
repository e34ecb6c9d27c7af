namespace Fenwaith.Game;

/// <summary>Base of all robots. Their speed comes from the drive. When destroyed, a robot either leaves a wreck or disappears.</summary>
public abstract partial class RobotVehicleController : VehicleController
{
    private Node? _smoke;

    /// <summary>Nodes that are only shown at high graphics quality.</summary>
    public IReadOnlyList<Node> DetailNodes { get; set; } = [];
    public Node? WreckCentreOfMass { get; set; }

    public override VehicleNodeNames NodeNames => VehicleNodeNames.Robot;

    public override float CurrentSpeedSquare
    {
        get => IsLocal ? CurrentSpeed * CurrentSpeed : base.CurrentSpeedSquare;
        set => base.CurrentSpeedSquare = value;
    }

    public override float CurrentSpeed => IsLocal ? MathF.Abs(Drive?.Speed ?? 0) : base.CurrentSpeed;
    public override bool IsMovingBackward => Drive is { Speed: < 0 };

    /// <summary>Driving and turning strain a robot's engine alike, so throttle and steering are both replaced by their sum.</summary>
    protected override DriveInput EngineLoad
    {
        get
        {
            var load = MathF.Abs(base.EngineLoad.Throttle) + MathF.Abs(base.EngineLoad.Steering);
            return new(load, load);
        }
    }

    public override void ApplyGraphicsQuality(bool isGfxLowQuality)
    {
        base.ApplyGraphicsQuality(isGfxLowQuality);
        foreach (var node in DetailNodes) node.IsOn = !isGfxLowQuality;
    }

    /// <summary>Only the graphics quality switches detail nodes on and off. A shot could otherwise show them at low quality.</summary>
    public override bool CanUseEffect(Node effect) => !DetailNodes.Contains(effect);

    public override void Explode(Node? shooter = null)
    {
        base.Explode(shooter);
        Wreck.Freeze();
        Node.Find(NodeNames.HullCollider)?.IsOn = false;
        IntactModel?.IsOn = false;

        // Random, but the same on all clients, because a wreck is an obstacle.
        var disappears = GameNetwork.Client.Room.FlipCoin(PlayerId);
        if (disappears) HideRobot();
        else LeaveWreck();
        Wreck.PlayExplosion(Node, Joints.TurretPosition);
    }

    protected virtual void LeaveWreck()
    {
        if (Wreck.Model is not { } wreck) return;
        Wreck.ShowWithGuns(Weapons.Mounts);
        // The wreck keeps the robot's pose. A robot's torso is its turret, and its arms raise the guns like a mantlet.
        wreck.Find(VehicleNodeNames.Turret)?.LocalRotation = Joints.TurretRotation;
        wreck.Find(VehicleNodeNames.Mantlet)?.LocalRotation = Joints.GunRotation;
        if (rigidbody != null && WreckCentreOfMass != null) rigidbody.CentreOfMass = WreckCentreOfMass.LocalPosition;
        _smoke = Wreck.StartSmoke();
    }

    /// <summary>Hides what is left of a destroyed robot, so that it can no longer be seen or collided with.</summary>
    protected void HideRobot()
    {
        SceneNodeUtils.DeActivate(Visibility.Shadow);
        SceneNodeUtils.DeActivate(Node.Find(NodeNames.Colliders));
        SceneNodeUtils.DeActivate(Wreck.Model);
        BotParts.Obstacle?.Destroy();
    }

    protected override AimJoints CreateJoints() => new RobotAimJoints(this);

    /// <summary>Does nothing, because the drive keeps robots upright.</summary>
    protected override void KeepUpright(Body body, float seconds) { }

    protected override void FixedUpdateOddFrame()
    {
        base.FixedUpdateOddFrame();
        // Smoke rises straight up, even if the wreck is tilted.
        if (_smoke is { IsGone: false }) _smoke.Rotation = Quaternion.Identity;
    }
}

/// <summary>A robot that rides on wheels, tracks or a ball.</summary>
public sealed class RidingVehicleController : RobotVehicleController
{
    public override void Explode(Node? shooter = null)
    {
        (Drive as PlayerWheelsController)?.DisableWheelColliders(); // the wheels of other drives are only shown
        base.Explode(shooter);
    }
}

/// <summary>A robot with legs. Its wreck disappears after two minutes, so that it doesn't block the way forever.</summary>
public sealed class WalkingVehicleController : RobotVehicleController
{
    private const float WreckLifetimeSeconds = 120;

    public Speaker? StepAudio { get; set; }

    public void PlayStepSound()
    {
        if (!IsDestroyed && !IsCulled) StepAudio?.PlayOnce(StepAudio.Sound);
    }

    protected override void LeaveWreck()
    {
        base.LeaveWreck();
        RunAfter(WreckLifetimeSeconds, HideRobot);
    }
}
