namespace Fenwaith.Game;

internal sealed class InboxRequests(ServerRequests requests)
{
    public void FetchNotifications(Action<string> onReply) => requests.Send(Endpoints.GetNotes, new(), onReply);

    /// <summary>Fetches an invitation that a lobby call has announced, because the call itself could be forged.</summary>
    public void FetchInvitation(string fromNick, string messageType, Action<string> onFound) =>
        requests.Send(Endpoints.AwaitInvitation, new() { { "fromnick", fromNick }, { "messagetype", messageType } }, reply =>
        {
            var fields = Records.Split(reply, Separator.Field); // sender, time, code and text, as in NotificationMessage
            if (fields.Length >= 4) onFound(fields[3]);
        });

    /// <param name="code">The kind of notification, which is one of <see cref="NoteCodes"/>.</param>
    /// <param name="onStored">Called when the recipient can fetch the notification.</param>
    public void SendNotification(string nick, string code, string message, Action? onStored = null) =>
        requests.Send(Endpoints.SendNote, new() { { "nickto", nick }, { "msgId", code }, { "msg", message } },
            _ => onStored?.Invoke());

    public void DeleteNotification(string id) => requests.Send(Endpoints.DeleteNote, new() { { "msgId", id } });
    public void MarkAsRead(string id) => requests.Send(Endpoints.MarkNoteRead, new() { { "msgId", id } });

    /// <summary>Marks notifications as seen: only the newest one, or each of them on old servers, whose replies are empty.</summary>
    /// <param name="ids">Ids of the notifications, newest first.</param>
    public void MarkAsSeen(IReadOnlyList<string> ids)
    {
        if (ids.Count == 0) return;
        requests.Send(Endpoints.MarkNotesViewed, new() { { "msgId", ids[0] } }, reply =>
        {
            if (reply == "") MarkAsSeen([.. ids.Skip(1)]);
        });
    }
}
