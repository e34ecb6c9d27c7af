namespace Fenwaith.Server;

/// <summary>Decides which notes a player may send.</summary>
internal static class NoteRules
{
    public static bool CanPost(Account sender, NewNote note)
    {
        var (code, text, extra) = note;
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

    /// <summary>Whether the server itself sends notes of this kind, when the event that they are about happens.</summary>
    public static bool IsWrittenByServer(string code) =>
        code is NoteCodes.ClanExclusion or NoteCodes.ClanLeft or NoteCodes.WarDeclaration;

    /// <summary>Whether a note is a request, an invitation or an answer about joining a clan. These affect other players too.</summary>
    public static bool IsAboutJoiningClan(string code) =>
        code is NoteCodes.ClanInvitation or NoteCodes.ClanRequest or NoteCodes.ClanReply;

    /// <summary>Whether a note is a standard message about the sender or a clan, so that it can't hide another message.</summary>
    private static bool IsTemplateText(Account sender, string code, string text, string extra)
    {
        if (NoteTemplate.FindName(code, text) is not { } name) return false;
        var isClanName = sender.ClanId != 0 && TextRules.IsClanName(name);
        if (name != "" && name != sender.Nick && !isClanName) return false;
        return extra == "" || DateTime.TryParse(extra, CultureInfo.InvariantCulture, out _);
    }

    /// <summary>Answers a request or an invitation to join a clan. Fails if the answer isn't true, or if there was one already.</summary>
    public static async Task<bool> TryAnswerJoinRequest(Transaction transaction, Account sender, Account receiver, string text)
    {
        if (NoteTemplate.InvitationRejected.FindName(text) != null)
            return await JoinRequests.TryAnswerInvitation(transaction, receiver.ClanId, sender.Id);
        var name = NoteTemplate.FindName(NoteCodes.ClanReply, text);
        if (name != sender.Nick && name != (await Clan.FindById(transaction, sender.ClanId))?.Name) return false;
        if (NoteTemplate.JoinRequestRejected.FindName(text) != null)
            return await JoinRequests.TryAnswerRequest(transaction, sender.ClanId, receiver.Id);
        return sender.ClanId != 0 && sender.ClanId == receiver.ClanId; // the player has joined the clan
    }
}
