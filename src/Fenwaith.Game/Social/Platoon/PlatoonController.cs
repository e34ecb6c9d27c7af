using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Manages the platoon: two players who fight their battles together. The one who sent the invitation leads it, and starts a battle once
/// both are ready. The platoon continues after a battle: the first player to return to the menu waits for the other one.
/// </summary>
public static partial class PlatoonController
{
    private const ActualChatPanel PlatoonTab = ActualChatPanel.Platoon;
    public const double InvitationSeconds = 30;

    /// <summary>
    /// Chat message that tells the teammate that the player has left the platoon, in case they can't be notified directly. Players can't
    /// type it, because their messages are converted to lower case.
    /// </summary>
    private static readonly string _goodbyeMessage = LobbyCalls.IDisconnectFromPlatoonChat.Name;

    private static readonly List<ChatMessage> _messages = [];
    private static (Phrase Message, NoticeTone Tone)[] _shownStatus = [];
    private static double _invitationEndTime;

    /// <summary>The last teammate who left. Messages that they wrote before that may still arrive.</summary>
    private static string _lastTeammate = "";

    /// <summary>
    /// Whether the player has pressed Ready, or has just returned from a battle with their teammate. Unlike <see cref="IsReady"/>, this
    /// stays true while a window covers the platoon's page.
    /// </summary>
    private static bool _wantsToPlay;

    static PlatoonController() => UserAccount.RegisterPlayerDataReset(static () =>
    {
        Reset();
        _abandonedPlatoon = null;
    });

    /// <summary>
    /// The teammate in the platoon. While an invitation is unanswered, the player who sent or received it. Empty if there is neither.
    /// </summary>
    public static string PlatoonFriendName { get => TrustedPlayers.TeammateNick; private set => TrustedPlayers.TeammateNick = value; }
    public static bool IsInPlatoon { get; private set; }

    /// <summary>Whether this player leads the platoon. Usually, that is the one who sent the invitation.</summary>
    public static bool IsMaster { get; private set; }

    /// <summary>
    /// Whether the player is ready for a battle. They can only be ready while the platoon's page is open, so that no battle starts while
    /// they are busy elsewhere.
    /// </summary>
    public static bool IsReady { get; private set; }
    public static bool IsTeammateReady { get; private set; }

    /// <summary>
    /// Whether the teammate is known to be in the platoon. False after a battle or a lost connection, until they have confirmed it.
    /// </summary>
    public static bool IsSynchro { get; private set; } = true;

    /// <summary>Whether another player has invited this one to a platoon and is waiting for the answer.</summary>
    public static bool IsInvited => PlatoonFriendName != "" && !IsInPlatoon && !IsMaster;
    public static bool CanPlay => IsInPlatoon && IsMaster && IsReady && IsTeammateReady && IsSynchro;

    /// <summary>The messages of the platoon's chat, oldest first.</summary>
    public static IReadOnlyList<ChatMessage> Messages => _messages;

    // ---- actions of this player ----

    /// <summary>
    /// Invites a player to a platoon, or accepts their invitation if there is one. This can also replace a teammate who hasn't returned
    /// from a battle.
    /// </summary>
    public static void InvitePlayer(string nick)
    {
        if (IsInvited && nick == PlatoonFriendName)
        {
            AcceptInvitation();
            return;
        }
        if (IsInPlatoon && nick == PlatoonFriendName)
        {
            RequestController.PasteSystemMessage(UiText.AlreadyInPlatoon.Format(nick), PlatoonTab);
            return;
        }
        if (RefuseIfBanned()) return;
        if (UserRelations.FindInviteProblem(nick) is { } reason)
        {
            RequestController.ShowRefusal(reason, PlatoonTab);
            return;
        }
        if (IsInPlatoon && IsSynchro)
        {
            RequestController.ShowRefusal(UiText.LeavePlatoonFirst.Format(nick), PlatoonTab);
            return;
        }
        var isOnline = ChatManager.UserIsOnline(nick);
        var version = isOnline ? Separator.Record + AppConstant.VersionCommCenter : "";
        var invitationText = NoteText.PlatoonInvitation.FormatText(ChatManager.OwnName) + version;
        BackEndManager.Instance?.SendNotification(nick, NoteCodes.PlatoonInvitation, invitationText);
        if (!isOnline)
        {
            RequestController.PasteSystemMessage(UiText.PlayerIsUnavailable.Format(nick), PlatoonTab);
            return;
        }
        if (PlatoonFriendName != "" && PlatoonFriendName != nick) ResetPlatoonInfo(shouldNotifyTeammate: true);
        PlatoonFriendName = nick;
        IsMaster = true;
        _invitationEndTime = Clock.Now + InvitationSeconds + 5; // 5 s longer than the invited player has, so that their time runs out first
        SendCall(LobbyCalls.SendPlatoonInvite, AppConstant.VersionCommCenter);
    }

