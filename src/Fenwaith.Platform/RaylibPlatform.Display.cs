using System.Threading;
using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>The window's place on its display, and its frames in that display's time.</summary>
public sealed partial class RaylibPlatform
{
    /// <summary>Pictures a second while the game rests. With less than ten, its time would fall behind.</summary>
    private const int RestingRate = 20;
    private const int MillisecondsOfNap = 10;

    private readonly WindowPlace _place = new();
    private Pace _pace = null!;
    private double _restsUntil;

    /// <summary>Before it filled the screen, which it does now.</summary>
    private bool _wasMaximised;

    /// <summary>
    /// The player has left the game open and is at other windows: it shall not keep the computer busy. But whoever points at it still looks at
    /// it, and a scene that is coming needs a piece of each frame.
    /// </summary>
    private static bool Rests =>
        !Raylib.IsWindowFocused() && !Raylib.IsCursorOnScreen() && !Scenes.IsChanging && Scenes.MainCamera is { IsCloseUp: true };

    /// <summary>
    /// The usual window would be a stamp on a display with many small dots, so there it takes two thirds of each side. All dots have to be
    /// drawn: graphics inside a processor get half of each side, and without any the window stays as it is.
    /// </summary>
    private void ChooseSize()
    {
        if (Display.Find() is not { Area: var display }) return;
        var isInProcessor = Device.GraphicsName.Contains("Graphics", StringComparison.Ordinal); // most cards have other names
        var part = !_hasCard ? 0 : isInProcessor ? 1 / 2f : 2 / 3f;
        Vector2 window = new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        var zoom = MathF.Min(display.Size.X / window.X, display.Size.Y / window.Y) * part;
        Place(display.Fit(window * MathF.Max(zoom, 1)));
    }

    private static void Place(Bounds window)
    {
        Raylib.SetWindowSize((int)window.Size.X, (int)window.Size.Y);
        Raylib.SetWindowPosition((int)window.Corner.X, (int)window.Corner.Y);
    }

    /// <summary>Behind other windows the driver may hold pictures back for long, while others fight with this player.</summary>
    private void BeginPace(bool isInFront)
    {
        _pace = new(canKeepStep: _hasCard && isInFront);
        Raylib.ClearWindowState(ConfigFlags.VSyncHint);
    }

    /// <summary>The library lays a full screen above all windows for good, so whoever goes to another one would not see it.</summary>
    private void ToggleFullScreen()
    {
        if (!Raylib.IsWindowFocused() || LinuxDesktop.ToggleFullScreen()) return; // he may be at another window by now
        var comesFromMaximised = _wasMaximised;
        _wasMaximised = Raylib.IsWindowMaximized();
        if (_wasMaximised) Restore();
        Raylib.ToggleBorderlessWindowed();
        Raylib.ClearWindowState(ConfigFlags.TopmostWindow); // Windows takes its bar away by itself
        if (comesFromMaximised) Raylib.MaximizeWindow();
    }

    /// <summary>Windows keeps the place of its bar free of a maximised window, even of one that fills the screen.</summary>
    private static void Restore()
    {
        var display = Raylib.GetCurrentMonitor();
        Raylib.RestoreWindow();
        if (Raylib.GetCurrentMonitor() != display) Raylib.SetWindowMonitor(display); // it was maximised on another than before
    }

    private void LookAtDisplay(double now)
    {
        var display = Display.Find();
        _pace.Look(now, display?.Rate ?? 60);
        if (_pace.IsInStep) Raylib.SetWindowState(ConfigFlags.VSyncHint);
        else Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        if (_isMinimised || Raylib.IsWindowMaximized()) return;
        var window = new Bounds(Raylib.GetWindowPosition(), new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight()));
        var isFull = window == display?.Area || Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        var place = _place.Look(window, display?.Area, Display.Areas(), isFull);
        if (place == window || (isFull && LinuxDesktop.FillScreenAnew())) return;
        Place(place);
    }

    /// <summary>Few pictures will do, but whoever comes back is heard at once.</summary>
    private void Rest()
    {
        while (Rests && Raylib.GetTime() < _restsUntil)
        {
            Thread.Sleep(MillisecondsOfNap); // the library's own way to wait spins for a part of it
            Listen();
        }
        _restsUntil = Raylib.GetTime() + 1.0 / RestingRate;
    }
}
