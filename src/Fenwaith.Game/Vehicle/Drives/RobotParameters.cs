namespace Fenwaith.Game;

/// <summary>
/// What all robots share: their drive writes the node's pose itself. Their body is kinematic and becomes dynamic while something
/// foreign is near, so that walls hold it. Numbers that are public tune the vehicle; speeds are in km/h, turns in degrees a second.
/// </summary>
public abstract class RobotParameters : TrackController
{
    /// <summary>Leaves the body no speed of its own; contacts still push it out of walls.</summary>
    private const float FullDrag = 100;
    protected const float MetresPerSecond = 1000 / 3600f;

    /// <summary>Sine of the angle at which it still slides along a wall.</summary>
    protected const float Glancing = 0.4f;

    /// <summary>Against a wall that it faces more, it creeps along at less than so many km/h, and not at all head-on.</summary>
    private const float Creeping = 12;

    /// <summary>How much the way along one wall has to lead into another one, of 1, for both to be a corner.</summary>
    private const float Cornered = 0.2f;

    /// <summary>The last wall that it drove into, and when.</summary>
    private (double At, Vector3 Normal) _wall;

    /// <summary>Of flying machines.</summary>
    public float HeightFromGround { get; set; } = 3;
    public float VehicleRotationSpeed { get; set; } = 120;

    /// <summary>Takes the place of <see cref="VehicleRotationSpeed"/> at full throttle.</summary>
    public float VehicleAutoRotationSpeed { get; set; } = 25;

    /// <summary>km/h a second.</summary>
    public float AccelerationSpeed { get; set; } = 30;
    public float DeccelerationSpeed { get; set; } = 40;

    /// <summary>Degrees a second into a strafe, or into the bank of a flying machine.</summary>
    public float strafeSpeedAngle { get; set; } = 30;
    public float maxStrafeAngle { get; set; } = 20;
    public float strafeSpeed { get; set; } = 45;

    public float IdleEngineParticleSpeed { get; set; } = 1;
    public float BusyEngineParticleSpeed { get; set; } = 4;
    public IReadOnlyList<Emitter> LeftEngineEffect { get; set; } = [];
    public IReadOnlyList<Emitter> RightEngineEffect { get; set; } = [];
    public IReadOnlyList<Emitter> MiddleEngineEffect { get; set; } = [];
    public IReadOnlyList<Emitter> DusttrailEffect { get; set; } = [];

    /// <summary>Marks the centre of mass.</summary>
    public Node? COM { get; set; }

    /// <summary>Foreign solids near the robot.</summary>
    protected int numberActiveColliders { get; private set; }

    /// <summary>Something low is near, over which the robot rides: its body stays held.</summary>
    protected bool IsDynamicHighMin { get; set; }
    protected float AnalogRotateMultiplier { get; set; } = 50;
    protected Body? rigidbody { get; private set; }

    /// <summary>The player's own choice; bots and copies know only the digital rules.</summary>
    protected JoyTypeEnum JoyType => tankController is { isMine: true } ? Joystick : JoyTypeEnum.Digital;

    /// <summary>
    /// The choice is one for fingers. A keyboard knows only full speed, also for a player whose profile comes from a tablet.
    /// </summary>
    private static JoyTypeEnum Joystick => SystemUtils.IsMobilePlatform ? UserSettings.Instance.JoyType : JoyTypeEnum.Digital;
    protected bool IsBattleOver => gameManager is { IsGameOver: true };

    /// <summary>Whether the player's input counts: in a started battle, for the own vehicle.</summary>
    protected bool IsPlayerDriving =>
        isSetupReady && !isAI && !IsStopped && joyManager != null
        && tankController is { isMine: true } && GameManager.Instance is { IsGameStarted: true };

    /// <summary>
    /// Steering is mirrored. Who only brakes in a bend goes on turning to the same side, and an analog stick points where to go.
    /// </summary>
    protected bool IsInReverse => accelG < 0 && speed <= 0 && JoyType == JoyTypeEnum.Digital;

    /// <summary>Degrees a second at which it turns now.</summary>
    protected float TurnRate => AccelInUserControl ? VehicleAutoRotationSpeed : VehicleRotationSpeed;

    public override bool HoldsBody => numberActiveColliders == 0 || IsDynamicHighMin;

    public override void Created()
    {
        rigidbody = Node.Get<Body>();
        FollowJoystick();
    }

    /// <summary>With the smooth joystick its hull follows the aim.</summary>
    public void FollowJoystick() => FollowUp = RobotRotate || Joystick == JoyTypeEnum.Analog;

    public override void SetUp(VehicleController tankController, int maxSpeed, int maxReverseSpeed, bool isAI)
    {
        base.SetUp(tankController, maxSpeed, maxReverseSpeed, isAI);
        if (rigidbody == null) return;
        if (COM != null) rigidbody.CentreOfMass = COM.LocalPosition;
        rigidbody.Drag = FullDrag;
        rigidbody.TurnDrag = FullDrag;
        rigidbody.HasGravity = false;
        rigidbody.Frozen = Freeze.Turning; // walls shift it and never turn it
        rigidbody.IsSmooth = isAI; // bots drive in steps, players in frames
        rigidbody.IsKinematic = true; // the vehicle's own set-up lets it go where something is near already
    }

