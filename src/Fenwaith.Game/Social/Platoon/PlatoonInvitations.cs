namespace Fenwaith.Game;

/// <summary>Invitations to a platoon, from this player or to them. There is only one at a time, and it expires after a while.</summary>
/// <remarks>An invitation is stored in the other player's inbox. A lobby call makes their game look it up there.</remarks>
public sealed class PlatoonInvitations(Platoon platoon, Messenger messenger, Contacts contacts, ChatBan ban, ChatNotices notices)
{
    public const double ValiditySeconds = 30;

    /// <summary>How much longer an invitation lasts for the player who sent it, so that the other player's time runs out first.</summary>
    private const double ExtraInviterSeconds = 5;

    private double _endTime; // when the current invitation expires

    /// <summary>Invites a player, or accepts their invitation. This can also replace a teammate who hasn't returned yet.</summary>
    public void Invite(string nick)
    {
        var isKnownPlayer = nick == platoon.TeammateNick; // the teammate, or the other player in an unanswered invitation
        if (isKnownPlayer && platoon.State.Stage == PlatoonStage.Invited) Accept();
        else if (isKnownPlayer && platoon.State.IsInPlatoon) notices.Show(UiText.AlreadyInPlatoon.Format(nick));
        else if (FindProblem(nick) is { } reason) notices.ShowRefusal(reason);
        else Send(nick);
    }

    /// <summary>Returns the reason why the player can't invite another one, or null if they can.</summary>
    private Phrase? FindProblem(string nick)
    {
        if ((ban.Reason ?? contacts.FindInviteProblem(nick)) is { } reason) return reason;
        return platoon.State.Stage == PlatoonStage.Together ? UiText.LeavePlatoonFirst.Format(nick) : null;
    }

    private void Send(string nick)
    {
        var isOnline = messenger.IsOnline(nick);
        StoreInInbox(nick, isOnline);
        if (!isOnline)
        {
            notices.Show(UiText.PlayerIsUnavailable.Format(nick));
            return;
        }
        if (platoon.State.Stage != PlatoonStage.Alone && platoon.TeammateNick != nick) platoon.Disband();
        platoon.BeginInvitation(nick, isInviter: true);
        _endTime = Clock.Now + ValiditySeconds + ExtraInviterSeconds;
        messenger.CallWithOwnNick(LobbyCalls.PlatoonInvitation, nick, Protocol.ClientVersion);
    }

    /// <summary>Stores the invitation in the other player's inbox. If they are online, it ends with the version that their game needs.</summary>
    private void StoreInInbox(string nick, bool isOnline)
    {
        var version = isOnline ? Separator.Record + Protocol.ClientVersion : "";
        var text = NoteText.PlatoonInvitation.FormatText(messenger.OwnNick) + version;
        messenger.Server?.Inbox.SendNotification(nick, NoteCodes.PlatoonInvitation, text);
    }

    public void Accept()
    {
        if (platoon.State.Stage != PlatoonStage.Invited) return;
        if (ban.Reason is { } banReason)
        {
            notices.ShowRefusal(banReason); // the other player wouldn't receive the answer
            return;
        }
        messenger.CallWithOwnNick(LobbyCalls.PlatoonAccepted, platoon.TeammateNick);
        platoon.Join(isLeader: false);
    }

    /// <param name="inboxText">Text of the invitation in the inbox.</param>
    public void Receive(string sender, string inboxText)
    {
        if (FindRefusal(sender, inboxText) is { } refusal) messenger.CallWithOwnNick(refusal, sender);
        else if (sender == platoon.TeammateNick) ReceiveFromKnownPlayer(sender);
        else AwaitDecision(sender);
    }

    /// <summary>Returns the lobby call that refuses an invitation immediately, or null if the player can accept it.</summary>
    private LobbyCall? FindRefusal(string sender, string inboxText)
    {
        var version = Records.Split(inboxText, Separator.Record)[^1]; // the text ends with the version, see StoreInInbox
        if (version != Protocol.ClientVersion) return LobbyCalls.PlatoonVersionMismatch;
        if (sender == platoon.TeammateNick) return null;
        if (platoon.State.IsInPlatoon) return LobbyCalls.AlreadyInPlatoon;
        return platoon.State.Stage == PlatoonStage.Alone ? null : LobbyCalls.AlreadyInvitedToPlatoon;
    }

    /// <summary>Handles an invitation from the teammate, or from a player with whom there is already an unanswered one.</summary>
    private void ReceiveFromKnownPlayer(string sender)
    {
        switch (platoon.State.Stage)
        {
            case PlatoonStage.Inviting:
                // Both players have invited each other. The one whose name sorts first becomes the leader, so that both games come to the
                // same result.
                platoon.Join(isLeader: string.CompareOrdinal(messenger.OwnNick, sender) < 0);
                break;
            case PlatoonStage.Together or PlatoonStage.Separated:
                // The teammate has restarted the game, and will lead the new platoon.
                messenger.CallWithOwnNick(LobbyCalls.PlatoonAccepted, sender);
                platoon.Join(isLeader: false);
                break;
            default:
                AwaitDecision(sender); // this invitation replaces an earlier one, which they have withdrawn
                break;
        }
    }

    private void AwaitDecision(string sender)
    {
        platoon.BeginInvitation(sender, isInviter: false);
        _endTime = Clock.Now + ValiditySeconds;
        notices.ShowNews(UiText.InvitedToPlatoon.Format(sender));
    }

    public void OnAccepted(string sender)
    {
        // This player may have withdrawn the invitation in the meantime.
        if (sender != platoon.TeammateNick) messenger.CallWithOwnNick(LobbyCalls.PlatoonLeft, sender);
        else if (platoon.State.Stage == PlatoonStage.Inviting) platoon.Join(isLeader: true);
    }

    /// <summary>Ends an invitation that nobody has answered in time.</summary>
    public void Update()
    {
        if (Clock.Now < _endTime) return;
        // A player who was invited sees the same notice again, so that they know who invited them when they return too late.
        if (platoon.State.Stage == PlatoonStage.Inviting) Expire(LobbyCalls.PlatoonLeft, UiText.PlatoonRequestIgnored);
        else if (platoon.State.Stage == PlatoonStage.Invited)
            Expire(LobbyCalls.PlatoonInvitationExpired, UiText.InvitedToPlatoon);
    }

    /// <summary>Ends the invitation, and tells the other player, because their answer may have got lost.</summary>
    private void Expire(LobbyCall lobbyCall, Phrase notice)
    {
        messenger.CallWithOwnNick(lobbyCall, platoon.TeammateNick);
        platoon.OnEndedBy(platoon.TeammateNick, notice);
    }
}
