using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>The window's place on its display, and its frames in that display's time.</summary>
public sealed partial class RaylibPlatform
{
    private readonly WindowPlace _place = new();
    private Pace _pace = null!;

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

    private void LookAtDisplay(double now)
    {
        var display = Display.Find();
        _pace.Look(now, display?.Rate ?? 60);
        if (_pace.IsInStep) Raylib.SetWindowState(ConfigFlags.VSyncHint);
        else Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        if (_isMinimised || Raylib.IsWindowMaximized()) return;
        var window = new Bounds(Raylib.GetWindowPosition(), new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight()));
        var isFull = Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        if (_place.Look(window, display?.Area, Display.Areas(), isFull) is var place && place != window) Place(place);
    }
}
