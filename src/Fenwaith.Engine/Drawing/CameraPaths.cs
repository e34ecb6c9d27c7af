namespace Fenwaith.Engine;

/// <summary>Moves all cameras that are controlled by a <see cref="CameraPath"/>, once per frame.</summary>
internal static class CameraPaths
{
    /// <summary>All live paths. If several move the same camera, the last one in this list wins.</summary>
    private static readonly List<CameraPath> _livePaths = [];

    public static void PlaceCameras()
    {
        foreach (var path in _livePaths) path.Advance();
        foreach (var path in _livePaths)
            if (GetActivePath(path.CameraNode) == path) path.PlaceCamera();
    }

    public static void MakeActive(CameraPath path)
    {
        if (!path.IsLive) return;
        var previousPath = GetActivePath(path.CameraNode);
        _livePaths.Remove(path);
        _livePaths.Add(path);
        if (previousPath != null && previousPath != path) path.BeginTransition();
    }

    public static void Remove(CameraPath path)
    {
        var wasActive = GetActivePath(path.CameraNode) == path;
        _livePaths.Remove(path);
        if (wasActive) GetActivePath(path.CameraNode)?.BeginTransition();
    }

    public static void Reset() => _livePaths.Clear();

    private static CameraPath? GetActivePath(Node? camera)
    {
        for (var i = _livePaths.Count - 1; i >= 0; i--)
            if (_livePaths[i].CameraNode == camera) return _livePaths[i];
        return null;
    }
}