    public static void AcceptInvitation()
    {
        if (!IsInvited || RefuseIfBanned()) return;
        SendCall(LobbyCalls.IamActualInPlatoonChat);
        JoinPlatoon();
    }

    /// <summary>
    /// If the player is banned from the chat, tells them so and returns true. A banned player's calls wouldn't reach the teammate.
    /// </summary>
    private static bool RefuseIfBanned()
    {
        if (ChatBanController.BanReason is not { } reason) return false;
        RequestController.ShowRefusal(reason, PlatoonTab);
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
        _wantsToPlay = !IsReady;
        SetReady(_wantsToPlay);
    }

    private static void SetReady(bool isReady)
    {
        if (IsReady == isReady) return;
        IsReady = isReady;
        SendReadyState();
        UpdateStatus();
    }

    internal static void SendReadyState() =>
        SendCall(LobbyCalls.SendReadyInfo, IsReady ? StaticIdentifiers.I_AM_READY : StaticIdentifiers.I_AM_NOT_READY);

    /// <returns>Whether the message was sent.</returns>
    public static bool SendMessage(string text)
    {
        text = text.Trim().ToLowerInvariant();
        if (!IsInPlatoon)
        {
            RequestController.ShowRefusal(UiText.WaitingForChat.Format(PlatoonFriendName), PlatoonTab);
            return false;
        }
        if (!RequestController.CanBeSent(text, PlatoonTab)) return false;
        var message = ChatMessage.CreateOwnMessage(text);
        _messages.AddMessage(message);
        BackEndManager.Instance?.SendPlatoonChatMessage(message, PlatoonFriendName);
        return true;
    }

    internal static void AddMessage(string nick, string text)
    {
        if (text == _goodbyeMessage)
        {
            if (nick == PlatoonFriendName && !IsSynchro) AbandonPlatoon(); // if the teammate is here, their goodbye is an old one
            return;
        }
        if (nick == PlatoonFriendName) _messages.AddMessage(new(nick, text));
        else if (nick == _lastTeammate && !IsInPlatoon) RequestController.AddNotice(new(nick, text), PlatoonTab, isLate: true);
        else return;
        NotificationController.AddUnread(PlatoonTab);
    }

    // ---- actions of the teammate ----

    /// <summary>Handles an invitation to a platoon.</summary>
    /// <param name="invitationText">Text of the invitation in the inbox. It ends with the version of the other player's game.</param>
    internal static void HandleInvitation(string sender, string invitationText)
    {
        var version = Records.Split(invitationText, Separator.Record)[^1];
        var haveBothInvited = sender == PlatoonFriendName && IsMaster && !IsInPlatoon;
        if (version != AppConstant.VersionCommCenter) ChatManager.CallWithOwnNick(LobbyCalls.SetNonCorrectVersion, sender);
        else if (haveBothInvited)
        {
            // Both players have invited each other. The one whose name sorts first becomes the leader, so that both games come to the same
            // result.
            IsMaster = string.CompareOrdinal(ChatManager.OwnName, sender) < 0;
            JoinPlatoon();
        }
        else if (sender == PlatoonFriendName && IsInPlatoon)
        {
            SendCall(LobbyCalls.IamActualInPlatoonChat); // the teammate has restarted the game, and will lead the new platoon
            IsMaster = false;
            JoinPlatoon();
        }
        else if (IsInPlatoon) ChatManager.CallWithOwnNick(LobbyCalls.IBusyForPlatoonRequest, sender);
        else if (PlatoonFriendName != "" && PlatoonFriendName != sender)
            ChatManager.CallWithOwnNick(LobbyCalls.IHavePlatoonRequest, sender);
        else
        {
            PlatoonFriendName = sender; // may be the same player again, who has withdrawn an earlier invitation
            _invitationEndTime = Clock.Now + InvitationSeconds;
            RequestController.ReportEvent(UiText.InvitedToPlatoon.Format(sender), PlatoonTab);
        }
    }

    internal static void OnTeammateAccepted(string sender)
    {
        // This player may have withdrawn the invitation in the meantime.
        if (sender != PlatoonFriendName) ChatManager.CallWithOwnNick(LobbyCalls.IDisconnectFromPlatoonChat, sender);
        else if (IsMaster && !IsInPlatoon) JoinPlatoon();
    }

    /// <summary>
    /// Ends the platoon because the teammate has left. If they were only invited, they are reported as not having accepted.
    /// </summary>
    internal static void OnTeammateLeft(string sender) =>
        OnTeammateLeft(sender, IsMaster && !IsInPlatoon ? UiText.PlatoonRequestIgnored : UiText.PlayerLeftPlatoon);

