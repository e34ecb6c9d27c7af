namespace Fenwaith.Engine;

/// <summary>Remembers where the player has put the window, and moves it back after a display was off.</summary>
internal sealed class WindowPlacement
{
    // The state at the last update.
    private IReadOnlyList<Bounds> _displays = [];
    private Bounds? _display;
    private bool _isFullScreen;
    private Bounds _chosenBounds; // where the player has put the window
    private Vector2 _forcedSize; // the last window size that was set by this class and not by the player

    /// <summary>Returns where the window should be. Called regularly while it is neither minimised nor maximised.</summary>
    /// <param name="display">The display that shows most of the window, or null while all are off.</param>
    public Bounds Update(Bounds window, Bounds? display, IReadOnlyList<Bounds> displays, bool isFullScreen)
    {
        var isFirstUpdate = _chosenBounds == default;
        var hasSameDisplays = displays.SequenceEqual(_displays);
        var isUnchanged = isFirstUpdate || (hasSameDisplays && display == _display && isFullScreen == _isFullScreen);
        _displays = displays;
        _display = display;
        _isFullScreen = isFullScreen;
        if (display is not { } currentDisplay) return window;
        // Only remember changes made by the player. After displays have changed, the desktop may have moved the window.
        if (isFirstUpdate || (hasSameDisplays && window.Size != _forcedSize)) _chosenBounds = window;
        if (isUnchanged) return window;
        var hasRoom = displays.Any(candidate =>
            isFullScreen ? candidate == _chosenBounds : candidate.HasRoomFor(_chosenBounds));
        _forcedSize = default;
        if (hasRoom) return _chosenBounds;
        Bounds newBounds;
        if (isFullScreen) newBounds = currentDisplay;
        else if (currentDisplay.HasRoomFor(window)) newBounds = window;
        else newBounds = currentDisplay.FitWindow(_chosenBounds.Size);
        if (!hasSameDisplays) _forcedSize = newBounds.Size;
        return newBounds;
    }
}
