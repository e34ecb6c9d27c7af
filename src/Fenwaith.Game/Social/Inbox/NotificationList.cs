namespace Fenwaith.Game;

/// <summary>The list of notes in the inbox, one of which can be open.</summary>
public sealed class NotificationList : Component
{
    private IReadOnlyList<NotificationMessage> _shownNotes = [];

    public RowList? Rows { get; set; }

    /// <summary>Called to show a note in full.</summary>
    public Action<NotificationMessage>? Shown { get; set; }

    public NotificationMessage? ActualMessage { get; private set; }

    /// <summary>The note in a row as currently shown. The inbox itself may already have fewer notes.</summary>
    public NotificationMessage this[int number] => _shownNotes[number];

    public void OnClick(int number)
    {
        ActualMessage = _shownNotes[number];
        ActualMessage.SetAsRead();
        Shown?.Invoke(ActualMessage);
        Rows?.Show(_shownNotes.Count);
    }

    public void Delete()
    {
        if (ActualMessage != null) NotificationController.DeleteMessage(ActualMessage);
        ActualMessage = null;
    }

    public override void Frame()
    {
        if (_shownNotes.SequenceEqual(NotificationController.Notes)) return;
        _shownNotes = [.. NotificationController.Notes];
        // Each fetch creates new note objects, so the open note is found by its id.
        ActualMessage = _shownNotes.FirstOrDefault(note => note.MessageID == ActualMessage?.MessageID);
        Rows?.Show(_shownNotes.Count);
    }
}