    /// <summary>Ends the platoon or the invitation, after the other player has left, declined or replied that they can't join.</summary>
    internal static void OnTeammateLeft(string sender, Phrase reason)
    {
        if (sender != PlatoonFriendName) return;
        // Keeps the teammate's last messages, for example a goodbye, because the player may not have read them yet.
        var lastMessages = _messages[(_messages.FindLastIndex(message => message.Login != sender) + 1)..];
        var wasInPlatoon = IsInPlatoon;
        ResetPlatoonInfo(shouldNotifyTeammate: false);
        foreach (var message in lastMessages) RequestController.AddNotice(message, PlatoonTab);
        RequestController.ReportEvent(reason.Format(sender), PlatoonTab);
        if (!wasInPlatoon) return;
        _lastTeammate = sender;
        BackEndManager.Instance?.GetPlatoonChatMessage(sender);
    }

    internal static void SetTeammateReady(bool isReady)
    {
        if (!IsInPlatoon || IsTeammateReady == isReady) return;
        IsTeammateReady = isReady;
        RequestController.ReportEvent((isReady ? UiText.TeammateIsReady : UiText.TeammateIsNotReady).Format(PlatoonFriendName), PlatoonTab);
        UpdateStatus();
    }

    internal static void UpdateStatus()
    {
        var readyStatus = (UiText.PlatoonIsReady, NoticeTone.Good);
        if (!IsSynchro) ShowStatus((UiText.WaitingForTeammate, NoticeTone.Neutral));
        else if (!IsReady) ShowStatus();
        else if (!IsTeammateReady) ShowStatus((UiText.WaitingForReady.Format(PlatoonFriendName), NoticeTone.Neutral));
        else if (IsMaster) ShowStatus(readyStatus);
        else ShowStatus(readyStatus, (UiText.WaitingForPlay.Format(PlatoonFriendName), NoticeTone.Neutral));
    }

    internal static void ShowStartingStatus() => ShowStatus((UiText.PlatoonIsStarting, NoticeTone.Good));

    /// <summary>Shows the status of the platoon in its chat, in place of the previous status.</summary>
    private static void ShowStatus(params (Phrase Message, NoticeTone Tone)[] statusMessages)
    {
        foreach (var (previousMessage, _) in _shownStatus) RequestController.RemoveSystemMessage(previousMessage);
        _shownStatus = statusMessages;
        foreach (var (message, tone) in statusMessages) RequestController.PasteSystemMessage(message, PlatoonTab, tone);
    }

    // ---- per-frame updates ----

    internal static void Update()
    {
        if (PlatoonFriendName == "") return;
        if (IsInPlatoon) UpdateReadyState();
        if (!IsInvited && ChatBanController.BanReason is { } banReason)
        {
            ResetPlatoonInfo(shouldNotifyTeammate: true); // a banned player can't get ready, so the teammate would wait in vain
            RequestController.ReportEvent(banReason, PlatoonTab);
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
        _wantsToPlay &= ChatPanelController.Instatce is { ShowNow: true, ActualChatType: PlatoonTab };
        SetReady(_wantsToPlay && !WindowManager.IsActiveWindowGameMenuOrOptions);
    }

    /// <summary>Marks the invitation to the platoon as answered in the inbox.</summary>
    private static void MarkInvitationAnswered() => NotificationController.MarkAsAnswered(NoteCodes.PlatoonInvitation, PlatoonFriendName);

    private static void JoinPlatoon()
    {
        MarkInvitationAnswered();
        _abandonedPlatoon = null;
        IsInPlatoon = true;
        ResetReadyStates();
        IsSynchro = true;
        RequestController.ReportEvent((IsMaster ? UiText.PlayerAcceptedPlatoon : UiText.PlatoonFormed).Format(PlatoonFriendName),
            PlatoonTab);
    }

    internal static void ResetPlatoonInfo(bool shouldNotifyTeammate)
    {
        // An open invitation is reported as not accepted rather than declined, because the player may not have seen it.
        if (shouldNotifyTeammate && PlatoonFriendName != "")
            SendCall(IsInvited ? LobbyCalls.NotAcceptPlatoon : LobbyCalls.IDisconnectFromPlatoonChat);
        if (shouldNotifyTeammate && IsInPlatoon) BackEndManager.Instance?.LeaveMessage(_goodbyeMessage, PlatoonFriendName);
        Reset();
        TeamPlay.ClearPlatoon();
    }

    private static void Reset()
    {
        _messages.Clear();
        _shownStatus = [];
        RequestController.ClearNotices(PlatoonTab);
        PlatoonFriendName = "";
        _lastTeammate = "";
        _nextCheckTime = 0;
        _nextGoodbyeCheckTime = 0;
        IsInPlatoon = false;
        IsMaster = false;
        ResetReadyStates();
        IsSynchro = true;
    }

    private static void ResetReadyStates()
    {
        _wantsToPlay = false;
        IsReady = false;
        IsTeammateReady = false;
    }

    private static void SendCall(LobbyCall lobbyCall, params IEnumerable<string> otherFields) =>
        ChatManager.CallWithOwnNick(lobbyCall, [PlatoonFriendName, .. otherFields]);
}
