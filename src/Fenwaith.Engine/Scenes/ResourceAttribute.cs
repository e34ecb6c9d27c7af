namespace Fenwaith.Engine;

/// <summary>
/// Registers a static method that creates the resource with the given path in the <see cref="Library"/>. If the method
/// returns a node, the resource is a template; anything else is created once, on first use. A method with a string
/// parameter handles all paths that start with the given one: it gets the full path, and returns null for unknown ones.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ResourceAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}

/// <summary>
/// Registers a static method with a string parameter that generates meshes and textures for all scenes and templates
/// whose path starts with the given one. It runs on a background thread before they are built, so it must not access
/// open scenes or other shared state.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class PreparationAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}

/// <summary>Registers a static method that builds scenes. If it has a string parameter, it gets the scene's name.</summary>
[AttributeUsage(AttributeTargets.Method)]
public class SceneAttribute(params string[] names) : Attribute
{
    public ImmutableArray<string> Names { get; } = [.. names];
}

/// <summary>Registers a static method that checks the content at the start of debug builds, and returns a text for each fault.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ContentCheckAttribute : Attribute;
