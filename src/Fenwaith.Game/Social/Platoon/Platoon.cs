using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The player's platoon: two players who fight their battles together. The one who sent the invitation leads it, and starts a battle once
/// both are ready. The platoon continues after a battle: the first player to return to the menu waits for the other one.
/// </summary>
public sealed class Platoon(Messenger messenger, Contacts contacts, PlayerInbox inbox, TrustedPlayers trustedPlayers)
{
    private readonly ChatNotices _notices = ChatNotices.In(ActualChatPanel.Platoon);
    private readonly PlatoonChat _chat = new(messenger);
    private readonly PlatoonStatusNotice _statusNotice = new();

    /// <summary>
    /// The former teammate of a platoon that was given up, and whether this player led it. The platoon is restored if the teammate turns
    /// out to be still in it.
    /// </summary>
    private (string Nick, bool WasLeader)? _abandonedPlatoon;

    /// <summary>Raised when the platoon, or the invitation to it, no longer exists.</summary>
    public event Action? Disbanded;

    public PlatoonState State { get; private set; } = PlatoonState.Alone;

    /// <summary>
    /// The teammate in the platoon. While an invitation is unanswered, the player who sent or received it. Empty if there is neither.
    /// </summary>
    public string TeammateNick => trustedPlayers.TeammateNick;

    /// <summary>The messages of the platoon's chat, oldest first.</summary>
    public IReadOnlyList<ChatMessage> Messages => _chat.Messages;

    // ---- joining and leaving ----

    /// <summary>Called when one of two players has invited the other one.</summary>
    public void AwaitAnswer(string nick, PlatoonState state)
    {
        trustedPlayers.TeammateNick = nick;
        State = state;
    }

    public void Join(bool isLeader) => Join(isLeader, isLeader ? UiText.PlayerAcceptedPlatoon : UiText.PlatoonFormed);

    private void Join(bool isLeader, Phrase message)
    {
        MarkInvitationAnswered();
        _abandonedPlatoon = null;
        State = PlatoonState.Join(isLeader);
        _notices.Report(message.Format(TeammateNick));
    }

    private void MarkInvitationAnswered() => inbox.MarkAsAnswered(NoteCodes.PlatoonInvitation, TeammateNick);

    /// <summary>Leaves the platoon, or declines an invitation.</summary>
    public void Leave()
    {
        var isInvited = State.Stage == PlatoonStage.Invited;
        if (isInvited)
        {
            MarkInvitationAnswered();
            CallTeammate(LobbyCalls.SendPlatoonDenied);
        }
        Disband(shouldNotifyTeammate: !isInvited);
    }

    /// <summary>
    /// Called when the player starts a battle alone. They leave the platoon, unless they are still waiting for their teammate to return.
    /// </summary>
    public void LeaveForSoloBattle()
    {
        if (State.Stage != PlatoonStage.Separated) Disband(shouldNotifyTeammate: true);
    }

    public void Disband(bool shouldNotifyTeammate)
    {
        if (shouldNotifyTeammate) SayGoodbye();
        Reset();
        TeamPlay.Platoon = null;
    }

    private void SayGoodbye()
    {
        // An open invitation is reported as not accepted rather than declined, because the player may not have seen it.
        var isInvited = State.Stage == PlatoonStage.Invited;
        if (TeammateNick != "") CallTeammate(isInvited ? LobbyCalls.NotAcceptPlatoon : LobbyCalls.IDisconnectFromPlatoonChat);
        if (State.IsInPlatoon) messenger.Server?.Chat.LeaveForTeammate(PlatoonChat.GoodbyeMessage, TeammateNick);
    }

    /// <summary>
    /// Called when a player has left. If this player was waiting for them to accept an invitation, they are reported as not having done so.
    /// </summary>
    public void OnPlayerLeft(string nick) =>
        OnPlayerLeft(nick, State.Stage == PlatoonStage.Inviting ? UiText.PlatoonRequestIgnored : UiText.PlayerLeftPlatoon);

