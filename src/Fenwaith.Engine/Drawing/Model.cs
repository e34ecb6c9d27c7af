namespace Fenwaith.Engine;

/// <summary>Shows a mesh at its node, or at several: moving parts are nodes, and one mesh holds them all.</summary>
public sealed class Model : Component
{
    private Material? _own;

    public Mesh? Mesh { get; set; }

    /// <summary>Plainer meshes, each for what is farther away than so many metres, by rising distance.</summary>
    public IReadOnlyList<(float Beyond, Mesh Mesh)> Plainer { get; set; } = [];

    /// <summary>Metres from which it can be seen; grass is not drawn far away.</summary>
    public float Sight { get; set; } = float.PositiveInfinity;

    /// <summary>The nodes that the mesh's corners follow, by their joint number; none: all follow this node.</summary>
    public IReadOnlyList<Node>? Joints { get; set; }

    /// <summary>May grow and shrink at its end; the first one draws the mesh, further ones lie over it.</summary>
    public List<Material> Materials { get; } = [];

    /// <summary>This model's private copy of its first material, made on first use.</summary>
    public Material OwnMaterial
    {
        get
        {
            if (_own != null) return _own;
            _own = Materials.Count > 0 ? Materials[0].Copy() : new Material(MaterialKind.Solid, Color.White);
            if (Materials.Count > 0) Materials[0] = _own;
            else Materials.Add(_own);
            return _own;
        }
    }

    public bool CastsShadow { get; set; }

    /// <summary>Below 1 its solid parts are glass, and lie over everything behind them.</summary>
    public float Opacity { get; set; } = 1;

    /// <summary>It is glass where it stands before what the camera keeps in sight.</summary>
    public bool TurnsToGlass { get; set; }

    internal override void WentLive() => Drawing.Models.Add(this);
    internal override void WentOff() => Drawing.Models.Remove(this);
}

/// <summary>The soft blob of shade under a thing.</summary>
public sealed class GroundShade : Component
{
    public float Radius { get; set; } = 1;

    internal override void WentLive() => Drawing.Shades.Add(this);
    internal override void WentOff() => Drawing.Shades.Remove(this);
}

/// <summary>A flash, a fire or a lamp.</summary>
public sealed class Light : Component
{
    public Color Color { get; set; } = Color.White;

    /// <summary>Metres that it lights.</summary>
    public float Reach { get; set; } = 5;

    /// <summary>Above 0 it is a flash: it goes out in so many seconds, each time that its node comes on.</summary>
    public float FadeSeconds { get; set; }

    private double _since;

    /// <summary>As far as it lights at its node's size.</summary>
    internal float ShownReach => Reach * Node.WorldScale.X;

    /// <summary>Its colour at this moment.</summary>
    internal Color Shown => FadeSeconds > 0 ? Color.Fade(1 - (float)(Clock.Now - _since) / FadeSeconds) : Color;

    internal override void WentLive()
    {
        _since = Clock.Now;
        Drawing.Lights.Add(this);
    }

    internal override void WentOff() => Drawing.Lights.Remove(this);
}
