using Fenwaith.Net;

namespace Fenwaith.Game;

// How the two players find each other again after a battle or a lost connection.
public static partial class PlatoonController
{
    private const double SecondsBetweenChecks = 2, GoodbyeCheckSeconds = 10, SecondsToReturn = 15;

    /// <summary>How long to wait for a mate who is in battle: they may finish the shared one, and then fight another one alone.</summary>
    private const double BattleWaitSeconds = 2 * RoomKeys.BattleSeconds;

    private static double _nextCheck, _nextGoodbyeCheck, _waitEndsAt;

    /// <summary>
    /// The mate of a platoon that was given up, and whether this player led it. The platoon is restored if the mate turns out to be still
    /// in it.
    /// </summary>
    private static (string Nick, bool IsLed)? _lostPlatoon;

    /// <summary>
    /// Called when both players return from the same battle. They are ready for the next one, unless they leave the platoon's page.
    /// </summary>
    internal static void ResumeAfterBattle()
    {
        ChatPanelController.Instatce?.Open(Tab);
        _wantsToPlay = IsInPlatoon;
    }

    /// <summary>
    /// Starts to wait for the mate after a battle or a lost connection. They report whether they are ready once they are back.
    /// </summary>
    internal static void AwaitReturningMate()
    {
        if (!IsInPlatoon || !IsSynchro) return;
        IsFriendReady = false;
        IsSynchro = false;
        _waitEndsAt = Clock.Now + BattleWaitSeconds;
        UpdateStatus();
    }

    /// <summary>
    /// Handles a player who has left the menu without notice: they have lost their connection, or will return under a new name.
    /// </summary>
    internal static void OnMateDisconnected(string nick)
    {
        if (Nicks.GetCurrent(nick) != PlatoonFriendName || ChatManager.UserIsOnline(nick)) return;
        if (!IsInPlatoon) MateLeft(nick); // they couldn't receive an answer
        AwaitMate();
    }

    /// <summary>Waits for a mate who should be in the menu, and soon gives up if they aren't.</summary>
    internal static void AwaitMate()
    {
        AwaitReturningMate();
        _waitEndsAt = Clock.Now + SecondsToReturn;
    }

    private static void CheckForMate()
    {
        if (!ChatManager.UserIsOnline(PlatoonFriendName))
        {
            if (ChatManager.Instance is { IsOffline: false }) CheckForGoodbye();
            else _waitEndsAt += Clock.Delta; // this player is offline, so the time doesn't count
        }
        else if (Clock.Now >= _nextCheck)
        {
            _nextCheck = Clock.Now + SecondsBetweenChecks;
            SendCall(LobbyCalls.CheckPlatoon);
        }
    }

    /// <summary>Looks for a goodbye in the chat: a mate who leaves while this player can't be called sends one.</summary>
    private static void CheckForGoodbye()
    {
        if (Clock.Now >= _waitEndsAt) AbandonPlatoon();
        else if (Clock.Now >= _nextGoodbyeCheck)
        {
            _nextGoodbyeCheck = Clock.Now + GoodbyeCheckSeconds;
            BackEndManager.Instance?.GetPlatoonChatMessage(PlatoonFriendName);
        }
    }

    /// <summary>
    /// Ends the platoon because the mate hasn't returned or has said goodbye. The goodbye may be from an earlier platoon, so this can be
    /// undone.
    /// </summary>
    private static void AbandonPlatoon()
    {
        var missed = (PlatoonFriendName, IsMaster);
        MateLeft(PlatoonFriendName);
        _lostPlatoon = missed;
    }

    /// <summary>Restores a platoon that was given up: a mate who still asks about it has never left.</summary>
    private static void RestorePlatoon(string mate)
    {
        if (PlatoonFriendName != "" || _lostPlatoon is not var (nick, isLed) || nick != mate || !UserRelations.CheckBlacklist(mate)) return;
        PlatoonFriendName = mate;
        JoinPlatoon();
        IsMaster = isLed;
    }

    /// <summary>
    /// Called when the player starts a battle alone. They leave the platoon, unless they are still waiting for their mate to return.
    /// </summary>
    internal static void LeaveForSoloBattle()
    {
        if (IsSynchro) ResetPlatoonInfo(tellsMate: true);
    }

    internal static void AnswerCheck(string from)
    {
        RestorePlatoon(from);
        ChatManager.CallSigned(LobbyCalls.MyCheckPlatoon, from, IsInPlatoon ? PlatoonFriendName : "");
        if (IsReady && from == PlatoonFriendName) SendReadyState(); // the mate was away when this was last reported
    }

    /// <param name="theirMate">The player whom the sender considers their mate; empty for none.</param>
    internal static void HandleCheckReply(string from, string theirMate)
    {
        if (from != PlatoonFriendName || IsSynchro) return;
        if (Nicks.GetCurrent(theirMate) != ChatManager.OwnName)
        {
            MateLeft(from);
            return;
        }
        IsSynchro = true;
        UpdateStatus();
        SendReadyState(); // the mate may have an outdated state
        BackEndManager.Instance?.GetPlatoonChatMessage(from); // messages sent in the meantime
    }
}
