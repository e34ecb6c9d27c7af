using System.IO;
using System.Text;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Writes mails to players as files, which the server's operator sends with a mail program of their choice.</summary>
/// <param name="folder">Only the server's user can read the files in it, because mails may contain codes that open an account.</param>
public sealed class Outbox(string folder)
{
    /// <summary>Created at the start, so that the operator's command that looks for mails doesn't fail before the first one.</summary>
    private readonly string _folder = Directory.CreateDirectory(folder).FullName;

    public void Send(string to, string text)
    {
        if (!TextRules.IsMail(to)) throw new ArgumentException("This isn't an email address. A line break in it could add another header.");
        const string form = "MIME-Version: 1.0\nContent-Type: text/plain; charset=utf-8\nContent-Transfer-Encoding: 8bit";
        var letter = $"To: {to}\nSubject: Fenwaith\n{form}\n\n{text}\n";
        PrivateFile.Write(Path.Combine(_folder, $"{Guid.CreateVersion7():N}.txt"), Encoding.UTF8.GetBytes(letter));
    }
}
