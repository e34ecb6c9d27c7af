using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Manages the platoon: two players who fight their battles together. The one who sent the invitation leads it, and starts a battle once
/// both are ready. The platoon continues after a battle: the first player to return to the menu waits for the other one.
/// </summary>
public static class PlatoonController
{
    private const ActualChatPanel PlatoonTab = ActualChatPanel.Platoon;
    public const double InvitationSeconds = 30;

    /// <summary>How much longer an invitation lasts for the player who sent it, so that the other player's time runs out first.</summary>
    private const double ExtraInviterSeconds = 5;

    private static readonly PlatoonChat _chat = new();
    private static readonly PlatoonStatusNotice _statusNotice = new();
    private static readonly TeammateSearch _search = new();
    private static PlatoonState _state = PlatoonState.Alone;
    private static double _invitationEndTime;

    /// <summary>
    /// The former teammate of a platoon that was given up, and whether this player led it. The platoon is restored if the teammate turns
    /// out to be still in it.
    /// </summary>
    private static (string Nick, bool WasLeader)? _abandonedPlatoon;

    static PlatoonController() => UserAccount.RegisterPlayerDataReset(static () =>
    {
        Reset();
        _abandonedPlatoon = null;
    });

    /// <summary>
    /// The teammate in the platoon. While an invitation is unanswered, the player who sent or received it. Empty if there is neither.
    /// </summary>
    public static string PlatoonFriendName { get => TrustedPlayers.TeammateNick; private set => TrustedPlayers.TeammateNick = value; }
    public static bool IsInPlatoon => _state.IsInPlatoon;

    /// <summary>Whether this player leads the platoon, or will lead it once the invited player has accepted.</summary>
    public static bool IsMaster => _state.IsLeader;

    /// <summary>
    /// Whether the player is ready for a battle. They can only be ready while the platoon's page is open, so that no battle starts while
    /// they are busy elsewhere.
    /// </summary>
    public static bool IsReady => _state.IsReady;
    public static bool IsTeammateReady => _state.IsTeammateReady;

    /// <summary>
    /// Whether the teammate is known to be in the platoon. False after a battle or a lost connection, until they have confirmed it.
    /// </summary>
    public static bool IsSynchro => _state.Stage != PlatoonStage.Separated;

    /// <summary>Whether another player has invited this one to a platoon and is waiting for the answer.</summary>
    public static bool IsInvited => _state.Stage == PlatoonStage.Invited;
    public static bool CanPlay => _state.CanPlay;

    /// <summary>The messages of the platoon's chat, oldest first.</summary>
    public static IReadOnlyList<ChatMessage> Messages => _chat.Messages;

    // ---- actions of this player ----

    /// <summary>
    /// Invites a player to a platoon, or accepts their invitation if there is one. This can also replace a teammate who hasn't returned
    /// from a battle.
    /// </summary>
    public static void InvitePlayer(string nick)
    {
        if (IsInvited && nick == PlatoonFriendName) AcceptInvitation();
        else if (IsInPlatoon && nick == PlatoonFriendName) ChatNotices.Show(UiText.AlreadyInPlatoon.Format(nick), PlatoonTab);
        else if (FindInviteProblem(nick) is { } reason) ChatNotices.ShowRefusal(reason, PlatoonTab);
        else SendInvitation(nick);
    }

    /// <summary>Returns the reason why the player can't invite another one, or null if they can.</summary>
    private static Phrase? FindInviteProblem(string nick)
    {
        if ((ChatBanController.BanReason ?? UserRelations.FindInviteProblem(nick)) is { } reason) return reason;
        return IsInPlatoon && IsSynchro ? UiText.LeavePlatoonFirst.Format(nick) : null;
    }

    private static void SendInvitation(string nick)
    {
        var isOnline = ChatManager.UserIsOnline(nick);
        var version = isOnline ? Separator.Record + AppConstant.VersionCommCenter : "";
        var invitationText = NoteText.PlatoonInvitation.FormatText(ChatManager.OwnName) + version;
        BackEndManager.Instance?.Players.SendNotification(nick, NoteCodes.PlatoonInvitation, invitationText);
        if (!isOnline)
        {
            ChatNotices.Show(UiText.PlayerIsUnavailable.Format(nick), PlatoonTab);
            return;
        }
        if (PlatoonFriendName != "" && PlatoonFriendName != nick) ResetPlatoonInfo(shouldNotifyTeammate: true);
        PlatoonFriendName = nick;
        _state = PlatoonState.Inviting;
        _invitationEndTime = Clock.Now + InvitationSeconds + ExtraInviterSeconds;
        SendCall(LobbyCalls.SendPlatoonInvite, AppConstant.VersionCommCenter);
    }

