namespace Fenwaith.Engine;

/// <summary>
/// A solid shape, or a trigger volume that only detects other colliders. It belongs to the nearest body above it, and is static if there is
/// none.
/// </summary>
public class Collider : Component
{
    private static int _count;

    internal int Id { get; } = System.Threading.Interlocked.Increment(ref _count);

    public ColliderShape Shape { get; set { field = value; ShapeChanged(); } } = ColliderShape.Box(1, 1, 1);

    /// <summary>Offset from the node in local space.</summary>
    public Vector3 Centre { get; set { field = value; ShapeChanged(); } }

    /// <summary>
    /// Whether this is a trigger volume: it doesn't push anything, but notifies its node's components of what enters and leaves it.
    /// </summary>
    public bool IsVolume { get; set { field = value; ShapeChanged(); } }

    /// <summary>Whether this volume also detects other volumes.</summary>
    public bool DetectsVolumes { get; set { field = value; ShapeChanged(); } }

    public Body? Body => Node.GetAbove<Body>();

    /// <summary>The collider's shapes in the physics library.</summary>
    internal Solid[] Solids = [];

    /// <summary>The body that the shapes belong to, or null if they are static.</summary>
    internal Body? Owner;

    /// <summary>The settings from which the shapes were built.</summary>
    internal (ColliderShape, Vector3 Scale) BuiltFrom;

    /// <summary>The current pose of the shapes, relative to their body.</summary>
    internal (Vector3 Centre, Quaternion Turn) BuiltPose;
    internal bool IsChangeQueued;

    private protected virtual void ShapeChanged()
    {
        if (!IsLive) return;
        BuiltFrom = default;
        Simulation.Current.QueueChange(this);
    }

    internal override void WentLive() => Simulation.Current.QueueChange(this);
    internal override void WentOff() => Simulation.Current.Remove(this);

    internal override void PoseChanged()
    {
        if (IsLive) Simulation.Current.QueueChange(this);
    }

    internal override void LayerChanged() => Simulation.Current.UpdateLayer(this);
}
