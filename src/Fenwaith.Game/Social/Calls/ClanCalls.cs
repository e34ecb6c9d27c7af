namespace Fenwaith.Game;

/// <summary>Handles lobby calls about clans. Most of them only make this game load something from the server again.</summary>
internal sealed class ClanCalls(
    PlayerClan clan, ClanAnswers answers, PlayerInbox inbox, CallVerifier verifier, CallLimiter limiter, ChatNotices notices)
{
    /// <summary>Returns what to do for each call. Handlers receive the caller's nick and the fields of the call's text.</summary>
    public Dictionary<LobbyCall, CallHandler> CreateHandlers() => new()
    {
        [LobbyCalls.ClanMembersChanged] = (_, _) => ReloadClan(),
        [LobbyCalls.ClanDisbanded] = (_, _) => ReloadClan(),
        [LobbyCalls.ClanExclusion] = (_, _) =>
        {
            ReloadClan();
            ReloadInbox();
        },
        [LobbyCalls.ClanMessageSent] = (_, _) => limiter.RunNowOrLater(LimitedRequest.ClanChat, () =>
        {
            clan.FetchMessages();
            notices.AddUnread();
        }),

        // Invitations and requests to join
        [LobbyCalls.ClanInvitation] = (_, _) => ReloadInbox(),
        [LobbyCalls.ClanNoteSent] = (_, _) => ReloadInbox(),
        [LobbyCalls.JoinRequestDeclined] = (_, _) => ReloadInbox(),
        [LobbyCalls.JoinRequestAccepted] = (_, _) =>
        {
            limiter.RunNowOrLater(LimitedRequest.NewClan, () => clan.Load());
            ReloadInbox();
        },
        [LobbyCalls.JoinRequestAnswered] = (_, fields) => OnJoinRequestAnswered(nick: fields.GetField(0), reply: fields.GetField(1)),

        // These calls are sent to everybody, but each one names a clan, and only the members of that clan handle it.
        [LobbyCalls.ClanInvitationAccepted] = (caller, fields) => OnMembershipChanged(caller, clanName: fields.GetField(1)),
        [LobbyCalls.ClanLeft] = (caller, fields) => OnMembershipChanged(caller, clanName: fields.GetField(1)),
        [LobbyCalls.ClanInvitationDeclined] = (caller, fields) => OnInvitationDeclined(caller, clanName: fields.GetField(1)),
    };

    private void ReloadClan() => limiter.RunNowOrLater(LimitedRequest.Clan, () => clan.Load());
    private void ReloadInbox() => limiter.RunNowOrLater(LimitedRequest.Inbox, inbox.Load);

    private void OnJoinRequestAnswered(string nick, string reply)
    {
        ReloadClan();
        // Removes the request from the inboxes of the other officers.
        if (clan.OwnMember is { CanRecruit: true }) limiter.RunNowOrLater(LimitedRequest.JoinRequests, inbox.Load);
        answers.JoinRequests.OnAnsweredByOther(nick, reply);
    }

    private void OnMembershipChanged(string nick, string clanName)
    {
        if (!clan.IsJoined || clanName != clan.Name) return;
        var request = clan.HasMember(nick) ? LimitedRequest.Clan : LimitedRequest.NewMember;
        limiter.RunNowOrLater(request, () =>
        {
            clan.Load();
            inbox.Load();
        });
    }

    private void OnInvitationDeclined(string nick, string clanName)
    {
        if (clanName != clan.Name || clan.OwnMember is not { CanRecruit: true }) return;
        ReloadInbox();
        // The call could be false, but the notification that comes with it contains the player's actual answer.
        verifier.Verify(nick, NoteCodes.ClanReply, note =>
        {
            var isRejection = NoteText.InvitationRejected.FindName(note) != null;
            if (isRejection) notices.Show(UiText.InvitationDeclined.Format(nick));
        });
    }
}
