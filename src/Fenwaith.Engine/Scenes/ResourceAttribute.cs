namespace Fenwaith.Engine;

/// <summary>
/// Puts the result of a static method under a path of the <see cref="Library"/>: a node as a template, anything else made at
/// the first search and kept. A method with a text parameter serves every path that begins so; it gets the whole path and
/// answers none for what it does not know.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ResourceAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}

/// <summary>
/// Lets a static method with a text parameter work out shapes and pictures for each scene or template whose path begins so, before
/// it is built. It runs beside the game on another processor, so its nodes enter no scene, and it changes nothing that others can see.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class PreparesAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}

/// <summary>
/// Makes the node that a static method builds a scene under each of those names. A method with a text parameter gets the name.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public class SceneAttribute(params string[] names) : Attribute
{
    public ImmutableArray<string> Names { get; } = [.. names];
}

/// <summary>
/// Lets a static method without parameters tell what is only half done in the content, a sentence for each fault that says what to do.
/// Debug builds ask for it at their start.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class FindsFaultsAttribute : Attribute;
