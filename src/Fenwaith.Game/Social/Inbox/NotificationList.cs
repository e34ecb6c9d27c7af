namespace Fenwaith.Game;

/// <summary>The rows of the inbox, of which one is open.</summary>
public sealed class NotificationList : Component
{
    private IReadOnlyList<NotificationMessage> _shown = [];

    public RowList? Rows { get; set; }

    /// <summary>Shows the whole of a note.</summary>
    public Action<NotificationMessage>? Shown { get; set; }

    public NotificationMessage? ActualMessage { get; private set; }

    /// <summary>As its rows were counted. The inbox may have fewer by now.</summary>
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
        // A fetched list is made of new notes.
        ActualMessage = _shown.FirstOrDefault(note => note.MessageID == ActualMessage?.MessageID);
        Rows?.Show(_shown.Count);
    }
}
