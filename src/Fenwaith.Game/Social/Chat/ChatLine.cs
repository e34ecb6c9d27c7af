using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A chat message as received from the server.</summary>
internal sealed record ChatLine(string Nick, string Text, int Id)
{
    /// <summary>Reads the messages in a reply from the server, which starts with the newest one. Returns them oldest first.</summary>
    public static IReadOnlyList<ChatLine> Read(string reply)
    {
        var lines = Records.Read(reply, static fields => new ChatLine(fields.Text(), fields.Text(), fields.Int()));
        lines.Reverse();
        return lines;
    }
}
