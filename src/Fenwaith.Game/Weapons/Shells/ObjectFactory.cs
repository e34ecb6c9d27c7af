using System.Runtime.CompilerServices;

namespace Fenwaith.Game;

/// <summary>Creates nodes from templates. Temporary nodes share a parent, which keeps the scene tree tidy.</summary>
public sealed class ObjectFactory
{
    private const string TempParentName = "Temp";

    private static ObjectFactory? _instance;
    private Node? _tempParent;

    static ObjectFactory() => GameHost.GameStarting += static () => _instance = null;

    public static ObjectFactory Instance => _instance ??= new();

    private Node TempParent
    {
        get
        {
            // The previous parent may have been destroyed with its scene.
            if (_tempParent.OrNull() == null) Scenes.Root.Add(_tempParent = new Node(TempParentName));
            return _tempParent!;
        }
    }

    public static Node? CreateRootSceneNodeByPath(string path) => Load(path, "Load failed:")?.Instantiate(Scenes.Root);
    public Node? CreateSceneNodeByPath(string path) => Load(path)?.Instantiate(TempParent);
    public Node? CreateSceneNodeUnderParentByPath(Node parent, string path) => Load(path)?.Instantiate(parent);

    /// <summary>Creates a node below the given parent, at the local position that the template defines.</summary>
    public Node CreateSceneNodeUnderParent(Node parent, Template template) => template.Instantiate(parent);
    public Node CreateTempSceneNode(Template template) => template.Instantiate(TempParent);

    public Node CreateTempSceneNode(Template template, Vector3 position, Quaternion rotation) =>
        template.Instantiate(position, rotation, TempParent);

    /// <param name="timeToDestroy">Seconds until the node is destroyed.</param>
    public Node CreateTempSceneNode(float timeToDestroy, Template template, Vector3 position, Quaternion rotation) =>
        CreateTempSceneNodeUnderParent(TempParent, timeToDestroy, template, position, rotation);

    /// <inheritdoc cref="CreateTempSceneNode(float, Template, Vector3, Quaternion)"/>
    public Node CreateTempSceneNodeUnderParent(Node parent, float timeToDestroy,
        Template template, Vector3 position, Quaternion rotation)
    {
        var node = template.Instantiate(position, rotation, parent);
        node.Destroy(Math.Max(timeToDestroy, 0.001)); // even without a lifetime, the node is visible for one frame
        return node;
    }

    private static Template? Load(string path, string errorMessage = "cannot load", [CallerMemberName] string caller = "")
    {
        var template = Library.Find<Template>(path);
        if (template == null) Log.Error($"{caller} {errorMessage} {path}");
        return template;
    }
}
