using Fenwaith.Net;

namespace Fenwaith.Game;

// Finding the teammate again after a battle or a lost connection.
public static partial class PlatoonController
{
    private const double SecondsBetweenChecks = 2, GoodbyeCheckSeconds = 10, SecondsToReturn = 15;

    /// <summary>
    /// How long to wait for a teammate who is in a battle. They may finish the battle of the platoon, and then fight another one alone.
    /// </summary>
    private const double BattleWaitSeconds = 2 * RoomKeys.BattleSeconds;

    private static double _nextCheck, _nextGoodbyeCheck, _waitEndsAt;

    /// <summary>
    /// The former teammate of a platoon that was given up, and whether this player led it. The platoon is restored if the teammate turns
    /// out to be still in it.
    /// </summary>
    private static (string Nick, bool IsLed)? _lostPlatoon;

    /// <summary>
    /// Called when both players have returned from the same battle. They count as ready for the next one until they close the platoon's
    /// page.
    /// </summary>
    internal static void ResumeAfterBattle()
    {
        ChatPanelController.Instatce?.Open(PlatoonTab);
        _wantsToPlay = IsInPlatoon;
    }

    /// <summary>
    /// Starts waiting for the teammate to return from a battle or to reconnect. When they are back, they report whether they are ready.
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
    /// Called when a player has left the lobby room without notice, because they have lost their connection or changed their nickname.
    /// </summary>
    internal static void OnMateDisconnected(string nick)
    {
        if (Nicks.GetCurrent(nick) != PlatoonFriendName || ChatManager.UserIsOnline(nick)) return;
        if (!IsInPlatoon) MateLeft(nick); // the other player couldn't receive an answer to the invitation
        AwaitMate();
    }

    /// <summary>Waits for a teammate who should be in the menu, but only for some seconds.</summary>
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
            else _waitEndsAt += Clock.Delta; // the time doesn't count while this player is offline
        }
        else if (Clock.Now >= _nextCheck)
        {
            _nextCheck = Clock.Now + SecondsBetweenChecks;
            SendCall(LobbyCalls.CheckPlatoon);
        }
    }

    /// <summary>
    /// Checks whether the teammate has left a goodbye message in the chat. They do so when they leave the platoon while this player is
    /// away.
    /// </summary>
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
    /// Ends the platoon because the teammate hasn't returned or has said goodbye. It can be restored, because the goodbye may be from an
    /// earlier platoon.
    /// </summary>
    private static void AbandonPlatoon()
    {
        var missed = (PlatoonFriendName, IsMaster);
        MateLeft(PlatoonFriendName);
        _lostPlatoon = missed;
    }

    /// <summary>Restores a platoon that was given up. If the former teammate still asks about it, they have never left.</summary>
    private static void RestorePlatoon(string mate)
    {
        if (PlatoonFriendName != "" || !UserRelations.CheckBlacklist(mate)) return;
        if (_lostPlatoon is not var (nick, isLed) || nick != mate) return;
        PlatoonFriendName = mate;
        JoinPlatoon();
        IsMaster = isLed;
    }

    /// <summary>
    /// Called when the player starts a battle alone. They leave the platoon, unless they are still waiting for their teammate to return.
    /// </summary>
    internal static void LeaveForSoloBattle()
    {
        if (IsSynchro) ResetPlatoonInfo(tellsMate: true);
    }

    internal static void AnswerCheck(string from)
    {
        RestorePlatoon(from);
        ChatManager.CallSigned(LobbyCalls.MyCheckPlatoon, from, IsInPlatoon ? PlatoonFriendName : "");
        if (IsReady && from == PlatoonFriendName) SendReadyState(); // the teammate was away when this was last reported
    }

    /// <param name="theirMate">Nick of the player whom the sender considers their teammate, or empty if there is none.</param>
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
        SendReadyState(); // the teammate may have an outdated state
        BackEndManager.Instance?.GetPlatoonChatMessage(from); // loads messages that were sent in the meantime
    }
}
