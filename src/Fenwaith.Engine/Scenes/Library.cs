using System.Diagnostics;

namespace Fenwaith.Engine;

/// <summary>Finds resources by path: templates, materials, images, sounds and meshes.</summary>
public static class Library
{
    private static readonly Dictionary<string, object?> _resources = [];
    private static readonly Dictionary<string, Func<object?>> _factories = [];

    /// <summary>Factories for all paths that begin with a prefix, with the longest prefix first.</summary>
    private static readonly List<(string Prefix, Func<string, object?> Create)> _prefixFactories = [];

    /// <summary>Adds a resource, or replaces the one with the same path.</summary>
    public static void Add(string path, object resource) => _resources[path] = resource;

    /// <summary>Returns the resource with the given path, or null if it doesn't exist or has another type.</summary>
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
        try
        {
            if (_factories.TryGetValue(path, out var factory)) return factory();
            foreach (var (prefix, create) in _prefixFactories)
                if (path.StartsWith(prefix, StringComparison.Ordinal) && create(path) is { } resource) return resource;
        }
        catch (Exception error) { Log.Exception(error, $"resource \"{path}\""); }
        return null;
    }

    /// <summary>Logs a missing sound, because nobody would notice the silence. Other missing resources can be seen.</summary>
    [Conditional("DEBUG")]
    private static void LogMissingSound(string path)
    {
        if (_factories.Count > 0) Log.Error($"There is no sound \"{path}\": add [Resource] with this path to the method that creates it.");
    }

    /// <summary>
    /// Starts generating the resources of a scene or template on background threads. The next scene isn't opened until they are ready; the
    /// current scene keeps running.
    /// </summary>
    public static void Prepare(string path) => Preparations.Begin(path);

    /// <summary>Whether a template can be instantiated without a stutter. If it isn't prepared yet, this starts preparing it.</summary>
    public static bool IsPrepared(string path) => Preparations.IsDone(path);

    internal static IEnumerable<string> Paths => _factories.Keys.Concat(_resources.Keys).Distinct();

    /// <summary>Adds a function that creates a resource when it is first needed.</summary>
    internal static void AddFactory(string path, Func<object?> create) => _factories[path] = create;

    /// <summary>Adds a function that creates the resources whose paths begin with a prefix. It returns null for unknown paths.</summary>
    internal static void AddPrefixFactory(string prefix, Func<string, object?> create)
    {
        var index = _prefixFactories.FindIndex(other => other.Prefix.Length < prefix.Length);
        _prefixFactories.Insert(index < 0 ? _prefixFactories.Count : index, (prefix, create));
    }

    internal static void Reset()
    {
        _resources.Clear();
        _factories.Clear();
        _prefixFactories.Clear();
        Preparations.Reset();
    }
}
