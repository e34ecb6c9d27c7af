using System.IO;
using System.Text;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Writes emails to players as files, which the server's operator sends with a mail program of their choice.</summary>
/// <param name="folder">The folder for the emails. Only the user account that runs the server can read them, because some contain codes for
/// resetting a password.</param>
public sealed class Outbox(string folder)
{
    /// <summary>
    /// This folder is created at the start, so that an operator's script that looks for emails doesn't fail before there are any.
    /// </summary>
    private readonly string _folder = Directory.CreateDirectory(folder).FullName;

    public void SendMail(string recipient, string text)
    {
        if (!TextRules.IsMail(recipient))
            throw new ArgumentException("This isn't an email address. A line break in it could add another header.");
        const string mimeHeaders = "MIME-Version: 1.0\nContent-Type: text/plain; charset=utf-8\nContent-Transfer-Encoding: 8bit";
        var mail = $"To: {recipient}\nSubject: Fenwaith\n{mimeHeaders}\n\n{text}\n";
        PrivateFile.Write(Path.Combine(_folder, $"{Guid.CreateVersion7():N}.txt"), Encoding.UTF8.GetBytes(mail));
    }
}
