using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Manages the platoon: two players who fight their battles together. The one who sent the invitation leads it, and starts a battle once
/// both are ready. The platoon continues after a battle: the first player to return to the menu waits for the other one.
/// </summary>
public static partial class PlatoonController
{
    private const ActualChatPanel PlatoonTab = ActualChatPanel.Platoon;
    public const double SecondsToAnswer = 30;

    /// <summary>
    /// Chat message that tells the teammate that the player has left the platoon, in case they can't be notified directly. Players can't
    /// type it, because their messages are converted to lower case.
    /// </summary>
    private static readonly string _goodbye = LobbyCalls.IDisconnectFromPlatoonChat.Name;

    private static readonly List<ChatMessage> _messages = [];
    private static (Phrase Line, NoticeTone Tidings)[] _shownStatus = [];
    private static double _invitationExpiresAt;

    /// <summary>The last teammate who left. Messages that they wrote before that may still arrive.</summary>
    private static string _lastMate = "";

    /// <summary>
    /// Whether the player has pressed Ready, or has just returned from a battle with their teammate. Unlike <see cref="IsReady"/>, this
    /// stays true while a window covers the platoon's page.
    /// </summary>
    private static bool _wantsToPlay;

    static PlatoonController() => UserAccount.RegisterReset(static () =>
    {
        Reset();
        _lostPlatoon = null;
    });

    /// <summary>
    /// The teammate in the platoon. While an invitation is unanswered, the player who sent or received it. Empty if there is neither.
    /// </summary>
    public static string PlatoonFriendName { get => TrustedPlayers.Mate; private set => TrustedPlayers.Mate = value; }
    public static bool IsInPlatoon { get; private set; }

    /// <summary>Whether this player leads the platoon. Usually, that is the one who sent the invitation.</summary>
    public static bool IsMaster { get; private set; }

    /// <summary>
    /// Whether the player is ready for a battle. They can only be ready while the platoon's page is open, so that no battle starts while
    /// they are busy elsewhere.
    /// </summary>
    public static bool IsReady { get; private set; }
    public static bool IsFriendReady { get; private set; }

    /// <summary>
    /// Whether the teammate is known to be in the platoon. False after a battle or a lost connection, until they have confirmed it.
    /// </summary>
    public static bool IsSynchro { get; private set; } = true;

    /// <summary>Whether another player has invited this one to a platoon and is waiting for the answer.</summary>
    public static bool IsInvited => PlatoonFriendName != "" && !IsInPlatoon && !IsMaster;
    public static bool CanPlay => IsInPlatoon && IsMaster && IsReady && IsFriendReady && IsSynchro;

    /// <summary>The messages of the platoon's chat, oldest first.</summary>
    public static IReadOnlyList<ChatMessage> Messages => _messages;

    // ---- actions of this player ----

    /// <summary>
    /// Invites a player to a platoon, or accepts their invitation if there is one. This can also replace a teammate who hasn't returned
    /// from a battle.
    /// </summary>
    public static void Invite(string nick)
    {
        if (IsInvited && nick == PlatoonFriendName)
        {
            Accept();
            return;
        }
        if (IsInPlatoon && nick == PlatoonFriendName)
        {
            RequestController.PasteSystemMessage(Words.PlatoonJoined.With(nick), PlatoonTab);
            return;
        }
        if (RefuseIfBanned()) return;
        if (UserRelations.FindInviteProblem(nick) is { } why)
        {
            RequestController.Refuse(why, PlatoonTab);
            return;
        }
        if (IsInPlatoon && IsSynchro)
        {
            RequestController.Refuse(Words.LeaveFirst.With(nick), PlatoonTab);
            return;
        }
        var isThere = ChatManager.UserIsOnline(nick);
        var version = isThere ? Separator.Record + AppConstant.VersionCommCenter : "";
        var note = NoteText.WantsPlatoon.With(ChatManager.OwnName) + version;
        BackEndManager.Instance?.SendNotification(nick, NoteCodes.PlatoonInvitation, note);
        if (!isThere)
        {
            RequestController.PasteSystemMessage(Words.BusyForPlatoon.With(nick), PlatoonTab);
            return;
        }
        if (PlatoonFriendName != "" && PlatoonFriendName != nick) ResetPlatoonInfo(tellsMate: true);
        PlatoonFriendName = nick;
        IsMaster = true;
        _invitationExpiresAt = Clock.Now + SecondsToAnswer + 5; // 5 s longer than the other player has, so that their time runs out first
        SendCall(LobbyCalls.SendPlatoonInvite, AppConstant.VersionCommCenter);
    }

