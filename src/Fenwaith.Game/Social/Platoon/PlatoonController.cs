using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// A platoon: two players who go into the next battle together. The one who sent the invitation leads it and starts the battle once both
/// are ready. A platoon outlasts the battle: the first player back in the menu waits for the other (see PlatoonController.Return.cs).
/// </summary>
public static partial class PlatoonController
{
    private const ActualChatPanel Tab = ActualChatPanel.Platoon;
    public const double SecondsToAnswer = 30;

    /// <summary>
    /// Chat message that tells a mate who can't be called that the player has left. Players can't type it: their messages are sent in lower
    /// case.
    /// </summary>
    private static readonly string _goodbye = LobbyCalls.IDisconnectFromPlatoonChat.Name;

    private static readonly List<ChatMessage> _messages = [];
    private static (Phrase Line, NoticeTone Tidings)[] _shownStatus = [];
    private static double _invitationExpiresAt;

    /// <summary>The last mate who left. Messages they wrote before that may still arrive.</summary>
    private static string _lastMate = "";

    /// <summary>
    /// Whether the player has pressed Ready, or has just returned from a battle with their mate. Unlike <see cref="IsReady"/>, it stays set
    /// while a window covers the platoon's page.
    /// </summary>
    private static bool _wantsToPlay;

    static PlatoonController() => UserAccount.RegisterReset(static () =>
    {
        Reset();
        _lostPlatoon = null;
    });

    /// <summary>
    /// The platoon mate or, while an invitation is unanswered, the player who sent or received it. Empty if there is neither.
    /// </summary>
    public static string PlatoonFriendName { get => TrustedPlayers.Mate; private set => TrustedPlayers.Mate = value; }
    public static bool IsInPlatoon { get; private set; }

    /// <summary>Whether this player leads the platoon: usually the one who sent the invitation.</summary>
    public static bool IsMaster { get; private set; }

    /// <summary>
    /// Whether the player is ready. Possible only while the platoon's page is open, so that no battle starts while they are busy in the
    /// garage.
    /// </summary>
    public static bool IsReady { get; private set; }
    public static bool IsFriendReady { get; private set; }

    /// <summary>
    /// Whether the mate is known to be in the platoon. False after a battle or a lost connection, until they have confirmed it.
    /// </summary>
    public static bool IsSynchro { get; private set; } = true;

    /// <summary>Whether an invitation is waiting for this player's answer.</summary>
    public static bool IsInvited => PlatoonFriendName != "" && !IsInPlatoon && !IsMaster;
    public static bool CanPlay => IsInPlatoon && IsMaster && IsReady && IsFriendReady && IsSynchro;

    /// <summary>Sorted oldest first.</summary>
    public static IReadOnlyList<ChatMessage> Messages => _messages;

    // ---- what this player does ----

