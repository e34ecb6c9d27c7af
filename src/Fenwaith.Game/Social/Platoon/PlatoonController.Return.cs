using Fenwaith.Net;

namespace Fenwaith.Game;

// After a battle or a lost line the two wait for each other.
public static partial class PlatoonController
{
    private const double SecondsBetweenChecks = 2, SecondsBetweenLooks = 10, SecondsToReturn = 15;

    /// <summary>He may fight their battle to its end, and then another one alone.</summary>
    private const double SecondsToFight = 2 * RoomKeys.BattleSeconds;

    private static double _nextCheck, _nextLook, _givesUpAt;

    /// <summary>Who seems to have left, and whether this player led the platoon.</summary>
    private static (string Nick, bool IsLed)? _missed;

    /// <summary>Both are on their way back from the same battle, and go on together unless one turns to something else.</summary>
    internal static void ComeBackTogether()
    {
        ChatPanelController.Instatce?.Open(Tab);
        _wantsToPlay = IsInPlatoon;
    }

    /// <summary>The two have lost sight of each other. Whether the mate is ready he says when he is back.</summary>
    internal static void ComeBack()
    {
        if (!IsInPlatoon || !IsSynchro) return;
        IsFriendReady = false;
        IsSynchro = false;
        _givesUpAt = Clock.Now + SecondsToFight;
        SayWhoIsAwaited();
    }

    /// <summary>He has left the menu without a word: his line is lost, or he comes back under another name.</summary>
    internal static void MateWent(string nick)
    {
        if (Nicks.Now(nick) != PlatoonFriendName || ChatManager.UserIsOnline(nick)) return;
        if (!IsInPlatoon) MateLeft(nick); // an answer would not reach him
        AwaitMate();
    }

    /// <summary>He should be in the menu. If he isn't there after a while, he has left.</summary>
    internal static void AwaitMate()
    {
        ComeBack();
        _givesUpAt = Clock.Now + SecondsToReturn;
    }

    private static void LookForMate()
    {
        if (!ChatManager.UserIsOnline(PlatoonFriendName))
        {
            if (ChatManager.Instance is { IsAlone: false }) LookForGoodbye();
            else _givesUpAt += Clock.Delta; // the player himself is away
        }
        else if (Clock.Now >= _nextCheck)
        {
            _nextCheck = Clock.Now + SecondsBetweenChecks;
            Tell(LobbyCalls.CheckPlatoon);
        }
    }

    /// <summary>Whoever has left where nobody hears him has written it.</summary>
    private static void LookForGoodbye()
    {
        if (Clock.Now >= _givesUpAt) GiveUp();
        else if (Clock.Now >= _nextLook)
        {
            _nextLook = Clock.Now + SecondsBetweenLooks;
            BackEndManager.Instance?.GetPlatoonChatMessage(PlatoonFriendName);
        }
    }

    /// <summary>He has written a goodbye, perhaps to an earlier platoon, or was waited for in vain.</summary>
    private static void GiveUp()
    {
        var missed = (PlatoonFriendName, IsMaster);
        MateLeft(PlatoonFriendName);
        _missed = missed;
    }

    /// <summary>Whoever still asks about the platoon has never left it.</summary>
    private static void TakeBack(string mate)
    {
        if (PlatoonFriendName != "" || _missed is not var (nick, isLed) || nick != mate || !UserRelations.CheckBlacklist(mate)) return;
        PlatoonFriendName = mate;
        Join();
        IsMaster = isLed;
    }

    /// <summary>The player fights without his mate. One who is not back yet is still waited for.</summary>
    internal static void GoAlone()
    {
        if (IsSynchro) ResetPlatoonInfo(tellsMate: true);
    }

    internal static void AnswerCheck(string from)
    {
        TakeBack(from);
        ChatManager.CallSigned(LobbyCalls.MyCheckPlatoon, from, IsInPlatoon ? PlatoonFriendName : "");
        if (IsReady && from == PlatoonFriendName) TellWhetherReady(); // he was not there to hear it
    }

    /// <param name="theirMate">Whom he calls his mate.</param>
    internal static void TakeCheck(string from, string theirMate)
    {
        if (from != PlatoonFriendName || IsSynchro) return;
        if (Nicks.Now(theirMate) != ChatManager.OwnName)
        {
            MateLeft(from);
            return;
        }
        IsSynchro = true;
        SayWhoIsAwaited();
        TellWhetherReady(); // he may remember how it was before
        BackEndManager.Instance?.GetPlatoonChatMessage(from); // nor what was written meanwhile
    }
}
