using Fenwaith.Net;

namespace Fenwaith.Game;

// How the two players find each other again after a battle or a lost connection.
public static partial class PlatoonController
{
    private const double SecondsBetweenChecks = 2, SecondsBetweenLooks = 10, SecondsToReturn = 15;

    /// <summary>How long to wait for a mate who is in battle: they may finish the shared one, and then fight another one alone.</summary>
    private const double SecondsToFight = 2 * RoomKeys.BattleSeconds;

    private static double _nextCheck, _nextLook, _givesUpAt;

    /// <summary>
    /// The mate who was given up, and whether this player led the platoon. It is restored if the mate turns out to be still in it.
    /// </summary>
    private static (string Nick, bool IsLed)? _missed;

    /// <summary>
    /// Both players are returning from the same battle, and are ready for the next one unless they turn to something else.
    /// </summary>
    internal static void ComeBackTogether()
    {
        ChatPanelController.Instatce?.Open(Tab);
        _wantsToPlay = IsInPlatoon;
    }

    /// <summary>
    /// Starts to wait for the mate after a battle or a lost connection. They report whether they are ready once they are back.
    /// </summary>
    internal static void ComeBack()
    {
        if (!IsInPlatoon || !IsSynchro) return;
        IsFriendReady = false;
        IsSynchro = false;
        _givesUpAt = Clock.Now + SecondsToFight;
        SayWhoIsAwaited();
    }

    /// <summary>
    /// Handles a player who has left the menu without notice: they have lost their connection, or will return under a new name.
    /// </summary>
    internal static void MateWent(string nick)
    {
        if (Nicks.Now(nick) != PlatoonFriendName || ChatManager.UserIsOnline(nick)) return;
        if (!IsInPlatoon) MateLeft(nick); // they couldn't receive an answer
        AwaitMate();
    }

    /// <summary>Waits for a mate who should be in the menu, and soon gives up if they aren't.</summary>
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
            else _givesUpAt += Clock.Delta; // this player is offline, so the time doesn't count
        }
        else if (Clock.Now >= _nextCheck)
        {
            _nextCheck = Clock.Now + SecondsBetweenChecks;
            Tell(LobbyCalls.CheckPlatoon);
        }
    }

    /// <summary>Looks for a goodbye in the chat: a mate who leaves while this player can't be called sends one.</summary>
    private static void LookForGoodbye()
    {
        if (Clock.Now >= _givesUpAt) GiveUp();
        else if (Clock.Now >= _nextLook)
        {
            _nextLook = Clock.Now + SecondsBetweenLooks;
            BackEndManager.Instance?.GetPlatoonChatMessage(PlatoonFriendName);
        }
    }

    /// <summary>
    /// Ends the platoon because the mate hasn't returned or has said goodbye. The goodbye may be from an earlier platoon, so this can be
    /// undone.
    /// </summary>
    private static void GiveUp()
    {
        var missed = (PlatoonFriendName, IsMaster);
        MateLeft(PlatoonFriendName);
        _missed = missed;
    }

    /// <summary>Restores a platoon that was given up: a mate who still asks about it has never left.</summary>
    private static void TakeBack(string mate)
    {
        if (PlatoonFriendName != "" || _missed is not var (nick, isLed) || nick != mate || !UserRelations.CheckBlacklist(mate)) return;
        PlatoonFriendName = mate;
        Join();
        IsMaster = isLed;
    }

    /// <summary>
    /// The player starts a battle alone and so leaves the platoon, unless they are still waiting for their mate to return.
    /// </summary>
    internal static void GoAlone()
    {
        if (IsSynchro) ResetPlatoonInfo(tellsMate: true);
    }

    internal static void AnswerCheck(string from)
    {
        TakeBack(from);
        ChatManager.CallSigned(LobbyCalls.MyCheckPlatoon, from, IsInPlatoon ? PlatoonFriendName : "");
        if (IsReady && from == PlatoonFriendName) TellWhetherReady(); // the mate was away when this was last reported
    }

    /// <param name="theirMate">The player whom the sender considers their mate; empty for none.</param>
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
        TellWhetherReady(); // the mate may have an outdated state
        BackEndManager.Instance?.GetPlatoonChatMessage(from); // messages sent in the meantime
    }
}
