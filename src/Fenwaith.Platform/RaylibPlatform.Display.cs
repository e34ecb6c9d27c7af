using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>The window's place on its display, and its frames in that display's time.</summary>
public sealed partial class RaylibPlatform
{
    private Pace _pace = null!;

    /// <summary>The one on which the window was a second ago; none while it is off, and after the full screen.</summary>
    private Display? _display;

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
    private static void Fit(Display display, Vector2 window)
    {
        const float across = 0.95f, down = 0.88f; // the rest is for the window's frame and the desktop's bars
        window *= MathF.Min(1, MathF.Min(display.Size.X * across / window.X, display.Size.Y * down / window.Y));
        Place(display.Corner + (display.Size - window) / 2, window);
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
    /// Displays are unplugged or get another resolution. Where the window filled its display, it fills the new one. Elsewhere it stays as the
    /// player has put it, unless it is out of sight, or taller than all that can be seen when it comes out of the full screen.
    /// </summary>
    private void Follow(Display display)
    {
        var (corner, size) = (Raylib.GetWindowPosition(), new Vector2(Raylib.GetRenderWidth(), Raylib.GetRenderHeight()));
        if (Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode))
        {
            if ((corner, size) != display.Area) Place(display.Corner, display.Size);
            return;
        }
        var isTooTall = _display == null && size.Y > display.Size.Y;
        if (!Raylib.IsWindowMaximized() && (isTooTall || !display.Holds(corner + size / 2))) Fit(display, size);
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
