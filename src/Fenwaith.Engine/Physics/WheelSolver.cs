namespace Fenwaith.Engine;

/// <summary>Calculates the forces of all wheels of a body just before the physics step, with implicit integration.</summary>
/// <remarks>Each wheel's friction depends on that of the others, so all of them are adapted several times.</remarks>
internal sealed class WheelSolver
{
    private const int Iterations = 4;

    /// <summary>If this fraction of its weight rests on steep rock, a vehicle slides, whatever its other wheels stand on.</summary>
    private const float SlidingWeightFraction = 0.35f;

    private readonly List<Wheel> _wheels = [];
    private float _frictionFactor = 1; // the fraction of their friction that the wheels have in the next step
    private bool _startsBackwards;

    public bool IsEmpty => _wheels.Count == 0;

    public void Add(Wheel wheel) => _wheels.Add(wheel);
    public void Remove(Wheel wheel) => _wheels.Remove(wheel);

    public void Step(Body body)
    {
        if (_wheels.Count == 0) return;
        var start = new BodyMotion(body);
        var motion = start;
        foreach (var wheel in _wheels) wheel.State.BeginStep(body, start, ref motion, _wheels.Count, _frictionFactor);
        _frictionFactor = GetFrictionFactor(); // for the next step, because it depends on the load on all wheels
        SolveFriction(ref motion);
        foreach (var wheel in _wheels) wheel.State.EndStep(motion);
        motion.CopyTo(body);
    }

    /// <summary>Finds the friction of all wheels. Alternates their order, or the vehicle would pull to one side.</summary>
    private void SolveFriction(ref BodyMotion motion)
    {
        _startsBackwards = !_startsBackwards;
        var isBackwards = _startsBackwards;
        for (var iteration = 0; iteration < Iterations; iteration++)
        {
            for (var i = 0; i < _wheels.Count; i++)
            {
                var index = isBackwards ? _wheels.Count - 1 - i : i;
                _wheels[index].State.ImproveFriction(ref motion);
            }
            isBackwards = !isBackwards;
        }
    }

    /// <summary>The more of the body's weight rests on steep rock, the less friction its wheels have.</summary>
    private float GetFrictionFactor()
    {
        var (totalLoad, slidingLoad) = (0f, 0f);
        foreach (var wheel in _wheels)
        {
            totalLoad += wheel.State.Load;
            slidingLoad += wheel.State.Load * (1 - wheel.State.Ground.SlopeGrip);
        }
        return 1 - Math.Clamp(slidingLoad / (SlidingWeightFraction * MathF.Max(totalLoad, 1)), 0, 1);
    }
}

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
