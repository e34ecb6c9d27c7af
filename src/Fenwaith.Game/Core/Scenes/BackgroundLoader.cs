namespace Fenwaith.Game;

/// <summary>
/// Shows something once it has been prepared in the background, so that the game doesn't stall. Preparation begins when its place first
/// appears on the screen.
/// </summary>
public sealed class BackgroundLoader : Component
{
    // The path that is being prepared
    private static string _loadingPath = "";

    /// <summary>
    /// Whether to skip the queue: the player has chosen something new, and must not see the old one until all others are ready.
    /// </summary>
    private bool _isUrgent;

    /// <summary>What to prepare. Changing it replaces what is shown.</summary>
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

    /// <summary>Called with the path when it is ready.</summary>
    public required Action<string> Show { get; init; }

    public override void Frame()
    {
        if (!IsOnScreen) return;
        // One at a time: a page full of images would take all processors away from the game.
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
            var (one, other) = (Node.Area.Corner(0), Node.Area.Corner(2));
            var isInWidth = MathF.Min(one.X, other.X) < Screen.Width && MathF.Max(one.X, other.X) > 0;
            var isInHeight = MathF.Min(one.Y, other.Y) < Screen.Height && MathF.Max(one.Y, other.Y) > 0;
            return isInWidth && isInHeight;
        }
    }
}