    public static void AcceptInvitation()
    {
        if (!IsInvited || RefuseIfBanned()) return;
        SendCall(LobbyCalls.IamActualInPlatoonChat);
        JoinPlatoon(isLeader: false);
    }

    /// <summary>
    /// If the player is banned from the chat, tells them so and returns true. A banned player's calls wouldn't reach the teammate.
    /// </summary>
    private static bool RefuseIfBanned()
    {
        if (ChatBanController.BanReason is not { } reason) return false;
        ChatNotices.ShowRefusal(reason, PlatoonTab);
        return true;
    }

    /// <summary>Leaves the platoon, or declines an invitation.</summary>
    public static void LeavePlatoon()
    {
        if (IsInvited)
        {
            MarkInvitationAnswered();
            SendCall(LobbyCalls.SendPlatoonDenied);
        }
        ResetPlatoonInfo(shouldNotifyTeammate: !IsInvited);
    }

    public static void ToggleReady()
    {
        if (!IsInPlatoon || RefuseIfBanned()) return;
        SetReady(IsReady ? Readiness.NotReady : Readiness.Ready);
    }

    /// <summary>Stores whether the player is ready, and tells the teammate if that has changed.</summary>
    private static void SetReady(Readiness readiness)
    {
        var wasReady = IsReady;
        if (_state.Readiness != readiness) _state = _state with { Readiness = readiness };
        if (IsReady == wasReady) return;
        SendReadyState();
        UpdateStatus();
    }

    internal static void SendReadyState() =>
        SendCall(LobbyCalls.SendReadyInfo, IsReady ? StaticIdentifiers.I_AM_READY : StaticIdentifiers.I_AM_NOT_READY);

    /// <returns>Whether the message was sent.</returns>
    public static bool SendMessage(string text)
    {
        if (IsInPlatoon) return _chat.Send(text, PlatoonFriendName);
        ChatNotices.ShowRefusal(UiText.WaitingForChat.Format(PlatoonFriendName), PlatoonTab);
        return false;
    }

    internal static void AddMessage(string nick, string text)
    {
        var isTeammate = nick == PlatoonFriendName;
        if (text != PlatoonChat.GoodbyeMessage) _chat.Receive(nick, text, isTeammate, IsInPlatoon);
        else if (isTeammate && !IsSynchro) AbandonPlatoon(); // if the teammate is here, their goodbye is an old one
    }

    // ---- actions of the teammate ----

    /// <summary>Handles an invitation to a platoon.</summary>
    /// <param name="invitationText">Text of the invitation in the inbox. It ends with the version of the other player's game.</param>
    internal static void HandleInvitation(string sender, string invitationText)
    {
        var version = Records.Split(invitationText, Separator.Record)[^1];
        var haveBothInvited = sender == PlatoonFriendName && _state.Stage == PlatoonStage.Inviting;
        if (version != AppConstant.VersionCommCenter) ChatManager.CallWithOwnNick(LobbyCalls.SetNonCorrectVersion, sender);
        else if (haveBothInvited)
        {
            // Both players have invited each other. The one whose name sorts first becomes the leader, so that both games come to the same
            // result.
            JoinPlatoon(isLeader: string.CompareOrdinal(ChatManager.OwnName, sender) < 0);
        }
        else if (sender == PlatoonFriendName && IsInPlatoon)
        {
            SendCall(LobbyCalls.IamActualInPlatoonChat); // the teammate has restarted the game, and will lead the new platoon
            JoinPlatoon(isLeader: false);
        }
        else if (IsInPlatoon) ChatManager.CallWithOwnNick(LobbyCalls.IBusyForPlatoonRequest, sender);
        else if (PlatoonFriendName != "" && PlatoonFriendName != sender)
            ChatManager.CallWithOwnNick(LobbyCalls.IHavePlatoonRequest, sender);
        else
        {
            PlatoonFriendName = sender; // may be the same player again, who has withdrawn an earlier invitation
            _state = PlatoonState.Invited;
            _invitationEndTime = Clock.Now + InvitationSeconds;
            ChatNotices.Report(UiText.InvitedToPlatoon.Format(sender), PlatoonTab);
        }
    }

    internal static void OnTeammateAccepted(string sender)
    {
        // This player may have withdrawn the invitation in the meantime.
        if (sender != PlatoonFriendName) ChatManager.CallWithOwnNick(LobbyCalls.IDisconnectFromPlatoonChat, sender);
        else if (_state.Stage == PlatoonStage.Inviting) JoinPlatoon(isLeader: true);
    }

