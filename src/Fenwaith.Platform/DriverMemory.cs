using System.Runtime.InteropServices;

namespace Fenwaith.Platform;

/// <summary>
/// Speeds up drawing without a graphics card. The driver then allocates some megabytes for each frame and frees them afterwards. The C
/// library may return them to the system every time, and getting them again can take longer than all the drawing.
/// </summary>
internal static unsafe class DriverMemory
{
    private const int TrimThreshold = -1, MapThreshold = -3; // numbers of mallopt's settings
    private const int KeptBytes = 128 << 20, LargestBlock = 32 << 20;

    /// <summary>Lets the process keep freed memory. Other systems than Linux do so anyway.</summary>
    public static void KeepFreedMemory()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out var library)) return;
        if (!NativeLibrary.TryGetExport(library, "mallopt", out var place)) return;
        var set = (delegate* unmanaged<int, int, int>)place;
        set(TrimThreshold, KeptBytes);
        set(MapThreshold, LargestBlock);
    }
}
