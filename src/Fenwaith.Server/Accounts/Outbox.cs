using System.IO;
using System.Text;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Letters to players, as files. Whoever runs the server has them sent by the mail program of his choice.</summary>
/// <param name="folder">Readable by the server's user alone: letters may hold codes that open an account.</param>
public sealed class Outbox(string folder)
{
    /// <summary>There from the start: the host's command that looks for letters would complain until the first one.</summary>
    private readonly string _folder = Directory.CreateDirectory(folder).FullName;

    public void Send(string to, string text)
    {
        if (!TextRules.IsMail(to)) throw new ArgumentException("That is no address. A line end in it would begin another header.");
        const string form = "MIME-Version: 1.0\nContent-Type: text/plain; charset=utf-8\nContent-Transfer-Encoding: 8bit";
        var letter = $"To: {to}\nSubject: Fenwaith\n{form}\n\n{text}\n";
        PrivateFile.Write(Path.Combine(_folder, $"{Guid.CreateVersion7():N}.txt"), Encoding.UTF8.GetBytes(letter));
    }
}
