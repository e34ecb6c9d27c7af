namespace Fenwaith.Engine;

/// <summary>Builds scenes by name.</summary>
internal sealed class SceneBuilders
{
    private readonly Dictionary<string, Func<Node>> _builders = [];

    public void Add(string name, Func<Node> build) => _builders[name] = build;
    public void Clear() => _builders.Clear();
    public bool Contains(string name) => _builders.ContainsKey(name);

    /// <summary>Builds a scene, and keeps the atmosphere that its builder sets for later: the old scene is still visible.</summary>
    public PreparedScene Build(string name)
    {
        var visibleAtmosphere = Atmosphere.Current;
        try
        {
            var root = BuildRoot(name);
            return new(name, root, Atmosphere.Current);
        }
        finally { Atmosphere.Current = visibleAtmosphere; }
    }

    private Node BuildRoot(string name)
    {
        try { return _builders[name](); }
        catch (Exception error)
        {
            Log.Exception(error, $"scene \"{name}\"");
            return new Node(name);
        }
    }
}
