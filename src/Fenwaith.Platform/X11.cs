namespace Fenwaith.Platform;

/// <summary>The functions of the X11 library that the game uses, under their own names. Booleans are integers there.</summary>
internal static unsafe partial class X11
{
    private const string Library = "libX11.so.6";

    [LibraryImport(Library)] public static partial nint XOpenDisplay(nint name);
    [LibraryImport(Library)] public static partial int XCloseDisplay(nint display);
    [LibraryImport(Library)] public static partial nint XDefaultRootWindow(nint display);
    [LibraryImport(Library)] public static partial int XDefaultScreen(nint display);
    [LibraryImport(Library)] public static partial int XDefaultDepth(nint display, int screen);
    [LibraryImport(Library)] public static partial int XGetInputFocus(nint display, out nint window, out int revertTo);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    public static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport(Library)]
    public static partial int XGetWindowProperty(
        nint display, nint window, nint name, nint offset, nint maxLength, int shouldDelete, nint expectedType,
        out nint type, out int format, out nint count, out nint remainingBytes, out nint* value);

    [LibraryImport(Library)] public static partial int XFree(nint* value);
    [LibraryImport(Library)] public static partial int XSendEvent(nint display, nint window, int propagate, nint eventMask, void* message);
    [LibraryImport(Library)] public static partial int XQueryKeymap(nint display, ulong* pressedKeys);

    [LibraryImport(Library)]
    public static partial int XGrabPointer(
        nint display, nint window, int ownerEvents, uint eventMask, int pointerMode, int keyboardMode,
        nint confineTo, nint cursor, nint time);

    [LibraryImport(Library)] public static partial int XUngrabPointer(nint display, nint time);
}

/// <summary>Functions that connect OpenGL with an X11 display, under their own names. Booleans are integers there.</summary>
internal static unsafe partial class Glx
{
    private const string Library = "libGL.so.1";

    [LibraryImport(Library)] public static partial int glXQueryExtension(nint display, out int errorBase, out int eventBase);
    [LibraryImport(Library)] public static partial nint glXQueryExtensionsString(nint display, int screen);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    public static partial nint glXGetProcAddress(string name);

    [LibraryImport(Library)] public static partial nint glXChooseVisual(nint display, int screen, int* attributes);
    [LibraryImport(Library)] public static partial nint glXCreateContext(nint display, nint visual, nint sharedContext, int isDirect);
    [LibraryImport(Library)] public static partial void glXDestroyContext(nint display, nint context);
}
