namespace Fenwaith.Engine;

/// <summary>Draws a mesh at its node. Parts of the mesh can follow other nodes, such as a turret's.</summary>
public sealed class Model : Component
{
    private Material? _ownMaterial;

    public Mesh? Mesh { get; set; }

    /// <summary>Simpler versions of the mesh, nearest first, each with the distance beyond which it is used.</summary>
    public IReadOnlyList<(float MinDistance, Mesh Mesh)> Lods { get; set; } = [];

    /// <summary>Distance in metres beyond which the model isn't drawn. Used for small objects such as grass.</summary>
    public float DrawDistance { get; set; } = float.PositiveInfinity;

    /// <summary>The nodes that the mesh's parts follow, by <see cref="Vertex.Joint"/>, or null for this one.</summary>
    public IReadOnlyList<Node>? Joints { get; set; }

    /// <summary>The first material draws the mesh, and any others are drawn over it.</summary>
    public List<Material> Materials { get; } = [];

    /// <summary>A copy of the first material that only this model uses, created on first access.</summary>
    public Material OwnMaterial
    {
        get
        {
            if (_ownMaterial != null) return _ownMaterial;
            _ownMaterial = Materials.Count > 0 ? Materials[0].Copy() : new Material(MaterialKind.Solid, Color.White);
            if (Materials.Count > 0) Materials[0] = _ownMaterial;
            else Materials.Add(_ownMaterial);
            return _ownMaterial;
        }
    }

    public bool CastsShadow { get; set; }

    /// <summary>Opacity of the solid parts. Below 1, they are see-through and drawn over everything behind them.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>Whether the model becomes see-through where it hides something, see <see cref="Camera.TargetSeeThrough"/>.</summary>
    public bool BecomesSeeThrough { get; set; }

    internal override void OnActivated() => Drawables.Models.Add(this);
    internal override void OnDeactivated() => Drawables.Models.Remove(this);
}
