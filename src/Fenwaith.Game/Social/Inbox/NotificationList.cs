namespace Fenwaith.Game;

/// <summary>The list of notifications in the inbox. One of them can be open.</summary>
public sealed class NotificationList : Component
{
    private IReadOnlyList<NotificationMessage> _shownNotes = [];

    public required PlayerInbox Inbox { get; init; }
    public RowList? Rows { get; set; }

    public Action<NotificationMessage>? ShowNote { get; set; }

    public NotificationMessage? ActualMessage { get; private set; }

    /// <summary>Returns the notification in a row of the list. The list may be slightly older than the inbox itself.</summary>
    public NotificationMessage this[int rowIndex] => _shownNotes[rowIndex];

    public void OnClick(int rowIndex)
    {
        ActualMessage = _shownNotes[rowIndex];
        Inbox.MarkAsRead(ActualMessage);
        ShowNote?.Invoke(ActualMessage);
        ShowNotes();
    }

    public void Delete()
    {
        if (ActualMessage != null) Inbox.Delete(ActualMessage);
        ActualMessage = null;
    }

    public override void OnFrame()
    {
        if (!_shownNotes.SequenceEqual(Inbox.Notes)) ShowNotes();
    }

    private void ShowNotes()
    {
        _shownNotes = [.. Inbox.Notes];
        // Notifications are replaced when they change, so the open one is found by its id.
        ActualMessage = _shownNotes.FirstOrDefault(note => note.MessageID == ActualMessage?.MessageID);
        Rows?.Show(_shownNotes.Count);
    }
}
