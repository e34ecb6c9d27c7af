namespace Fenwaith.Engine;

/// <summary>
/// Remembers where the player has put the window. When a display is switched off, unplugged or changes its resolution, even briefly, the
/// desktop moves and shrinks the window. This class moves it back as soon as there is room again.
/// </summary>
internal sealed class WindowPlacement
{
    private IReadOnlyList<Bounds> _displays = [];
    private Bounds? _display;
    private Bounds _chosen;
    private bool _isFullScreen;

    /// <summary>Size that this class gave the window after displays had changed, so it wasn't chosen by the player.</summary>
    private Vector2 _fitted;

    /// <summary>Checks the window. Called regularly while it is neither minimised nor maximised.</summary>
    /// <param name="display">The display that shows most of the window, or null while all are off.</param>
    /// <param name="displays">All displays that are on.</param>
    /// <param name="isFull">Whether the window should fill its display.</param>
    /// <returns>Where the window should be.</returns>
    public Bounds Update(Bounds window, Bounds? display, IReadOnlyList<Bounds> displays, bool isFull)
    {
        var (isFirst, areSame) = (_chosen == default, displays.SequenceEqual(_displays));
        var isSettled = isFirst || (areSame && (display, isFull) == (_display, _isFullScreen));
        (_displays, _display, _isFullScreen) = (displays, display, isFull);
        if (display is not { } here) return window;
        // If displays have changed, the desktop may have moved the window, not the player.
        if (isFirst || (areSame && window.Size != _fitted)) _chosen = window;
        if (isSettled) return window;
        var hasRoom = displays.Any(each => isFull ? each == _chosen : each.HasRoomFor(_chosen));
        _fitted = default;
        if (hasRoom) return _chosen;
        var place = isFull
            ? here
            : here.HasRoomFor(window) ? window : here.Fit(_chosen.Size);
        if (!areSame) _fitted = place.Size;
        return place;
    }
}
