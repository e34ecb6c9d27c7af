namespace Fenwaith.Engine;

/// <summary>Makes changes to a folder permanent, which .NET has no method for.</summary>
internal static partial class DiskFolder
{
    private const int ReadOnlyFlag = 0;

    /// <summary>Writes a folder's list of files to the disk, so that no new file name is lost. Windows does this by itself.</summary>
    public static void Flush(string path)
    {
        if (OperatingSystem.IsWindows()) return;
        var folder = Open(path, ReadOnlyFlag);
        if (folder < 0) return;
        _ = Synchronize(folder);
        _ = Close(folder);
    }

    [LibraryImport("libc", EntryPoint = "open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(string path, int flags);

    [LibraryImport("libc", EntryPoint = "fsync")]
    private static partial int Synchronize(int file);

    [LibraryImport("libc", EntryPoint = "close")]
    private static partial int Close(int file);
}
