using System.Reflection;

namespace Fenwaith.Engine;

/// <summary>The game's content: static methods with attributes such as <see cref="SceneAttribute"/>, which explain the rest.</summary>
public sealed class GameContent(IEnumerable<Assembly> assemblies)
{
    /// <summary>Generated sounds, which take long. They never change, so they are kept for the next game in this process.</summary>
    private static readonly LazyCache<MethodInfo, Sound> _sounds = new();

    /// <summary>The names of all scenes. Works before a game has been started.</summary>
    public IEnumerable<string> SceneNames =>
        FindMethods().SelectMany(static method => method.GetCustomAttribute<SceneAttribute>()?.Names ?? []);

    /// <summary>Runs all checks of the content and returns the faults they find.</summary>
    internal IEnumerable<string> FindFaults() =>
        FindMethods()
            .Where(static method => method.IsDefined(typeof(ContentCheckAttribute)))
            .SelectMany(static method => method.CreateDelegate<Func<IEnumerable<string>>>()());

    private IEnumerable<MethodInfo> FindMethods()
    {
        const BindingFlags flags = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        return assemblies.SelectMany(static assembly => assembly.GetTypes()).SelectMany(static type => type.GetMethods(flags));
    }

    /// <summary>Makes all resources and scenes available to the game.</summary>
    internal void Register()
    {
        foreach (var method in FindMethods())
        {
            foreach (var scene in method.GetCustomAttribute<SceneAttribute>()?.Names ?? [])
                Scenes.Define(scene, GetSceneBuilder(scene, method));
            foreach (var preparation in method.GetCustomAttributes<PreparationAttribute>())
                Preparations.Define(preparation.Path, method.CreateDelegate<Action<string>>());
            foreach (var resource in method.GetCustomAttributes<ResourceAttribute>())
            {
                var createsSinglePath = method.GetParameters().Length == 0;
                if (createsSinglePath) Library.Factories.Add(resource.Path, GetResourceFactory(method));
                else Library.Factories.AddPrefix(resource.Path, GetPrefixFactory(method));
            }
        }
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
            var isSupported = template.Sample != null; // calls the method, which returns null for unknown paths
            return isSupported ? template : null;
        }
    }
}
