using System.Diagnostics;
using System.Reflection;

namespace Fenwaith.Engine;

/// <summary>Templates, materials, pictures, sounds and meshes by path.</summary>
public static class Library
{
    private static readonly Dictionary<string, object?> _things = [];
    private static readonly Dictionary<string, Func<object?>> _recipes = [];
    private static readonly List<(string Start, Func<string, object?> Recipe, bool MakesNodes)> _families = [];

    /// <summary>Made in code, they take long and always come out the same: the next game of this process goes on with them.</summary>
    private static readonly Kept<MethodInfo, Sound> _sounds = new();

    /// <summary>Puts a thing under a path; a later one takes the place of an earlier one.</summary>
    public static void Add(string path, object thing) => _things[path] = thing;

    /// <summary>The thing under that path, or none when it is missing or of another kind.</summary>
    public static T? Find<T>(string path) where T : class
    {
        if (!_things.TryGetValue(path, out var thing))
        {
            _things[path] = thing = Make(path);
            if (thing == null && typeof(T) == typeof(Sound)) TellSilence(path);
        }
        return thing as T;
    }

    /// <summary>Any other thing is missed by whoever looks; a sound that was forgotten is just not heard.</summary>
    [Conditional("DEBUG")]
    private static void TellSilence(string path)
    {
        if (_recipes.Count > 0) Log.Error($"Nothing makes the sound \"{path}\": put [Resource] with this path above what does.");
    }

    /// <summary>
    /// Lets other processors work out what a scene or template will need. The next change of scene waits for it, while the old scene
    /// goes on.
    /// </summary>
    public static void Prepare(string path) => Preparations.Begin(path);

    /// <summary>Whether a template can be made without anybody noticing it. What was not prepared yet begins to be.</summary>
    public static bool IsPrepared(string path) => Preparations.Has(path);

    internal static IEnumerable<string> Paths => _recipes.Keys.Concat(_things.Keys).Distinct();

    private static object? Make(string path)
    {
        try
        {
            if (_recipes.TryGetValue(path, out var recipe)) return recipe();
            foreach (var (start, family, makesNodes) in _families)
            {
                if (!path.StartsWith(start, StringComparison.Ordinal)) continue;
                if (!makesNodes)
                {
                    if (family(path) is { } thing) return thing;
                    continue;
                }
                // Only the recipes know which paths they serve; the sample that answers this is kept for later readers.
                var template = new Template(() => (Node)family(path)!);
                if (template.Sample != null) return template;
            }
        }
        catch (Exception error) { Log.Exception(error, $"resource \"{path}\""); }
        return null;
    }

    /// <summary>Names of the scenes that the content has, also before a game has started.</summary>
    public static IEnumerable<string> ScenesIn(IEnumerable<Assembly> content) =>
        MethodsOf(content).SelectMany(static method => method.GetCustomAttribute<SceneAttribute>()?.Names ?? []);

    /// <summary>What is only half done in the content, see <see cref="FindsFaultsAttribute"/>.</summary>
    internal static IEnumerable<string> FaultsIn(IEnumerable<Assembly> content) =>
        MethodsOf(content)
            .Where(static method => method.IsDefined(typeof(FindsFaultsAttribute)))
            .SelectMany(static method => method.CreateDelegate<Func<IEnumerable<string>>>()());

    [Conditional("DEBUG")]
    internal static void TellFaults(IEnumerable<Assembly> content)
    {
        foreach (var fault in FaultsIn(content)) Log.Error(fault);
    }

    private static IEnumerable<MethodInfo> MethodsOf(IEnumerable<Assembly> content)
    {
        const BindingFlags any = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        return content.SelectMany(static assembly => assembly.GetTypes()).SelectMany(static type => type.GetMethods(any));
    }

    /// <summary>Takes in all resources and scenes of the content.</summary>
    internal static void Scan(IEnumerable<Assembly> content)
    {
        foreach (var method in MethodsOf(content))
        {
            foreach (var scene in method.GetCustomAttribute<SceneAttribute>()?.Names ?? [])
                Scenes.Define(scene, BuilderOf(scene, method));
            foreach (var prepares in method.GetCustomAttributes<PreparesAttribute>())
                Preparations.Define(prepares.Path, method.CreateDelegate<Action<string>>());
            foreach (var resource in method.GetCustomAttributes<ResourceAttribute>()) Take(resource.Path, method);
        }
        // The longest start is asked first.
        _families.Sort(static (a, b) => b.Start.Length.CompareTo(a.Start.Length));
    }

    private static Func<Node> BuilderOf(string scene, MethodInfo method)
    {
        if (method.GetParameters().Length == 0) return method.CreateDelegate<Func<Node>>();
        var build = method.CreateDelegate<Func<string, Node>>();
        return () => build(scene);
    }

    private static void Take(string path, MethodInfo method)
    {
        var makesNodes = method.ReturnType == typeof(Node);
        if (method.GetParameters().Length == 1) _families.Add((path, method.CreateDelegate<Func<string, object?>>(), makesNodes));
        else if (makesNodes) _recipes[path] = () => new Template(method.CreateDelegate<Func<Node>>());
        else if (method.ReturnType == typeof(Sound)) _recipes[path] = () => _sounds.Get(method, method.CreateDelegate<Func<Sound>>());
        else _recipes[path] = method.CreateDelegate<Func<object?>>();
    }

    internal static void Reset()
    {
        _things.Clear();
        _recipes.Clear();
        _families.Clear();
        Preparations.Reset();
    }
}
