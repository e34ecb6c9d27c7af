namespace Fenwaith.Engine;

/// <summary>Moves all cameras that follow a path.</summary>
internal static class CameraPaths
{
    // Later paths take precedence over earlier ones of the same camera.
    private static readonly List<CameraPath> _live = [];

    public static void PlaceCameras()
    {
        foreach (var path in _live) path.Advance();
        foreach (var path in _live)
            if (ActivePathOf(path.CameraNode) == path) path.PlaceCamera();
    }

    /// <summary>Makes a path take precedence over its camera's other paths.</summary>
    public static void MakeActive(CameraPath path)
    {
        if (!path.IsLive) return;
        var before = ActivePathOf(path.CameraNode);
        _live.Remove(path);
        _live.Add(path);
        if (before != null && before != path) path.BeginTransition();
    }

    public static void Remove(CameraPath path)
    {
        var wasLeading = ActivePathOf(path.CameraNode) == path;
        _live.Remove(path);
        if (wasLeading) ActivePathOf(path.CameraNode)?.BeginTransition();
    }

    public static void Reset() => _live.Clear();

    private static CameraPath? ActivePathOf(Node? camera)
    {
        for (var i = _live.Count - 1; i >= 0; i--)
            if (_live[i].CameraNode == camera) return _live[i];
        return null;
    }
}
