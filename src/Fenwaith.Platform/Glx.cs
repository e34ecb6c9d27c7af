namespace Fenwaith.Platform;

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
