using System.Diagnostics;
using System.Reflection;

namespace Fenwaith.Engine;

/// <summary>Finds resources by path: templates, materials, images, sounds and meshes.</summary>
public static class Library
{
    private static readonly Dictionary<string, object?> _resources = [];
    private static readonly Dictionary<string, Func<object?>> _factories = [];
    private static readonly List<(string Prefix, Func<string, object?> Create, bool CreatesNodes)> _prefixFactories = [];

    /// <summary>
    /// Generated sounds. They take long to generate and never change, so they are kept when another game starts in this process.
    /// </summary>
    private static readonly LazyCache<MethodInfo, Sound> _sounds = new();

    /// <summary>Adds a resource, or replaces the one with the same path.</summary>
    public static void Add(string path, object resource) => _resources[path] = resource;

    /// <summary>Returns the resource with the given path, or null if it doesn't exist or has another type.</summary>
    public static T? Find<T>(string path) where T : class
    {
        if (!_resources.TryGetValue(path, out var resource))
        {
            _resources[path] = resource = CreateResource(path);
            if (resource == null && typeof(T) == typeof(Sound)) LogMissingSound(path);
        }
        return resource as T;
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

    private static object? CreateResource(string path)
    {
        try
        {
            if (_factories.TryGetValue(path, out var factory)) return factory();
            foreach (var (prefix, create, createsNodes) in _prefixFactories)
            {
                if (!path.StartsWith(prefix, StringComparison.Ordinal)) continue;
                if (!createsNodes)
                {
                    if (create(path) is { } resource) return resource;
                    continue;
                }
                // Sample calls the method, which returns null if it doesn't support this path.
                var template = new Template(() => (Node)create(path)!);
                if (template.Sample != null) return template;
            }
        }
        catch (Exception error) { Log.Exception(error, $"resource \"{path}\""); }
        return null;
    }

    /// <summary>Returns the names of all scenes in the content. Works before a game has been started.</summary>
    public static IEnumerable<string> GetSceneNames(IEnumerable<Assembly> content) =>
        GetMethods(content).SelectMany(static method => method.GetCustomAttribute<SceneAttribute>()?.Names ?? []);

    /// <summary>Runs all <see cref="ContentCheckAttribute"/> methods of the content and returns the faults they find.</summary>
    internal static IEnumerable<string> FindContentFaults(IEnumerable<Assembly> content) =>
        GetMethods(content)
            .Where(static method => method.IsDefined(typeof(ContentCheckAttribute)))
            .SelectMany(static method => method.CreateDelegate<Func<IEnumerable<string>>>()());

    [Conditional("DEBUG")]
    internal static void LogContentFaults(IEnumerable<Assembly> content)
    {
        foreach (var fault in FindContentFaults(content)) Log.Error(fault);
    }

    private static IEnumerable<MethodInfo> GetMethods(IEnumerable<Assembly> content)
    {
        const BindingFlags flags = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        return content.SelectMany(static assembly => assembly.GetTypes()).SelectMany(static type => type.GetMethods(flags));
    }

    /// <summary>Registers all resources and scenes of the content.</summary>
    internal static void RegisterContent(IEnumerable<Assembly> content)
    {
        foreach (var method in GetMethods(content))
        {
            foreach (var scene in method.GetCustomAttribute<SceneAttribute>()?.Names ?? [])
                Scenes.Define(scene, GetSceneBuilder(scene, method));
            foreach (var preparation in method.GetCustomAttributes<PreparationAttribute>())
                Preparations.Define(preparation.Path, method.CreateDelegate<Action<string>>());
            foreach (var resource in method.GetCustomAttributes<ResourceAttribute>()) AddFactory(resource.Path, method);
        }
        // Sort by length, so that the most specific prefix is tried first.
        _prefixFactories.Sort(static (a, b) => b.Prefix.Length.CompareTo(a.Prefix.Length));
    }

    private static Func<Node> GetSceneBuilder(string scene, MethodInfo method)
    {
        if (method.GetParameters().Length == 0) return method.CreateDelegate<Func<Node>>();
        var build = method.CreateDelegate<Func<string, Node>>();
        return () => build(scene);
    }

    private static void AddFactory(string path, MethodInfo method)
    {
        var createsNodes = method.ReturnType == typeof(Node);
        if (method.GetParameters().Length == 1) _prefixFactories.Add((path, method.CreateDelegate<Func<string, object?>>(), createsNodes));
        else if (createsNodes) _factories[path] = () => new Template(method.CreateDelegate<Func<Node>>());
        else if (method.ReturnType == typeof(Sound)) _factories[path] = () => _sounds.Get(method, method.CreateDelegate<Func<Sound>>());
        else _factories[path] = method.CreateDelegate<Func<object?>>();
    }

    internal static void Reset()
    {
        _resources.Clear();
        _factories.Clear();
        _prefixFactories.Clear();
        Preparations.Reset();
    }
}
