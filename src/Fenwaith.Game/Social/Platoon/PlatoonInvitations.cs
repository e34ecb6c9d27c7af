using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Invitations to a platoon, from this player or to them. There is only one at a time, and it expires after a while.</summary>
/// <remarks>
/// The inviter's game calls <see cref="LobbyCalls.SendPlatoonInvite"/>. The other game accepts with
/// <see cref="LobbyCalls.IamActualInPlatoonChat"/>, or gives the reason why there is no platoon: declined (SendPlatoonDenied), not answered
/// in time (NotAcceptPlatoon), already in a platoon (IBusyForPlatoonRequest), already invited (IHavePlatoonRequest), or another version of
/// the game (SetNonCorrectVersion). The inviter withdraws the invitation with <see cref="LobbyCalls.IDisconnectFromPlatoonChat"/>.
/// </remarks>
public sealed class PlatoonInvitations(Platoon platoon, Messenger messenger, Contacts contacts, ChatBan ban)
{
    public const double ValiditySeconds = 30;

    /// <summary>How much longer an invitation lasts for the player who sent it, so that the other player's time runs out first.</summary>
    private const double ExtraInviterSeconds = 5;

    private readonly ChatNotices _notices = ChatNotices.In(ActualChatPanel.Platoon);
    private double _endTime;

    /// <summary>
    /// Invites a player to a platoon, or accepts their invitation if there is one. This can also replace a teammate who hasn't returned
    /// from a battle.
    /// </summary>
    public void Invite(string nick)
    {
        var isTeammate = nick == platoon.TeammateNick;
        if (isTeammate && platoon.State.Stage == PlatoonStage.Invited) Accept();
        else if (isTeammate && platoon.State.IsInPlatoon) _notices.Show(UiText.AlreadyInPlatoon.Format(nick));
        else if (FindProblem(nick) is { } reason) _notices.ShowRefusal(reason);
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
        var version = isOnline ? Separator.Record + AppConstant.VersionCommCenter : "";
        var invitationText = NoteText.PlatoonInvitation.FormatText(messenger.OwnNick) + version;
        messenger.Server?.Players.SendNotification(nick, NoteCodes.PlatoonInvitation, invitationText);
        if (!isOnline)
        {
            _notices.Show(UiText.PlayerIsUnavailable.Format(nick));
            return;
        }
        if (platoon.State.Stage != PlatoonStage.Alone && platoon.TeammateNick != nick) platoon.Disband(shouldNotifyTeammate: true);
        platoon.AwaitAnswer(nick, PlatoonState.Inviting);
        _endTime = Clock.Now + ValiditySeconds + ExtraInviterSeconds;
        messenger.CallWithOwnNick(LobbyCalls.SendPlatoonInvite, nick, AppConstant.VersionCommCenter);
    }

    public void Accept()
    {
        if (platoon.State.Stage != PlatoonStage.Invited) return;
        if (ban.Reason is { } banReason)
        {
            _notices.ShowRefusal(banReason); // the other player wouldn't receive the answer
            return;
        }
        messenger.CallWithOwnNick(LobbyCalls.IamActualInPlatoonChat, platoon.TeammateNick);
        platoon.Join(isLeader: false);
    }

    /// <summary>Handles an invitation from another player.</summary>
    /// <param name="invitationText">Text of the invitation in the inbox. It ends with the version of the other player's game.</param>
    public void Receive(string sender, string invitationText)
    {
        var version = Records.Split(invitationText, Separator.Record)[^1];
        if (version != AppConstant.VersionCommCenter) messenger.CallWithOwnNick(LobbyCalls.SetNonCorrectVersion, sender);
        else if (sender == platoon.TeammateNick) ReceiveFromTeammate(sender);
        else if (platoon.State.IsInPlatoon) messenger.CallWithOwnNick(LobbyCalls.IBusyForPlatoonRequest, sender);
        else if (platoon.State.Stage != PlatoonStage.Alone) messenger.CallWithOwnNick(LobbyCalls.IHavePlatoonRequest, sender);
        else AwaitDecision(sender);
    }

    private void ReceiveFromTeammate(string teammate)
    {
        switch (platoon.State.Stage)
        {
            case PlatoonStage.Inviting:
                // Both players have invited each other. The one whose name sorts first becomes the leader, so that both games come to the
                // same result.
                platoon.Join(isLeader: string.CompareOrdinal(messenger.OwnNick, teammate) < 0);
                break;
            case PlatoonStage.Together or PlatoonStage.Separated:
                // The teammate has restarted the game, and will lead the new platoon.
                messenger.CallWithOwnNick(LobbyCalls.IamActualInPlatoonChat, teammate);
                platoon.Join(isLeader: false);
                break;
            default:
                AwaitDecision(teammate); // they have withdrawn an earlier invitation
                break;
        }
    }

    private void AwaitDecision(string sender)
    {
        platoon.AwaitAnswer(sender, PlatoonState.Invited);
        _endTime = Clock.Now + ValiditySeconds;
        _notices.Report(UiText.InvitedToPlatoon.Format(sender));
    }

    public void OnAccepted(string sender)
    {
        // This player may have withdrawn the invitation in the meantime.
        if (sender != platoon.TeammateNick) messenger.CallWithOwnNick(LobbyCalls.IDisconnectFromPlatoonChat, sender);
        else if (platoon.State.Stage == PlatoonStage.Inviting) platoon.Join(isLeader: true);
    }

    /// <summary>Ends an invitation that nobody has answered in time.</summary>
    public void Update()
    {
        if (platoon.State.Stage is not (PlatoonStage.Inviting or PlatoonStage.Invited) || Clock.Now < _endTime) return;
        var isInviter = platoon.State.IsLeader;
        // The other player is notified in any case, because they may have accepted without this client receiving their answer.
        messenger.CallWithOwnNick(isInviter ? LobbyCalls.IDisconnectFromPlatoonChat : LobbyCalls.NotAcceptPlatoon, platoon.TeammateNick);
        // An invitation that has expired is still shown, so that a player who returns too late sees who invited them.
        platoon.OnPlayerLeft(platoon.TeammateNick, isInviter ? UiText.PlatoonRequestIgnored : UiText.InvitedToPlatoon);
    }
}
