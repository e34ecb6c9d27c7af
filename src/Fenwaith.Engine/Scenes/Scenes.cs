namespace Fenwaith.Engine;

/// <summary>The scenes of the game: a tree of nodes each, made anew whenever it is loaded.</summary>
public static class Scenes
{
    private static readonly Dictionary<string, Func<Node>> _known = [];
    private static readonly List<(string Name, Node Root)> _open = [];
    private static readonly List<string> _onTop = [];
    private static string? _next;
    private static Built? _built;

    /// <summary>A scene that is not live yet, and the air that it will bring.</summary>
    private sealed record Built(string Name, Node Root, Atmosphere Air);

    /// <summary>Makes a scene known under a name. Scenes of the content are found by their <see cref="SceneAttribute"/>.</summary>
    public static void Define(string name, Func<Node> build) => _known[name] = build;

    /// <summary>Name of the newest scene; empty before the first one.</summary>
    public static string Name => _open[^1].Name;

    /// <summary>Top node of the newest scene.</summary>
    public static Node Root => _open[^1].Root;

    /// <summary>Whether another scene was asked for and is not there yet.</summary>
    public static bool IsChanging => _next != null || _onTop.Count > 0;

    /// <summary>The newest live camera that is marked as main.</summary>
    public static Camera? MainCamera => Camera.Main;

    internal static IEnumerable<string> Names => _known.Keys;
    internal static IEnumerable<Node> Roots => _open.Select(static scene => scene.Root);

    /// <summary>
    /// Asks for a scene. The change comes at the end of the frame where a test moves the clock, else of a later one, when all is prepared;
    /// the old scene goes on until then. Of several calls the last one wins.
    /// </summary>
    /// <returns>Whether there is such a scene.</returns>
    public static bool Load(string name)
    {
        if (!IsKnown(name)) return false;
        (_next, _built) = (name, null);
        _onTop.Clear();
        Library.Prepare(name);
        return true;
    }

    /// <summary>The same, but the old scene stays and goes on below the new one.</summary>
    public static bool LoadOnTop(string name)
    {
        if (!IsKnown(name)) return false;
        if (_next != null) return true;
        _onTop.Add(name);
        Library.Prepare(name);
        return true;
    }

    private static bool IsKnown(string name)
    {
        if (_known.ContainsKey(name)) return true;
        Log.Error($"There is no scene \"{name}\".");
        return false;
    }

    /// <summary>The first live node of that exact name, in the newest scene first.</summary>
    public static Node? Find(string name)
    {
        for (var i = _open.Count - 1; i >= 0; i--)
            if (_open[i].Root.Find(name, liveOnly: true) is { } found) return found;
        return null;
    }

    /// <summary>The component of the first live node of that name that carries one.</summary>
    public static T? Find<T>(string nodeName) where T : class
    {
        for (var i = _open.Count - 1; i >= 0; i--)
            if (_open[i].Root.FindLive<T>(nodeName) is { } found) return found;
        return null;
    }

    /// <summary>Adds all live nodes with that tag to the list, those of the newest scene first.</summary>
    public static void FindTagged(string tag, List<Node> into)
    {
        for (var i = _open.Count - 1; i >= 0; i--) _open[i].Root.FindTagged(tag, into, liveOnly: true);
    }

    /// <summary>Carries out what was asked for. Returns whether there was a change.</summary>
    internal static bool Change()
    {
        if (!IsChanging || Clock.IsReal && !IsPrepared()) return false;
        Preparations.Finish();
        var (next, onTop) = (_next == null ? null : _built ?? Build(_next), _onTop.ToArray());
        (_next, _built) = (null, null);
        _onTop.Clear();
        if (next != null)
        {
            EndAll();
            Open(next);
        }
        foreach (var name in onTop) Open(Build(name));
        Passes.Start();
        Clock.CountLoading();
        return true;
    }

    /// <summary>The player must not wait for all in one frame: each call does a piece, and the old scene goes on between them.</summary>
    private static bool IsPrepared()
    {
        if (!Preparations.AreDone) return false;
        if (_next == null) return true;
        if (_built != null) return GameHost.Running?.Platform?.TakeIn(_built.Root) ?? true;
        _built = Build(_next);
        Clock.CountLoading();
        return false;
    }

    private static Built Build(string name)
    {
        var air = Atmosphere.Now;
        Node root;
        try { root = _known[name](); }
        catch (Exception error)
        {
            Log.Exception(error, $"scene \"{name}\"");
            root = new Node(name);
        }
        Built built = new(name, root, Atmosphere.Now);
        Atmosphere.Now = air; // the old scene is still seen
        return built;
    }

    private static void Open(Built scene)
    {
        Atmosphere.Now = scene.Air;
        Clock.CountLoading(); // before its components ask for the time
        _open.Add((scene.Name, scene.Root));
        scene.Root.IsSceneRoot = true;
    }

    internal static void EndAll()
    {
        for (var i = _open.Count - 1; i >= 0; i--) _open[i].Root.Destroy();
        Endings.CallEnded();
        foreach (var (_, root) in _open) root.Scatter();
        _open.Clear();
    }

    /// <summary>There is always a scene; the first one is empty.</summary>
    internal static void Reset()
    {
        _known.Clear();
        _open.Clear();
        _onTop.Clear();
        (_next, _built) = (null, null);
        _open.Add(("", new Node("Scene") { IsSceneRoot = true }));
    }
}
