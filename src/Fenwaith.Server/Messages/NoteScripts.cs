using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Handles the notes in players' inboxes, and invitations. When a client is notified of an invitation, it requests the invitation from
/// here. The operator can write to all players by adding a row with code 1 and receiver 0 to the table "message". A moderator's message to
/// all running games is stored in the same way, but not shown in inboxes: it only proves that a moderator has sent it.
/// </summary>
internal static class NoteScripts
{
    private const int InvitationMinutes = 5;
    private const int TriesForInvitation = 20;

    private readonly record struct Note(string Nick, long Time, string Code, string Text, string Extra, long Id, int IsRead, int IsViewed);

    private const string SelectNotes = """
        SELECT nick, time, code, text, extra, message.id, is_read, is_viewed FROM message JOIN account ON account.id = from_id
        WHERE kind = 'Note' AND is_deleted = 0 AND
        """ + " ";

    public static void Map(ScriptMap scripts, Database database)
    {
        scripts.Handle(Scripts.GetUserMessage, call => database.Read<ScriptReply>(async transaction =>
        {
            // Begin with the condition for the receivers. With "to_id = @Id OR ...", SQLite would search the notes of all players.
            var notes = await transaction.Query<Note>(
                SelectNotes + "to_id IN (@Id, 0) AND (to_id <> 0 OR code = '1') ORDER BY message.id", call.Sender);
            return Records.JoinRecords(notes.Select(Format));
        }));
        scripts.Handle(Scripts.GetCustomUserMessage, call => FindInvitation(database, call));
        scripts.Handle(Scripts.PostUserMessage, call => IsAboutJoining(GetCode(call))
            ? call.WriteLocked(database, (transaction, sender) => Post(transaction, sender, call))
            : call.Write(database, (transaction, sender) => Post(transaction, sender, call)));
        // A deleted note stays in the table, because it still proves that a player was invited.
        scripts.Handle(Scripts.DeleteUserMessage, call => UpdateNotes(database, call, "is_deleted = 1 WHERE id = @number"));
        scripts.Handle(Scripts.MessageIsRead, call => UpdateNotes(database, call, "is_read = 1 WHERE id = @number"));
        scripts.Handle(Scripts.MessageIsViewed, call => UpdateNotes(database, call, "is_viewed = 1 WHERE id <= @number AND is_viewed = 0"));
    }

    private static async Task<ScriptReply> Post(Transaction transaction, Account sender, ScriptCall call)
    {
        // Check the code and the text as the game will read them: "+1" is 1, and an invisible character could hide how a text begins.
        var code = GetCode(call);
        // Two kinds of notes have more data after their text: the version of the inviting game, or the time of a war.
        var parts = call["msg"].Split(GetSeparator(code) ?? "\0", 2);
        var (text, extra) = (ScriptCall.ToSingleLine(parts[0]), ScriptCall.ToSingleLine(parts.ElementAtOrDefault(1) ?? ""));
        if (!MayPost(sender, code, text, extra)) return ScriptCall.Refuse(call.Script);
        if (code == NoteCodes.FromServerToOne && call["nickto"] == "")
        {
            await Messages.Add(transaction, MessageKind.Note, sender, to: 0, text, code: code);
            return "";
        }
        if (await Accounts.Find(transaction, call["nickto"]) is not { } to) return ScriptCall.Refuse(call.Script);
        if (code is NoteCodes.ClanInvitation or NoteCodes.ClanRequest)
            await JoinRequests.DeletePrevious(transaction, sender.Id, to.Id, code);
        var isWanted = code == NoteCodes.ClanAnswer
            ? await IsTrueAnswer(transaction, sender, to, text) : !NoteCodes.IsClanEvent(code);
        if (!isWanted) return ""; // the request was already answered, or ClanNotifications has written this note
        await Messages.Add(transaction, MessageKind.Note, sender, to.Id, text, extra, code);
        if (code == NoteCodes.ClanRequest && to.ClanId != 0) await JoinRequests.ForwardToOfficers(transaction, to.ClanId);
        if (code == NoteCodes.PlatoonInvitation) await Messages.MarkPlatoonLinesRead(transaction, sender, to);
        return "";
    }

