using System.Reflection;

namespace Fenwaith.Engine;

/// <summary>Finds the methods that build, prepare or check scenes and resources, by their attributes.</summary>
/// <remarks>If a method serves several scenes or resources, its parameter says which one is needed.</remarks>
public sealed class GameContent(IEnumerable<Assembly> assemblies)
{
    /// <summary>Generated sounds, which take long. They are kept for the next game in this process.</summary>
    private static readonly LazyCache<MethodInfo, Sound> _sounds = new();

    /// <summary>The names of all scenes. Works before a game has been started.</summary>
    public IEnumerable<string> SceneNames =>
        FindMethods().SelectMany(static method => method.GetCustomAttribute<SceneAttribute>()?.Names ?? []);

    internal void Register()
    {
        foreach (var method in FindMethods())
        {
            foreach (var scene in method.GetCustomAttribute<SceneAttribute>()?.Names ?? [])
                Scenes.Define(scene, GetSceneBuilder(scene, method));
            foreach (var preparation in method.GetCustomAttributes<PreparationAttribute>())
                Preparations.Define(preparation.Path, method.CreateDelegate<Action<string>>());
            foreach (var resource in method.GetCustomAttributes<ResourceAttribute>())
                RegisterResource(resource.Path, method);
        }
    }

    /// <summary>Runs all checks of the content, and returns the faults that they find.</summary>
    internal IEnumerable<string> FindFaults() =>
        FindMethods()
            .Where(static method => method.IsDefined(typeof(ContentCheckAttribute)))
            .SelectMany(static method => method.CreateDelegate<Func<IEnumerable<string>>>()());

    /// <param name="path">Path of the resource or, if the method serves several, the beginning of their paths.</param>
    private static void RegisterResource(string path, MethodInfo method)
    {
        var hasParameter = method.GetParameters().Length > 0;
        if (hasParameter) Library.Factories.AddPrefix(path, GetPrefixFactory(method));
        else Library.Factories.Add(path, GetResourceFactory(method));
    }

    private static Func<Node> GetSceneBuilder(string scene, MethodInfo method)
    {
        if (method.GetParameters().Length == 0) return method.CreateDelegate<Func<Node>>();
        var build = method.CreateDelegate<Func<string, Node>>();
        return () => build(scene);
    }

    private static Func<object?> GetResourceFactory(MethodInfo method)
    {
        if (method.ReturnType == typeof(Node)) return () => new Template(method.CreateDelegate<Func<Node>>());
        if (method.ReturnType == typeof(Sound)) return () => _sounds.Get(method, method.CreateDelegate<Func<Sound>>());
        return method.CreateDelegate<Func<object?>>();
    }

    private static Func<string, object?> GetPrefixFactory(MethodInfo method)
    {
        var create = method.CreateDelegate<Func<string, object?>>();
        return method.ReturnType == typeof(Node) ? CreateTemplate : create;

        Template? CreateTemplate(string path)
        {
            var template = new Template(() => (Node)create(path)!);
            var sample = template.Sample; // calls the method, which returns null for unknown paths
            return sample != null ? template : null;
        }
    }

    private IEnumerable<MethodInfo> FindMethods()
    {
        const BindingFlags flags =
            BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var types = assemblies.SelectMany(static assembly => assembly.GetTypes());
        return types.SelectMany(static type => type.GetMethods(flags));
    }
}
