using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The player's inbox, and the number of unread messages in each chat.</summary>
public static class NotificationController
{
    private static readonly Dictionary<ActualChatPanel, int> _unreadCounts = [];

    /// <summary>
    /// Ids of deleted notifications. The server may still send them, if its reply was already on its way or if the deletion failed.
    /// </summary>
    private static readonly HashSet<string> _deletedIds = [];

    private static readonly StoredNoteIds
        _readIds = new(StaticIdentifiers.message_id_pref_key),
        _seenIds = new(StaticIdentifiers.message_id_is_view_pref_key);

    private static List<NotificationMessage> _notes = [];

    static NotificationController() => UserAccount.RegisterPlayerDataReset(static () =>
    {
        _unreadCounts.Clear();
        _deletedIds.Clear();
        _notes = [];
        IsLoaded = false;
    });

    /// <summary>The notifications in the inbox, newest first.</summary>
    public static IReadOnlyList<NotificationMessage> Notes => _notes;

    /// <summary>Whether the server has sent the inbox at least once.</summary>
    public static bool IsLoaded { get; private set; }

    /// <summary>Number of unread messages in all chats and in the inbox.</summary>
    public static int UnreadCount => GetUnreadCount(ActualChatPanel.Notification) + _unreadCounts.Values.Sum();

    /// <summary>Number of chat tabs with unread messages.</summary>
    public static int UnreadTabCount => _unreadCounts.Count + (GetUnreadCount(ActualChatPanel.Notification) > 0 ? 1 : 0);

    public static int GetUnreadCount(ActualChatPanel tab) =>
        tab == ActualChatPanel.Notification ? _notes.Count(static note => note.IsNew) : _unreadCounts.GetValueOrDefault(tab);

    /// <summary>Returns the private messages that another player has left in the inbox.</summary>
    public static IEnumerable<ChatMessage> GetPrivateMessagesFrom(string nick) => _notes
        .Where(note => note.MessageCode == NoteCodes.Private && note.FromNick == nick)
        .Reverse()
        .Select(static note => note.AsChatMessage);

    public static void GetNotification() => BackEndManager.Instance?.Players.FetchNotifications(PasteNotifications);

    internal static void PasteNotifications(string reply)
    {
        IsLoaded = true;
        var previousNotes = _notes;
        _notes = Records.Read(reply, NotificationMessage.Read);
        foreach (var note in _notes.FindAll(static note => _deletedIds.Contains(note.MessageID))) DeleteMessage(note);
        _notes = _notes.ConvertAll(note => AddLocalData(note, previousNotes));
        _notes.RemoveAll(static note => !NoteCodes.IsClanEvent(note.MessageCode) && !UserRelations.CheckBlacklist(note.FromNick));
        _notes.Reverse();
        if (IsTabVisible(ActualChatPanel.Notification)) SetAsEmpty(ActualChatPanel.Notification);
    }

    /// <summary>Adds to a notification from the server what only this computer knows.</summary>
    private static NotificationMessage AddLocalData(NotificationMessage note, List<NotificationMessage> previousNotes)
    {
        if (note.IsForEveryone) note = note with { IsRead = _readIds.Contains(note.MessageID), IsSeen = _seenIds.Contains(note.MessageID) };
        var knownNote = previousNotes.Find(previousNote => previousNote.MessageID == note.MessageID);
        return knownNote == null ? note : note with { ReceivedTime = knownNote.ReceivedTime };
    }

    internal static void MarkAsRead(NotificationMessage note)
    {
        if (note.IsRead) return;
        if (note.IsForEveryone) _readIds.Add(note.MessageID);
        else BackEndManager.Instance?.Players.MarkAsRead(note.MessageID);
        Replace(note, static note => note with { IsRead = true });
    }

    /// <summary>Marks a notification as seen. The caller reports all seen notifications to the server in a single request.</summary>
    internal static void MarkAsSeen(NotificationMessage note)
    {
        if (note.IsSeen) return;
        if (note.IsForEveryone) _seenIds.Add(note.MessageID);
        Replace(note, static note => note with { IsSeen = true });
    }

    /// <param name="change">Returns the changed notification, given the current one. The caller may have an older one.</param>
    private static void Replace(NotificationMessage note, Func<NotificationMessage, NotificationMessage> change)
    {
        var index = _notes.FindIndex(currentNote => currentNote.MessageID == note.MessageID);
        if (index >= 0) _notes[index] = change(_notes[index]);
    }

    /// <summary>
    /// Marks notifications as read that the player has answered elsewhere, for example in a chat. Reloads the inbox first, because it may
    /// not contain the latest notification yet.
    /// </summary>
    internal static void MarkAsAnswered(string messageCode, string nick) => BackEndManager.Instance?.Players.FetchNotifications(reply =>
    {
        PasteNotifications(reply);
        foreach (var note in _notes.FindAll(note => note.MessageCode == messageCode && note.FromNick == nick)) MarkAsRead(note);
    });

    /// <summary>Counts a new message as unread, unless the player is looking at its chat.</summary>
    internal static void AddUnread(ActualChatPanel tab)
    {
        if (!IsTabVisible(tab)) _unreadCounts[tab] = GetUnreadCount(tab) + 1;
    }

    private static bool IsTabVisible(ActualChatPanel tab) =>
        ChatPanelController.Instatce is { ShowNow: true } panel && panel.ActualChatType == tab;

    /// <summary>Resets the unread count of a chat tab, usually because the player has opened it.</summary>
    internal static void SetAsEmpty(ActualChatPanel tab)
    {
        _unreadCounts.Remove(tab);
        if (tab != ActualChatPanel.Notification) return;
        var unseenNotes = _notes.FindAll(static note => !note.IsSeen && !note.IsForEveryone);
        foreach (var note in _notes.ToArray()) note.SetAsVisible();
        BackEndManager.Instance?.Players.MarkAsSeen([.. unseenNotes.Select(static note => note.MessageID)]);
    }

    public static void DeleteMessage(NotificationMessage note)
    {
        _notes.RemoveAll(currentNote => currentNote.MessageID == note.MessageID);
        _deletedIds.Add(note.MessageID);
        BackEndManager.Instance?.Players.DeleteNotification(note.MessageID);
    }

    /// <summary>Deletes all notifications with the same request, because one answer is enough.</summary>
    public static void DeleteSameNotifications(string messageCode, string message)
    {
        var matchingNotes = _notes.Where(note => note.MessageCode == messageCode && note.Message.Trim() == message.Trim()).ToArray();
        foreach (var note in matchingNotes) DeleteMessage(note);
    }

    /// <summary>Deletes all requests to join the clan, because it has been disbanded.</summary>
    public static void DeleteClanNotificationsAfterDisband()
    {
        foreach (var note in _notes.Where(static note => note.MessageCode == NoteCodes.ClanRequest).ToArray()) DeleteMessage(note);
    }
}
