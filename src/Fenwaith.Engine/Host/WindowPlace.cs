namespace Fenwaith.Engine;

/// <summary>
/// Where the window belongs. Displays are switched off, unplugged or get another resolution, some for a moment, and the desktop moves and
/// shrinks the window meanwhile. As soon as there is room again, it goes back to where the player has put it.
/// </summary>
internal sealed class WindowPlace
{
    private IReadOnlyList<Bounds> _displays = [];
    private Bounds? _display;
    private Bounds _chosen;
    private bool _isFull;

    /// <summary>The size that it has got because of other displays, so nobody has chosen it.</summary>
    private Vector2 _fitted;

    /// <summary>Asked now and then, while the window is neither minimised nor maximised.</summary>
    /// <param name="display">The one with most of the window on it; none while all are off.</param>
    /// <param name="displays">All that are on.</param>
    /// <param name="isFull">Whether it shall fill its display.</param>
    /// <returns>Where it belongs.</returns>
    public Bounds Look(Bounds window, Bounds? display, IReadOnlyList<Bounds> displays, bool isFull)
    {
        var (isFirst, areSame) = (_chosen == default, displays.SequenceEqual(_displays));
        var isSettled = isFirst || (areSame && (display, isFull) == (_display, _isFull));
        (_displays, _display, _isFull) = (displays, display, isFull);
        if (display is not { } here) return window;
        if (isFirst || (areSame && window.Size != _fitted)) _chosen = window; // when they have changed, the desktop may have moved it
        if (isSettled) return window;
        var hasRoom = displays.Any(each => isFull ? each == _chosen : each.HasRoomFor(_chosen));
        _fitted = default;
        if (hasRoom) return _chosen;
        var place = isFull ? here : here.HasRoomFor(window) ? window : here.Fit(_chosen.Size);
        if (!areSame) _fitted = place.Size;
        return place;
    }
}
