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

    private readonly record struct Note(string Nick, long Time, string Code, string Text, string Extra, long Id, int IsRead, int IsViewed);

    private const string SelectNotesSql = """
        SELECT nick, time, code, text, extra, message.id, is_read, is_viewed FROM message JOIN account ON account.id = from_id
        WHERE kind = 'Note' AND is_deleted = 0 AND
        """ + " ";

    public static void RegisterHandlers(EndpointRouter endpoints, Database database)
    {
        endpoints.Handle(Endpoints.GetUserMessage, request => database.Read<EndpointReply>(async transaction =>
        {
            // Begin with the condition for the receivers. With "to_id = @Id OR ...", SQLite would search the notes of all players.
            var notes = await transaction.Query<Note>(
                SelectNotesSql + "to_id IN (@Id, 0) AND (to_id <> 0 OR code = '1') ORDER BY message.id", request.Sender);
            return Records.JoinRecords(notes.Select(FormatNote));
        }));
        endpoints.Handle(Endpoints.GetCustomUserMessage, request => FindInvitation(database, request));
        endpoints.Handle(Endpoints.PostUserMessage, request => IsAboutJoiningClan(GetCode(request))
            ? request.WriteLocked(database, (transaction, sender) => PostNote(transaction, sender, request))
            : request.Write(database, (transaction, sender) => PostNote(transaction, sender, request)));
        // A deleted note stays in the table, because it still proves that a player was invited.
        endpoints.Handle(Endpoints.DeleteUserMessage, request => UpdateNotes(database, request, "is_deleted = 1 WHERE id = @number"));
        endpoints.Handle(Endpoints.MessageIsRead, request => UpdateNotes(database, request, "is_read = 1 WHERE id = @number"));
        endpoints.Handle(
            Endpoints.MessageIsViewed, request => UpdateNotes(database, request, "is_viewed = 1 WHERE id <= @number AND is_viewed = 0"));
    }

    private static async Task<EndpointReply> PostNote(Transaction transaction, Account sender, EndpointRequest request)
    {
        // Check the note's code and text as the game will read them. For example, the game reads the code "+1" as 1.
        var code = GetCode(request);
        // Two kinds of notes have more data after their text: the version of the inviting game, or the time of a war.
        var parts = request["msg"].Split(GetSeparator(code) ?? "\0", 2);
        var (text, extra) = (EndpointRequest.ToSingleLine(parts[0]), EndpointRequest.ToSingleLine(parts.ElementAtOrDefault(1) ?? ""));
        if (!CanPostNote(sender, code, text, extra)) return EndpointRequest.CreateRefusal(request.Endpoint);
        if (code == NoteCodes.FromServerToPlayer && request["nickto"] == "")
        {
            await Messages.AddMessage(transaction, MessageKind.Note, sender, receiverId: 0, text, code: code);
            return "";
        }
        if (await Accounts.FindByNick(transaction, request["nickto"]) is not { } receiver)
            return EndpointRequest.CreateRefusal(request.Endpoint);
        if (code is NoteCodes.ClanInvitation or NoteCodes.ClanRequest)
            await JoinRequests.DeletePrevious(transaction, sender.Id, receiver.Id, code);
        var shouldStore = code == NoteCodes.ClanReply
            ? await IsTruthfulAnswer(transaction, sender, receiver, text) : !NoteCodes.IsClanEvent(code);
        if (!shouldStore) return ""; // the request was already answered, or ClanNotifications has written this note
        await Messages.AddMessage(transaction, MessageKind.Note, sender, receiver.Id, text, extra, code);
        if (code == NoteCodes.ClanRequest && receiver.ClanId != 0) await JoinRequests.ForwardToOfficers(transaction, receiver.ClanId);
        if (code == NoteCodes.PlatoonInvitation) await Messages.MarkPlatoonMessagesRead(transaction, sender, receiver);
        return "";
    }

    private static bool CanPostNote(Account sender, string code, string text, string extra)
    {
        if (code == NoteCodes.FromServer) return false;
        if (code == NoteCodes.FromServerToPlayer && !sender.IsModerator) return false;
        if (IsOnBehalfOfClan(code, text) && !sender.IsRecruiter) return false;
        var isPersonalMessage = code is NoteCodes.Private or NoteCodes.PrivateInvitation or NoteCodes.PlatoonInvitation;
        if (isPersonalMessage && sender.ChatBanned) return false;
        var mustBeTemplateText = sender.ChatBanned || NoteCodes.IsClanEvent(code);
        return !mustBeTemplateText || IsTemplateText(sender, code, text, extra);
    }

    private static bool IsOnBehalfOfClan(string code, string text) => code is NoteCodes.ClanInvitation or NoteCodes.ClanExclusion
        || code == NoteCodes.ClanReply && text.StartsWith("Clan ", StringComparison.Ordinal);

    private static string GetCode(EndpointRequest request) => request.GetInteger("msgId").ToString(CultureInfo.InvariantCulture);

    /// <summary>Whether a note is a request, an invitation or an answer about joining a clan. These affect other players too.</summary>
    private static bool IsAboutJoiningClan(string code) =>
        code is NoteCodes.ClanInvitation or NoteCodes.ClanRequest or NoteCodes.ClanReply;

    /// <summary>
    /// Whether a note is one of the game's standard messages, about the sender or a clan. Otherwise, players could hide other messages in a
    /// request to join a clan.
    /// </summary>
    private static bool IsTemplateText(Account sender, string code, string text, string extra)
    {
        if (NoteTemplate.FindName(code, text) is not { } name) return false;
        var isClanName = sender.ClanId != 0 && TextRules.IsClanName(name);
        if (name != "" && name != sender.Nick && !isClanName) return false;
        return extra == "" || DateTime.TryParse(extra, CultureInfo.InvariantCulture, out _);
    }

    /// <summary>
    /// Whether an answer about joining a clan is true. Players can't block such answers, so each request or invitation can only be answered
    /// once, and only truthfully.
    /// </summary>
    private static async Task<bool> IsTruthfulAnswer(Transaction transaction, Account sender, Account receiver, string text)
    {
        if (NoteTemplate.InvitationRejected.FindName(text) != null)
            return await JoinRequests.AnswerInvitation(transaction, receiver.ClanId, sender.Id);
        var name = NoteTemplate.FindName(NoteCodes.ClanReply, text);
        if (name != sender.Nick && name != (await Clan.FindById(transaction, sender.ClanId))?.Name) return false;
        if (NoteTemplate.JoinRequestRejected.FindName(text) != null)
            return await JoinRequests.AnswerRequest(transaction, sender.ClanId, receiver.Id);
        return sender.ClanId != 0 && sender.ClanId == receiver.ClanId; // the player has joined the clan
    }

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
        const string condition =
            "(to_id = @me OR to_id = 0) AND code = @code AND from_id = @from AND time > @since ORDER BY message.id DESC LIMIT 1";
        if (await database.Read(transaction => Accounts.FindByNick(transaction, request["fromnick"])) is not { } sender) return "";
        var earliestTime = Timestamps.Now - InvitationValidityMinutes * 60;
        var values = new { me = request.Sender.Id, code = request["messagetype"], from = sender.Id, since = earliestTime };
        for (var attempt = 0; attempt < MaxInvitationAttempts; attempt++)
        {
            var invitations = await database.Read(transaction => transaction.Query<Note>(SelectNotesSql + condition, values));
            if (invitations is [var note]) return FormatNote(note, GetSeparator(note.Code) + note.Extra);
            await Task.Delay(100);
        }
        return "";
    }

    private static async Task<EndpointReply> UpdateNotes(Database database, EndpointRequest request, string updateSql)
    {
        var values = new { number = request.GetInteger("msgId"), request.Sender.Id };
        await database.Write(transaction => transaction.Execute(
            $"UPDATE message SET {updateSql} AND to_id = @Id AND kind = 'Note'", values));
        return Replies.Ok;
    }
}
