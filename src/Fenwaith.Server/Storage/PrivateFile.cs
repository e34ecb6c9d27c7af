using System.IO;
using Fenwaith.Engine;

namespace Fenwaith.Server;

/// <summary>Files with secrets, which only the server's own user may read.</summary>
internal static class PrivateFile
{
    /// <summary>For a file that a virus scanner or a backup holds: without its key a game's own server lets its player in no more.</summary>
    private const int SecondsToWait = 10;

    /// <summary>A server that dies here leaves the whole file or none, and so does a power cut.</summary>
    public static void Write(string path, byte[] content) => File.Move(Prepare(path, content), path, overwrite: true);

    /// <summary>
    /// The same for what is drawn once, and is there for good when this returns. Of two servers that start at the same time
    /// one is the first, and both get what it has written.
    /// </summary>
    public static byte[] WriteOnce(string path, byte[] content)
    {
        var own = Prepare(path, content);
        try
        {
            HeldFile.Use(SecondsToWait, () => File.Move(own, path, overwrite: false));
            // The disk knows the content by now, but perhaps not its new name.
            using var file = File.OpenHandle(path, access: FileAccess.Write, share: FileShare.ReadWrite);
            RandomAccess.FlushToDisk(file);
        }
        catch (IOException) when (File.Exists(path)) { HeldFile.Use(SecondsToWait, () => File.Delete(own)); }
        return HeldFile.Use(SecondsToWait, () => File.ReadAllBytes(path));
    }

    private static string Prepare(string path, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        var unfinished = $"{path}.{Guid.NewGuid():N}";
        using var file = new FileStream(unfinished, options);
        file.Write(content);
        file.Flush(flushToDisk: true);
        return unfinished;
    }
}
