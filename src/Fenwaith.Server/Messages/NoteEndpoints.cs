using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Handles the notes in players' inboxes, and invitations. When a client is notified of an invitation, it requests the invitation from
/// here. The operator can write to all players by adding a row with code 1 and receiver 0 to the table "message". A moderator's message to
/// all running games is stored in the same way, but not shown in inboxes: it only proves that a moderator has sent it.
/// </summary>
internal static class NoteEndpoints
{
    private const int InvitationValidityMinutes = 5;
    private const int MaxInvitationAttempts = 20;

    public static void RegisterHandlers(EndpointRouter endpoints, Database database)
    {
        endpoints.Handle(Endpoints.GetUserMessage, request => database.Read<EndpointReply>(async transaction =>
            Records.JoinRecords((await Notes.FindAll(transaction, request.Sender)).Select(FormatNote))));
        endpoints.Handle(Endpoints.GetCustomUserMessage, request => FindInvitation(database, request));
        endpoints.Handle(Endpoints.PostUserMessage, request => NoteRules.IsAboutJoiningClan(GetCode(request))
            ? request.WriteLocked(database, (transaction, sender) => PostNote(transaction, sender, request))
            : request.Write(database, (transaction, sender) => PostNote(transaction, sender, request)));
        HandleChange(Endpoints.DeleteUserMessage, Notes.MarkDeleted);
        HandleChange(Endpoints.MessageIsRead, Notes.MarkRead);
        HandleChange(Endpoints.MessageIsViewed, Notes.MarkViewed);

        void HandleChange(Endpoint endpoint, Func<Transaction, Account, int, Task> makeChange) =>
            endpoints.Handle(endpoint, async request =>
            {
                var noteId = request.GetInteger("msgId");
                await database.Write(transaction => makeChange(transaction, request.Sender, noteId));
                return Replies.Ok;
            });
    }

    private static async Task<EndpointReply> PostNote(Transaction transaction, Account sender, EndpointRequest request)
    {
        var note = ReadNote(request);
        if (!NoteRules.CanPost(sender, note)) return request.Refusal;
        var isForEverybody = note.Code == NoteCodes.FromServerToPlayer && request["nickto"] == "";
        if (isForEverybody)
        {
            await Messages.AddMessage(transaction, MessageKind.Note, sender, receiverId: 0, note.Text, code: note.Code);
            return "";
        }
        if (await AccountTable.FindByNick(transaction, request["nickto"]) is not { } receiver)
            return request.Refusal;
        await Deliver(transaction, sender, receiver, note);
        return "";
    }

    /// <summary>Puts a note into the receiver's inbox, with the effects that its kind has on others.</summary>
    private static async Task Deliver(Transaction transaction, Account sender, Account receiver, NewNote note)
    {
        switch (note.Code)
        {
            case NoteCodes.ClanInvitation:
                await JoinRequests.DeletePrevious(transaction, sender.Id, receiver.Id, note.Code);
                await Store();
                break;
            case NoteCodes.ClanRequest:
                await JoinRequests.DeletePrevious(transaction, sender.Id, receiver.Id, note.Code);
                await Store();
                if (receiver.ClanId != 0) await JoinRequests.ForwardToOfficers(transaction, receiver.ClanId);
                break;
            case NoteCodes.ClanReply:
                if (await NoteRules.TryAnswerJoinRequest(transaction, sender, receiver, note.Text)) await Store();
                break;
            case NoteCodes.PlatoonInvitation:
                await Store();
                await Conversations.MarkPlatoonMessagesRead(transaction, sender, receiver);
                break;
            case NoteCodes.ClanExclusion or NoteCodes.ClanLeft or NoteCodes.WarDeclaration:
                break; // the server has already written this note when it made the change
            default:
                await Store();
                break;
        }

        Task Store() => Messages.AddMessage(transaction, MessageKind.Note, sender, receiver.Id, note.Text, note.Extra, note.Code);
    }

    private static NewNote ReadNote(EndpointRequest request)
    {
        var code = GetCode(request);
        var parts = request["msg"].Split(GetSeparator(code) ?? "\0", 2);
        return new(code, EndpointRequest.ToSingleLine(parts[0]), EndpointRequest.ToSingleLine(parts.ElementAtOrDefault(1) ?? ""));
    }

    /// <summary>Returns the note's code as the game will read it. For example, the game reads "+1" as 1.</summary>
    private static string GetCode(EndpointRequest request) => request.GetInteger("msgId").ToString(CultureInfo.InvariantCulture);

    /// <summary>Two kinds of notes have more data after their text.</summary>
    private static string? GetSeparator(string code) => code switch
    {
        NoteCodes.PlatoonInvitation => Separator.Record,
        NoteCodes.WarDeclaration => Separator.WarTime,
        _ => null,
    };

    /// <summary>
    /// Formats a note for the inbox. The game version in an invitation is left out, because its separator would end the record too early,
    /// and only a client that answers the invitation needs it.
    /// </summary>
    private static string FormatNote(Note note) =>
        FormatNote(note, note.Code == NoteCodes.WarDeclaration ? Separator.WarTime + note.Extra : "");

    private static string FormatNote(Note note, string additionalText)
    {
        var text = Records.CleanText(note.Text) + additionalText; // messages from older servers may end with part of a separator
        return string.Join(Separator.Field, note.Nick, Timestamps.Format(note.Time), note.Code, text, note.Id, note.IsRead, note.IsViewed);
    }

    /// <summary>
    /// Finds an invitation, and waits for it if necessary. The inviting client sends it to the server and notifies the other client at the
    /// same time, so the other client's request may arrive first.
    /// </summary>
    private static async Task<EndpointReply> FindInvitation(Database database, EndpointRequest request)
    {
        if (await database.Read(transaction => AccountTable.FindByNick(transaction, request["fromnick"])) is not { } sender) return "";
        var earliestTime = Timestamps.Now - InvitationValidityMinutes * 60;
        for (var attempt = 0; attempt < MaxInvitationAttempts; attempt++)
        {
            var invitation = await database.Read(transaction =>
                Notes.FindNewest(transaction, sender, request.Sender, request["messagetype"], earliestTime));
            if (invitation is { } note) return FormatNote(note, GetSeparator(note.Code) + note.Extra);
            await Task.Delay(100);
        }
        return "";
    }
}
