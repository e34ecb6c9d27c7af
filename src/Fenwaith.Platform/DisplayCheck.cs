using System.Runtime.InteropServices;

namespace Fenwaith.Platform;

/// <summary>
/// Checks whether a window can be opened at all. If opening it fails, raylib ends the whole process, so this class tries the same steps
/// first. Its connection to the display has to stay open until there is a window, because some virtual displays restart when their last
/// program disconnects.
/// </summary>
internal sealed unsafe partial class DisplayCheck : IDisposable
{
    private const int Rgba = 4, DoubleBuffer = 5, DepthSize = 12;

    private const string NoDisplayMessage = "There is no X display. "
        + "Start the game on a desktop (Wayland needs XWayland), put \"xvfb-run -a\" in front, or use --no-window.";

    private const string NoDriverMessage = "The display doesn't support OpenGL. "
        + "Install a graphics driver (for software rendering: package libgl1) or use --no-window.";

    /// <summary>The connection to the display; 0 if there is none.</summary>
    private readonly nint _display;

    public DisplayCheck()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _display = XDisplay.OpenDisplay(0);
            if (_display == 0) Problem = NoDisplayMessage;
            else if (!HasOpenGl(_display)) Problem = NoDriverMessage;
        }
        catch (DllNotFoundException) { Problem = NoDriverMessage; }
    }

    /// <summary>Why no window can be opened, as a message for the player, or null if it should work.</summary>
    public string? Problem { get; }

    /// <summary>Whether a graphics card does the drawing, or null if the driver can't tell before there is a window.</summary>
    public bool? HasGraphicsCard()
    {
        const int acceleratedAttribute = 0x8186;
        if (_display == 0 || !HasExtension("GLX_MESA_query_renderer")) return null;
        var query = (delegate* unmanaged<nint, int, int, int, uint*, int>)GetProcAddress("glXQueryRendererIntegerMESA");
        uint result;
        return query == null || query(_display, GetDefaultScreen(_display), 0, acceleratedAttribute, &result) == 0 ? null : result != 0;
    }

    /// <summary>
    /// Whether the desktop may show through the window. raylib only gets an opaque window if the display uses 24-bit colours.
    /// </summary>
    public bool IsWindowTransparent() => _display != 0 && GetDefaultDepth(_display, GetDefaultScreen(_display)) != 24;

    private bool HasExtension(string name)
    {
        var extensions = Marshal.PtrToStringUTF8(QueryExtensions(_display, GetDefaultScreen(_display)));
        return extensions?.Contains(name, StringComparison.Ordinal) == true;
    }

    public void Dispose()
    {
        if (_display != 0) _ = XDisplay.CloseDisplay(_display);
    }

    private static bool HasOpenGl(nint display)
    {
        if (QueryExtension(display, out _, out _) == 0) return false;
        var attributes = stackalloc int[] { Rgba, DoubleBuffer, DepthSize, 16, 0 };
        var visual = ChooseVisual(display, GetDefaultScreen(display), attributes);
        if (visual == 0) return false;
        var context = CreateContext(display, visual, 0, 1);
        if (context != 0) DestroyContext(display, context);
        return context != 0;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XDefaultScreen")]
    private static partial int GetDefaultScreen(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XDefaultDepth")]
    private static partial int GetDefaultDepth(nint display, int screen);

    [LibraryImport("libGL.so.1", EntryPoint = "glXQueryExtension")]
    private static partial int QueryExtension(nint display, out int errorBase, out int eventBase);

    [LibraryImport("libGL.so.1", EntryPoint = "glXQueryExtensionsString")]
    private static partial nint QueryExtensions(nint display, int screen);

    [LibraryImport("libGL.so.1", EntryPoint = "glXGetProcAddress", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint GetProcAddress(string name);

    [LibraryImport("libGL.so.1", EntryPoint = "glXChooseVisual")]
    private static partial nint ChooseVisual(nint display, int screen, int* attributes);

    [LibraryImport("libGL.so.1", EntryPoint = "glXCreateContext")]
    private static partial nint CreateContext(nint display, nint visual, nint sharedContext, int isDirect);

    [LibraryImport("libGL.so.1", EntryPoint = "glXDestroyContext")]
    private static partial void DestroyContext(nint display, nint context);
}
