namespace Fenwaith.Platform;

/// <summary>Finds out on Linux whether a window can be opened. If not, raylib would end the game.</summary>
/// <remarks>Keep it open until there is a window: some displays restart when their last program disconnects.</remarks>
internal sealed unsafe class DisplayCheck : IDisposable
{
    private const string NoDisplayMessage = "There is no X display. "
        + "Start the game on a desktop (Wayland needs XWayland), put \"xvfb-run -a\" in front, or use --no-window.";

    private const string NoDriverMessage = "The display doesn't support OpenGL. "
        + "Install a graphics driver (for software rendering: package libgl1) or use --no-window.";

    private readonly XDisplay? _display; // the connection to the display, or null if there is none

    public DisplayCheck()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _display = XDisplay.Open();
            if (_display == null) Problem = NoDisplayMessage;
            else if (!HasOpenGl(_display.Handle)) Problem = NoDriverMessage;
        }
        catch (DllNotFoundException) { Problem = NoDriverMessage; }
    }

    // Why no window can be opened, as a message for the player, or null if it should work.
    public string? Problem { get; }

    /// <summary>Whether there is a graphics card, or null if only an open window can tell.</summary>
    public bool? HasGraphicsCard()
    {
        const int firstRenderer = 0, acceleratedAttribute = 0x8186; // GLX_RENDERER_ACCELERATED_MESA
        if (_display == null || !HasExtension(_display.Handle, "GLX_MESA_query_renderer")) return null;
        var query = (delegate* unmanaged<nint, int, int, int, uint*, int>)Glx.glXGetProcAddress("glXQueryRendererIntegerMESA");
        if (query == null) return null;
        uint isAccelerated;
        var screen = X11.XDefaultScreen(_display.Handle);
        var isKnown = query(_display.Handle, screen, firstRenderer, acceleratedAttribute, &isAccelerated) != 0;
        return isKnown ? isAccelerated != 0 : null;
    }

    /// <summary>Whether the desktop may show through the window, as on displays without 24-bit colours.</summary>
    public bool IsWindowTransparent()
    {
        const int safeColorBits = 24;
        if (_display == null) return false;
        var colorBits = X11.XDefaultDepth(_display.Handle, X11.XDefaultScreen(_display.Handle));
        return colorBits != safeColorBits;
    }

    public void Dispose() => _display?.Dispose();

    /// <summary>Whether OpenGL works: tries to create a context with a format as raylib uses it.</summary>
    private static bool HasOpenGl(nint display)
    {
        const int rgba = 4, doubleBuffer = 5, depthSize = 12, endOfList = 0; // GLX attributes
        var isGlxSupported = Glx.glXQueryExtension(display, out _, out _) != 0;
        if (!isGlxSupported) return false;
        var attributes = stackalloc int[] { rgba, doubleBuffer, depthSize, 16, endOfList };
        var visual = Glx.glXChooseVisual(display, X11.XDefaultScreen(display), attributes);
        if (visual == 0) return false;
        var context = Glx.glXCreateContext(display, visual, sharedContext: 0, isDirect: 1);
        if (context != 0) Glx.glXDestroyContext(display, context);
        return context != 0;
    }

    private static bool HasExtension(nint display, string name)
    {
        var extensions = Marshal.PtrToStringUTF8(Glx.glXQueryExtensionsString(display, X11.XDefaultScreen(display)));
        return extensions?.Contains(name, StringComparison.Ordinal) == true;
    }
}
