using System.IO;

namespace Fenwaith.Server;

/// <summary>Letters to players, as files. Whoever runs the server has them sent by the mail program of his choice.</summary>
/// <param name="folder">Readable by the server's user alone: letters may hold passwords.</param>
public sealed class Outbox(string folder)
{
    public void Send(string to, string text)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        Directory.CreateDirectory(folder);
        using var letter = new StreamWriter(Path.Combine(folder, $"{Guid.CreateVersion7():N}.txt"), options);
        letter.Write($"To: {to}\nSubject: Fenwaith\n\n{text}\n");
    }
}
