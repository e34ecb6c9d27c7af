namespace Fenwaith.Game;

/// <summary>Invitations to a platoon, from this player or to them. There is only one at a time, and it expires after a while.</summary>
/// <remarks>An invitation is stored in the other player's inbox. A lobby call makes their game look it up there.</remarks>
public sealed class PlatoonInvitations(Platoon platoon, Messenger messenger, Contacts contacts, ChatBan ban, ChatNotices notices)
{
    public const double ValiditySeconds = 30;

    /// <summary>How much longer an invitation lasts for the player who sent it, so that the other player's time runs out first.</summary>
    private const double ExtraInviterSeconds = 5;

    private double _expiryTime;

    /// <summary>The teammate, or the other player in an unanswered invitation. Otherwise empty.</summary>
    private string PartnerNick => platoon.TeammateNick;

    // Inviting another player

    /// <summary>Invites a player, or accepts their invitation. This can also replace a teammate who hasn't returned yet.</summary>
    public void Invite(string nick)
    {
        var isPartner = nick == PartnerNick;
        if (isPartner && platoon.State.Stage == PlatoonStage.Invited) Accept();
        else if (isPartner && platoon.State.IsInPlatoon) notices.Show(UiText.AlreadyInPlatoon.Format(nick));
        else if (FindProblem(nick) is { } reason) notices.ShowRefusal(reason);
        else Send(nick);
    }

    /// <summary>Returns the reason why the player can't invite another one, or null if they can.</summary>
    private Phrase? FindProblem(string nick)
    {
        var problem = ban.Reason ?? contacts.FindInviteProblem(nick);
        if (problem != null) return problem;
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
        if (platoon.State.Stage != PlatoonStage.Alone && PartnerNick != nick) platoon.Disband();
        platoon.BeginInvitation(nick, isInviter: true);
        _expiryTime = Clock.Now + ValiditySeconds + ExtraInviterSeconds;
        messenger.CallWithOwnNick(LobbyCalls.PlatoonInvitation, nick, Protocol.ClientVersion);
    }

    /// <summary>Leaves the invitation in the player's inbox. Adds the required version if they are online.</summary>
    private void StoreInInbox(string nick, bool isOnline)
    {
        var version = isOnline ? Separator.Record + Protocol.ClientVersion : "";
        var text = NoteText.PlatoonInvitation.FormatText(messenger.OwnNick) + version;
        messenger.Server?.Inbox.SendNotification(nick, NoteCodes.PlatoonInvitation, text);
    }

    /// <summary>Called when another player has accepted this one's invitation.</summary>
    public void OnAccepted(string sender)
    {
        // This player may have withdrawn the invitation in the meantime.
        if (sender != PartnerNick) messenger.CallWithOwnNick(LobbyCalls.PlatoonLeft, sender);
        else if (platoon.State.Stage == PlatoonStage.Inviting) platoon.Join(isLeader: true);
    }

    // Being invited

    public void Accept()
    {
        if (platoon.State.Stage != PlatoonStage.Invited) return;
        if (ban.Reason is { } banReason)
        {
            notices.ShowRefusal(banReason); // the other player wouldn't receive the answer
            return;
        }
        messenger.CallWithOwnNick(LobbyCalls.PlatoonAccepted, PartnerNick);
        platoon.Join(isLeader: false);
    }

    /// <summary>Called when another player has invited this one.</summary>
    /// <param name="inboxText">Text of the invitation in the inbox.</param>
    public void Receive(string sender, string inboxText)
    {
        if (FindRefusal(sender, inboxText) is { } refusal) messenger.CallWithOwnNick(refusal, sender);
        else if (sender == PartnerNick) ReceiveFromPartner(sender);
        else AwaitDecision(sender);
    }

    /// <summary>Returns the lobby call that refuses an invitation immediately, or null if the player can accept it.</summary>
    private LobbyCall? FindRefusal(string sender, string inboxText)
    {
        var version = Records.Split(inboxText, Separator.Record)[^1]; // the text ends with the version, see StoreInInbox
        if (version != Protocol.ClientVersion) return LobbyCalls.PlatoonVersionMismatch;
        if (sender == PartnerNick) return null;
        if (platoon.State.IsInPlatoon) return LobbyCalls.AlreadyInPlatoon;
        return platoon.State.Stage == PlatoonStage.Alone ? null : LobbyCalls.AlreadyInvitedToPlatoon;
    }

    private void ReceiveFromPartner(string sender)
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
        _expiryTime = Clock.Now + ValiditySeconds;
        notices.ShowNews(UiText.InvitedToPlatoon.Format(sender));
    }

    // Invitations without an answer

    /// <summary>Ends an invitation that nobody has answered in time.</summary>
    public void Update()
    {
        if (Clock.Now < _expiryTime) return;
        switch (platoon.State.Stage)
        {
            case PlatoonStage.Inviting:
                Expire(LobbyCalls.PlatoonLeft, UiText.PlatoonRequestIgnored);
                break;
            case PlatoonStage.Invited:
                // Shows the same notice again, so that a player who returns too late knows who has invited them.
                Expire(LobbyCalls.PlatoonInvitationExpired, UiText.InvitedToPlatoon);
                break;
        }
    }

    /// <summary>Ends the invitation, and tells the other player, because their answer may have got lost.</summary>
    private void Expire(LobbyCall lobbyCall, Phrase notice)
    {
        messenger.CallWithOwnNick(lobbyCall, PartnerNick);
        platoon.OnEndedBy(PartnerNick, notice);
    }
}
