namespace Fenwaith.Game;

/// <summary>Short names for system messages and private chats. See <see cref="ChatNotices"/> and <see cref="PrivateChats"/>.</summary>
public static class RequestController
{
    public static void PasteSystemMessage(Phrase message, ActualChatPanel? tab = null, NoticeTone tone = NoticeTone.Neutral)
    {
        var notices = Social.Instance.Notices;
        (tab is { } chosenTab ? notices.In(chosenTab) : notices.InOpenTab).Show(message, tone);
    }

    public static void RemoveSystemMessage(Phrase message) => Social.Instance.Notices.Remove(message);
    public static void SendPrivateRequest(string nick) => Social.Instance.PrivateChats.Request(nick);
    public static void RecievePrivateRequest(string nick) => Social.Instance.PrivateChats.OnRequested(nick);
    public static void AcceptPrivateRequest(UserMessages chat) => Social.Instance.PrivateChats.Accept(chat);
    public static void UserAcceptedPrivateRequest(string nick) => Social.Instance.PrivateChats.OnAccepted(nick);
    public static bool SendPrivateMessage(UserMessages chat, string text) => Social.Instance.PrivateChats.Send(chat, text);
}
