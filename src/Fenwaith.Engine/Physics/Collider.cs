namespace Fenwaith.Engine;

/// <summary>
/// A solid shape, or a trigger volume that only detects others. It belongs to the nearest body above it; without one it is static.
/// </summary>
public class Collider : Component
{
    private static int _count;

    internal int Id { get; } = System.Threading.Interlocked.Increment(ref _count);

    public Form Form { get; set { field = value; ShapeChanged(); } } = Form.Box(1, 1, 1);

    /// <summary>Offset from the node, in its own space.</summary>
    public Vector3 Centre { get; set { field = value; ShapeChanged(); } }

    /// <summary>Whether this is a trigger: it pushes nothing, and tells the components on its node what enters and leaves it.</summary>
    public bool IsVolume { get; set { field = value; ShapeChanged(); } }

    /// <summary>Whether this volume detects other volumes too.</summary>
    public bool SeesVolumes { get; set { field = value; ShapeChanged(); } }

    public Body? Body => Node.GetAbove<Body>();

    // Its shapes in the physics library, and what they were made from.
    internal Solid[] Solids = [];
    internal Body? Owner;
    internal (Form, Vector3 Scale) MadeFrom;
    internal (Vector3 Centre, Quaternion Turn) MadeAt;
    internal bool IsWaiting;

    private protected virtual void ShapeChanged()
    {
        if (!IsLive) return;
        MadeFrom = default;
        Simulation.Now.Await(this);
    }

    internal override void WentLive() => Simulation.Now.Await(this);
    internal override void WentOff() => Simulation.Now.Remove(this);

    internal override void PoseChanged()
    {
        if (IsLive) Simulation.Now.Await(this);
    }

    internal override void LayerChanged() => Simulation.Now.UpdateLayer(this);
}
