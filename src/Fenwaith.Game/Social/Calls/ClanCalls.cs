using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Handles lobby calls about clans. Most of them only make this game load the clan or the inbox from the server again.</summary>
internal sealed class ClanCalls(
    PlayerClan clan, ClanAnswers answers, PlayerInbox inbox, CallVerifier verifier, CallLimiter limiter, ChatNotices notices)
{
    public Dictionary<LobbyCall, CallHandler> CreateHandlers() => new()
    {
        [LobbyCalls.ClanMembersChanged] = (_, _) => ReloadClan(),
        [LobbyCalls.ClanDisbanded] = (_, _) => ReloadClan(),
        [LobbyCalls.ClanExclusion] = (_, _) =>
        {
            ReloadClan();
            ReloadInbox();
        },
        [LobbyCalls.JoinRequestAnswered] = (_, fields) =>
        {
            ReloadClan();
            ReloadJoinRequests();
            answers.OnRequestAnswered(fields[0], fields.GetField(1));
        },
        [LobbyCalls.JoinRequestAccepted] = (_, _) =>
        {
            limiter.Run(LimitedRequest.NewClan, () => clan.Load());
            ReloadInbox();
        },

        // These calls are sent to everybody, but each one names a clan, and only the members of that clan handle it.
        [LobbyCalls.ClanInvitationAccepted] = ReloadIfOwnClan,
        [LobbyCalls.ClanLeft] = ReloadIfOwnClan,
        [LobbyCalls.ClanInvitationDeclined] = (caller, fields) => HandleInvitationDeclined(caller, fields.GetField(1)),

        [LobbyCalls.ClanInvitation] = (_, _) => ReloadInbox(),
        [LobbyCalls.ClanNoteSent] = (_, _) => ReloadInbox(),
        [LobbyCalls.JoinRequestDeclined] = (_, _) => ReloadInbox(),
        [LobbyCalls.ClanMessageSent] = (_, _) => limiter.Run(LimitedRequest.ClanChat, () =>
        {
            clan.FetchMessages();
            notices.AddUnread();
        }),
    };

    private void ReloadClan() => limiter.Run(LimitedRequest.Clan, () => clan.Load());
    private void ReloadInbox() => limiter.Run(LimitedRequest.Inbox, inbox.Load);

    /// <summary>Reloads an officer's inbox, in order to remove join requests that another officer has answered.</summary>
    private void ReloadJoinRequests()
    {
        if (clan.OwnMember is { CanISeeNotification: true }) limiter.Run(LimitedRequest.JoinRequests, inbox.Load);
    }

    /// <param name="fields">The nick of the player who has joined or left, and the name of the clan.</param>
    private void ReloadIfOwnClan(string caller, string[] fields)
    {
        if (!clan.IsJoined || fields.GetField(1) != clan.Name) return;
        limiter.Run(clan.HasMember(caller) ? LimitedRequest.Clan : LimitedRequest.NewMember, () =>
        {
            clan.Load();
            inbox.Load();
        });
    }

    /// <summary>Called when a player has declined an invitation to a clan. Officers of that clan see a message in the clan chat.</summary>
    private void HandleInvitationDeclined(string caller, string clanName)
    {
        if (clanName != clan.Name || clan.OwnMember is not { CanISeeNotification: true }) return;
        ReloadInbox();
        verifier.Verify(caller, NoteCodes.ClanReply, text =>
        {
            if (NoteText.InvitationRejected.FindName(text) != null) notices.Show(UiText.InvitationDeclined.Format(caller));
        });
    }
}
