using Jitter2.Collision.Shapes;

namespace Fenwaith.Engine;

/// <summary>Base class for the shapes of colliders in the physics library.</summary>
/// <remarks>
/// Points are converted between three spaces: that of the shape, in which it is upright and centred; that of its body,
/// whose origin is the body's centre of mass; and the world.
/// </remarks>
internal abstract class Solid(Collider collider) : RigidBodyShape
{
    /// <summary>Maximum number of probes, the points at which <see cref="GroundContacts"/> tests the shape.</summary>
    public const int MaxProbes = 32;

    /// <summary>Tells whether the current ray tests drawn meshes, which the physics library can't pass on.</summary>
    private readonly WorldQueries _queries = Simulation.Current.Queries;

    public Collider Collider { get; } = collider;
    public int Layer { get; set; }

    protected JVector CentreInBody { get; private set; }
    protected JQuaternion RotationInBody { get; private set; } = JQuaternion.Identity;

    /// <summary>Radius of the round surface around each probe, or 0 for shapes with corners.</summary>
    public virtual float ProbeRadius => 0;

    public void SetPoseInBody(Vector3 centre, Quaternion rotation) =>
        (CentreInBody, RotationInBody) = (centre, rotation);

    protected JVector ToBodySpace(in JVector point) => JVector.Transform(point, RotationInBody) + CentreInBody;

    private JVector ToShapeSpace(in JVector direction) => JVector.ConjugatedTransform(direction, RotationInBody);

    /// <summary>Finds the outermost point in a direction. The physics library calculates contacts from it.</summary>
    public sealed override void SupportMap(in JVector direction, out JVector result)
    {
        GetSupportPoint(ToShapeSpace(direction), out var point);
        result = ToBodySpace(point);
    }

    public sealed override void GetCenter(out JVector point) => point = CentreInBody;

    /// <param name="distanceFactor">Distance of the hit as a multiple of the direction's length.</param>
    public sealed override bool LocalRayCast(
        in JVector origin, in JVector direction, out JVector normal, out float distanceFactor)
    {
        var (localOrigin, localDirection) = (ToShapeSpace(origin - CentreInBody), ToShapeSpace(direction));
        var drawnMesh = _queries.HitsDrawnMeshes ? Collider.Shape.DrawnMesh : null;
        var isHit = drawnMesh == null
            ? RaycastShape(localOrigin, localDirection, out normal, out distanceFactor)
            : RaycastMesh(drawnMesh, localOrigin, localDirection, out normal, out distanceFactor);
        if (isHit) normal = JVector.Transform(normal, RotationInBody);
        return isHit;
    }

    private bool RaycastMesh(
        Mesh drawnMesh, in JVector origin, in JVector direction, out JVector normal, out float distanceFactor)
    {
        // The mesh is in the space of the node. That of the shape isn't scaled, and has its origin at the centre.
        var scale = Collider.Node.WorldScale;
        var meshOrigin = (Vector3)origin / scale + Collider.Centre;
        var isHit = drawnMesh.Raycast(meshOrigin, (Vector3)direction / scale, out var meshNormal, out distanceFactor);
        normal = Vector3.Normalize(meshNormal / scale); // normals scale inversely
        return isHit;
    }

    /// <summary>Finds the outermost point in a direction, both in the shape's own space.</summary>
    protected abstract void GetSupportPoint(in JVector direction, out JVector result);

    /// <summary>Casts a ray in the shape's own space. A ray that starts inside the shape doesn't hit it.</summary>
    protected abstract bool RaycastShape(
        in JVector origin, in JVector direction, out JVector normal, out float distanceFactor);

    /// <summary>Returns the bounding box of points in the shape's own space, for a body with the given pose.</summary>
    protected JBoundingBox GetBoundingBox(ReadOnlySpan<JVector> points, in JQuaternion orientation, in JVector position)
    {
        JVector min = new(float.MaxValue), max = new(float.MinValue);
        foreach (ref readonly var point in points)
        {
            var worldPoint = JVector.Transform(ToBodySpace(point), orientation) + position;
            (min, max) = (JVector.Min(min, worldPoint), JVector.Max(max, worldPoint));
        }
        return new(min, max);
    }

    /// <summary>Returns the number of probes: corners, or the centres of round ends.</summary>
    /// <param name="points">Receives the probes, in the body's space.</param>
    public abstract int GetProbes(Span<JVector> points);
}
