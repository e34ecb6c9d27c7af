namespace Fenwaith.Engine;

/// <summary>A scene that has been built but not opened yet, with the light and fog that its builder has set.</summary>
internal sealed record PreparedScene(string Name, Node Root, Atmosphere Atmosphere);

/// <summary>The scenes that the game has requested, and that are being prepared.</summary>
internal sealed class SceneRequests(Func<string, PreparedScene> build)
{
    private readonly List<string> _addedScenes = [];
    private string? _nextScene; // the scene that will replace all others, or null if they stay open
    private PreparedScene? _preparedScene;

    public bool IsEmpty => _nextScene == null && _addedScenes.Count == 0;

    /// <summary>Requests a scene that replaces all others, even those that were only requested.</summary>
    public void Replace(string name)
    {
        (_nextScene, _preparedScene) = (name, null);
        _addedScenes.Clear();
        Library.Prepare(name);
    }

    /// <summary>Requests a scene on top of the current one. Does nothing if that is being replaced.</summary>
    public void AddOnTop(string name)
    {
        if (_nextScene != null) return;
        _addedScenes.Add(name);
        Library.Prepare(name);
    }

    /// <summary>Builds or uploads part of the next scene. Called every frame, so that the game doesn't freeze.</summary>
    /// <returns>Whether the requested scenes are ready.</returns>
    public bool PrepareNextPart()
    {
        if (!Preparations.AreAllDone) return false;
        if (_nextScene == null) return true;
        if (_preparedScene != null) return GameHost.Current?.Platform?.PrepareScene(_preparedScene.Root) ?? true;
        _preparedScene = build(_nextScene);
        Clock.SkipLoadingTime();
        return false;
    }

    /// <summary>Returns the requested scenes, and forgets them. The next scene is built if that hasn't happened yet.</summary>
    public (PreparedScene? NextScene, string[] AddedScenes) Take()
    {
        var nextScene = _nextScene == null ? null : _preparedScene ?? build(_nextScene);
        string[] addedScenes = [.. _addedScenes];
        (_nextScene, _preparedScene) = (null, null);
        _addedScenes.Clear();
        return (nextScene, addedScenes);
    }
}
