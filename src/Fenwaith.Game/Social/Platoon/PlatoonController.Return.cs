using Fenwaith.Net;

namespace Fenwaith.Game;

// Finding the teammate again after a battle or a lost connection.
public static partial class PlatoonController
{
    private const double CheckIntervalSeconds = 2, GoodbyeCheckIntervalSeconds = 10, ReturnTimeoutSeconds = 15;

    /// <summary>
    /// How long to wait for a teammate who is in a battle. They may finish the battle of the platoon, and then fight another one alone.
    /// </summary>
    private const double BattleWaitSeconds = 2 * RoomKeys.BattleSeconds;

    private static double _nextCheckTime, _nextGoodbyeCheckTime, _waitEndTime;

    /// <summary>
    /// The former teammate of a platoon that was given up, and whether this player led it. The platoon is restored if the teammate turns
    /// out to be still in it.
    /// </summary>
    private static (string Nick, bool WasLeader)? _abandonedPlatoon;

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
    internal static void AwaitReturningTeammate()
    {
        if (!IsInPlatoon || !IsSynchro) return;
        IsTeammateReady = false;
        IsSynchro = false;
        _waitEndTime = Clock.Now + BattleWaitSeconds;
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
        _waitEndTime = Clock.Now + ReturnTimeoutSeconds;
    }

    private static void CheckForTeammate()
    {
        if (!ChatManager.UserIsOnline(PlatoonFriendName))
        {
            if (ChatManager.Instance is { IsOffline: false }) CheckForGoodbye();
            else _waitEndTime += Clock.Delta; // time during which this player is offline doesn't count
        }
        else if (Clock.Now >= _nextCheckTime)
        {
            _nextCheckTime = Clock.Now + CheckIntervalSeconds;
            SendCall(LobbyCalls.CheckPlatoon);
        }
    }

    /// <summary>
    /// Checks whether the teammate has left a goodbye message in the chat. They do so when they leave the platoon while this player is
    /// away.
    /// </summary>
    private static void CheckForGoodbye()
    {
        if (Clock.Now >= _waitEndTime) AbandonPlatoon();
        else if (Clock.Now >= _nextGoodbyeCheckTime)
        {
            _nextGoodbyeCheckTime = Clock.Now + GoodbyeCheckIntervalSeconds;
            BackEndManager.Instance?.GetPlatoonChatMessage(PlatoonFriendName);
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
        JoinPlatoon();
        IsMaster = wasLeader;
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
        IsSynchro = true;
        UpdateStatus();
        SendReadyState(); // the teammate may have an outdated ready state
        BackEndManager.Instance?.GetPlatoonChatMessage(sender); // loads messages that were sent in the meantime
    }
}
