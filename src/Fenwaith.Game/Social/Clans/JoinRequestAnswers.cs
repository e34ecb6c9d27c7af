namespace Fenwaith.Game;

/// <summary>Accepts or declines players who want to join this player's clan. Only one of the officers answers each request.</summary>
internal sealed class JoinRequestAnswers(Messenger messenger, PlayerClan clan, ChatNotices notices)
{
    private const string AcceptedReply = "INV_ACCEPTED", DeclinedReply = "INV_NOT_ACCEPTED";

    public void Process(PendingAnswer answer)
    {
        var nick = answer.Note.FromNick;
        var isOfficer = clan.OwnMember is { CanRecruit: true }; // may have changed since the request arrived
        if (!isOfficer) answer.Finish(UiText.RequestExpired);
        else if (clan.HasMember(nick)) answer.Finish(UiText.PlayerIsInYourClan);
        else if (!answer.IsAccepted) Decline(answer, nick);
        else if (clan.IsFull) answer.Postpone(ClanRecruiting.MemberLimitMessage);
        else Accept(answer, nick);
    }

    private void Decline(PendingAnswer answer, string nick)
    {
        SendReply(nick, NoteText.JoinRequestRejected, LobbyCalls.JoinRequestDeclined, DeclinedReply);
        ReportDeclined(nick);
        MenuSounds.PlayError();
        answer.Finish(UiText.ReplyWasSent);
    }

    private void Accept(PendingAnswer answer, string nick) => messenger.Server?.Clans.CheckIfCanBeInvited(
        nick, onRecentlyLeft: answer.Postpone, onHasClan: answer.Finish, onFree: () => AddMember(answer, nick));

    private void AddMember(PendingAnswer answer, string nick) =>
        messenger.Server?.Clans.AddMember(clan.Name, nick, _ => clan.Load(() => ReportResult(answer, nick)));

    private void ReportResult(PendingAnswer answer, string nick)
    {
        if (!clan.HasMember(nick))
        {
            answer.Finish(UiText.RequestExpired);
            return;
        }
        SendReply(nick, NoteText.JoinRequestAccepted, LobbyCalls.JoinRequestAccepted, AcceptedReply);
        answer.Finish(UiText.PlayerJoinedClan.Format(nick));
    }

    /// <summary>Sends the answer to the player who wanted to join and to the clan's members.</summary>
    private void SendReply(string nick, NoteText noteText, LobbyCall lobbyCall, string reply)
    {
        messenger.SendNote(nick, noteText, name: clan.Name, lobbyCall, callFields: [nick, clan.Name]);
        messenger.Call(LobbyCalls.JoinRequestAnswered, Records.Join(Separator.Field, nick, reply));
    }

    public void OnAnsweredByOther(string nick, string reply)
    {
        if (reply == DeclinedReply && clan.OwnMember is { CanRecruit: true }) ReportDeclined(nick);
    }

    private void ReportDeclined(string nick) => notices.Show(UiText.RequestDeclined.Format(nick));
}
