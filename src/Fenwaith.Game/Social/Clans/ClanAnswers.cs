namespace Fenwaith.Game;

/// <summary>Answers invitations to clans, and requests to join the player's clan. Only one officer answers each request.</summary>
public sealed class ClanAnswers(Messenger messenger, PlayerClan clan, PlayerInbox inbox, ChatNotices notices)
{
    private const string AcceptedReply = "INV_ACCEPTED", DeclinedReply = "INV_NOT_ACCEPTED";

    /// <summary>The answer that the server is processing. Until then, further clicks on the same notification are ignored.</summary>
    private PendingAnswer? _pendingAnswer;

    public void Clear() => _pendingAnswer = null;

    /// <summary>Answers an invitation or a join request, and deletes it from the inbox unless it can't be answered at the moment.</summary>
    /// <param name="onResult">Called with a text that describes the result.</param>
    public void Answer(NotificationMessage note, bool isAccepted, Action<Phrase> onResult)
    {
        if (_pendingAnswer is { IsTimedOut: false } previousAnswer && previousAnswer.Note.MessageID == note.MessageID) return;
        var answer = _pendingAnswer = new(note, isAccepted, onResult);
        if (note.MessageCode == NoteCodes.ClanInvitation) AnswerInvitation(answer);
        else if (clan.OwnMember != null) AnswerRequest(answer);
        else clan.Load(() => AnswerRequest(answer)); // the clan has to be loaded first
    }

    /// <summary>Deletes the notification, because the answer is final.</summary>
    private void Finish(PendingAnswer answer, Phrase result)
    {
        inbox.DeleteSame(answer.Note.MessageCode, answer.Note.Message);
        ShowResult(answer, result);
    }

    /// <summary>Keeps the notification, so that the player can answer it again later.</summary>
    private void Postpone(PendingAnswer answer, Phrase reason)
    {
        MenuSounds.PlayError();
        ShowResult(answer, reason);
    }

    private void ShowResult(PendingAnswer answer, Phrase result)
    {
        _pendingAnswer = null;
        answer.OnResult(result);
    }

    private void AnswerInvitation(PendingAnswer answer)
    {
        var clanName = NoteText.ClanInvitation.FindName(answer.Note.Message) ?? "";
        if (clan.IsJoined && clanName == clan.Name) Finish(answer, UiText.YouAreInThisClan); // the server's reply to accepting it was lost
        else if (answer.IsAccepted)
            messenger.Server?.Clans.CheckIfCanJoin(
                messenger.OwnNick, onRefused: reason => Postpone(answer, reason), onFree: () => JoinUnlessFull(answer, clanName));
        else
        {
            NotifyInviter(answer, NoteText.InvitationRejected, LobbyCalls.ClanInvitationDeclined, clanName);
            Finish(answer, UiText.ReplyWasSent);
        }
    }

    private void JoinUnlessFull(PendingAnswer answer, string clanName) => messenger.Server?.Clans.CountMembers(clanName, memberCount =>
    {
        if (memberCount == null) Finish(answer, UiText.ClanIsDisbanded);
        else if (memberCount >= ClanRoles.MaxMembers) Postpone(answer, ClanRecruiting.MemberLimitMessage);
        else messenger.Server?.Clans.AddMember(clanName, messenger.OwnNick, _ => clan.Load(() => OnJoined(answer, clanName)));
    });

    private void OnJoined(PendingAnswer answer, string clanName)
    {
        if (clan.IsJoined) NotifyInviter(answer, NoteText.InvitationAccepted, LobbyCalls.ClanInvitationAccepted, clanName);
        Finish(answer, clan.IsJoined ? UiText.YouJoinedClan.Format(clanName) : UiText.InvitationExpired);
    }

    private void NotifyInviter(PendingAnswer answer, NoteText noteText, LobbyCall lobbyCall, string clanName) =>
        messenger.SendNote(
            answer.Note.FromNick, noteText, name: messenger.OwnNick, lobbyCall, callFields: [messenger.OwnNick, clanName]);

    private void AnswerRequest(PendingAnswer answer)
    {
        var nick = answer.Note.FromNick;
        var isOfficer = clan.OwnMember is { CanRecruit: true }; // may have changed since the request arrived
        if (!isOfficer) Finish(answer, UiText.RequestExpired);
        else if (clan.HasMember(nick)) Finish(answer, UiText.PlayerIsInYourClan);
        else if (!answer.IsAccepted) DeclineRequest(answer, nick);
        else if (clan.IsFull) Postpone(answer, ClanRecruiting.MemberLimitMessage);
        else messenger.Server?.Clans.CheckIfCanBeInvited(
            nick,
            onRecentlyLeft: reason => Postpone(answer, reason),
            onHasClan: result => Finish(answer, result),
            onFree: () => AddMember(answer, nick));
    }

    private void DeclineRequest(PendingAnswer answer, string nick)
    {
        SendReply(nick, NoteText.JoinRequestRejected, LobbyCalls.JoinRequestDeclined, DeclinedReply);
        ReportDeclined(nick);
        MenuSounds.PlayError();
        Finish(answer, UiText.ReplyWasSent);
    }

    private void AddMember(PendingAnswer answer, string nick) =>
        messenger.Server?.Clans.AddMember(clan.Name, nick, _ => clan.Load(() => OnMemberAdded(answer, nick)));

    private void OnMemberAdded(PendingAnswer answer, string nick)
    {
        if (!clan.HasMember(nick))
        {
            Finish(answer, UiText.RequestExpired);
            return;
        }
        SendReply(nick, NoteText.JoinRequestAccepted, LobbyCalls.JoinRequestAccepted, AcceptedReply);
        Finish(answer, UiText.PlayerJoinedClan.Format(nick));
    }

    /// <summary>Sends the answer to the player who wanted to join and to the clan's members.</summary>
    private void SendReply(string nick, NoteText noteText, LobbyCall lobbyCall, string reply)
    {
        messenger.SendNote(nick, noteText, name: clan.Name, lobbyCall, callFields: [nick, clan.Name]);
        messenger.Call(LobbyCalls.JoinRequestAnswered, Records.Join(Separator.Field, nick, reply));
    }

    /// <summary>Called when another officer has answered a request to join the clan.</summary>
    internal void OnRequestAnswered(string nick, string reply)
    {
        if (reply == DeclinedReply && clan.OwnMember is { CanRecruit: true }) ReportDeclined(nick);
    }

    /// <summary>Tells this player that they or another officer have declined a request.</summary>
    private void ReportDeclined(string nick) => notices.Show(UiText.RequestDeclined.Format(nick));

    private sealed record PendingAnswer(NotificationMessage Note, bool IsAccepted, Action<Phrase> OnResult)
    {
        private readonly double _endTime = Clock.Now + Messenger.ReplyTimeoutSeconds;

        public bool IsTimedOut => Clock.Now >= _endTime;
    }
}
