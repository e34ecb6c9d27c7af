namespace Fenwaith.Engine;

/// <summary>The scenes of the game. A scene is a tree of nodes, which is rebuilt each time it is loaded.</summary>
public static class Scenes
{
    private static readonly Dictionary<string, Func<Node>> _builders = [];
    private static readonly List<(string Name, Node Root)> _open = [];
    private static readonly List<string> _nextOnTop = [];
    private static string? _next;
    private static BuiltScene? _built;

    /// <summary>A scene that has been built but not opened yet, with the light and fog that its builder has set.</summary>
    private sealed record BuiltScene(string Name, Node Root, Atmosphere Atmosphere);

    /// <summary>Registers a scene. Scenes with a <see cref="SceneAttribute"/> are registered automatically.</summary>
    public static void Define(string name, Func<Node> build) => _builders[name] = build;

    /// <summary>Name of the most recently opened scene; empty before the first one.</summary>
    public static string Name => _open[^1].Name;

    /// <summary>Root node of the most recently opened scene.</summary>
    public static Node Root => _open[^1].Root;

    /// <summary>Whether a scene has been requested but isn't open yet.</summary>
    public static bool IsChanging => _next != null || _nextOnTop.Count > 0;

    /// <summary>The newest live camera that is marked as the main camera.</summary>
    public static Camera? MainCamera => Camera.Main;

    internal static IEnumerable<string> Names => _builders.Keys;
    internal static IEnumerable<Node> Roots => _open.Select(static scene => scene.Root);

    /// <summary>
    /// Replaces all open scenes by another one. The new scene is opened at the end of a frame, once it has been prepared, and the old ones
    /// keep running until then. In tests that control the clock, this is the end of the current frame. If this is called several times, the
    /// last call wins.
    /// </summary>
    /// <returns>Whether the scene exists.</returns>
    public static bool Load(string name)
    {
        if (!IsKnown(name)) return false;
        (_next, _built) = (name, null);
        _nextOnTop.Clear();
        Library.Prepare(name);
        return true;
    }

    /// <summary>
    /// Opens another scene on top of the current one, which keeps running. Does nothing if <see cref="Load"/> is already replacing the
    /// current one.
    /// </summary>
    public static bool LoadOnTop(string name)
    {
        if (!IsKnown(name)) return false;
        if (_next != null) return true;
        _nextOnTop.Add(name);
        Library.Prepare(name);
        return true;
    }

    private static bool IsKnown(string name)
    {
        if (_builders.ContainsKey(name)) return true;
        Log.Error($"There is no scene \"{name}\".");
        return false;
    }

    /// <summary>Finds the first live node with exactly this name, starting with the newest scene.</summary>
    public static Node? Find(string name)
    {
        for (var i = _open.Count - 1; i >= 0; i--)
            if (_open[i].Root.Find(name, liveOnly: true) is { } found) return found;
        return null;
    }

    /// <summary>Returns the <typeparamref name="T"/> on the first live node with the given name that has one, or null.</summary>
    public static T? Find<T>(string nodeName) where T : class
    {
        for (var i = _open.Count - 1; i >= 0; i--)
            if (_open[i].Root.FindLive<T>(nodeName) is { } found) return found;
        return null;
    }

    /// <summary>Adds all live nodes with a tag to a list, starting with the newest scene.</summary>
    public static void FindTagged(string tag, List<Node> into)
    {
        for (var i = _open.Count - 1; i >= 0; i--) _open[i].Root.FindTagged(tag, into, liveOnly: true);
    }

    /// <summary>Opens the requested scenes if they are ready.</summary>
    /// <returns>Whether any scene was opened.</returns>
    internal static bool OpenRequested()
    {
        if (!IsChanging || Clock.IsRealTime && !PrepareNext()) return false;
        Preparations.Finish();
        var (next, onTop) = (_next == null ? null : _built ?? Build(_next), _nextOnTop.ToArray());
        (_next, _built) = (null, null);
        _nextOnTop.Clear();
        if (next != null)
        {
            CloseAll();
            Open(next);
        }
        foreach (var name in onTop) Open(Build(name));
        Passes.Start();
        Clock.SkipLoadingTime();
        return true;
    }

    /// <summary>
    /// Builds or uploads part of the next scene. Called every frame, which spreads the work so that the game doesn't freeze.
    /// </summary>
    /// <returns>Whether the next scene is ready.</returns>
    private static bool PrepareNext()
    {
        if (!Preparations.AreDone) return false;
        if (_next == null) return true;
        if (_built != null) return GameHost.Running?.Platform?.PrepareScene(_built.Root) ?? true;
        _built = Build(_next);
        Clock.SkipLoadingTime();
        return false;
    }

    private static BuiltScene Build(string name)
    {
        var air = Atmosphere.Current;
        Node root;
        try { root = _builders[name](); }
        catch (Exception error)
        {
            Log.Exception(error, $"scene \"{name}\"");
            root = new Node(name);
        }
        BuiltScene built = new(name, root, Atmosphere.Current);
        Atmosphere.Current = air; // the old scene is still visible
        return built;
    }

    private static void Open(BuiltScene scene)
    {
        Atmosphere.Current = scene.Atmosphere;
        Clock.SkipLoadingTime(); // so that its components don't count the time spent loading
        _open.Add((scene.Name, scene.Root));
        scene.Root.IsSceneRoot = true;
    }

    internal static void CloseAll()
    {
        for (var i = _open.Count - 1; i >= 0; i--) _open[i].Root.Destroy();
        DestructionQueue.CallEnded();
        foreach (var (_, root) in _open) root.UnlinkChildren();
        _open.Clear();
    }

    /// <summary>Forgets all scenes and opens an empty one, because there must always be an open scene.</summary>
    internal static void Reset()
    {
        _builders.Clear();
        _open.Clear();
        _nextOnTop.Clear();
        (_next, _built) = (null, null);
        _open.Add(("", new Node("Scene") { IsSceneRoot = true }));
    }
}
