namespace Fenwaith.Game;

/// <summary>
/// Shows something as soon as it has been worked out beside the game, so that nobody waits for it. That begins when its place is first
/// on the screen.
/// </summary>
public sealed class WhenPrepared : Component
{
    private static string _awaited = "";

    /// <summary>The player has chosen it, and must not look at the one before until all others are there.</summary>
    private bool _isUrgent;

    /// <summary>Another path shows something else in its place.</summary>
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

    /// <summary>Is given the path.</summary>
    public required Action<string> Show { get; init; }

    public override void Frame()
    {
        if (!IsOnScreen) return;
        // One after the other: a page full of pictures would take all processors from the game itself.
        if (!_isUrgent && !Library.IsPrepared(_awaited)) return;
        _awaited = Path;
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
