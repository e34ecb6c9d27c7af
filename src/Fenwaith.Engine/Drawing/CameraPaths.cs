namespace Fenwaith.Engine;

/// <summary>Places the cameras that follow a path.</summary>
internal static class CameraPaths
{
    // The later ones go before.
    private static readonly List<CameraPath> _live = [];

    public static void Place()
    {
        foreach (var path in _live) path.Advance();
        foreach (var path in _live)
            if (LeaderOf(path.Moves) == path) path.Place();
    }

    /// <summary>From now on this path goes before the others of its camera.</summary>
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
