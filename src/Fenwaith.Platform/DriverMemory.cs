namespace Fenwaith.Platform;

/// <summary>Speeds up drawing without a graphics card. The driver would allocate and free megabytes in each frame.</summary>
internal static unsafe class DriverMemory
{
    private const int TrimThreshold = -1, MapThreshold = -3; // option numbers of the C function mallopt
    private const int MaxKeptBytes = 128 << 20, MaxBlockBytes = 32 << 20;

    /// <summary>Makes the process keep freed memory instead of returning it to the system. Only needed on Linux.</summary>
    public static void KeepFreedMemory()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out var library)) return;
        if (!NativeLibrary.TryGetExport(library, "mallopt", out var functionAddress)) return;
        var setOption = (delegate* unmanaged<int, int, int>)functionAddress;
        setOption(TrimThreshold, MaxKeptBytes);
        setOption(MapThreshold, MaxBlockBytes);
    }
}
