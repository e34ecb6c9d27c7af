using Fenwaith.Engine;

namespace Fenwaith.Server;

/// <summary>Writes files with secrets, which only the user account that runs the server may read.</summary>
internal static class PrivateFile
{
    /// <summary>How long to wait for a file that a virus scanner is using. Without its key, the server can't let anybody in.</summary>
    private const int MaxWaitSeconds = 10;

    /// <summary>Writes the whole file or nothing, even if the server is killed or loses power meanwhile.</summary>
    public static void Write(string path, byte[] content) => File.Move(WriteTemporaryFile(path, content), path, overwrite: true);

    /// <summary>
    /// Creates a file unless it exists, and returns the content that it has now. The file is safely on the disk when
    /// this method returns. If two servers start at the same time, the first one creates the file, and both get its
    /// content.
    /// </summary>
    public static byte[] ReadOrCreate(string path, byte[] content)
    {
        var temporaryPath = WriteTemporaryFile(path, content);
        try
        {
            LockedFile.RetryWhileLocked(MaxWaitSeconds, () => File.Move(temporaryPath, path, overwrite: false));
            // The content is already on the disk, but the file's new name may not be.
            using var file = File.OpenHandle(path, access: FileAccess.Write, share: FileShare.ReadWrite);
            RandomAccess.FlushToDisk(file);
        }
        catch (IOException) when (File.Exists(path)) { LockedFile.RetryWhileLocked(MaxWaitSeconds, () => File.Delete(temporaryPath)); }
        return LockedFile.RetryWhileLocked(MaxWaitSeconds, () => File.ReadAllBytes(path));
    }

    private static string WriteTemporaryFile(string path, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        var temporaryPath = $"{path}.{Guid.NewGuid():N}";
        using var file = new FileStream(temporaryPath, options);
        file.Write(content);
        file.Flush(flushToDisk: true);
        return temporaryPath;
    }
}
