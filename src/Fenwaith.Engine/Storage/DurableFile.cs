namespace Fenwaith.Engine;

/// <summary>Writes files in a way that survives a crash or a power cut.</summary>
internal static partial class DurableFile
{
    private const int ReadOnlyFlag = 0;

    /// <summary>Writes a file, and waits until it is safely on the disk. Only this user can read it.</summary>
    public static void Write(string path, byte[] bytes)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var file = new FileStream(path, options);
        file.Write(bytes);
        file.Flush(flushToDisk: true);
    }

    /// <summary>Moves a file, and replaces the one that is there. If that is locked, <see cref="LockedFile"/> can retry.</summary>
    public static void Move(string path, string newPath)
    {
        try { File.Move(path, newPath, overwrite: true); }
        catch (UnauthorizedAccessException error) when (OperatingSystem.IsWindows())
        {
            // File.Move doesn't tell whether the file is only locked, so treat it as such.
            throw new IOException(error.Message, LockedFile.WindowsLockError);
        }
    }

    /// <summary>Writes a folder's list of files to the disk, so that no new file name is lost. Windows does this by itself.</summary>
    public static void FlushFolder(string path)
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
