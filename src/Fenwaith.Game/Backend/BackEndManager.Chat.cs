using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>What players write. The server stores a line first; then a call wakes its readers, who fetch it.</summary>
public sealed partial class BackEndManager
{
    public void SendPublicMessage(string text) =>
        Ask(Scripts.AddGlobalChat, new() { { "text", text } }, reply => Wake(reply, LobbyCalls.SendAllChatMessage, text));

    /// <param name="last">The newest line that is known; 0 for the latest ones.</param>
    public void RecievePublicMessage(int last) => Ask(Scripts.GetNewGlobalChatMessage,
        last > 0 ? new() { { "lastmessage", last } } : new() { { "number", StaticIdentifiers.MaxMessages } },
        static reply => PublicMessages.PasteMessagesFromBackend(ChatLine.Read(reply)));

    public void SendPrivateMessage(string text, string nick) => Ask(Scripts.AddPrivateChat, new() { { "text", text }, { "tonick", nick } },
        reply => Wake(reply, LobbyCalls.SendPrivateMessage, Records.Join(Separator.Field, ChatManager.OwnName, nick, text)));

    internal void RecievePrivateMessage(int last, string nick, Action<IReadOnlyList<ChatLine>> take) =>
        Ask(Scripts.GetPrivateChatMessage, new() { { "fromuser", nick }, { "lastmessage", last } }, reply => take(ChatLine.Read(reply)));

    public void SendPlatoonChatMessage(string text, string mate) =>
        Ask(Scripts.AddPlatoonChat, new() { { "text", text }, { "tonick", mate } }, reply => Wake(reply, LobbyCalls.SendPlatoonMessage, text));

    /// <summary>One line, the oldest that was not fetched yet.</summary>
    public void GetPlatoonChatMessage(string mate) => Ask(Scripts.GetPlatoonChatMessage, new() { { "fromnick", mate } }, reply =>
    {
        if (reply != "") PlatoonController.AddMessage(mate, reply);
    });

    private static void Wake(string reply, LobbyCall call, string text)
    {
        if (reply == Answers.Ok) ChatManager.Instance?.Call(call, text);
        else if (reply == Answers.Banned) ChatBanController.TakeServersBan();
    }
}
