using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>The window's place on its display, and its frames in that display's time.</summary>
public sealed partial class RaylibPlatform
{
    private static readonly Vector2 _smallest = new(640, 360);

    private Pace _pace = null!;

    /// <summary>For which the window has its place; none when it has to be placed anew.</summary>
    private Display? _display;

    /// <summary>Where the player has put the window, and the size that a smaller display has left of it.</summary>
    private (Vector2 Corner, Vector2 Size) _chosen;
    private Vector2 _fitted;

    /// <summary>
    /// The usual window would be a stamp on a display with many small dots, so there it takes two thirds of each side. All dots have to be
    /// drawn: graphics inside a processor get half of each side, and without any the window stays as it is.
    /// </summary>
    private void ChooseSize()
    {
        if (_display is not { } display) return;
        var isInProcessor = Device.GraphicsName.Contains("Graphics", StringComparison.Ordinal); // most cards have other names
        var part = !_hasCard ? 0 : isInProcessor ? 1 / 2f : 2 / 3f;
        Vector2 window = new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        var zoom = MathF.Min(display.Size.X / window.X, display.Size.Y / window.Y) * part;
        Fit(display, window * MathF.Max(zoom, 1));
    }

    /// <summary>A window larger than its display would hide its own edges, and with them half of the controls.</summary>
    /// <returns>Its size from now on.</returns>
    private static Vector2 Fit(Display display, Vector2 window)
    {
        const float across = 0.95f, down = 0.88f; // the rest is for the window's frame and the desktop's bars
        window *= MathF.Min(1, MathF.Min(display.Size.X * across / window.X, display.Size.Y * down / window.Y));
        window = Vector2.Truncate(Vector2.Max(window, _smallest));
        Place(display.Corner + (display.Size - window) / 2, window);
        return window;
    }

    private static void Place(Vector2 corner, Vector2 size)
    {
        Raylib.SetWindowSize((int)size.X, (int)size.Y);
        Raylib.SetWindowPosition((int)corner.X, (int)corner.Y);
    }

    /// <summary>Fills the display, or goes back to where the window was before.</summary>
    private void ToggleFullScreen()
    {
        Raylib.ToggleBorderlessWindowed();
        _display = null; // there may be none any more where it was before
    }

    /// <summary>
    /// Displays are unplugged or get another resolution, some for a moment. Where the window filled its display, it fills the new one.
    /// Elsewhere it stays as the player has put it, as far as there is room, and goes back there as soon as there is.
    /// </summary>
    private void Follow(Display display)
    {
        var now = (Corner: Raylib.GetWindowPosition(), Size: new Vector2(Raylib.GetRenderWidth(), Raylib.GetRenderHeight()));
        if (Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode))
        {
            if (now != display.Area) Place(display.Corner, display.Size);
            return;
        }
        if (Raylib.IsWindowMaximized()) return;
        if (now.Size != _fitted) _chosen = now;
        if (!display.HasRoomFor(_chosen.Corner, _chosen.Size)) _fitted = Fit(display, _chosen.Size);
        else if (now != _chosen) Place(_chosen.Corner, _chosen.Size);
    }

    /// <summary>Behind other windows the driver may hold pictures back for long, while others fight with this player.</summary>
    private void BeginPace(bool isInFront)
    {
        _pace = new(canKeepStep: _hasCard && isInFront);
        Raylib.ClearWindowState(ConfigFlags.VSyncHint);
    }

    private void LookAtDisplay(double now)
    {
        var display = Display.Find();
        _pace.Look(now, display?.Rate ?? 60);
        if (_pace.IsInStep) Raylib.SetWindowState(ConfigFlags.VSyncHint);
        else Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        if (_isMinimised || display?.Area == _display?.Area) return; // its rate may change at any time
        if (display is { } other) Follow(other);
        _display = display;
    }
}
