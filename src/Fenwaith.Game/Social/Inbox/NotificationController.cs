using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The notes that others have left for the player, and how much is new in each chat.</summary>
public static class NotificationController
{
    private static readonly Dictionary<ActualChatPanel, int> _news = [];

    /// <summary>An inbox that was on its way may still have them, or the server has not heard of it.</summary>
    private static readonly HashSet<string> _deleted = [];

    private static List<NotificationMessage> _notes = [];

    static NotificationController() => UserAccount.WhenPlayerLeaves(static () =>
    {
        _news.Clear();
        _deleted.Clear();
        _notes = [];
        IsLoaded = false;
    });

    /// <summary>The newest first.</summary>
    public static IReadOnlyList<NotificationMessage> Notes => _notes;

    /// <summary>The server has answered at least once.</summary>
    public static bool IsLoaded { get; private set; }

    /// <summary>How much is new in all chats and in the inbox.</summary>
    public static int AllNews => NewsOf(ActualChatPanel.Notification) + _news.Values.Sum();

    /// <summary>In how many tabs something is new.</summary>
    public static int TabsWithNews => _news.Count + (NewsOf(ActualChatPanel.Notification) > 0 ? 1 : 0);

    public static int NewsOf(ActualChatPanel tab) =>
        tab == ActualChatPanel.Notification ? _notes.Count(static note => note.IsNew) : _news.GetValueOrDefault(tab);

    /// <summary>What he has written while the player was away.</summary>
    public static IEnumerable<ChatMessage> LinesOf(string nick) =>
        _notes.Where(note => note.MessageCode == NoteCodes.Private && note.FromNick == nick).Reverse().Select(static note => note.Line);

    public static void GetNotification() => BackEndManager.Instance?.GetNotifications(PasteNotifications);

    internal static void PasteNotifications(string reply)
    {
        IsLoaded = true;
        var before = _notes;
        _notes = Records.Read(reply, NotificationMessage.Read);
        foreach (var note in _notes.FindAll(static note => _deleted.Contains(note.MessageID))) DeleteMessage(note);
        foreach (var note in _notes) note.At = before.Find(old => old.MessageID == note.MessageID)?.At ?? note.At;
        _notes.RemoveAll(static note => !NoteCodes.IsNewsOfClan(note.MessageCode) && !UserRelations.CheckBlacklist(note.FromNick));
        _notes.Reverse();
        if (IsInSight(ActualChatPanel.Notification)) SetAsEmpty(ActualChatPanel.Notification);
    }

    /// <summary>The player has answered elsewhere what letters of that kind ask him. The last of them may not be here yet.</summary>
    internal static void SetAsAnswered(string code, string nick) => BackEndManager.Instance?.GetNotifications(reply =>
    {
        PasteNotifications(reply);
        foreach (var note in _notes.Where(note => note.MessageCode == code && note.FromNick == nick)) note.SetAsRead();
    });

    /// <summary>Something has come in a chat. It is no news where the player looks.</summary>
    internal static void CountNews(ActualChatPanel tab)
    {
        if (!IsInSight(tab)) _news[tab] = NewsOf(tab) + 1;
    }

    private static bool IsInSight(ActualChatPanel tab) =>
        ChatPanelController.Instatce is { ShowNow: true } panel && panel.ActualChatType == tab;

    /// <summary>The player has opened that tab.</summary>
    internal static void SetAsEmpty(ActualChatPanel tab)
    {
        _news.Remove(tab);
        if (tab != ActualChatPanel.Notification) return;
        var unseen = _notes.FindAll(static note => !note.IsSeen && !note.IsForAll);
        foreach (var note in _notes) note.SetAsVisible();
        BackEndManager.Instance?.SetMessagesAsVisible([.. unseen.Select(static note => note.MessageID)]);
    }

    public static void DeleteMessage(NotificationMessage note)
    {
        _notes.Remove(note);
        _deleted.Add(note.MessageID);
        BackEndManager.Instance?.DeleteNotification(note.MessageID);
    }

    /// <summary>One answer is enough for all notes that ask the same.</summary>
    public static void DeleteSameNotifications(string code, string message)
    {
        var same = _notes.Where(note => note.MessageCode == code && note.Message.Trim() == message.Trim()).ToArray();
        foreach (var note in same) DeleteMessage(note);
    }

    /// <summary>Nobody can join a clan that is there no longer.</summary>
    public static void DeleteClanNotificationsAfterDisband()
    {
        foreach (var note in _notes.Where(static note => note.MessageCode == NoteCodes.ClanRequest).ToArray()) DeleteMessage(note);
    }
}
