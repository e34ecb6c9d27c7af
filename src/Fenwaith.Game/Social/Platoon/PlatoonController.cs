using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Two players who go into the next battle together. The one who has invited the other starts it, once both are ready. It outlasts the
/// battle: whoever is back first waits for the other. How they find each other then stands in PlatoonController.Return.cs.
/// </summary>
public static partial class PlatoonController
{
    private const ActualChatPanel Tab = ActualChatPanel.Platoon;
    public const double SecondsToAnswer = 30;

    /// <summary>Stands among the lines for a mate who doesn't hear the call. Players' own ones have no capitals.</summary>
    private static readonly string _goodbye = LobbyCalls.IDisconnectFromPlatoonChat.Name;

    private static readonly List<ChatMessage> _messages = [];
    private static (Phrase Line, Tidings Tidings)[] _standing = [];
    private static double _expires;

    /// <summary>The last mate, who has left. What he wrote before may still be on its way.</summary>
    private static string _leaver = "";

    /// <summary>The player has said that he is ready, or has just come back from a battle with his mate.</summary>
    private static bool _wantsToPlay;

    static PlatoonController() => UserAccount.WhenPlayerLeaves(static () =>
    {
        Forget();
        _missed = null;
    });

    /// <summary>The mate, or who was invited or has invited, until that is answered.</summary>
    public static string PlatoonFriendName { get => Companions.Mate; private set => Companions.Mate = value; }
    public static bool IsInPlatoon { get; private set; }

    /// <summary>This player has invited the other.</summary>
    public static bool IsMaster { get; private set; }

    /// <summary>Only as long as he has the platoon before him: nobody is taken into a battle out of his garage.</summary>
    public static bool IsReady { get; private set; }
    public static bool IsFriendReady { get; private set; }

    /// <summary>After a battle or a lost line: the other one has said that he still belongs to it.</summary>
    public static bool IsSynchro { get; private set; } = true;

    /// <summary>Somebody waits for this player's answer.</summary>
    public static bool IsInvited => PlatoonFriendName != "" && !IsInPlatoon && !IsMaster;
    public static bool CanPlay => IsInPlatoon && IsMaster && IsReady && IsFriendReady && IsSynchro;

    /// <summary>The oldest first.</summary>
    public static IReadOnlyList<ChatMessage> Messages => _messages;

    // ---- what this player does ----