    /// <summary>
    /// Ends the platoon because the teammate has left. If they were only invited, they are reported as not having accepted.
    /// </summary>
    internal static void OnTeammateLeft(string sender) =>
        OnTeammateLeft(sender, _state.Stage == PlatoonStage.Inviting ? UiText.PlatoonRequestIgnored : UiText.PlayerLeftPlatoon);

    /// <summary>Ends the platoon or the invitation, after the other player has left, declined or replied that they can't join.</summary>
    internal static void OnTeammateLeft(string sender, Phrase reason)
    {
        if (sender != PlatoonFriendName) return;
        var lastMessages = _chat.GetLastMessagesFrom(sender); // the player may not have read them yet
        var wasInPlatoon = IsInPlatoon;
        ResetPlatoonInfo(shouldNotifyTeammate: false);
        foreach (var message in lastMessages) ChatNotices.Add(message, PlatoonTab);
        ChatNotices.Report(reason.Format(sender), PlatoonTab);
        if (!wasInPlatoon) return;
        _chat.FormerTeammate = sender;
        BackEndManager.Instance?.Chat.FetchFromTeammate(sender);
    }

    internal static void SetTeammateReady(bool isReady)
    {
        if (!IsInPlatoon || IsTeammateReady == isReady) return;
        _state = _state with { IsTeammateReady = isReady };
        ChatNotices.Report((isReady ? UiText.TeammateIsReady : UiText.TeammateIsNotReady).Format(PlatoonFriendName), PlatoonTab);
        UpdateStatus();
    }

    internal static void UpdateStatus() => _statusNotice.ShowStatus(_state, PlatoonFriendName);
    internal static void ShowStartingStatus() => _statusNotice.ShowStarting();

    // ---- a teammate who is away ----

    /// <summary>
    /// Called when both players have returned from the same battle. They count as ready for the next one until they close the platoon's
    /// page.
    /// </summary>
    internal static void ResumeAfterBattle()
    {
        ChatPanelController.Instatce?.Open(PlatoonTab);
        if (IsInPlatoon && !IsReady) SetReady(Readiness.Paused); // ready in the next frame, unless a window covers the page
    }

    /// <summary>
    /// Starts waiting for the teammate to return from a battle or to reconnect. When they are back, they report whether they are ready.
    /// </summary>
    internal static void AwaitReturningTeammate()
    {
        if (!IsInPlatoon || !IsSynchro) return;
        _state = _state.Separate();
        _search.WaitForBattle();
        UpdateStatus();
    }

    /// <summary>
    /// Called when a player has left the lobby room without notice, because they have lost their connection or changed their nickname.
    /// </summary>
    internal static void OnTeammateDisconnected(string nick)
    {
        if (NicknameTracker.GetCurrentNick(nick) != PlatoonFriendName || ChatManager.UserIsOnline(nick)) return;
        if (!IsInPlatoon) OnTeammateLeft(nick); // the other player couldn't receive an answer to the invitation
        AwaitTeammate();
    }

    /// <summary>Waits a short time for a teammate who should be in the menu.</summary>
    internal static void AwaitTeammate()
    {
        AwaitReturningTeammate();
        _search.WaitForReturn();
    }

    private static void CheckForTeammate()
    {
        var isPlayerOnline = ChatManager.Instance is { IsOffline: false };
        switch (_search.Continue(ChatManager.UserIsOnline(PlatoonFriendName), isPlayerOnline))
        {
            case SearchStep.AskTeammate: SendCall(LobbyCalls.CheckPlatoon); break;
            case SearchStep.LookForGoodbye: BackEndManager.Instance?.Chat.FetchFromTeammate(PlatoonFriendName); break;
            case SearchStep.GiveUp: AbandonPlatoon(); break;
        }
    }

    /// <summary>
    /// Ends the platoon because the teammate hasn't returned or has said goodbye. The platoon can still be restored, in case the goodbye
    /// was meant for an earlier one.
    /// </summary>
    private static void AbandonPlatoon()
    {
        var abandonedPlatoon = (PlatoonFriendName, IsMaster);
        OnTeammateLeft(PlatoonFriendName);
        _abandonedPlatoon = abandonedPlatoon;
    }

    /// <summary>Restores a platoon that was given up. If the former teammate still asks about it, they have never left.</summary>
    private static void RestorePlatoon(string teammateNick)
    {
        if (PlatoonFriendName != "" || !UserRelations.CheckBlacklist(teammateNick)) return;
        if (_abandonedPlatoon is not var (nick, wasLeader) || nick != teammateNick) return;
        PlatoonFriendName = teammateNick;
        JoinPlatoon(wasLeader, UiText.PlatoonFormed);
    }