    private static bool MayPost(Account sender, string code, string text, string extra)
    {
        if (code == NoteCodes.FromServer) return false;
        if (code == NoteCodes.FromServerToOne && !sender.IsModerator) return false;
        if (SpeaksForClan(code, text) && !sender.IsRecruiter) return false;
        var isTalk = code is NoteCodes.Private or NoteCodes.PrivateInvitation or NoteCodes.PlatoonInvitation;
        if (isTalk && sender.ChatBanned) return false;
        var mustBePlain = sender.ChatBanned || NoteCodes.IsClanEvent(code);
        return !mustBePlain || IsStandardText(sender, code, text, extra);
    }

    private static bool SpeaksForClan(string code, string text) => code is NoteCodes.ClanInvitation or NoteCodes.ClanExclusion
        || code == NoteCodes.ClanAnswer && text.StartsWith("Clan ", StringComparison.Ordinal);

    private static string GetCode(ScriptCall call) => call.GetInteger("msgId").ToString(CultureInfo.InvariantCulture);

    /// <summary>Whether a note is a request, an invitation or an answer about joining a clan. These affect other players too.</summary>
    private static bool IsAboutJoining(string code) =>
        code is NoteCodes.ClanInvitation or NoteCodes.ClanRequest or NoteCodes.ClanAnswer;

    /// <summary>
    /// Whether a note consists of one of the game's own texts, about the sender or a clan. Otherwise, players could hide other messages in
    /// a request to join a clan.
    /// </summary>
    private static bool IsStandardText(Account sender, string code, string text, string extra)
    {
        if (NoteTemplate.FindName(code, text) is not { } name) return false;
        var isClan = sender.ClanId != 0 && TextRules.IsClanName(name);
        if (name != "" && name != sender.Nick && !isClan) return false;
        return extra == "" || DateTime.TryParse(extra, CultureInfo.InvariantCulture, out _);
    }

    /// <summary>
    /// Whether an answer about joining a clan is true. Players can't block such answers, so each request or invitation can only be answered
    /// once, and only truthfully.
    /// </summary>
    private static async Task<bool> IsTrueAnswer(Transaction transaction, Account sender, Account to, string text)
    {
        if (NoteTemplate.InvitationRefused.FindName(text) != null)
            return await JoinRequests.AnswerInvitation(transaction, to.ClanId, sender.Id);
        var name = NoteTemplate.FindName(NoteCodes.ClanAnswer, text);
        if (name != sender.Nick && name != (await Clan.FindById(transaction, sender.ClanId))?.Name) return false;
        if (NoteTemplate.ClanRefuses.FindName(text) != null)
            return await JoinRequests.AnswerRequest(transaction, sender.ClanId, to.Id);
        return sender.ClanId != 0 && sender.ClanId == to.ClanId; // the player has joined the clan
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
    private static string Format(Note note) =>
        Format(note, note.Code == NoteCodes.WarDeclaration ? Separator.WarTime + note.Extra : "");

    private static string Format(Note note, string more)
    {
        var text = Records.Clean(note.Text) + more; // texts from older servers may end with part of a separator
        return string.Join(Separator.Field, note.Nick, Times.Format(note.Time), note.Code, text, note.Id, note.IsRead, note.IsViewed);
    }

    /// <summary>
    /// Finds an invitation, and waits for it if necessary. The inviting client sends it to the server and notifies the other client at the
    /// same time, so the other client's request may arrive first.
    /// </summary>
    private static async Task<ScriptReply> FindInvitation(Database database, ScriptCall call)
    {
        const string which =
            "(to_id = @me OR to_id = 0) AND code = @code AND from_id = @from AND time > @since ORDER BY message.id DESC LIMIT 1";
        if (await database.Read(transaction => Accounts.Find(transaction, call["fromnick"])) is not { } from) return "";
        var since = Times.Now - InvitationMinutes * 60;
        var wanted = new { me = call.Sender.Id, code = call["messagetype"], from = from.Id, since };
        for (var tries = 0; tries < TriesForInvitation; tries++)
        {
            var found = await database.Read(transaction => transaction.Query<Note>(SelectNotes + which, wanted));
            if (found is [var note]) return Format(note, GetSeparator(note.Code) + note.Extra);
            await Task.Delay(100);
        }
        return "";
    }

    private static async Task<ScriptReply> UpdateNotes(Database database, ScriptCall call, string change)
    {
        var note = new { number = call.GetInteger("msgId"), call.Sender.Id };
        await database.Write(transaction => transaction.Execute(
            $"UPDATE message SET {change} AND to_id = @Id AND kind = 'Note'", note));
        return Answers.Ok;
    }
}
