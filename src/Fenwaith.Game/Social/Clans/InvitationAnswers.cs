namespace Fenwaith.Game;

/// <summary>Accepts or declines another clan's invitation to this player.</summary>
internal sealed class InvitationAnswers(Messenger messenger, PlayerClan clan)
{
    public void Process(PendingAnswer answer)
    {
        var clanName = NoteText.ClanInvitation.FindName(answer.Note.Message) ?? "";
        // If the player is already a member, the server's reply to accepting the invitation was lost.
        if (clan.IsJoined && clanName == clan.Name) answer.Finish(UiText.YouAreInThisClan);
        else if (answer.IsAccepted) Accept(answer, clanName);
        else Decline(answer, clanName);
    }

    private void Decline(PendingAnswer answer, string clanName)
    {
        NotifyInviter(answer, NoteText.InvitationRejected, LobbyCalls.ClanInvitationDeclined, clanName);
        answer.Finish(UiText.ReplyWasSent);
    }

    private void Accept(PendingAnswer answer, string clanName) => messenger.Server?.Clans.CheckIfCanJoin(
        messenger.OwnNick, onRefused: answer.Postpone, onFree: () => JoinUnlessFull(answer, clanName));

    private void JoinUnlessFull(PendingAnswer answer, string clanName) => messenger.Server?.Clans.CountMembers(clanName, memberCount =>
    {
        if (memberCount == null) answer.Finish(UiText.ClanIsDisbanded);
        else if (memberCount >= ClanRoles.MaxMembers) answer.Postpone(ClanRecruiting.MemberLimitMessage);
        else messenger.Server?.Clans.AddMember(clanName, messenger.OwnNick, _ => clan.Load(() => ReportResult(answer, clanName)));
    });

    private void ReportResult(PendingAnswer answer, string clanName)
    {
        if (clan.IsJoined) NotifyInviter(answer, NoteText.InvitationAccepted, LobbyCalls.ClanInvitationAccepted, clanName);
        answer.Finish(clan.IsJoined ? UiText.YouJoinedClan.Format(clanName) : UiText.InvitationExpired);
    }

    private void NotifyInviter(PendingAnswer answer, NoteText noteText, LobbyCall lobbyCall, string clanName) =>
        messenger.SendNote(
            answer.Note.FromNick, noteText, name: messenger.OwnNick, lobbyCall, callFields: [messenger.OwnNick, clanName]);
}
