namespace Fenwaith.Engine;

[Flags]
public enum Freeze { None, X = 1, Y = 2, Z = 4, Turning = 8 }

/// <summary>A rigid body that moves its node.</summary>
public sealed class Body : Component
{
    public float Mass { get; set; } = 1;

    /// <summary>After a step the speed is multiplied by max(0, 1 - drag x step).</summary>
    public float Drag { get; set; }
    public float TurnDrag { get; set; }

    /// <summary>Wheel friction is at most this many times the wheel's load.</summary>
    public float WheelGrip { get; set; } = 1.3f;

    /// <summary>How far up to the centre of mass wheel friction acts, 0 to 1.</summary>
    public float WheelForceHeight { get; set; } = 0.8f;

    public Vector3 CentreOfMass { get; set; }

    /// <summary>Moments of inertia for each kilogram; that of the box around the solids as long as nobody sets it.</summary>
    public Vector3 Inertia { get; set; }
    public Vector3 Velocity { get; set; }

    /// <summary>Radians a second.</summary>
    public Vector3 Spin { get; set; }
    public bool IsKinematic { get; set; }
    public bool HasGravity { get; set; } = true;

    /// <summary>Shows the body between its last two steps in frames; for driven vehicles.</summary>
    public bool IsSmooth { get; set; }
    public Freeze Frozen { get; set; }

    public static Vector3 InertiaOfBox(Vector3 size) => new Vector3(size.Y * size.Y + size.Z * size.Z, size.X * size.X + size.Z * size.Z, size.X * size.X + size.Y * size.Y) / 12;

    /// <summary>A force in newtons for one step.</summary>
    public void Push(Vector3 force) { }

    /// <summary>An impulse at once.</summary>
    public void Kick(Vector3 impulse) { }

    /// <summary>A torque for one step.</summary>
    public void Twist(Vector3 torque) { }

    /// <summary>An angular acceleration about the body's own axes for one step, whatever its mass.</summary>
    public void TwistLocal(Vector3 acceleration) { }

    /// <summary>A force that falls to nothing at the radius, as if its centre lay lower by the lift.</summary>
    public void Blast(float power, Vector3 centre, float radius, float lift) { }

    /// <summary>For copies that the network moves: the node stands there at once, the body follows and pushes others at its real speed.</summary>
    public void CarryTo(Vector3 position, Quaternion rotation) => Node.Place(position, rotation);
}