    /// <summary>Also in place of a mate who does not come back. Whoever has invited this player is answered.</summary>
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
        if (IsShutOut()) return;
        if (UserRelations.WhyUnheard(nick) is { } why)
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
        _expires = Clock.Now + SecondsToAnswer + 5; // he is the first to give up
        Tell(LobbyCalls.SendPlatoonInvite, AppConstant.VersionCommCenter);
    }

    public static void Accept()
    {
        if (!IsInvited || IsShutOut()) return;
        Tell(LobbyCalls.IamActualInPlatoonChat);
        Join();
    }

    /// <summary>The other one would hear nothing of somebody who is banned from the chat. Says so.</summary>
    private static bool IsShutOut()
    {
        if (ChatBanController.Refusal is not { } why) return false;
        RequestController.Refuse(why, Tab);
        return true;
    }

    /// <summary>Refuses an invitation, or leaves.</summary>
    public static void Leave()
    {
        if (IsInvited)
        {
            EndInvitation();
            Tell(LobbyCalls.SendPlatoonDenied);
        }
        ResetPlatoonInfo(tellsMate: !IsInvited);
    }

    public static void ToggleReady()
    {
        if (!IsInPlatoon || IsShutOut()) return;
        _wantsToPlay = !IsReady;
        SetReady(_wantsToPlay);
    }

    private static void SetReady(bool isReady)
    {
        if (IsReady == isReady) return;
        IsReady = isReady;
        TellWhetherReady();
        SayWhoIsAwaited();
    }

    internal static void TellWhetherReady() =>
        Tell(LobbyCalls.SendReadyInfo, IsReady ? StaticIdentifiers.I_AM_READY : StaticIdentifiers.I_AM_NOT_READY);

    /// <returns>Whether it is on its way.</returns>
    public static bool SendMessage(string text)
    {
        text = text.Trim().ToLowerInvariant();
        if (!IsInPlatoon)
        {
            RequestController.Refuse(Words.WaitsForTalk.With(PlatoonFriendName), Tab);
            return false;
        }
        if (!RequestController.CanBeSent(text, Tab)) return false;
        var line = ChatMessage.Own(text);
        _messages.AddLine(line);
        BackEndManager.Instance?.SendPlatoonChatMessage(line, PlatoonFriendName);
        return true;
    }

    internal static void AddMessage(string nick, string text)
    {
        if (text == _goodbye)
        {
            if (nick == PlatoonFriendName && !IsSynchro) GiveUp(); // else it is from an earlier platoon
            return;
        }
        if (nick == PlatoonFriendName) _messages.AddLine(new(nick, text));
        else if (nick == _leaver && !IsInPlatoon) RequestController.Keep(new(nick, text), Tab, isLate: true);
        else return;
        NotificationController.CountNews(Tab);
    }

    // ---- what the other one does ----

    /// <summary>Somebody wants to fight beside this player.</summary>
    /// <param name="note">What stands in the inbox, with the version of the inviting game at its end.</param>
    internal static void TakeInvitation(string from, string note)
    {
        var version = Records.Split(note, Separator.Record)[^1];
        var isCrossed = from == PlatoonFriendName && IsMaster && !IsInPlatoon;
        if (version != AppConstant.VersionCommCenter) ChatManager.CallSigned(LobbyCalls.SetNonCorrectVersion, from);
        else if (isCrossed)
        {
            // Both have invited each other, and both come to the same result.
            IsMaster = string.CompareOrdinal(ChatManager.OwnName, from) < 0;
            Join();
        }
        else if (from == PlatoonFriendName && IsInPlatoon)
        {
            Tell(LobbyCalls.IamActualInPlatoonChat); // he has lost it, and leads the new one
            IsMaster = false;
            Join();
        }
        else if (IsInPlatoon) ChatManager.CallSigned(LobbyCalls.IBusyForPlatoonRequest, from);
        else if (PlatoonFriendName != "" && PlatoonFriendName != from) ChatManager.CallSigned(LobbyCalls.IHavePlatoonRequest, from);
        else
        {
            PlatoonFriendName = from; // perhaps again: he may have taken back his first invitation before it was here
            _expires = Clock.Now + SecondsToAnswer;
            RequestController.Report(Words.WantsPlatoon.With(from), Tab);
        }
    }

    internal static void MateAccepted(string from)
    {
        if (from != PlatoonFriendName) ChatManager.CallSigned(LobbyCalls.IDisconnectFromPlatoonChat, from); // it was taken back meanwhile
        else if (IsMaster && !IsInPlatoon) Join();
    }

    /// <summary>He is gone. Whoever was only invited has left no platoon.</summary>
    internal static void MateLeft(string from) => MateLeft(from, IsMaster && !IsInPlatoon ? Words.PlatoonUnheard : Words.PlatoonLeft);

    /// <summary>Refused, left, or answered that he can't.</summary>
    internal static void MateLeft(string from, Phrase why)
    {
        if (from != PlatoonFriendName) return;
        // A goodbye, perhaps in several lines, and the player may be in his garage or just back from their battle.
        var lastWords = _messages[(_messages.FindLastIndex(line => line.Login != from) + 1)..];
        var wasMate = IsInPlatoon;
        ResetPlatoonInfo(tellsMate: false);
        foreach (var line in lastWords) RequestController.Keep(line, Tab);
        RequestController.Report(why.With(from), Tab);
        if (!wasMate) return;
        _leaver = from;
        BackEndManager.Instance?.GetPlatoonChatMessage(from);
    }

    internal static void SetMateReady(bool isReady)
    {
        if (!IsInPlatoon || IsFriendReady == isReady) return;
        IsFriendReady = isReady;
        RequestController.Report((isReady ? Words.MateIsReady : Words.MateIsNotReady).With(PlatoonFriendName), Tab);
        SayWhoIsAwaited();
    }

    internal static void SayWhoIsAwaited()
    {
        var ready = (Words.PlatoonIsReady, Tidings.Good);
        if (!IsSynchro) SayHowItStands((Words.WaitsForMate, Tidings.Plain));
        else if (!IsReady) SayHowItStands();
        else if (!IsFriendReady) SayHowItStands((Words.WaitsForReady.With(PlatoonFriendName), Tidings.Plain));
        else if (IsMaster) SayHowItStands(ready);
        else SayHowItStands(ready, (Words.WaitsForPlay.With(PlatoonFriendName), Tidings.Plain));
    }

    internal static void SayThatItStarts() => SayHowItStands((Words.PlatoonStarts, Tidings.Good));

    /// <summary>What was said of that before is no longer true.</summary>
    private static void SayHowItStands(params (Phrase Line, Tidings Tidings)[] lines)
    {
        foreach (var (past, _) in _standing) RequestController.RemoveSystemMessage(past);
        _standing = lines;
        foreach (var (line, tidings) in lines) RequestController.PasteSystemMessage(line, Tab, tidings);
    }

    // ---- time ----

    internal static void Frame()
    {
        if (PlatoonFriendName == "") return;
        if (IsInPlatoon) LookWhetherReady();
        if (!IsInvited && ChatBanController.Refusal is { } why)
        {
            ResetPlatoonInfo(tellsMate: true); // he can't be ready any more, and the mate would wait for that
            RequestController.Report(why, Tab);
        }
        else if (!IsInPlatoon && Clock.Now >= _expires)
        {
            // He may have joined, and this game has not heard of it.
            Tell(IsMaster ? LobbyCalls.IDisconnectFromPlatoonChat : LobbyCalls.NotAcceptPlatoon);
            MateLeft(PlatoonFriendName, IsMaster ? Words.PlatoonUnheard : Words.WantsPlatoon); // who comes too late reads who it was
        }
        else if (!IsSynchro) LookForMate();
    }

    /// <summary>Whoever leaves the platoon's page has other plans. A window that has come up over it only holds him up.</summary>
    private static void LookWhetherReady()
    {
        _wantsToPlay &= ChatPanelController.Instatce is { ShowNow: true, ActualChatType: Tab };
        SetReady(_wantsToPlay && !WindowManager.IsActiveWindowGameMenuOrOptions);
    }

    /// <summary>It stands in the inbox too.</summary>
    private static void EndInvitation() => NotificationController.SetAsAnswered(NoteCodes.PlatoonInvitation, PlatoonFriendName);

    private static void Join()
    {
        EndInvitation();
        _missed = null;
        IsInPlatoon = true;
        ForgetWhoIsReady();
        IsSynchro = true;
        RequestController.Report((IsMaster ? Words.PlatoonAccepted : Words.PlatoonStands).With(PlatoonFriendName), Tab);
    }

    internal static void ResetPlatoonInfo(bool tellsMate)
    {
        // Whoever turns to something else has not declined, and may not even have seen the invitation.
        if (tellsMate && PlatoonFriendName != "") Tell(IsInvited ? LobbyCalls.NotAcceptPlatoon : LobbyCalls.IDisconnectFromPlatoonChat);
        if (tellsMate && IsInPlatoon) BackEndManager.Instance?.LeaveWord(_goodbye, PlatoonFriendName);
        Forget();
        TeamPlay.LeavePlatoon();
    }

    private static void Forget()
    {
        _messages.Clear();
        _standing = [];
        RequestController.ForgetNotices(Tab);
        PlatoonFriendName = "";
        _leaver = "";
        _nextCheck = 0;
        _nextLook = 0;
        IsInPlatoon = false;
        IsMaster = false;
        ForgetWhoIsReady();
        IsSynchro = true;
    }

    private static void ForgetWhoIsReady()
    {
        _wantsToPlay = false;
        IsReady = false;
        IsFriendReady = false;
    }

    private static void Tell(LobbyCall call, params IEnumerable<string> more) =>
        ChatManager.CallSigned(call, [PlatoonFriendName, .. more]);
}
