using System.Runtime.InteropServices;

namespace Fenwaith.Platform;

/// <summary>
/// Without a graphics card the driver fills some megabytes for each frame and frees them after it. The C library may hand them back
/// to the system every time, and getting them again can take longer than all drawing.
/// </summary>
internal static unsafe class DriverMemory
{
    private const int TrimThreshold = -1, MapThreshold = -3; // as the C library counts its settings
    private const int KeptBytes = 128 << 20, LargestBlock = 32 << 20;

    /// <summary>Lets the process keep what was freed. Other systems do so by themselves.</summary>
    public static void Keep()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out var library)) return;
        if (!NativeLibrary.TryGetExport(library, "mallopt", out var place)) return;
        var set = (delegate* unmanaged<int, int, int>)place;
        set(TrimThreshold, KeptBytes);
        set(MapThreshold, LargestBlock);
    }
}
