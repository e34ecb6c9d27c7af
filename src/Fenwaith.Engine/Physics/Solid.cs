using Jitter2.Collision.Shapes;

namespace Fenwaith.Engine;

/// <summary>Base class for the shapes of colliders in the physics library.</summary>
/// <remarks>In its own space, a shape is upright and centred. The origin of the body's space is the body's centre of mass.</remarks>
internal abstract class Solid(Collider collider) : RigidBodyShape
{
    /// <summary>Maximum number of probes. These are the points at which <see cref="GroundContacts"/> tests the shape.</summary>
    public const int MaxProbes = 32;

    /// <summary>Asked whether the current ray tests drawn meshes, because the physics library can't pass that on.</summary>
    private readonly WorldQueries _queries = Simulation.Current.Queries;

    public Collider Collider { get; } = collider;
    public int Layer { get; set; }

    // The shape's pose in the body's space.
    protected JVector Centre { get; private set; }
    protected JQuaternion Rotation { get; private set; } = JQuaternion.Identity;

    /// <summary>Radius of the spheres around the probes: above 0 for balls and capsules, 0 for shapes with corners.</summary>
    public virtual float ProbeRadius => 0;

    public void SetPose(Vector3 centre, Quaternion rotation)
    {
        Centre = centre;
        Rotation = rotation;
    }

    /// <summary>Finds the shape's outermost point in a direction, from which the physics library calculates all contacts.</summary>
    public sealed override void SupportMap(in JVector direction, out JVector result)
    {
        GetSupportPoint(ToShapeSpace(direction), out var point);
        result = JVector.Transform(point, Rotation) + Centre;
    }

    private JVector ToShapeSpace(in JVector direction) => JVector.ConjugatedTransform(direction, Rotation);

    public sealed override void GetCenter(out JVector point) => point = Centre;

    /// <param name="distanceFactor">Distance of the hit as a multiple of the direction's length.</param>
    public sealed override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float distanceFactor)
    {
        var (localOrigin, localDirection) = (ToShapeSpace(origin - Centre), ToShapeSpace(direction));
        var drawnMesh = _queries.HitsDrawnMeshes ? Collider.Shape.DrawnMesh : null;
        var isHit = drawnMesh == null
            ? RaycastShape(localOrigin, localDirection, out normal, out distanceFactor)
            : RaycastMesh(drawnMesh, localOrigin, localDirection, out normal, out distanceFactor);
        if (isHit) normal = JVector.Transform(normal, Rotation);
        return isHit;
    }

    /// <summary>Casts a ray against the drawn mesh, whose space is that of the node. The shape's space is centred and not scaled.</summary>
    private bool RaycastMesh(Mesh drawnMesh, in JVector origin, in JVector direction, out JVector normal, out float distanceFactor)
    {
        var scale = Collider.Node.WorldScale;
        var meshOrigin = (Vector3)origin / scale + Collider.Centre;
        var isHit = drawnMesh.Raycast(meshOrigin, (Vector3)direction / scale, out var meshNormal, out distanceFactor);
        normal = Vector3.Normalize(meshNormal / scale); // normals scale inversely
        return isHit;
    }

    /// <summary>Finds the outermost point in a direction, both in the shape's own space.</summary>
    protected abstract void GetSupportPoint(in JVector direction, out JVector result);

    /// <summary>Casts a ray in the shape's own space. A ray that starts inside the shape doesn't hit it.</summary>
    protected abstract bool RaycastShape(in JVector origin, in JVector direction, out JVector normal, out float distanceFactor);

    /// <summary>Returns the bounding box of points in the shape's own space, for a body with the given pose.</summary>
    protected JBoundingBox GetBoundingBox(ReadOnlySpan<JVector> points, in JQuaternion orientation, in JVector position)
    {
        JVector min = new(float.MaxValue), max = new(float.MinValue);
        foreach (ref readonly var point in points)
        {
            var worldPoint = JVector.Transform(JVector.Transform(point, Rotation) + Centre, orientation) + position;
            (min, max) = (JVector.Min(min, worldPoint), JVector.Max(max, worldPoint));
        }
        return new(min, max);
    }

    /// <summary>Writes the probes (corners, or the centres of round ends) in the body's space, and returns their number.</summary>
    public abstract int GetProbes(Span<JVector> points);
}