    public static void Accept()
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
        if (ChatBanController.Refusal is not { } why) return false;
        RequestController.Refuse(why, PlatoonTab);
        return true;
    }

    /// <summary>Leaves the platoon, or declines an invitation.</summary>
    public static void Leave()
    {
        if (IsInvited)
        {
            MarkInvitationAnswered();
            SendCall(LobbyCalls.SendPlatoonDenied);
        }
        ResetPlatoonInfo(tellsMate: !IsInvited);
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
            RequestController.Refuse(Words.WaitingForChat.With(PlatoonFriendName), PlatoonTab);
            return false;
        }
        if (!RequestController.CanBeSent(text, PlatoonTab)) return false;
        var line = ChatMessage.CreateOwn(text);
        _messages.AddLine(line);
        BackEndManager.Instance?.SendPlatoonChatMessage(line, PlatoonFriendName);
        return true;
    }

    internal static void AddMessage(string nick, string text)
    {
        if (text == _goodbye)
        {
            if (nick == PlatoonFriendName && !IsSynchro) AbandonPlatoon(); // otherwise the goodbye is from an earlier platoon
            return;
        }
        if (nick == PlatoonFriendName) _messages.AddLine(new(nick, text));
        else if (nick == _lastMate && !IsInPlatoon) RequestController.AddNotice(new(nick, text), PlatoonTab, isLate: true);
        else return;
        NotificationController.AddUnread(PlatoonTab);
    }

    // ---- actions of the teammate ----

    /// <summary>Handles an invitation to a platoon.</summary>
    /// <param name="note">Text of the invitation in the inbox. It ends with the version of the other player's game.</param>
    internal static void HandleInvitation(string from, string note)
    {
        var version = Records.Split(note, Separator.Record)[^1];
        var isCrossed = from == PlatoonFriendName && IsMaster && !IsInPlatoon;
        if (version != AppConstant.VersionCommCenter) ChatManager.CallSigned(LobbyCalls.SetNonCorrectVersion, from);
        else if (isCrossed)
        {
            // Both players have invited each other. The one whose name sorts first becomes the leader, so that both games come to the same
            // result.
            IsMaster = string.CompareOrdinal(ChatManager.OwnName, from) < 0;
            JoinPlatoon();
        }
        else if (from == PlatoonFriendName && IsInPlatoon)
        {
            SendCall(LobbyCalls.IamActualInPlatoonChat); // the other player's game has restarted, and they will lead the new platoon
            IsMaster = false;
            JoinPlatoon();
        }
        else if (IsInPlatoon) ChatManager.CallSigned(LobbyCalls.IBusyForPlatoonRequest, from);
        else if (PlatoonFriendName != "" && PlatoonFriendName != from) ChatManager.CallSigned(LobbyCalls.IHavePlatoonRequest, from);
        else
        {
            PlatoonFriendName = from; // possibly for the second time, because an earlier invitation may have been withdrawn
            _invitationExpiresAt = Clock.Now + SecondsToAnswer;
            RequestController.Report(Words.WantsPlatoon.With(from), PlatoonTab);
        }
    }

    internal static void MateAccepted(string from)
    {
        // If the names differ, the invitation has been withdrawn in the meantime.
        if (from != PlatoonFriendName) ChatManager.CallSigned(LobbyCalls.IDisconnectFromPlatoonChat, from);
        else if (IsMaster && !IsInPlatoon) JoinPlatoon();
    }

    /// <summary>
    /// Ends the platoon because the teammate has left. If they were only invited, they are reported as not having accepted.
    /// </summary>
    internal static void MateLeft(string from) =>
        MateLeft(from, IsMaster && !IsInPlatoon ? Words.PlatoonNotAccepted : Words.PlatoonLeft);

    /// <summary>Ends the platoon or the invitation, after the other player has left, declined or replied that they can't join.</summary>
    internal static void MateLeft(string from, Phrase why)
    {
        if (from != PlatoonFriendName) return;
        // Keeps the teammate's last messages, for example a goodbye, because the player may not have read them yet.
        var lastWords = _messages[(_messages.FindLastIndex(line => line.Login != from) + 1)..];
        var wasMate = IsInPlatoon;
        ResetPlatoonInfo(tellsMate: false);
        foreach (var line in lastWords) RequestController.AddNotice(line, PlatoonTab);
        RequestController.Report(why.With(from), PlatoonTab);
        if (!wasMate) return;
        _lastMate = from;
        BackEndManager.Instance?.GetPlatoonChatMessage(from);
    }

    internal static void SetMateReady(bool isReady)
    {
        if (!IsInPlatoon || IsFriendReady == isReady) return;
        IsFriendReady = isReady;
        RequestController.Report((isReady ? Words.MateIsReady : Words.MateIsNotReady).With(PlatoonFriendName), PlatoonTab);
        UpdateStatus();
    }

    internal static void UpdateStatus()
    {
        var ready = (Words.PlatoonIsReady, NoticeTone.Good);
        if (!IsSynchro) ShowStatus((Words.WaitsForMate, NoticeTone.Plain));
        else if (!IsReady) ShowStatus();
        else if (!IsFriendReady) ShowStatus((Words.WaitsForReady.With(PlatoonFriendName), NoticeTone.Plain));
        else if (IsMaster) ShowStatus(ready);
        else ShowStatus(ready, (Words.WaitsForPlay.With(PlatoonFriendName), NoticeTone.Plain));
    }

    internal static void ShowStartingStatus() => ShowStatus((Words.PlatoonStarts, NoticeTone.Good));

    /// <summary>Shows the status of the platoon in its chat, in place of the previous status.</summary>
    private static void ShowStatus(params (Phrase Line, NoticeTone Tidings)[] lines)
    {
        foreach (var (past, _) in _shownStatus) RequestController.RemoveSystemMessage(past);
        _shownStatus = lines;
        foreach (var (line, tidings) in lines) RequestController.PasteSystemMessage(line, PlatoonTab, tidings);
    }

    // ---- updates in each frame ----

    internal static void Frame()
    {
        if (PlatoonFriendName == "") return;
        if (IsInPlatoon) UpdateReadyState();
        if (!IsInvited && ChatBanController.Refusal is { } why)
        {
            ResetPlatoonInfo(tellsMate: true); // a banned player can't get ready, and the teammate would wait for that
            RequestController.Report(why, PlatoonTab);
        }
        else if (!IsInPlatoon && Clock.Now >= _invitationExpiresAt)
        {
            // Always notifies the other player, because they may have accepted without this client receiving it.
            SendCall(IsMaster ? LobbyCalls.IDisconnectFromPlatoonChat : LobbyCalls.NotAcceptPlatoon);
            // An invitation that has expired is still shown, so that a player who returns too late sees who invited them.
            MateLeft(PlatoonFriendName, IsMaster ? Words.PlatoonNotAccepted : Words.WantsPlatoon);
        }
        else if (!IsSynchro) CheckForMate();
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
    private static void MarkInvitationAnswered() => NotificationController.SetAsAnswered(NoteCodes.PlatoonInvitation, PlatoonFriendName);

    private static void JoinPlatoon()
    {
        MarkInvitationAnswered();
        _lostPlatoon = null;
        IsInPlatoon = true;
        ResetReadyStates();
        IsSynchro = true;
        RequestController.Report((IsMaster ? Words.PlatoonAccepted : Words.PlatoonFormed).With(PlatoonFriendName), PlatoonTab);
    }

    internal static void ResetPlatoonInfo(bool tellsMate)
    {
        // An open invitation isn't reported as declined but as not accepted, because the player may not even have seen it.
        if (tellsMate && PlatoonFriendName != "")
            SendCall(IsInvited ? LobbyCalls.NotAcceptPlatoon : LobbyCalls.IDisconnectFromPlatoonChat);
        if (tellsMate && IsInPlatoon) BackEndManager.Instance?.LeaveMessage(_goodbye, PlatoonFriendName);
        Reset();
        TeamPlay.LeavePlatoon();
    }

    private static void Reset()
    {
        _messages.Clear();
        _shownStatus = [];
        RequestController.ClearNotices(PlatoonTab);
        PlatoonFriendName = "";
        _lastMate = "";
        _nextCheck = 0;
        _nextGoodbyeCheck = 0;
        IsInPlatoon = false;
        IsMaster = false;
        ResetReadyStates();
        IsSynchro = true;
    }

    private static void ResetReadyStates()
    {
        _wantsToPlay = false;
        IsReady = false;
        IsFriendReady = false;
    }

    private static void SendCall(LobbyCall call, params IEnumerable<string> more) =>
        ChatManager.CallSigned(call, [PlatoonFriendName, .. more]);
}
