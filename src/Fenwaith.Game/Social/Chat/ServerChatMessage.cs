namespace Fenwaith.Game;

internal sealed record ServerChatMessage(string Nick, string Text, int Id)
{
    /// <summary>Reads the messages in a reply from the server, which starts with the newest one. Returns them oldest first.</summary>
    public static IReadOnlyList<ServerChatMessage> Read(string reply)
    {
        var messages = Records.Read(reply, static fields => new ServerChatMessage(fields.ReadText(), fields.ReadText(), fields.ReadInt()));
        messages.Reverse();
        return messages;
    }
}

internal delegate void ChatMessageHandler(IReadOnlyList<ServerChatMessage> messages);
