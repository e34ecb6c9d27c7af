namespace Fenwaith.Game;

/// <summary>Hovers at a fixed height over whatever is below, and leans into its turns.</summary>
public sealed class FlightParameters : RobotParameters
{
    /// <summary>Metres a second by which it corrects its height, in long frames as in short ones.</summary>
    private const float Lifting = 12;
    private const float Reach = 200, Recoil = 100000, SmallTurn = 10;

    /// <summary>Metres a second squared, and metres by which a roof may go down from one step to the next without having ended.</summary>
    private const float Sinking = 6, SameRoof = 0.1f;
    private const float None = float.NegativeInfinity;

    private static readonly int _ground = GameLayerUtils.GetRaycastLayerMaskWithWreck();

    /// <summary>Its bank in degrees; below 0 it leans to its right.</summary>
    private float actualStrafe;
    private Node? jointTurret;

    /// <summary>
    /// Height of the vehicle below. Where that ends, the machine sinks as if it fell: the edges of a vehicle that moves come and go
    /// below it, and it would hop at each of them.
    /// </summary>
    private float _roof = None;
    private float _sinking;

    /// <summary>
    /// Metres a second by which the air carries it along. To move its node in a frame instead would undo a bot's last step.
    /// </summary>
    public Vector3 Wind { get; set; }

    public override void Started() => speed = 0;

    public override void Frame()
    {
        IsStrafe = false;
        if (!IsPlayerDriving || joyManager is not { } player) return;
        ReadControls(player);
        if (IsInReverse) steerG = -steerG;
        UpdateWheels(accelG, steerG);
    }

    /// <summary>On a copy only height, bank and engines: the network moves and turns it.</summary>
    public override void UpdateWheels(float accel, float steer)
    {
        if (IsStopped)
        {
            speed = 0; // the wreck falls by itself
            return;
        }
        if (IsBattleOver) (accel, steer) = (0, 0);
        var isDigital = JoyType == JoyTypeEnum.Digital;
        if (automaticSteer != 0) steer = automaticSteer;
        if (isDigital) accel = MathF.Sign(accel);

        if (accel != 0 || steer != 0 || speed != 0) EnableDusttrailEffect();
        else DisableDusttrailEffect();
        if (isDigital) Bank(speed > 0 ? MathF.Sign(steer) : -MathF.Sign(steer));
        ShowEngines(accel, steer);

        var missing = HeightFromGround - Height();
        var most = Lifting * Clock.Delta;
        var lift = Math.Clamp(missing, -most, most);
        if (lift != missing) accel *= most / MathF.Abs(missing); // height comes first
        Node.Rotation = Turns.FromAngles(new(0, Node.Angles.Y, actualStrafe));
        ChangeSpeed(accel, steer, isDigital);

        var isMoved = tankController is { IsLocal: true } && !LeftStrafing && !RightStrafing;
        // Before a cliff it climbs first, or it would fly into the rock. A vehicle would meanwhile drive away below it.
        var pace = lift < missing && _roof == None ? lift / missing : 1;
        var way = isMoved ? (Node.Forward * (speed * pace * MetresPerSecond) + Wind) * Clock.Delta : default;
        Node.Position += new Vector3(0, lift, 0) + way;
        if (!isMoved) return;
        if (isDigital) Turn(steer * TurnRate * Clock.Delta);
        else FollowStick(accel, steer);
    }

    public override void Touched(in Contact contact)
    {
        if (tankController is not { IsDestroyed: false } || !IsHullAgainstThing(contact)) return;
        if (contact.IsFirst) rigidbody?.Kick(contact.Normal * Recoil);
        StopAt(contact);
    }

    /// <summary>The shorter way from one heading to another: 1 to the right, -1 to the left, 0 when both are as long.</summary>
    public static int GetRotateDirection(Quaternion from, Quaternion to)
    {
        var right = ((int)Turns.ToAngles(to).Y - (int)Turns.ToAngles(from).Y + 360) % 360;
        return right switch { 0 or 180 => 0, < 180 => 1, _ => -1 };
    }

    public void LeftStrafe() => actualStrafe = Math.Max(-MaxBank, actualStrafe - BankStep);
    public void RightStrafe() => actualStrafe = Math.Min(MaxBank, actualStrafe + BankStep);
    public void ReturnStrafe() => actualStrafe -= Math.Clamp(actualStrafe, -BankStep, BankStep);

    private float BankStep => strafeSpeedAngle * Clock.Delta;
    private float MaxBank => MathF.Abs(maxStrafeAngle * speed / Math.Max(maxSpeed, 1));

    private void Bank(int side)
    {
        if (side > 0) LeftStrafe();
        else if (side < 0) RightStrafe();
        else ReturnStrafe();
    }

    private float Height()
    {
        var place = Node.Position;
        // A copy is ahead of its body, and would take its own roof for the ground.
        if (!Rays.First(place + Vector3.UnitY, -Vector3.UnitY, Reach, _ground, out var hit, ignored: rigidbody))
            return Terrain.Active is { } terrain ? place.Y - terrain.HeightAt(place) : HeightFromGround;

        var height = hit.Distance - 1;
        _sinking += Sinking * Clock.Delta;
        _roof -= _sinking * Clock.Delta;
        var aboveRoof = place.Y - _roof;
        var isElsewhere = aboveRoof < -1; // a teleport took it away
        if (height > aboveRoof + SameRoof && !isElsewhere) return aboveRoof;
        (_roof, _sinking) = (hit.Collider.Body == null ? None : hit.Point.Y, 0);
        return height;
    }

    private void ChangeSpeed(float accel, float steer, bool isDigital)
    {
        var push = isDigital ? accel : Math.Min(MathF.Abs(accel) + MathF.Abs(steer), 1);
        var slowest = isDigital ? -maxReverseSpeed : 0;
        if (push == 0) SlowDown(DeccelerationSpeed / 2);
        else speed = Math.Clamp(speed + push * AccelerationSpeed * Clock.Delta, slowest, MaxSpeed);
    }

    private void FollowStick(float accel, float steer)
    {
        var (before, target) = (Node.Angles.Y, Node.Rotation);
        if (steer != 0 || accel != 0)
        {
            var view = AccelInUserControl && !IsUserControl ? SceneNodeUtils.GetMainCamera() : null;
            target = view?.Node.Rotation ?? StickHeading(steer, accel);
            TurnTowards(target, TurnRate);
        }
        var isSmall = MathUtils.AbsClampAngleWithin180(Turns.ToAngles(target).Y - Node.Angles.Y) < SmallTurn;
        Bank(speed == 0 || isSmall ? 0 : GetRotateDirection(Node.Rotation, target));
        var isTurretFree = tankController is { WeaponRotationAngleMin: 0, WeaponRotationAngleMax: 0 };
        if (isTurretFree && (AccelInUserControl || IsUserControl)) HoldTurret(Node.Angles.Y - before);
    }

    /// <summary>A turret that turns freely keeps its aim while the body turns below it.</summary>
    private void HoldTurret(float turned)
    {
        jointTurret ??= tankController?.GetJointTurret();
        if (jointTurret != null) jointTurret.LocalAngles -= new Vector3(0, turned, 0);
    }
}
