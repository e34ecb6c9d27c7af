namespace Fenwaith.Platform;

/// <summary>Sets the size and position of the game's window, and switches it to full screen.</summary>
internal sealed class GameWindow
{
    private readonly WindowPlacement _placement = new();
    private bool _wasMaximised;

    /// <summary>Chooses the initial size of the window, which is smaller for slow graphics.</summary>
    public static void ChooseSize(GraphicsKind graphics)
    {
        if (Display.GetCurrent() is not { Area: var displayArea }) return;
        Vector2 window = new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        var fullZoom = MathF.Min(displayArea.Size.X / window.X, displayArea.Size.Y / window.Y);
        var zoom = graphics switch
        {
            GraphicsKind.Dedicated => fullZoom * (2 / 3f),
            GraphicsKind.Integrated => fullZoom * (1 / 2f),
            _ => 1, // the window keeps its size
        };
        Place(displayArea.FitWindow(window * MathF.Max(zoom, 1)));
    }

    public void ToggleFullScreen()
    {
        if (!Raylib.IsWindowFocused()) return; // the player has already switched to another window
        var hasDesktopToggled = LinuxDesktop.ToggleFullScreen(); // never on other systems
        if (hasDesktopToggled) return;
        if (Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode)) LeaveFullScreen();
        else EnterFullScreen();
    }

    /// <summary>Moves the window back after displays have changed. Don't call this while it is minimised.</summary>
    public void FollowDisplays(Display? display)
    {
        if (Raylib.IsWindowMaximized()) return;
        var window = new Bounds(Raylib.GetWindowPosition(), new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight()));
        var isFullScreen = window == display?.Area || Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        var newPlacement = _placement.Update(window, display?.Area, Display.GetAreas(), isFullScreen);
        if (newPlacement == window) return;
        var hasDesktopRestored = isFullScreen && LinuxDesktop.RestoreFullScreen();
        if (!hasDesktopRestored) Place(newPlacement);
    }

    private static void Place(Bounds window)
    {
        Raylib.SetWindowSize((int)window.Size.X, (int)window.Size.Y);
        Raylib.SetWindowPosition((int)window.Corner.X, (int)window.Corner.Y);
    }

    private void EnterFullScreen()
    {
        _wasMaximised = Raylib.IsWindowMaximized();
        if (_wasMaximised) RestoreMaximised();
        ToggleBorderless();
    }

    private void LeaveFullScreen()
    {
        ToggleBorderless();
        if (_wasMaximised) Raylib.MaximizeWindow();
    }

    /// <summary>Toggles raylib's full screen, but doesn't keep the window on top of others.</summary>
    private static void ToggleBorderless()
    {
        Raylib.ToggleBorderlessWindowed();
        Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
    }

    /// <summary>Restores a maximised window, which Windows wouldn't let cover the taskbar.</summary>
    private static void RestoreMaximised()
    {
        var display = Raylib.GetCurrentMonitor();
        Raylib.RestoreWindow();
        // Restoring may have moved the window.
        if (Raylib.GetCurrentMonitor() != display) Raylib.SetWindowMonitor(display);
    }
}
