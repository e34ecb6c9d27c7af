using System.IO;

namespace Fenwaith.Server;

/// <summary>Files with secrets, which only the server's own user may read.</summary>
internal static class PrivateFile
{
    /// <summary>A server that dies here leaves the whole file or none.</summary>
    public static void Write(string path, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        var unfinished = path + ".new";
        using (var file = new FileStream(unfinished, options)) file.Write(content);
        File.Move(unfinished, path, overwrite: true);
    }
}
