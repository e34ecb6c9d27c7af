namespace Fenwaith.Engine;

[Flags]
public enum Freeze { None, X = 1, Y = 2, Z = 4, Turning = 8 }

/// <summary>A rigid body that moves its node. Writing the node's pose moves the body.</summary>
public sealed partial class Body : Component
{
    private Vector3? _inertia;
    private Vector3 _velocity, _spin;

    public float Mass { get; set { field = MathF.Max(value, 0.001f); UpdateMass(); } } = 1;

    /// <summary>In each step, before contacts count, the speed is multiplied by max(0, 1 - drag x step).</summary>
    public float Drag { get; set; }
    public float TurnDrag { get; set; }

    /// <summary>Wheel friction is at most this many times the wheel's load.</summary>
    public float WheelGrip { get; set; } = 1.3f;

    /// <summary>How far up to the centre of mass wheel friction acts, 0 to 1; 0 lets the body lean most.</summary>
    public float WheelForceHeight { get; set; } = 0.8f;

    public Vector3 CentreOfMass { get; set { field = value; CentreChanged(); } }

    /// <summary>Moments of inertia for each kilogram; that of the box around the solids as long as nobody sets it.</summary>
    public Vector3 Inertia
    {
        get => _inertia ?? _boxInertia;
        set { _inertia = value; UpdateMass(); }
    }

    /// <summary>Metres a second. A kinematic body reports 0, and so does a resting one.</summary>
    public Vector3 Velocity
    {
        get => IsKinematic ? default : _rigid == null ? _velocity : _rigid.IsActive ? _rigid.Data.Velocity : default;
        set
        {
            if (IsKinematic) return;
            if (_rigid == null) _velocity = value;
            else _rigid.Velocity = value;
        }
    }

    /// <summary>Radians a second.</summary>
    public Vector3 Spin
    {
        get => IsKinematic ? default : _rigid == null ? _spin : _rigid.IsActive ? _rigid.Data.AngularVelocity : default;
        set
        {
            if (IsKinematic) return;
            if (_rigid == null) _spin = value;
            else _rigid.AngularVelocity = value;
        }
    }

    /// <summary>Moved by its node alone; it pushes others and is not pushed.</summary>
    public bool IsKinematic
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            (_velocity, _spin, _goal) = (default, default, null);
            UpdateMode();
        }
    }

    public bool HasGravity { get; set; } = true;

    /// <summary>
    /// Shows the body between its last two steps in frames; for vehicles that are driven in steps, by their wheels or by a bot. Where
    /// frames drive it, it would tremble at each wall.
    /// </summary>
    public bool IsSmooth { get; set; }

    /// <summary>Axes of the world along which it can't move, and whether it can turn.</summary>
    public Freeze Frozen { get; set { field = value; UpdateMode(); } }

    public static Vector3 InertiaOfBox(Vector3 size)
    {
        var square = size * size / 12;
        return new(square.Y + square.Z, square.X + square.Z, square.X + square.Y);
    }

    /// <summary>A force in newtons for one step.</summary>
    public void Push(Vector3 force) => Kick(force * Clock.StepLength);

    /// <summary>An impulse at once.</summary>
    public void Kick(Vector3 impulse)
    {
        if (IsKinematic) return;
        if (Simulated is { } rigid) rigid.ApplyImpulse(impulse);
        else _velocity += impulse / Mass;
    }

    /// <summary>A torque for one step.</summary>
    public void Twist(Vector3 torque)
    {
        if (IsKinematic || Simulated is not { } rigid) return;
        rigid.AngularVelocity += Jitter2.LinearMath.JVector.Transform(torque * Clock.StepLength, rigid.Data.InverseInertiaWorld);
    }

    /// <summary>An angular acceleration about the body's own axes for one step, whatever its mass.</summary>
    public void TwistLocal(Vector3 acceleration)
    {
        if (acceleration != default && !IsKinematic) Spin += Vector3.Transform(acceleration, Node.Rotation) * Clock.StepLength;
    }

    /// <summary>A force that falls to nothing at the radius, as if its centre lay lower by the lift.</summary>
    public void Blast(float power, Vector3 centre, float radius, float lift)
    {
        var way = Node.ToWorld(CentreOfMass) - centre;
        var share = 1 - way.Length() / radius;
        way.Y += lift;
        if (share > 0 && way.LengthSquared() > 1e-9f) Push(Vector3.Normalize(way) * power * share);
    }

    /// <summary>
    /// For copies that the network moves: the node stands there at once,
    /// the body follows within the next step and pushes others at its real speed.
    /// </summary>
    /// <param name="speed">Metres a second at which it drives. After a gap in the line a copy is far quicker, and would throw others away.</param>
    public void CarryTo(Vector3 position, Quaternion rotation, float speed = float.PositiveInfinity)
    {
        if (IsKinematic && Simulated is { } rigid)
        {
            _goal = (position, rotation, (_goal?.Seconds ?? 0) + Clock.Delta, speed);
            rigid.SetActivationState(true); // a sleeper would set off one step later
        }
        Simulation.Now.Write(Node, position, rotation, keepsBody: _goal != null);
    }
}
