namespace Fenwaith.Engine;

/// <summary>Moves all cameras that follow a path.</summary>
internal static class CameraPaths
{
    // Later paths take precedence over earlier ones of the same camera.
    private static readonly List<CameraPath> _live = [];

    public static void Place()
    {
        foreach (var path in _live) path.Advance();
        foreach (var path in _live)
            if (LeaderOf(path.Moves) == path) path.Place();
    }

    /// <summary>Gives a path precedence over the others of its camera.</summary>
    public static void Lead(CameraPath path)
    {
        if (!path.IsLive) return;
        var before = LeaderOf(path.Moves);
        _live.Remove(path);
        _live.Add(path);
        if (before != null && before != path) path.TakeOver();
    }

    public static void Leave(CameraPath path)
    {
        var wasLeading = LeaderOf(path.Moves) == path;
        _live.Remove(path);
        if (wasLeading) LeaderOf(path.Moves)?.TakeOver();
    }

    public static void Reset() => _live.Clear();

    private static CameraPath? LeaderOf(Node? camera)
    {
        for (var i = _live.Count - 1; i >= 0; i--)
            if (_live[i].Moves == camera) return _live[i];
        return null;
    }
}
