namespace Fenwaith.Engine;

/// <summary>A solid shape or a volume that only notices. All colliders below a body belong to it; without one it stands still.</summary>
public class Collider : Component
{
    private static int _count;

    internal int Id { get; } = System.Threading.Interlocked.Increment(ref _count);

    public Form Form { get; set { field = value; ShapeChanged(); } } = Form.Box(1, 1, 1);

    /// <summary>Offset from the node, in its own space.</summary>
    public Vector3 Centre { get; set { field = value; ShapeChanged(); } }

    /// <summary>Pushes nothing and tells the components on its node who comes and goes.</summary>
    public bool IsVolume { get; set { field = value; ShapeChanged(); } }

    /// <summary>Whether a volume notices other volumes too.</summary>
    public bool SeesVolumes { get; set { field = value; ShapeChanged(); } }

    public Body? Body => Node.GetAbove<Body>();

    // What stands for it in the simulation, and what it was made from.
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
