namespace Fenwaith.Game;

/// <summary>Short names for system messages and private chats. See <see cref="ChatNotices"/> and <see cref="PrivateChats"/>.</summary>
public static class RequestController
{
    public static void PasteSystemMessage(Phrase message, ActualChatPanel? tab = null, NoticeTone tone = NoticeTone.Neutral)
    {
        var notices = tab is { } chosenTab ? ChatNotices.In(chosenTab) : ChatNotices.InOpenTab();
        notices.Show(message, tone);
    }

    public static void RemoveSystemMessage(Phrase message) => ChatNotices.RemoveEverywhere(message);
    public static void SendPrivateRequest(string nick) => Social.PrivateChats.Request(nick);
    public static void RecievePrivateRequest(string nick) => Social.PrivateChats.OnRequested(nick);
    public static void AcceptPrivateRequest(UserMessages chat) => Social.PrivateChats.Accept(chat);
    public static void UserAcceptedPrivateRequest(string nick) => Social.PrivateChats.OnAccepted(nick);
    public static bool SendPrivateMessage(UserMessages chat, string text) => Social.PrivateChats.Send(chat, text);
}