    /// <summary>
    /// Invites a player, or accepts their invitation if there is one. A mate who hasn't come back from a battle can be replaced this way.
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
            RequestController.PasteSystemMessage(Words.PlatoonJoined.With(nick), Tab);
            return;
        }
        if (RefuseIfBanned()) return;
        if (UserRelations.FindInviteProblem(nick) is { } why)
        {
            RequestController.Refuse(why, Tab);
            return;
        }
        if (IsInPlatoon && IsSynchro)
        {
            RequestController.Refuse(Words.LeaveFirst.With(nick), Tab);
            return;
        }
        var isThere = ChatManager.UserIsOnline(nick);
        var version = isThere ? Separator.Record + AppConstant.VersionCommCenter : "";
        var note = NoteText.WantsPlatoon.With(ChatManager.OwnName) + version;
        BackEndManager.Instance?.SendNotification(nick, NoteCodes.PlatoonInvitation, note);
        if (!isThere)
        {
            RequestController.PasteSystemMessage(Words.BusyForPlatoon.With(nick), Tab);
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
    /// If the player is banned from the chat, tells them so and returns true. A banned player's calls wouldn't reach the mate.
    /// </summary>
    private static bool RefuseIfBanned()
    {
        if (ChatBanController.Refusal is not { } why) return false;
        RequestController.Refuse(why, Tab);
        return true;
    }

    /// <summary>Declines an invitation, or leaves the platoon.</summary>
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
            RequestController.Refuse(Words.WaitingForChat.With(PlatoonFriendName), Tab);
            return false;
        }
        if (!RequestController.CanBeSent(text, Tab)) return false;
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
        else if (nick == _lastMate && !IsInPlatoon) RequestController.AddNotice(new(nick, text), Tab, isLate: true);
        else return;
        NotificationController.AddUnread(Tab);
    }

    // ---- what the other one does ----

    /// <summary>Handles an invitation to a platoon.</summary>
    /// <param name="note">The invitation's text in the inbox, which ends with the version of the inviter's game.</param>
    internal static void HandleInvitation(string from, string note)
    {
        var version = Records.Split(note, Separator.Record)[^1];
        var isCrossed = from == PlatoonFriendName && IsMaster && !IsInPlatoon;
        if (version != AppConstant.VersionCommCenter) ChatManager.CallSigned(LobbyCalls.SetNonCorrectVersion, from);
        else if (isCrossed)
        {
            // Both have invited each other. The name that sorts first leads, so both clients come to the same result.
            IsMaster = string.CompareOrdinal(ChatManager.OwnName, from) < 0;
            JoinPlatoon();
        }
        else if (from == PlatoonFriendName && IsInPlatoon)
        {
            SendCall(LobbyCalls.IamActualInPlatoonChat); // their game has lost the platoon, and they lead the new one
            IsMaster = false;
            JoinPlatoon();
        }
        else if (IsInPlatoon) ChatManager.CallSigned(LobbyCalls.IBusyForPlatoonRequest, from);
        else if (PlatoonFriendName != "" && PlatoonFriendName != from) ChatManager.CallSigned(LobbyCalls.IHavePlatoonRequest, from);
        else
        {
            PlatoonFriendName = from; // perhaps for the second time: they may have withdrawn the first invitation before it arrived
            _invitationExpiresAt = Clock.Now + SecondsToAnswer;
            RequestController.Report(Words.WantsPlatoon.With(from), Tab);
        }
    }

    internal static void MateAccepted(string from)
    {
        if (from != PlatoonFriendName) ChatManager.CallSigned(LobbyCalls.IDisconnectFromPlatoonChat, from); // the invitation was withdrawn in the meantime
        else if (IsMaster && !IsInPlatoon) JoinPlatoon();
    }

    /// <summary>Ends the platoon because the mate has left. A player who was only invited is reported as not having accepted.</summary>
    internal static void MateLeft(string from) => MateLeft(from, IsMaster && !IsInPlatoon ? Words.PlatoonNotAccepted : Words.PlatoonLeft);

    /// <summary>Ends the platoon or the invitation after the other player has declined, left or replied that they can't join.</summary>
    internal static void MateLeft(string from, Phrase why)
    {
        if (from != PlatoonFriendName) return;
        // Keeps the mate's last messages, perhaps a goodbye, because the player may not have read them yet.
        var lastWords = _messages[(_messages.FindLastIndex(line => line.Login != from) + 1)..];
        var wasMate = IsInPlatoon;
        ResetPlatoonInfo(tellsMate: false);
        foreach (var line in lastWords) RequestController.AddNotice(line, Tab);
        RequestController.Report(why.With(from), Tab);
        if (!wasMate) return;
        _lastMate = from;
        BackEndManager.Instance?.GetPlatoonChatMessage(from);
    }

    internal static void SetMateReady(bool isReady)
    {
        if (!IsInPlatoon || IsFriendReady == isReady) return;
        IsFriendReady = isReady;
        RequestController.Report((isReady ? Words.MateIsReady : Words.MateIsNotReady).With(PlatoonFriendName), Tab);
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

    /// <summary>Shows the platoon's status in the chat, in place of the previous one.</summary>
    private static void ShowStatus(params (Phrase Line, NoticeTone Tidings)[] lines)
    {
        foreach (var (past, _) in _shownStatus) RequestController.RemoveSystemMessage(past);
        _shownStatus = lines;
        foreach (var (line, tidings) in lines) RequestController.PasteSystemMessage(line, Tab, tidings);
    }

    // ---- time ----

    internal static void Frame()
    {
        if (PlatoonFriendName == "") return;
        if (IsInPlatoon) UpdateReadyState();
        if (!IsInvited && ChatBanController.Refusal is { } why)
        {
            ResetPlatoonInfo(tellsMate: true); // a banned player can't get ready, and the mate would wait for that
            RequestController.Report(why, Tab);
        }
        else if (!IsInPlatoon && Clock.Now >= _invitationExpiresAt)
        {
            // Tells the other player in any case, because they may have accepted without this client receiving it.
            SendCall(IsMaster ? LobbyCalls.IDisconnectFromPlatoonChat : LobbyCalls.NotAcceptPlatoon);
            MateLeft(PlatoonFriendName, IsMaster ? Words.PlatoonNotAccepted : Words.WantsPlatoon); // a player who returns too late still reads who invited them
        }
        else if (!IsSynchro) CheckForMate();
    }

    /// <summary>Leaving the platoon's page ends the player's readiness. A window that opens over the page only suspends it.</summary>
    private static void UpdateReadyState()
    {
        _wantsToPlay &= ChatPanelController.Instatce is { ShowNow: true, ActualChatType: Tab };
        SetReady(_wantsToPlay && !WindowManager.IsActiveWindowGameMenuOrOptions);
    }

    /// <summary>Marks the invitation in the inbox as answered.</summary>
    private static void MarkInvitationAnswered() => NotificationController.SetAsAnswered(NoteCodes.PlatoonInvitation, PlatoonFriendName);

    private static void JoinPlatoon()
    {
        MarkInvitationAnswered();
        _lostPlatoon = null;
        IsInPlatoon = true;
        ResetReadyStates();
        IsSynchro = true;
        RequestController.Report((IsMaster ? Words.PlatoonAccepted : Words.PlatoonFormed).With(PlatoonFriendName), Tab);
    }

    internal static void ResetPlatoonInfo(bool tellsMate)
    {
        // Not reported as declined: the player has turned to something else, and may not even have seen the invitation.
        if (tellsMate && PlatoonFriendName != "") SendCall(IsInvited ? LobbyCalls.NotAcceptPlatoon : LobbyCalls.IDisconnectFromPlatoonChat);
        if (tellsMate && IsInPlatoon) BackEndManager.Instance?.LeaveMessage(_goodbye, PlatoonFriendName);
        Reset();
        TeamPlay.LeavePlatoon();
    }

    private static void Reset()
    {
        _messages.Clear();
        _shownStatus = [];
        RequestController.ClearNotices(Tab);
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
