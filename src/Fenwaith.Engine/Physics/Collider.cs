namespace Fenwaith.Engine;

/// <summary>
/// A solid shape, or a trigger volume that only detects other colliders. It belongs to the nearest body above it, and is static if there is
/// none.
/// </summary>
public class Collider : Component
{
    private static int _lastId;

    internal int Id { get; } = System.Threading.Interlocked.Increment(ref _lastId);

    public ColliderShape Shape { get; set { field = value; InvalidateShape(); } } = ColliderShape.Box(1, 1, 1);

    /// <summary>Offset from the node in local space.</summary>
    public Vector3 Centre { get; set { field = value; InvalidateShape(); } }

    /// <summary>
    /// Whether this is a trigger volume: it doesn't push anything, but notifies its node's components of what enters and leaves it.
    /// </summary>
    public bool IsVolume { get; set { field = value; InvalidateShape(); } }

    /// <summary>Whether this volume also detects other volumes.</summary>
    public bool DetectsVolumes { get; set { field = value; InvalidateShape(); } }

    public Body? Body => Node.GetAbove<Body>();

    /// <summary>The shapes that represent this collider in the physics library.</summary>
    internal Solid[] Solids = [];

    /// <summary>The body that the shapes belong to, or null if they are static.</summary>
    internal Body? Owner;

    /// <summary>The settings from which the shapes were built.</summary>
    internal (ColliderShape, Vector3 Scale) BuiltShape;

    /// <summary>The pose of the shapes relative to their body, as last passed to the physics library.</summary>
    internal (Vector3 Centre, Quaternion Rotation) BuiltPose;
    internal bool IsChangeQueued;

    private protected virtual void InvalidateShape()
    {
        if (!IsLive) return;
        BuiltShape = default;
        Simulation.Current.QueueChange(this);
    }

    internal override void OnActivated() => Simulation.Current.QueueChange(this);
    internal override void OnDeactivated() => Simulation.Current.Remove(this);

    internal override void OnTransformChanged()
    {
        if (IsLive) Simulation.Current.QueueChange(this);
    }

    internal override void OnLayerChanged() => Simulation.Current.UpdateLayer(this);
}
