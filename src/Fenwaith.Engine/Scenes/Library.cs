using System.Diagnostics;

namespace Fenwaith.Engine;

/// <summary>Finds resources by path: templates, materials, images, sounds and meshes.</summary>
public static class Library
{
    /// <summary>All resources that have been needed so far, with null for those that don't exist.</summary>
    private static readonly Dictionary<string, object?> _resources = [];

    /// <summary>The functions that create the resources, filled by <see cref="GameContent"/>.</summary>
    internal static ResourceFactories Factories { get; private set; } = new();

    /// <summary>Returns the resource with the given path, and creates it on first use.</summary>
    /// <returns>Null if the resource doesn't exist, couldn't be created, or has another type.</returns>
    public static T? Find<T>(string path) where T : class
    {
        if (!_resources.TryGetValue(path, out var resource))
        {
            _resources[path] = resource = Create(path);
            if (resource == null && typeof(T) == typeof(Sound)) LogMissingSound(path);
        }
        return resource as T;
    }

    private static object? Create(string path)
    {
        try { return Factories.Create(path); }
        catch (Exception error)
        {
            Log.Exception(error, $"resource \"{path}\"");
            return null;
        }
    }

    /// <summary>Logs a missing sound. Other missing resources can be seen.</summary>
    [Conditional("DEBUG")]
    private static void LogMissingSound(string path)
    {
        if (!Factories.IsEmpty)
            Log.Error($"There is no sound \"{path}\": add [Resource] with this path to the method that creates it.");
    }

    public static void Add(string path, object resource) => _resources[path] = resource;

    /// <summary>Starts to generate the resources of a scene or template on background threads.</summary>
    public static void Prepare(string path) => Preparations.Begin(path);

    /// <summary>Whether a template can be created without a stutter. If not, starts preparing it.</summary>
    public static bool IsPrepared(string path) => Preparations.IsDone(path);

    internal static IEnumerable<string> Paths => Factories.Paths.Concat(_resources.Keys).Distinct();

    internal static void Reset()
    {
        _resources.Clear();
        Factories = new();
        Preparations.Reset();
    }
}

/// <summary>Functions that create resources when they are first needed.</summary>
internal sealed class ResourceFactories
{
    private readonly Dictionary<string, Func<object?>> _factories = [];

    /// <summary>Factories for all paths that begin with a prefix, with the longest prefix first.</summary>
    private readonly List<(string Prefix, Func<string, object?> Create)> _prefixFactories = [];

    public bool IsEmpty => _factories.Count == 0;
    public IEnumerable<string> Paths => _factories.Keys;

    public void Add(string path, Func<object?> create) => _factories[path] = create;

    /// <param name="create">Creates a resource whose path begins with the prefix, or returns null.</param>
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
