namespace Fenwaith.Game;

/// <summary>Makes nodes that come and go in a battle. All of them hang below one node, so that a scene stays easy to read.</summary>
public sealed class ObjectFactory
{
    private const string TempName = "Temp";

    private static ObjectFactory? _instance;
    private Node? _temp;

    static ObjectFactory() => GameHost.Fresh += static () => _instance = null;

    public static ObjectFactory Instance => _instance ??= new();

    private Node Temp
    {
        get
        {
            if (_temp.OrNone() == null) Scenes.Root.Add(_temp = new Node(TempName)); // a change of scene took the old one
            return _temp!;
        }
    }

    public Node? CreateSceneNodeByPath(string path)
    {
        if (Library.Find<Template>(path) is { } template) return template.Make(Temp);
        FWDebug.LogError($"{nameof(CreateSceneNodeByPath)} cannot load {path}");
        return null;
    }

    public Node CreateTempSceneNode(Template template, Vector3 position, Quaternion rotation) => template.Make(position, rotation, Temp);

    /// <param name="timeToDestroy">Seconds.</param>
    public Node CreateTempSceneNode(float timeToDestroy, Template template, Vector3 position, Quaternion rotation)
    {
        var node = CreateTempSceneNode(template, position, rotation);
        node.Destroy(timeToDestroy);
        return node;
    }
}
