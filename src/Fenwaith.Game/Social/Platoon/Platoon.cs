namespace Fenwaith.Game;

/// <summary>
/// The player's platoon: two players who fight their battles together, until one of them leaves. The one who sent the
/// invitation leads.
/// </summary>
public sealed partial class Platoon(Messenger messenger, Contacts contacts, PlayerInbox inbox, ChatNotices notices)
{
    private readonly PlatoonStatusNotice _statusNotice = new(notices);

    /// <summary>The last platoon that <see cref="Abandon"/> has ended. It is restored if the teammate is still in it.</summary>
    private PlatoonState? _abandonedPlatoon;

    /// <summary>Raised when the platoon, or the invitation to it, no longer exists.</summary>
    public event Action? Disbanded;

    public PlatoonState State { get; private set; } = PlatoonState.Alone;

    /// <summary>The current nickname of the teammate, or of the other player in an unanswered invitation. Otherwise empty.</summary>
    public string TeammateNick => Nicknames.GetCurrentNick(State.OtherNick);

    public PlatoonChat Chat => field ??= new(this, messenger, notices);

    // Forming a platoon

    /// <summary>Stores an invitation, until this player or the other one answers it.</summary>
    /// <param name="isInviter">Whether this player has invited the other one.</param>
    public void BeginInvitation(string nick, bool isInviter) =>
        State = new(isInviter ? PlatoonStage.Inviting : PlatoonStage.Invited, nick, IsLeader: isInviter);

    /// <summary>Joins the platoon after the invitation has been accepted.</summary>
    public void Join(bool isLeader) =>
        Join(TeammateNick, isLeader, isLeader ? UiText.PlayerAcceptedPlatoon : UiText.PlatoonFormed);

    private void Join(string teammate, bool isLeader, Phrase message)
    {
        MarkInvitationAnswered(teammate);
        _abandonedPlatoon = null;
        State = new(PlatoonStage.Together, teammate, isLeader);
        notices.ShowNews(message.Format(teammate));
    }

    private void MarkInvitationAnswered(string inviter) => inbox.MarkAsAnswered(NoteCodes.PlatoonInvitation, inviter);

    // Ending the platoon or an invitation from this side, which notifies the other player

    /// <summary>Leaves the platoon, or declines an invitation. Called when the player presses the button for it.</summary>
    public void Leave()
    {
        if (State.Stage != PlatoonStage.Invited)
        {
            Disband();
            return;
        }

        // Declines the invitation
        MarkInvitationAnswered(TeammateNick);
        CallTeammate(LobbyCalls.PlatoonDeclined);
        EndSilently();
    }

    /// <summary>Leaves the platoon for a battle alone, unless the player is still waiting for their teammate to return.</summary>
    public void LeaveForSoloBattle()
    {
        if (State.Stage != PlatoonStage.Separated) Disband();
    }

    /// <summary>Ends the platoon or the invitation, for example because the player closes the game.</summary>
    public void Disband()
    {
        // The player may not have seen the invitation, so it is reported as expired and not as declined.
        var lobbyCall = State.Stage == PlatoonStage.Invited ? LobbyCalls.PlatoonInvitationExpired : LobbyCalls.PlatoonLeft;
        if (TeammateNick != "") CallTeammate(lobbyCall);
        if (State.IsInPlatoon) messenger.Server?.Chat.StoreForTeammate(PlatoonChat.GoodbyeMessage, TeammateNick);
        EndSilently();
    }

    // The platoon or an invitation has ended on the other side, so this player is notified

    /// <summary>Called when another player has left their platoon or the game. Ignores players who aren't the teammate.</summary>
    public void OnPlayerLeft(string nick) =>
        OnEndedBy(nick, State.Stage == PlatoonStage.Inviting ? UiText.PlatoonRequestIgnored : UiText.PlayerLeftPlatoon);

    /// <summary>Called when another player has ended the platoon or the invitation. Ignores players who aren't the teammate.</summary>
    /// <param name="notice">Tells this player what has happened. Contains a placeholder for the other one's name.</param>
    public void OnEndedBy(string nick, Phrase notice)
    {
        if (nick != TeammateNick) return;
        var lastMessages = Chat.GetLastMessagesFrom(nick); // the player may not have read them yet
        var wasInPlatoon = State.IsInPlatoon;
        EndSilently();
        foreach (var message in lastMessages) notices.KeepMessage(message);
        notices.ShowNews(notice.Format(nick));
        if (wasInPlatoon) Chat.FetchLastMessages(nick);
    }

    /// <summary>Ends the platoon, because the teammate seems to have left. If they still ask about it, it is restored.</summary>
    public void Abandon()
    {
        var abandonedPlatoon = State with { OtherNick = TeammateNick };
        OnPlayerLeft(TeammateNick);
        _abandonedPlatoon = abandonedPlatoon;
    }

    /// <summary>Restores a platoon that was abandoned by mistake. Called when the former teammate asks about it.</summary>
    public void Restore(string formerTeammate)
    {
        if (State.Stage != PlatoonStage.Alone || contacts.IsBlocked(formerTeammate)) return;
        if (_abandonedPlatoon?.OtherNick == formerTeammate)
            Join(formerTeammate, _abandonedPlatoon.IsLeader, UiText.PlatoonFormed);
    }

    // Ending it without notifying anyone

    /// <summary>Forgets the platoon, because another player uses the game now.</summary>
    public void Clear()
    {
        EndSilently();
        _abandonedPlatoon = null;
    }

    /// <summary>Ends the platoon or the invitation in this game. The callers notify the two players, if that is necessary.</summary>
    public void EndSilently()
    {
        Chat.Reset();
        _statusNotice.Reset();
        notices.Clear();
        State = PlatoonState.Alone;
        Disbanded?.Invoke();
    }

    // Waiting for the teammate, and getting ready

    /// <summary>Called when the teammate is away. When they are back, they report whether they are ready.</summary>
    public void Separate() => State = State with { Stage = PlatoonStage.Separated, IsTeammateReady = false };

    /// <summary>Called when the teammate has returned and confirmed that they are still in the platoon.</summary>
    public void Reunite() => State = State with { Stage = PlatoonStage.Together };

    /// <summary>Stores whether the player is ready, and tells the teammate if that has changed.</summary>
    public void SetReadiness(Readiness readiness)
    {
        if (State.Readiness == readiness) return;
        var wasReady = State.IsReady;
        State = State with { Readiness = readiness };
        if (State.IsReady == wasReady) return; // the teammate needn't know why the player isn't ready
        SendReadyState();
        ShowStatus();
    }

    public void SendReadyState()
    {
        var readyState = State.IsReady ? StaticIdentifiers.I_AM_READY : StaticIdentifiers.I_AM_NOT_READY;
        CallTeammate(LobbyCalls.ReadyStateChanged, readyState);
    }

    public void SetTeammateReady(bool isReady)
    {
        if (!State.IsInPlatoon || State.IsTeammateReady == isReady) return;
        State = State with { IsTeammateReady = isReady };
        var notice = isReady ? UiText.TeammateIsReady : UiText.TeammateIsNotReady;
        notices.ShowNews(notice.Format(TeammateNick));
        ShowStatus();
    }

    public void ShowStatus() => _statusNotice.ShowStatus(State, TeammateNick);
    public void ShowStarting() => _statusNotice.ShowStarting();

    private void CallTeammate(LobbyCall lobbyCall, params IEnumerable<string> otherFields) =>
        messenger.CallWithOwnNick(lobbyCall, [TeammateNick, .. otherFields]);
}
