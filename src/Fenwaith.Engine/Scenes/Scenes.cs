namespace Fenwaith.Engine;

/// <summary>The scenes of the game. A scene is a tree of nodes, which is rebuilt each time it is loaded.</summary>
/// <remarks>A requested scene is prepared on other threads, built over several frames, and then opened.</remarks>
public static class Scenes
{
    private static readonly SceneBuilders _builders = new();

    /// <summary>All open scenes, with the newest at the end. There is always at least one.</summary>
    private static readonly List<(string Name, Node Root)> _openScenes = [];
    private static SceneRequests _requests = new(_builders.Build);

    /// <summary>Registers a scene. Scenes with a <see cref="SceneAttribute"/> are registered automatically.</summary>
    public static void Define(string name, Func<Node> build) => _builders.Add(name, build);

    /// <summary>Name of the most recently opened scene; "" for the empty scene with which the game starts.</summary>
    public static string Name => _openScenes[^1].Name;

    public static Node Root => _openScenes[^1].Root;
    public static bool IsChanging => !_requests.IsEmpty;
    public static Camera? MainCamera => Drawables.Cameras.FindLast(static camera => camera.IsMain);
    internal static IEnumerable<Node> Roots => _openScenes.Select(static scene => scene.Root);

    /// <summary>
    /// Replaces all open scenes by another one. The old scenes keep running until the new one has been prepared, and at
    /// least until the end of the frame. If this is called several times, the last call wins. In tests that control the
    /// clock, the new scene always opens at the end of the current frame.
    /// </summary>
    /// <returns>Whether the scene exists.</returns>
    public static bool Load(string name)
    {
        if (!SceneExists(name)) return false;
        _requests.Replace(name);
        return true;
    }

    /// <summary>Opens another scene on top of the current one, unless that is being replaced.</summary>
    public static bool LoadOnTop(string name)
    {
        if (!SceneExists(name)) return false;
        _requests.AddOnTop(name);
        return true;
    }

    private static bool SceneExists(string name)
    {
        if (_builders.Contains(name)) return true;
        Log.Error($"There is no scene \"{name}\".");
        return false;
    }

    /// <summary>Finds the first live node with exactly this name, starting with the newest scene.</summary>
    public static Node? Find(string name)
    {
        for (var i = _openScenes.Count - 1; i >= 0; i--)
            if (_openScenes[i].Root.Find(name, liveOnly: true) is { } match) return match;
        return null;
    }

    /// <summary>Returns this component of the first live node that has both the name and the component.</summary>
    public static T? Find<T>(string nodeName) where T : class
    {
        for (var i = _openScenes.Count - 1; i >= 0; i--)
            if (_openScenes[i].Root.FindLive<T>(nodeName) is { } match) return match;
        return null;
    }

    /// <summary>Adds all live nodes with a tag to a list, starting with the newest scene.</summary>
    public static void FindTagged(string tag, List<Node> results)
    {
        for (var i = _openScenes.Count - 1; i >= 0; i--) _openScenes[i].Root.FindTagged(tag, results, liveOnly: true);
    }

    /// <summary>Opens the requested scenes as soon as they are ready. Called at the end of each frame.</summary>
    /// <returns>Whether any scene was opened.</returns>
    internal static bool OpenRequestedScenes()
    {
        if (!IsChanging) return false;
        // While somebody is playing, prepare the scene in parts, so that no frame takes long.
        if (Clock.IsRealTime && !_requests.PrepareNextPart()) return false;
        Preparations.Finish();
        var (nextScene, addedScenes) = _requests.Take();
        if (nextScene != null)
        {
            CloseAll();
            Open(nextScene);
        }
        foreach (var name in addedScenes) Open(_builders.Build(name));
        UpdatePasses.StartComponents();
        Clock.SkipLoadingTime(); // again, because starting the components has taken time, too
        return true;
    }

    private static void Open(PreparedScene scene)
    {
        Atmosphere.Current = scene.Atmosphere;
        Clock.SkipLoadingTime(); // the time spent loading must not count as game time
        _openScenes.Add((scene.Name, scene.Root));
        scene.Root.IsSceneRoot = true;
    }

    internal static void CloseAll()
    {
        for (var i = _openScenes.Count - 1; i >= 0; i--) _openScenes[i].Root.Destroy();
        DestructionQueue.CallOnDestroyed(); // before the nodes are unlinked, which the callbacks may still use
        foreach (var (_, root) in _openScenes) root.UnlinkChildren();
        _openScenes.Clear();
    }

    /// <summary>Removes all scenes and their definitions, and opens an empty scene.</summary>
    internal static void Reset()
    {
        _builders.Clear();
        _openScenes.Clear();
        _requests = new(_builders.Build);
        _openScenes.Add(("", new Node("Scene") { IsSceneRoot = true }));
    }
}
