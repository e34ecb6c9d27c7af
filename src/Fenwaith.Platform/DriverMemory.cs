namespace Fenwaith.Platform;

/// <summary>Settings for the memory that the graphics driver uses when there is no graphics card.</summary>
internal static unsafe class DriverMemory
{
    private const int TrimThresholdOption = -1, MapThresholdOption = -3; // M_TRIM_THRESHOLD and M_MMAP_THRESHOLD of the C function mallopt
    private const int MaxKeptBytes = 128 << 20, MaxBlockBytes = 32 << 20;

    /// <summary>Keeps memory that the driver would otherwise free and get again in each frame. Only needed on Linux.</summary>
    public static void KeepFreedMemory()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out var library)) return;
        if (!NativeLibrary.TryGetExport(library, "mallopt", out var functionAddress)) return;
        var setOption = (delegate* unmanaged<int, int, int>)functionAddress;
        setOption(TrimThresholdOption, MaxKeptBytes);
        setOption(MapThresholdOption, MaxBlockBytes);
    }
}