    /// <summary>A robot turns at full speed at once, so it takes no more than brings it to its course, or it would tremble across it.</summary>
    public override float SteeringFor(float angle) => Math.Clamp(angle * (180 / MathF.PI) / (TurnRate * Clock.Delta), -1, 1);

    public override void RotateLeft(float angle) => automaticSteer = angle == StopTurning ? 0 : -1;
    public override void RotateRight(float angle) => automaticSteer = angle == StopTurning ? 0 : 1;

    /// <summary>A foreign solid came near.</summary>
    public virtual void IncrementActiveColliders(string name)
    {
        numberActiveColliders++;
        UpdateBody();
    }

    public virtual void DecrementActiveColliders(string name)
    {
        numberActiveColliders = Math.Max(numberActiveColliders - 1, 0);
        UpdateBody();
    }

    /// <summary>After a jump to another place.</summary>
    public void ResetActiveColliders()
    {
        numberActiveColliders = 0;
        UpdateBody();
    }

    public void EnableDusttrailEffect() => Switch(DusttrailEffect, isOn: true);
    public void DisableDusttrailEffect() => Switch(DusttrailEffect, isOn: false);

    public void DisableEffectIfRobotDestroyed()
    {
        DisableDusttrailEffect();
        Switch(MiddleEngineEffect, isOn: false);
        Switch(LeftEngineEffect, isOn: false);
        Switch(RightEngineEffect, isOn: false);
    }

    public override void StopAsap()
    {
        base.StopAsap();
        DisableEffectIfRobotDestroyed();
    }

    /// <summary>What the player asks for in this frame.</summary>
    protected void ReadControls(JoyManager player)
    {
        steerG = player.Steer;
        accelG = player.Accel;
        IsUserControl = steerG != 0;
        AccelInUserControl = accelG == 1;
    }

    /// <summary>The engines of a side work when the robot turns away from it, all of them when it goes forward.</summary>
    protected void ShowEngines(float accel, float steer)
    {
        Blow(LeftEngineEffect, accel > 0 || steer > 0);
        Blow(RightEngineEffect, accel > 0 || steer < 0);
        Blow(MiddleEngineEffect, accel > 0);
    }

    /// <summary>Turns the robot about its own up axis, to the right.</summary>
    protected void Turn(float degrees) =>
        Node.Rotation = Quaternion.Normalize(Node.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180));

    /// <summary>The heading in which an analog stick points, seen from the camera.</summary>
    protected static Quaternion StickHeading(float steer, float accel)
    {
        var view = SceneNodeUtils.GetMainCamera()?.Node.Rotation ?? Quaternion.Identity;
        var yaw = new Quaternion(0, view.Y, 0, view.W);
        var ahead = yaw.LengthSquared() > 1e-6f ? Quaternion.Normalize(yaw) : Quaternion.Identity;
        return Turns.Looking(new(steer, 0, accel), Vector3.UnitY) * ahead;
    }

    protected void TurnTowards(Quaternion heading, float rate) =>
        Node.Rotation = Turns.Blend(Node.Rotation, heading, Clock.Delta * rate / AnalogRotateMultiplier);

    /// <summary>Lets the speed run out, never past 0.</summary>
    protected void SlowDown(float kmhPerSecond)
    {
        var most = kmhPerSecond * Clock.Delta;
        speed -= Math.Clamp(speed, -most, most);
    }

    /// <summary>Whether a contact is one of the hull with anything but the ground.</summary>
    protected bool IsHullAgainstThing(in Contact contact)
    {
        if (tankController is not { } vehicle || contact.Other.Node.Tag == "Terrain") return false;
        var part = contact.Mine.Node.Name;
        return part == vehicle.CollidersName || part == vehicle.TankClashColliderName;
    }

    /// <summary>Loses its speed to what it drives into, not to what it passes or backs away from.</summary>
    protected void StopAt(in Contact contact)
    {
        var way = Node.Forward * MathF.Sign(speed);
        var against = -Vector3.Dot(way, contact.Normal);
        if (against <= Glancing) return;
        var along = way + against * contact.Normal;
        var isInCorner = _wall.At == Clock.Now && Vector3.Dot(along, _wall.Normal) < -Cornered;
        _wall = (Clock.Now, contact.Normal);
        var isStopped = accelG == 0 || isInCorner;
        var most = isStopped ? 0 : MathF.Floor(Creeping * Math.Max(1 - against, 0)); // in whole km/h, or the shown speed would flicker
        speed = Math.Clamp(speed, -most, most);
    }

    private void UpdateBody()
    {
        if (rigidbody != null && tankController is { IsLocal: true, IsDestroyed: false }) rigidbody.IsKinematic = HoldsBody;
    }

    private void Blow(IReadOnlyList<Emitter> engines, bool isBusy)
    {
        foreach (var engine in engines) engine.StartSpeed = isBusy ? BusyEngineParticleSpeed : IdleEngineParticleSpeed;
    }

    private static void Switch(IReadOnlyList<Emitter> effects, bool isOn)
    {
        foreach (var effect in effects) effect.IsEmitting = isOn;
    }
}
