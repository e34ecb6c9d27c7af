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
        endpoints.Handle(Endpoints.PostUserMessage, request => IsAboutJoiningClan(GetCode(request))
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
        if (await database.Read(transaction => Accounts.FindByNick(transaction, request["fromnick"])) is not { } sender) return "";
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
