using System.Runtime.InteropServices;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>OpenGL functions that raylib loads but doesn't expose.</summary>
internal static unsafe class OpenGl
{
    private static readonly delegate* unmanaged<int, int, nint> _fenceSync =
        (delegate* unmanaged<int, int, nint>)LoadFunction("glFenceSync");
    private static readonly delegate* unmanaged<nint, int, ulong, int> _clientWaitSync =
        (delegate* unmanaged<nint, int, ulong, int>)LoadFunction("glClientWaitSync");
    private static readonly delegate* unmanaged<nint, void> _deleteSync =
        (delegate* unmanaged<nint, void>)LoadFunction("glDeleteSync");
    private static readonly delegate* unmanaged<void> _flush =
        (delegate* unmanaged<void>)LoadFunction("glFlush");

    public static string Vendor => GetString(0x1F00);
    public static string Name => GetString(0x1F01);

    private static string GetString(int what)
    {
        var call = (delegate* unmanaged<int, nint>)LoadFunction("glGetString");
        return call == null ? "" : Marshal.PtrToStringUTF8(call(what)) ?? "";
    }

    /// <summary>Makes the driver start to draw everything that has been submitted so far.</summary>
    public static void Flush()
    {
        if (_flush != null) _flush();
    }

    /// <summary>Creates a fence after everything drawn so far. Returns 0 if the driver doesn't support fences.</summary>
    public static nint CreateFence()
    {
        const int whenAllIsDone = 0x9117;
        return _fenceSync == null ? 0 : _fenceSync(whenAllIsDone, 0);
    }

    /// <summary>
    /// Waits until everything before a fence has been drawn. Returns false if that takes longer than the given number of milliseconds.
    /// </summary>
    public static bool IsDone(nint mark, int within)
    {
        const int sendAll = 1, isLate = 0x911B;
        return _clientWaitSync(mark, sendAll, (ulong)within * 1_000_000) != isLate;
    }

    public static void DeleteFence(nint mark) => _deleteSync(mark);

    private static nint LoadFunction(string name)
    {
        if (!NativeLibrary.TryLoad("raylib", typeof(Raylib).Assembly, searchPath: null, out var library)) return 0;
        return NativeLibrary.TryGetExport(library, "glad_" + name, out var place) ? *(nint*)place : 0;
    }
}
