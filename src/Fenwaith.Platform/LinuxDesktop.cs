namespace Fenwaith.Platform;

/// <summary>Features of a Linux desktop that raylib doesn't use. Without a connection to it, the game works without them.</summary>
internal static class LinuxDesktop
{
    private const string FullScreen = "_NET_WM_STATE_FULLSCREEN";

    /// <summary>The window for which full screen was last toggled; 0 if that hasn't happened, or the desktop doesn't manage it.</summary>
    private static nint _toggledWindow;

    /// <summary>A separate connection for checking the keyboard. It stays open, because this happens several times per second.</summary>
    private static readonly XDisplay? _keyboardDisplay = XDisplay.Open();

    /// <summary>Asks the desktop to toggle full screen for the focused window. It remembers where the window was before.</summary>
    public static bool ToggleFullScreen()
    {
        using var display = XDisplay.Open();
        if (display == null) return false;
        _toggledWindow = display.Supports(FullScreen) ? display.GetFocusedWindow() : 0;
        if (_toggledWindow != 0) display.ToggleState(_toggledWindow, FullScreen);
        return _toggledWindow != 0;
    }

    /// <summary>Toggles full screen off and on again, because some desktops only then move a window back to a display.</summary>
    /// <returns>False if the desktop doesn't manage full screen for this window.</returns>
    public static bool RestoreFullScreen()
    {
        if (_toggledWindow == 0) return false;
        using var display = XDisplay.Open();
        display?.ToggleState(_toggledWindow, FullScreen);
        display?.ToggleState(_toggledWindow, FullScreen);
        return display != null;
    }

    public static bool IsUsingPointer()
    {
        using var display = XDisplay.Open();
        return display != null && !display.CanCapturePointer();
    }

    /// <summary>Whether no key is down, as far as the desktop can tell. raylib misses releases while the player switches windows.</summary>
    public static bool AreAllKeysUp() => _keyboardDisplay != null && _keyboardDisplay.AreAllKeysUp();
}
