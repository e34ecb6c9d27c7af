namespace Fenwaith.Engine;

/// <summary>The velocity of a body while the impulses of its wheels are added up.</summary>
internal struct BodyMotion(Body body)
{
    private readonly JSymmetricMatrix _inverseInertia = body.RigidBody.Data.InverseInertiaWorld;
    private Vector3 _velocity = body.RigidBody.Data.Velocity, _angularVelocity = body.RigidBody.Data.AngularVelocity;

    public readonly float InverseMass { get; } = 1 / body.Mass;

    /// <param name="leverArm">Offset from the centre of mass to the point.</param>
    public readonly Vector3 GetVelocityAt(Vector3 leverArm) => _velocity + Vector3.Cross(_angularVelocity, leverArm);

    /// <summary>Returns the speed along an axis that an impulse of 1 adds at the given lever arm.</summary>
    public readonly float GetSpeedPerImpulse(Vector3 leverArm, Vector3 axis)
    {
        var torqueAxis = Vector3.Cross(leverArm, axis);
        return InverseMass + Vector3.Dot(torqueAxis, JVector.Transform(torqueAxis, _inverseInertia));
    }

    public void ApplyImpulse(Vector3 impulse, Vector3 leverArm)
    {
        _velocity += impulse * InverseMass;
        _angularVelocity += (Vector3)JVector.Transform(Vector3.Cross(leverArm, impulse), _inverseInertia);
    }

    public readonly void CopyTo(Body body)
    {
        ref var data = ref body.RigidBody.Data;
        data.Velocity = _velocity;
        data.AngularVelocity = _angularVelocity;
    }
}
