namespace Fenwaith.Game;

/// <summary>Loads a resource in the background, so that the game doesn't stall, once its node appears on the screen.</summary>
public sealed class BackgroundLoader : Component
{
    // Path of the resource that is being loaded
    private static string _loadingPath = "";
    private bool _isUrgent; // whether to skip the queue, because the old content would stay visible until then

    /// <summary>Path of the resource. Changing it replaces the current content.</summary>
    public required string Path
    {
        get;
        set
        {
            _isUrgent = field != null;
            field = value;
            IsEnabled = true;
        }
    }

    public required Action<string> Show { get; init; } // called with the path once the resource is loaded

    public override void OnFrame()
    {
        if (!IsOnScreen) return;
        // Load one resource at a time: a page full of images would take all processor cores away from the game.
        if (!_isUrgent && !Library.IsPrepared(_loadingPath)) return;
        _loadingPath = Path;
        if (!Library.IsPrepared(Path)) return;
        IsEnabled = false;
        Show(Path);
    }

    private bool IsOnScreen
    {
        get
        {
            var (corner, oppositeCorner) = (Node.Area.BottomLeft, Node.Area.TopRight);
            var isInHorizontalRange = MathF.Min(corner.X, oppositeCorner.X) < Screen.Width && MathF.Max(corner.X, oppositeCorner.X) > 0;
            var isInVerticalRange = MathF.Min(corner.Y, oppositeCorner.Y) < Screen.Height && MathF.Max(corner.Y, oppositeCorner.Y) > 0;
            return isInHorizontalRange && isInVerticalRange;
        }
    }
}
