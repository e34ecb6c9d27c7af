namespace Fenwaith.Server;

/// <summary>
/// Handles notes, the entries in players' inboxes: private messages, invitations, and events in the player's clan.
/// </summary>
/// <remarks>
/// A moderator's message to all running games is also stored as a note, but not shown in inboxes: it only proves that a
/// moderator has sent it.
/// </remarks>
internal static class NoteEndpoints
{
    private const int InvitationValiditySeconds = 5 * 60;
    private const int MaxInvitationWaitMilliseconds = 2000, InvitationCheckMilliseconds = 100;

    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.HandleRead(Endpoints.GetNotes, static async (transaction, request) =>
            Records.JoinRecords((await Notes.FindAll(transaction, request.Sender)).Select(NoteFormat.FormatForInbox)));
        endpoints.Handle(Endpoints.AwaitInvitation, request => AwaitInvitation(endpoints.Database, request));
        endpoints.Handle(Endpoints.SendNote, request =>
        {
            var affectsOthers = NoteRules.IsAboutJoiningClan(ReadCode(request));
            return affectsOthers ? endpoints.WriteLocked(request, PostNote) : endpoints.Write(request, PostNote);
        });
        HandleMark(Endpoints.DeleteNote, Notes.MarkDeleted);
        HandleMark(Endpoints.MarkNoteRead, Notes.MarkRead);
        HandleMark(Endpoints.MarkNotesViewed, Notes.MarkViewed);

        void HandleMark(Endpoint endpoint, Func<Transaction, Account, int, Task> markNote) =>
            endpoints.Handle(endpoint, async request =>
            {
                var noteId = request.GetInteger("msgId");
                await endpoints.Database.Write(transaction => markNote(transaction, request.Sender, noteId));
                return Replies.Ok;
            });
    }

    private static async Task<EndpointReply> PostNote(Transaction transaction, Account sender, EndpointRequest request)
    {
        var note = NoteFormat.Parse(ReadCode(request), request["msg"]);
        if (!NoteRules.CanPost(sender, note)) return request.Refusal;

        var receiverNick = request["nickto"];
        var isForEverybody = note.Code == NoteCodes.FromServerToPlayer && receiverNick == "";
        if (isForEverybody)
        {
            await Messages.AddMessage(
                transaction, MessageKind.Note, sender, Messages.Everybody, note.Text, code: note.Code);
            return "";
        }

        if (await AccountTable.FindByNick(transaction, receiverNick) is not { } receiver) return request.Refusal;
        await Deliver(transaction, sender, receiver, note);
        return "";
    }

    /// <summary>Puts a note into the receiver's inbox, with the effects that its kind has on others.</summary>
    private static async Task Deliver(Transaction transaction, Account sender, Account receiver, NewNote note)
    {
        if (NoteRules.IsWrittenByServer(note.Code)) return; // the receiver already has the server's own note
        if (note.Code == NoteCodes.ClanReply)
        {
            var isAnswered = await NoteRules.TryAnswerJoinRequest(transaction, sender, receiver, note.Text);
            if (!isAnswered) return;
        }
        if (note.Code is NoteCodes.ClanInvitation or NoteCodes.ClanRequest)
            await JoinRequests.DeletePrevious(transaction, sender.Id, receiver.Id, note.Code);

        await Messages.AddMessage(transaction, MessageKind.Note, sender, receiver.Id, note.Text, note.Extra, note.Code);

        if (note.Code == NoteCodes.ClanRequest && receiver.ClanId != 0)
            await JoinRequests.ForwardToOfficers(transaction, receiver.ClanId);
        if (note.Code == NoteCodes.PlatoonInvitation)
            await Conversations.MarkPlatoonMessagesRead(transaction, sender, receiver);
    }

    /// <summary>
    /// Returns a new note's code, which tells its kind. It is in the field for ids, because the note has no id yet. The
    /// number is formatted again, because the game would read "+1", for example, as the code 1.
    /// </summary>
    private static string ReadCode(EndpointRequest request) =>
        request.GetInteger("msgId").ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Returns an invitation to a game that was notified of it by the sender's game. Waits for the invitation if
    /// necessary, because the notification may arrive first.
    /// </summary>
    private static async Task<EndpointReply> AwaitInvitation(Database database, EndpointRequest request)
    {
        var sender = await database.Read(transaction => AccountTable.FindByNick(transaction, request["fromnick"]));
        if (sender == null) return "";

        var earliestTime = Timestamps.Now - InvitationValiditySeconds;
        for (var waited = 0; waited < MaxInvitationWaitMilliseconds; waited += InvitationCheckMilliseconds)
        {
            var invitation = await database.Read(transaction =>
                Notes.FindNewest(transaction, sender, request.Sender, request["messagetype"], earliestTime));
            if (invitation is { } note) return NoteFormat.Format(note, includesExtra: true);
            await Task.Delay(InvitationCheckMilliseconds);
        }
        return "";
    }
}
