namespace Fenwaith.Engine;

/// <summary>Makes vehicles push each other horizontally. Real contacts would lift one onto the other.</summary>
/// <remarks>
/// If this computer moves both vehicles, the physics library pushes them apart. Remote vehicles can't be pushed,
/// because only their owner's computer moves them. They are kinematic here, and push the other vehicle away by changing
/// its velocity.
/// </remarks>
internal static class VehiclePushing
{
    /// <summary>A contact normal with a shorter horizontal part doesn't tell in which direction to push.</summary>
    private const float MinNormalLength = 0.3f;

    private const float MaxDepth = 1; // overlap in metres from which the vehicles aren't pushed apart any harder

    /// <summary>Time in which a remote vehicle pushes an overlapping one away.</summary>
    private const float SeparationSeconds = 0.1f;

    /// <summary>Maximum speeds of that push in metres per second, gentler for vehicles that can tip over.</summary>
    private const float MaxSeparationSpeed = 4, MaxTippingSeparationSpeed = 2;

    /// <param name="contactNormal">Direction from a to b.</param>
    /// <returns>The horizontal direction from a to b in which they push each other.</returns>
    public static JVector Push(World world, Solid a, Solid b, JVector contactPoint, JVector contactNormal)
    {
        var direction = GetHorizontalDirection(a, b, contactNormal);
        var overlap = GetSupportPoint(a, direction) - GetSupportPoint(b, -direction);
        var depth = Math.Clamp(JVector.Dot(overlap, direction), 0, MaxDepth);
        var isRemoteA = a.RigidBody.MotionType != MotionType.Dynamic;
        var isRemoteB = b.RigidBody.MotionType != MotionType.Dynamic;
        if (isRemoteA) PushAway(a.RigidBody, b.RigidBody, contactPoint, direction, depth);
        else if (isRemoteB) PushAway(b.RigidBody, a.RigidBody, contactPoint, -direction, depth);
        else PushApart(world, a, b, contactPoint, direction, depth);
        return direction;
    }

    private static JVector GetHorizontalDirection(Solid a, Solid b, JVector normal)
    {
        normal.Y = 0;
        if (normal.Length() < MinNormalLength)
        {
            var (centreA, centreB) = (a.RigidBody.Data.Position, b.RigidBody.Data.Position);
            normal = new(centreB.X - centreA.X, 0, centreB.Z - centreA.Z);
        }
        normal = JVector.NormalizeSafe(normal);
        // One body is exactly above the other, so any horizontal direction will do.
        return normal == default ? JVector.UnitX : normal;
    }

    /// <summary>Returns the outermost point of a solid in a direction, both in world space.</summary>
    private static JVector GetSupportPoint(Solid solid, in JVector direction)
    {
        ref var data = ref solid.RigidBody.Data;
        solid.SupportMap(JVector.ConjugatedTransform(direction, data.Orientation), out var point);
        return JVector.Transform(point, data.Orientation) + data.Position;
    }

    /// <summary>Adds a contact, so that the physics library pushes the vehicles apart.</summary>
    private static void PushApart(World world, Solid a, Solid b, JVector contactPoint, JVector direction, float depth)
    {
        // Both are pushed at the height of their centre of mass. At any other height, the push would tilt them.
        var halfDepth = direction * (0.5f * depth);
        JVector pointA = new(contactPoint.X + halfDepth.X, a.RigidBody.Data.Position.Y, contactPoint.Z + halfDepth.Z);
        JVector pointB = new(contactPoint.X - halfDepth.X, b.RigidBody.Data.Position.Y, contactPoint.Z - halfDepth.Z);
        world.RegisterContact(a.ShapeId, b.ShapeId, a.RigidBody, b.RigidBody, pointA, pointB, direction);
    }

    /// <summary>Makes a remote vehicle push another one by changing its velocity.</summary>
    /// <remarks>A real contact would press the other vehicle through walls.</remarks>
    /// <param name="direction">Horizontal direction from the remote vehicle to the other one.</param>
    /// <param name="depth">How far the vehicles overlap, in metres.</param>
    private static void PushAway(
        RigidBody pusher, RigidBody target, JVector contactPoint, JVector direction, float depth)
    {
        contactPoint.Y = target.Data.Position.Y; // so that the target isn't tilted
        var leverArm = contactPoint - target.Data.Position;
        var turningVelocity = JVector.Cross(target.Data.AngularVelocity, leverArm);
        var approachVelocity = GetVelocityAt(pusher, contactPoint) - target.Data.Velocity - turningVelocity;

        // How much faster the target has to move, to keep its distance and also get out of the overlap.
        var missingSpeed = JVector.Dot(approachVelocity, direction) + GetSeparationSpeed(target, depth);
        if (missingSpeed <= 0) return;

        // An impulse of 1 pushes the target and also turns it, so the contact point gains speed from both.
        var angularResponse = JVector.Transform(JVector.Cross(leverArm, direction), target.Data.InverseInertiaWorld);
        var speedPerImpulse = 1 / target.Mass + JVector.Dot(JVector.Cross(angularResponse, leverArm), direction);
        var impulse = missingSpeed / speedPerImpulse;
        target.Velocity += impulse / target.Mass * direction;
        target.AngularVelocity += impulse * angularResponse;
    }

    private static JVector GetVelocityAt(RigidBody kinematicBody, JVector point)
    {
        // The rigid body itself may stand still in this step, because its poses only arrive once per frame.
        var velocity = kinematicBody.Tag is Body body ? body.SimulatedBody.KinematicMotion.NodeVelocity : default;
        return velocity + JVector.Cross(kinematicBody.Data.AngularVelocity, point - kinematicBody.Data.Position);
    }

    private static float GetSeparationSpeed(RigidBody target, float depth)
    {
        var canTipOver = (target.AllowedMotion & MotionAxes.Angular) != 0;
        return MathF.Min(depth / SeparationSeconds, canTipOver ? MaxTippingSeparationSpeed : MaxSeparationSpeed);
    }
}
