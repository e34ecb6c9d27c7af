namespace Fenwaith.Engine;

/// <summary>Functions that create resources when they are first needed.</summary>
internal sealed class ResourceFactories
{
    private readonly Dictionary<string, Func<object?>> _factories = [];

    /// <summary>Factories for all paths that begin with a prefix, with the longest prefix first.</summary>
    private readonly List<(string Prefix, Func<string, object?> Create)> _prefixFactories = [];

    public bool IsEmpty => _factories.Count == 0;
    public IEnumerable<string> Paths => _factories.Keys;

    public void Add(string path, Func<object?> create) => _factories[path] = create;

    /// <param name="create">Creates the resources whose paths begin with the prefix. Returns null for unknown paths.</param>
    public void AddPrefix(string prefix, Func<string, object?> create)
    {
        var index = _prefixFactories.FindIndex(other => other.Prefix.Length < prefix.Length);
        _prefixFactories.Insert(index < 0 ? _prefixFactories.Count : index, (prefix, create));
    }

    public object? Create(string path)
    {
        if (_factories.TryGetValue(path, out var factory)) return factory();
        foreach (var (prefix, create) in _prefixFactories)
            if (path.StartsWith(prefix, StringComparison.Ordinal) && create(path) is { } resource) return resource;
        return null;
    }
}