    /// <summary>Ends the platoon or the invitation if the other player has left, declined or replied that they can't join.</summary>
    public void OnPlayerLeft(string nick, Phrase reason)
    {
        if (nick != TeammateNick) return;
        var lastMessages = _chat.GetLastMessagesFrom(nick); // the player may not have read them yet
        var wasInPlatoon = State.IsInPlatoon;
        Disband(shouldNotifyTeammate: false);
        foreach (var message in lastMessages) _notices.Add(message);
        _notices.Report(reason.Format(nick));
        if (!wasInPlatoon) return;
        _chat.FormerTeammate = nick;
        FetchMessages(nick);
    }

    /// <summary>
    /// Ends the platoon because the teammate hasn't returned or has said goodbye. The platoon can still be restored, in case the goodbye
    /// was meant for an earlier one.
    /// </summary>
    public void Abandon()
    {
        var abandonedPlatoon = (TeammateNick, State.IsLeader);
        OnPlayerLeft(TeammateNick);
        _abandonedPlatoon = abandonedPlatoon;
    }

    /// <summary>Restores a platoon that was given up. If the former teammate still asks about it, they have never left.</summary>
    public void Restore(string formerTeammate)
    {
        if (State.Stage != PlatoonStage.Alone || contacts.IsBlocked(formerTeammate)) return;
        if (_abandonedPlatoon is not var (nick, wasLeader) || nick != formerTeammate) return;
        trustedPlayers.TeammateNick = nick;
        Join(wasLeader, UiText.PlatoonFormed);
    }

    /// <summary>Forgets the platoon without telling the teammate, because another player uses the game now.</summary>
    public void Clear()
    {
        Reset();
        _abandonedPlatoon = null;
    }

    private void Reset()
    {
        _chat.Reset();
        _statusNotice.Reset();
        _notices.Clear();
        trustedPlayers.TeammateNick = "";
        State = PlatoonState.Alone;
        Disbanded?.Invoke();
    }

    // ---- getting ready ----

    /// <summary>Stores whether the player is ready, and tells the teammate if that has changed.</summary>
    public void SetReadiness(Readiness readiness)
    {
        var wasReady = State.IsReady;
        if (State.Readiness != readiness) State = State with { Readiness = readiness };
        if (State.IsReady == wasReady) return;
        SendReadyState();
        ShowStatus();
    }

    public void SendReadyState() =>
        CallTeammate(LobbyCalls.SendReadyInfo, State.IsReady ? StaticIdentifiers.I_AM_READY : StaticIdentifiers.I_AM_NOT_READY);

    public void SetTeammateReady(bool isReady)
    {
        if (!State.IsInPlatoon || State.IsTeammateReady == isReady) return;
        State = State with { IsTeammateReady = isReady };
        _notices.Report((isReady ? UiText.TeammateIsReady : UiText.TeammateIsNotReady).Format(TeammateNick));
        ShowStatus();
    }

    public void Separate() => State = State.Separate();
    public void Reunite() => State = State.Reunite();

    /// <summary>Shows in the chat what the platoon is waiting for.</summary>
    public void ShowStatus() => _statusNotice.ShowStatus(State, TeammateNick);
    public void ShowStarting() => _statusNotice.ShowStarting();

    // ---- messages ----

    /// <returns>Whether the message was sent.</returns>
    public bool SendMessage(string text)
    {
        if (State.IsInPlatoon) return _chat.Send(text, TeammateNick);
        _notices.ShowRefusal(UiText.WaitingForChat.Format(TeammateNick));
        return false;
    }

    public void Receive(string nick, string text)
    {
        var isTeammate = nick == TeammateNick;
        if (text != PlatoonChat.GoodbyeMessage) _chat.Receive(nick, text, isTeammate, State.IsInPlatoon);
        else if (isTeammate && State.Stage == PlatoonStage.Separated) Abandon(); // if the teammate is here, their goodbye is an old one
    }

    public void FetchMessages(string sender) => messenger.Server?.TeammateMessages.Fetch(
        sender, (nick, text) => Receive(NicknameTracker.GetCurrentNick(nick), text));

    private void CallTeammate(LobbyCall lobbyCall, params IEnumerable<string> otherFields) =>
        messenger.CallWithOwnNick(lobbyCall, [TeammateNick, .. otherFields]);
}
