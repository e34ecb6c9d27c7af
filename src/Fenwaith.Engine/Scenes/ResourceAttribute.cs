namespace Fenwaith.Engine;

/// <summary>
/// Registers a static method that makes the resource for a path of the <see cref="Library"/>. A node becomes a template; anything else is
/// made once, when it is first needed. A method with a string parameter serves every path that starts with this one: it gets the whole path
/// and returns null if it doesn't know it.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ResourceAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}

/// <summary>
/// Registers a static method with a string parameter that generates meshes and textures for every scene or template whose path starts with
/// this one. It runs on a background thread before they are built, so it must not touch an open scene or other shared state.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class PreparesAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}

/// <summary>
/// Registers a static method that builds a scene, under one or more names. If it has a string parameter, it gets the name.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public class SceneAttribute(params string[] names) : Attribute
{
    public ImmutableArray<string> Names { get; } = [.. names];
}

/// <summary>
/// Registers a static method without parameters that checks the content for missing parts. It returns a sentence for each fault that says
/// what to do. Debug builds log them at startup.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class FindsFaultsAttribute : Attribute;
