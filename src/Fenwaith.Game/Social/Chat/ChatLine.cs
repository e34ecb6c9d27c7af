using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A line as the server gives it out.</summary>
internal sealed record ChatLine(string Nick, string Text, int Id)
{
    /// <summary>The server begins with the newest, a chat with the oldest.</summary>
    public static IReadOnlyList<ChatLine> Read(string reply)
    {
        var lines = Records.Read(reply, static fields => new ChatLine(fields.Text(), fields.Text(), fields.Whole()));
        lines.Reverse();
        return lines;
    }
}