    /// <summary>
    /// Called when the player starts a battle alone. They leave the platoon, unless they are still waiting for their teammate to return.
    /// </summary>
    internal static void LeaveForSoloBattle()
    {
        if (IsSynchro) ResetPlatoonInfo(shouldNotifyTeammate: true);
    }

    internal static void ReplyToCheck(string sender)
    {
        RestorePlatoon(sender);
        ChatManager.CallWithOwnNick(LobbyCalls.MyCheckPlatoon, sender, IsInPlatoon ? PlatoonFriendName : "");
        if (IsReady && sender == PlatoonFriendName) SendReadyState(); // the teammate was away when the ready state was last sent
    }

    /// <param name="teammateOfSender">Nick of the player whom the sender considers their teammate, or empty if there is none.</param>
    internal static void HandleCheckReply(string sender, string teammateOfSender)
    {
        if (sender != PlatoonFriendName || IsSynchro) return;
        if (NicknameTracker.GetCurrentNick(teammateOfSender) != ChatManager.OwnName)
        {
            OnTeammateLeft(sender);
            return;
        }
        _state = _state.Reunite();
        UpdateStatus();
        SendReadyState(); // the teammate may have an outdated ready state
        BackEndManager.Instance?.Chat.FetchFromTeammate(sender); // loads messages that were sent in the meantime
    }

    // ---- per-frame updates ----

    internal static void Update()
    {
        if (PlatoonFriendName == "") return;
        if (IsInPlatoon) UpdateReadyState();
        if (!IsInvited && ChatBanController.BanReason is { } banReason)
        {
            ResetPlatoonInfo(shouldNotifyTeammate: true); // a banned player can't get ready, so the teammate would wait in vain
            ChatNotices.Report(banReason, PlatoonTab);
        }
        else if (!IsInPlatoon && Clock.Now >= _invitationEndTime)
        {
            // The other player is notified in any case, because they may have accepted without this client receiving their answer.
            SendCall(IsMaster ? LobbyCalls.IDisconnectFromPlatoonChat : LobbyCalls.NotAcceptPlatoon);
            // An invitation that has expired is still shown, so that a player who returns too late sees who invited them.
            OnTeammateLeft(PlatoonFriendName, IsMaster ? UiText.PlatoonRequestIgnored : UiText.InvitedToPlatoon);
        }
        else if (!IsSynchro) CheckForTeammate();
    }

    /// <summary>
    /// A player who closes the platoon's page is no longer ready. While a window covers the page, they only pause being ready.
    /// </summary>
    private static void UpdateReadyState()
    {
        var isPageOpen = ChatPanelController.Instatce is { ShowNow: true, ActualChatType: PlatoonTab };
        if (_state.Readiness == Readiness.NotReady || !isPageOpen) SetReady(Readiness.NotReady);
        else SetReady(WindowManager.IsActiveWindowGameMenuOrOptions ? Readiness.Paused : Readiness.Ready);
    }

    /// <summary>Marks the invitation to the platoon as answered in the inbox.</summary>
    private static void MarkInvitationAnswered() => NotificationController.MarkAsAnswered(NoteCodes.PlatoonInvitation, PlatoonFriendName);

    private static void JoinPlatoon(bool isLeader) =>
        JoinPlatoon(isLeader, isLeader ? UiText.PlayerAcceptedPlatoon : UiText.PlatoonFormed);

    private static void JoinPlatoon(bool isLeader, Phrase message)
    {
        MarkInvitationAnswered();
        _abandonedPlatoon = null;
        _state = PlatoonState.Join(isLeader);
        ChatNotices.Report(message.Format(PlatoonFriendName), PlatoonTab);
    }

    internal static void ResetPlatoonInfo(bool shouldNotifyTeammate)
    {
        // An open invitation is reported as not accepted rather than declined, because the player may not have seen it.
        if (shouldNotifyTeammate && PlatoonFriendName != "")
            SendCall(IsInvited ? LobbyCalls.NotAcceptPlatoon : LobbyCalls.IDisconnectFromPlatoonChat);
        if (shouldNotifyTeammate && IsInPlatoon)
            BackEndManager.Instance?.Chat.LeaveForTeammate(PlatoonChat.GoodbyeMessage, PlatoonFriendName);
        Reset();
        TeamPlay.ClearPlatoon();
    }

    private static void Reset()
    {
        _chat.Reset();
        _statusNotice.Reset();
        ChatNotices.Clear(PlatoonTab);
        PlatoonFriendName = "";
        _search.Reset();
        _state = PlatoonState.Alone;
    }

    private static void SendCall(LobbyCall lobbyCall, params IEnumerable<string> otherFields) =>
        ChatManager.CallWithOwnNick(lobbyCall, [PlatoonFriendName, .. otherFields]);
}
