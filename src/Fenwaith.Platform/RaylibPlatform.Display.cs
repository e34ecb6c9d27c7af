using System.Threading;
using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

// Window size, full screen and frame timing
public sealed partial class RaylibPlatform
{
    /// <summary>Frames per second while the game is idle in the background. Below ten, game time would run slower than real time.</summary>
    private const int IdleFrameRate = 20;
    private const int IdleSleepMilliseconds = 10;

    private readonly WindowPlacement _windowPlacement = new();
    private FramePacer _framePacer = null!;
    private double _idleUntil;

    /// <summary>Whether the window was maximised before it was switched to full screen.</summary>
    private bool _wasMaximised;

    /// <summary>
    /// Whether to save power with a low frame rate, because the player is using another window. False in battles (see
    /// <see cref="Camera.IsCloseUp"/>), while the pointer is over the game, and while a scene is loading.
    /// </summary>
    private static bool IsIdle =>
        !Raylib.IsWindowFocused() && !Raylib.IsCursorOnScreen() && !Scenes.IsChanging && Scenes.MainCamera is { IsCloseUp: true };

    /// <summary>
    /// Chooses the initial size of the window: two thirds of the display's width and height, or half with integrated graphics, which are
    /// slower. Without a graphics card, the window keeps the default size.
    /// </summary>
    private void ChooseWindowSize()
    {
        if (Display.GetCurrent() is not { Area: var display }) return;
        // Integrated graphics usually have this word in their name, and separate graphics cards don't.
        var isIntegratedGraphics = Device.GraphicsName.Contains("Graphics", StringComparison.Ordinal);
        var displayFraction = !_hasGraphicsCard ? 0 : isIntegratedGraphics ? 1 / 2f : 2 / 3f;
        Vector2 window = new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        var zoom = MathF.Min(display.Size.X / window.X, display.Size.Y / window.Y) * displayFraction;
        PlaceWindow(display.FitWindow(window * MathF.Max(zoom, 1)));
    }

    private static void PlaceWindow(Bounds window)
    {
        Raylib.SetWindowSize((int)window.Size.X, (int)window.Size.Y);
        Raylib.SetWindowPosition((int)window.Corner.X, (int)window.Corner.Y);
    }

    /// <summary>
    /// Restarts the frame timing. Vsync is only used while the window is in front, because the driver may delay the frames of a hidden
    /// window for a long time.
    /// </summary>
    private void ResetFramePacer(bool isInFront)
    {
        _framePacer = new(canUseVsync: _hasGraphicsCard && isInFront);
        Raylib.ClearWindowState(ConfigFlags.VSyncHint);
    }

    /// <summary>
    /// Toggles full screen. Prevents raylib from keeping the window on top of all others, which would hide the window that the player
    /// switches to.
    /// </summary>
    private void ToggleFullScreen()
    {
        if (!Raylib.IsWindowFocused() || LinuxDesktop.ToggleFullScreen()) return; // the player may already have switched to another window
        var shouldMaximise = _wasMaximised;
        _wasMaximised = Raylib.IsWindowMaximized();
        if (_wasMaximised) RestoreWindow();
        Raylib.ToggleBorderlessWindowed();
        Raylib.ClearWindowState(ConfigFlags.TopmostWindow); // Windows also hides the taskbar if the window isn't always on top
        if (shouldMaximise) Raylib.MaximizeWindow();
    }

    /// <summary>Restores a maximised window before full screen, because Windows doesn't let a maximised window cover the taskbar.</summary>
    private static void RestoreWindow()
    {
        var display = Raylib.GetCurrentMonitor();
        Raylib.RestoreWindow();
        if (Raylib.GetCurrentMonitor() != display) Raylib.SetWindowMonitor(display); // restoring may have moved the window
    }

    private void CheckDisplay(double now)
    {
        var display = Display.GetCurrent();
        _framePacer.CheckVsync(now, display?.Rate ?? 60);
        if (_framePacer.UsesVsync) Raylib.SetWindowState(ConfigFlags.VSyncHint);
        else Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        if (_isMinimised || Raylib.IsWindowMaximized()) return;
        var window = new Bounds(Raylib.GetWindowPosition(), new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight()));
        var isFullScreen = window == display?.Area || Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        var newPlacement = _windowPlacement.Update(window, display?.Area, Display.GetAreas(), isFullScreen);
        if (newPlacement == window || (isFullScreen && LinuxDesktop.RestoreFullScreen())) return;
        PlaceWindow(newPlacement);
    }

    /// <summary>
    /// Waits for the next frame at a low frame rate. Input is still polled, so that the game reacts immediately when the player returns.
    /// </summary>
    private void WaitWhileIdle()
    {
        while (IsIdle && Raylib.GetTime() < _idleUntil)
        {
            Thread.Sleep(IdleSleepMilliseconds); // not raylib's wait function, which is partly a busy loop
            PollInput();
        }
        _idleUntil = Raylib.GetTime() + 1.0 / IdleFrameRate;
    }
}
