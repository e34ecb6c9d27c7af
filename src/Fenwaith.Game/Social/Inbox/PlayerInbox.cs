namespace Fenwaith.Game;

/// <summary>The player's notifications. They are seen when the player has looked at the list, and read when opened.</summary>
public sealed class PlayerInbox(Messenger messenger, Contacts contacts)
{
    /// <summary>Ids of deleted notifications. The server may still send them if its reply was on its way or the deletion failed.</summary>
    private readonly HashSet<string> _deletedIds = [];

    // The server doesn't know which notifications to all players this one has read or seen.
    private readonly StoredNoteIds _readIds = new(StaticIdentifiers.message_id_pref_key);
    private readonly StoredNoteIds _seenIds = new(StaticIdentifiers.message_id_is_view_pref_key);
    private List<NotificationMessage> _notes = [];

    /// <summary>Raised when the server has sent the inbox, even if nothing has changed.</summary>
    public event Action? Loaded;

    /// <summary>The notifications in the inbox, newest first.</summary>
    public IReadOnlyList<NotificationMessage> Notes => _notes;

    public bool IsLoaded { get; private set; }

    /// <summary>Number of notifications that the player has neither seen nor read.</summary>
    public int NewCount => _notes.Count(static note => note.IsNew);

    public void Clear()
    {
        _deletedIds.Clear();
        _notes = [];
        IsLoaded = false;
    }

    public void Load() => messenger.Server?.Inbox.FetchNotifications(Receive);

    /// <param name="reply">The server's reply, which starts with the oldest notification.</param>
    public void Receive(string reply)
    {
        IsLoaded = true;
        var previousNotes = _notes;
        _notes = Records.Read(reply, NotificationMessage.Read);
        DeleteAll(note => _deletedIds.Contains(note.MessageID)); // asks the server again to delete them
        _notes = _notes.ConvertAll(note => AddLocalData(note, previousNotes));
        _notes.RemoveAll(IsHidden);
        _notes.Reverse();
        Loaded?.Invoke();
    }

    /// <summary>Whether a notification isn't shown, because its sender is blocked. Clan events are always shown.</summary>
    private bool IsHidden(NotificationMessage note) =>
        !NoteCodes.IsClanEvent(note.MessageCode) && contacts.IsBlocked(note.FromNick);

    /// <summary>Adds to a notification from the server what only this computer knows.</summary>
    private NotificationMessage AddLocalData(NotificationMessage note, List<NotificationMessage> previousNotes)
    {
        if (note.IsForEveryone)
            note = note with { IsRead = _readIds.Contains(note.MessageID), IsSeen = _seenIds.Contains(note.MessageID) };
        var knownNote = previousNotes.Find(previousNote => previousNote.MessageID == note.MessageID);
        return knownNote == null ? note : note with { ReceivedTime = knownNote.ReceivedTime };
    }

    /// <summary>Returns the private messages that another player has left in the inbox, oldest first.</summary>
    public IEnumerable<ChatMessage> GetPrivateMessagesFrom(string nick) => _notes
        .Where(note => note.MessageCode == NoteCodes.Private && note.FromNick == nick)
        .Reverse()
        .Select(static note => note.AsChatMessage);

    public void MarkAsRead(NotificationMessage note)
    {
        if (note.IsRead) return;
        if (note.IsForEveryone) _readIds.Add(note.MessageID);
        else messenger.Server?.Inbox.MarkAsRead(note.MessageID);
        Change(note.MessageID, static currentNote => currentNote with { IsRead = true });
    }

    /// <summary>Marks notifications as read that the player has answered elsewhere. The inbox may not contain the latest one yet.</summary>
    public void MarkAsAnswered(string code, string nick) => messenger.Server?.Inbox.FetchNotifications(reply =>
    {
        Receive(reply);
        foreach (var note in _notes.FindAll(note => note.MessageCode == code && note.FromNick == nick)) MarkAsRead(note);
    });

    public void MarkAllAsSeen()
    {
        var unseenNotes = _notes.FindAll(static note => !note.IsSeen);
        foreach (var note in unseenNotes) MarkAsSeenLocally(note);
        var reportedNotes = unseenNotes.Where(static note => !note.IsForEveryone);
        messenger.Server?.Inbox.MarkAsSeen([.. reportedNotes.Select(static note => note.MessageID)]);
    }

    internal void MarkAsSeenLocally(NotificationMessage note)
    {
        if (note.IsSeen) return;
        if (note.IsForEveryone) _seenIds.Add(note.MessageID);
        Change(note.MessageID, static currentNote => currentNote with { IsSeen = true });
    }

    private void Change(string noteId, Func<NotificationMessage, NotificationMessage> change)
    {
        var index = _notes.FindIndex(note => note.MessageID == noteId);
        if (index >= 0) _notes[index] = change(_notes[index]);
    }

    public void Delete(NotificationMessage note)
    {
        _notes.RemoveAll(currentNote => currentNote.MessageID == note.MessageID);
        _deletedIds.Add(note.MessageID);
        messenger.Server?.Inbox.DeleteNotification(note.MessageID);
    }

    /// <summary>Deletes all notifications with the same request, because one answer is enough.</summary>
    public void DeleteSame(string code, string text) =>
        DeleteAll(note => note.MessageCode == code && note.Message.Trim() == text.Trim());

    /// <summary>Deletes all requests to join the player's clan, because it has been disbanded.</summary>
    public void DeleteJoinRequests() => DeleteAll(static note => note.MessageCode == NoteCodes.ClanRequest);

    private void DeleteAll(Predicate<NotificationMessage> condition)
    {
        foreach (var note in _notes.FindAll(condition)) Delete(note);
    }
}
