using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Answers invitations to clans, and requests to join the player's clan. A request goes to several officers, but only one of them answers
/// it.
/// </summary>
public sealed class ClanAnswers(Messenger messenger, PlayerClan clan, PlayerInbox inbox)
{
    private const string AcceptedReply = "INV_ACCEPTED", DeclinedReply = "INV_NOT_ACCEPTED";

    private PendingAnswer? _pendingAnswer;

    public void Clear() => _pendingAnswer = null;

    /// <summary>
    /// Answers an invitation or a join request in the inbox. The notification is deleted, unless it can't be answered at the moment.
    /// </summary>
    /// <param name="onResult">Called with a text that describes the result.</param>
    public void Answer(NotificationMessage note, bool isAccepted, Action<Phrase> onResult)
    {
        if (_pendingAnswer is { } previousAnswer && previousAnswer.Note.MessageID == note.MessageID && !previousAnswer.IsTimedOut) return;
        var answer = _pendingAnswer = new(note, onResult);
        if (note.MessageCode == NoteCodes.ClanInvitation) AnswerInvitation(answer, isAccepted);
        else if (clan.OwnMember != null) AnswerRequest(answer, isAccepted);
        else clan.Load(() => AnswerRequest(answer, isAccepted)); // the clan has to be loaded first
    }

    /// <summary>Deletes the notification, because the answer is final.</summary>
    private void Finish(PendingAnswer answer, Phrase result)
    {
        inbox.DeleteSame(answer.Note.MessageCode, answer.Note.Message);
        ShowResult(answer, result);
    }

    /// <summary>Keeps the notification, so that the player can answer it again later.</summary>
    private void Refuse(PendingAnswer answer, Phrase reason)
    {
        MenuSounds.PlayError();
        ShowResult(answer, reason);
    }

    private void ShowResult(PendingAnswer answer, Phrase result)
    {
        _pendingAnswer = null;
        answer.OnResult(result);
    }

    // ---- invitations to another clan ----

    private void AnswerInvitation(PendingAnswer answer, bool isAccepted)
    {
        var clanName = NoteText.ClanInvitation.FindName(answer.Note.Message) ?? "";
        if (clan.IsJoined && clanName == clan.Name) Finish(answer, UiText.YouAreInThisClan); // the server's reply to accepting it was lost
        else if (isAccepted) AcceptInvitation(answer, clanName);
        else
        {
            SendAnswer(answer, NoteText.InvitationRejected, LobbyCalls.SendNotAcceptClanInvitation, clanName);
            Finish(answer, UiText.ReplyWasSent);
        }
    }

    private void AcceptInvitation(PendingAnswer answer, string clanName)
    {
        var server = messenger.Server;
        server?.Clans.CheckIfCanJoin(messenger.OwnNick, reason => Refuse(answer, reason), CheckSize);

        void CheckSize() => server.Clans.CountMembers(clanName, JoinIfPossible);

        void JoinIfPossible(int? memberCount)
        {
            if (memberCount == null) Finish(answer, UiText.ClanIsDisbanded);
            else if (memberCount >= PlayerClan.MaxMembers) Refuse(answer, ClanRecruiting.MemberLimitMessage);
            else server.Clans.AddMember(clanName, messenger.OwnNick, _ => clan.Load(ReportMembership));
        }

        void ReportMembership()
        {
            if (clan.IsJoined) SendAnswer(answer, NoteText.InvitationAccepted, LobbyCalls.AcceptClanInvitation, clanName);
            Finish(answer, clan.IsJoined ? UiText.YouJoinedClan.Format(clanName) : UiText.InvitationExpired);
        }
    }

    private void SendAnswer(PendingAnswer answer, NoteText noteText, LobbyCall lobbyCall, string clanName) =>
        messenger.SendNote(answer.Note.FromNick, noteText, messenger.OwnNick, lobbyCall, messenger.OwnNick, clanName);

    // ---- requests to join the player's clan ----

    private void AnswerRequest(PendingAnswer answer, bool isAccepted)
    {
        var nick = answer.Note.FromNick;
        var isOfficer = clan.OwnMember is { CanISendClanInvitation: true }; // may have changed since the request arrived
        if (!isOfficer) Finish(answer, UiText.RequestExpired);
        else if (clan.HasMember(nick)) Finish(answer, UiText.PlayerIsInYourClan);
        else if (!isAccepted) DeclineRequest(answer, nick);
        else if (clan.IsFull) Refuse(answer, ClanRecruiting.MemberLimitMessage);
        else AcceptRequest(answer, nick);
    }

    private void DeclineRequest(PendingAnswer answer, string nick)
    {
        messenger.SendNote(nick, NoteText.JoinRequestRejected, clan.Name, LobbyCalls.ClanNotAcceptUserRequest, nick, clan.Name);
        messenger.Call(LobbyCalls.ClanInvitationDone, Records.Join(Separator.Field, nick, DeclinedReply));
        ReportDeclined(nick);
        MenuSounds.PlayError();
        Finish(answer, UiText.ReplyWasSent);
    }

    private void AcceptRequest(PendingAnswer answer, string nick)
    {
        var server = messenger.Server;
        server?.Clans.CheckIfCanBeInvited(
            nick,
            onRecentlyLeft: reason => Refuse(answer, reason),
            onHasClan: result => Finish(answer, result),
            onFree: () => server.Clans.AddMember(clan.Name, nick, _ => clan.Load(ReportMembership)));

        void ReportMembership()
        {
            if (!clan.HasMember(nick))
            {
                Finish(answer, UiText.RequestExpired);
                return;
            }
            messenger.SendNote(nick, NoteText.JoinRequestAccepted, clan.Name, LobbyCalls.ClanAcceptUserRequest, nick, clan.Name);
            messenger.Call(LobbyCalls.ClanInvitationDone, Records.Join(Separator.Field, nick, AcceptedReply));
            Finish(answer, UiText.PlayerJoinedClan.Format(nick));
        }
    }

    /// <summary>Called when another officer has answered a request to join the clan.</summary>
    internal void OnRequestAnswered(string nick, string reply)
    {
        if (reply == DeclinedReply && clan.OwnMember is { CanISeeNotification: true }) ReportDeclined(nick);
    }

    private static void ReportDeclined(string nick) => ChatNotices.In(ActualChatPanel.Clan).Show(UiText.RequestDeclined.Format(nick));

    /// <summary>An answer that the server hasn't processed yet. Until then, further clicks on the same notification are ignored.</summary>
    private sealed record PendingAnswer(NotificationMessage Note, Action<Phrase> OnResult)
    {
        private readonly double _endTime = Clock.Now + PlayerClan.ReplyTimeoutSeconds;

        public bool IsTimedOut => Clock.Now >= _endTime;
    }
}
