namespace Fenwaith.Game;

/// <summary>The list of notes in the inbox, one of which can be open.</summary>
public sealed class NotificationList : Component
{
    private IReadOnlyList<NotificationMessage> _shown = [];

    public RowList? Rows { get; set; }

    /// <summary>Called to show a note in full.</summary>
    public Action<NotificationMessage>? Shown { get; set; }

    public NotificationMessage? ActualMessage { get; private set; }

    /// <summary>The note in a row as currently shown. The inbox itself may already have fewer notes.</summary>
    public NotificationMessage this[int number] => _shown[number];

    public void OnClick(int number)
    {
        ActualMessage = _shown[number];
        ActualMessage.SetAsRead();
        Shown?.Invoke(ActualMessage);
        Rows?.Show(_shown.Count);
    }

    public void Delete()
    {
        if (ActualMessage != null) NotificationController.DeleteMessage(ActualMessage);
        ActualMessage = null;
    }

    public override void Frame()
    {
        if (_shown.SequenceEqual(NotificationController.Notes)) return;
        _shown = [.. NotificationController.Notes];
        // Each fetch creates new note objects, so finds the open note by its id.
        ActualMessage = _shown.FirstOrDefault(note => note.MessageID == ActualMessage?.MessageID);
        Rows?.Show(_shown.Count);
    }
}
