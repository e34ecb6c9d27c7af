using Fenwaith.Net;

namespace Fenwaith.Game;

// The countdown to a clan war, and how players join its battle.
public static partial class BrigadeBattlesController
{
    /// <summary>Length of the final countdown to a clan war. It is shown in red, with a sound every few seconds.</summary>
    public const double FinalCountdownSeconds = 270;
    private const double SignalIntervalSeconds = 5;

    /// <summary>Seconds between checks whether an upcoming clan war has been cancelled.</summary>
    private const double WarCheckSeconds = 60;

    /// <summary>Seconds between attempts to join the battle of a clan war that has begun.</summary>
    private const double JoinRetrySeconds = 20;

    private static (DateTime Time, bool IsTeamEmpty, bool IsFighter) _lastWarning;
    private static double _nextCheckTime, _nextJoinTime, _nextSignalTime, _countdownEndTime;
    private static string _missedRoomName = "";

    /// <summary>
    /// Seconds until a clan war that begins within the hour, negative once it has begun. Without such a war, the seconds left in a
    /// countdown started by <see cref="SetTime"/>. Null if there is neither.
    /// </summary>
    public static double? TimeToWar =>
        ActualBrigadeWar?.SecondsLeft ?? (_countdownEndTime > Clock.Now ? _countdownEndTime - Clock.Now : null);

    /// <summary>Immediately checks whether a clan war is about to begin.</summary>
    public static void StartCheckingWar() => Setup();

    /// <summary>Starts a countdown that doesn't belong to a clan war.</summary>
    public static void SetTime(double seconds) => _countdownEndTime = Clock.Now + seconds;

    /// <summary>Whether the player is in the menu, and not already joining a platoon battle or a clan war.</summary>
    private static bool IsPlayerAvailable => !TeamPlay.IsBrigadeWar && ChatManager.Instance is { IsPlatoonActual: false };

    /// <summary>
    /// Counts down to the next clan war. When it begins, asks the server whether it takes place and lets the players in the team join the
    /// battle. Other members only update the status of the war.
    /// </summary>
    internal static void Update()
    {
        if (!IsPlayerAvailable) return;
        if (ActualBrigadeWar is { SecondsLeft: > 0 } nextWar)
        {
            if (nextWar.SecondsLeft < FinalCountdownSeconds) WarnAboutWar(nextWar);
            if (Clock.Now < _nextCheckTime) return;
            _nextCheckTime = Clock.Now + WarCheckSeconds;
            LoadWars();
        }
        else if (Clock.Now >= _nextJoinTime && Wars.FirstOrDefault(static war => war.IsOngoing) is { } war)
        {
            _nextJoinTime = Clock.Now + JoinRetrySeconds;
            if (!war.CanBeJoined || war.RoomName == _missedRoomName || !IsFighter) LoadWars();
            else BackEndManager.Instance?.ControlClanBattleWar(war.RoomName, reply =>
            {
                if (reply != Replies.Ok) Setup();
                else if (IsPlayerAvailable) GoToWar(war);
            });
        }
    }

    private static void ResetCountdown()
    {
        _nextCheckTime = 0;
        _nextJoinTime = 0;
        _countdownEndTime = 0;
        _missedRoomName = "";
        _lastWarning = default;
    }

    private static void WarnAboutWar(BrigadeWar war)
    {
        var isTeamEmpty = WarPlayers.Count == 0; // the last player may have left the team
        var warning = (war.ServerWarTime, isTeamEmpty, IsFighter);
        if (_lastWarning != warning)
        {
            _lastWarning = warning;
            _nextSignalTime = Clock.Now;
            ChatNotices.Remove(UiText.TeamIsEmpty); // the team may no longer be empty
            if (isTeamEmpty) ChatNotices.ShowRefusal(UiText.TeamIsEmpty, ActualChatPanel.BrigadeBattle, NoticeTone.Bad);
            else if (IsFighter) ChatNotices.Show(UiText.WarStartingSoon, ActualChatPanel.BrigadeBattle);
            if (isTeamEmpty || IsFighter) NotificationController.AddUnread(ActualChatPanel.BrigadeBattle);
        }
        if (Clock.Now < _nextSignalTime) return;
        _nextSignalTime = Clock.Now + SignalIntervalSeconds;
        MenuManager.Instance?.PlayAudioSignal();
    }

    private static void GoToWar(BrigadeWar war)
    {
        PlatoonController.LeaveForSoloBattle(); // leaves the platoon, so that the teammate doesn't wait for the player
        TeamPlay.ClearWar();
        TeamPlay.IsBrigadeWar = true;
        TeamPlay.ClanTag = ClanManager.ClanShortcutString;
        TeamPlay.BrigadeRoomName = war.RoomName;
        TeamPlay.BrigadeWarID = war.IsChallenger ? 1 : 2;
        TeamPlay.MapID = war.MapID;
        ChatManager.Instance?.StartBrigadeWar();
    }

    /// <summary>Called when the battle of a clan war has started without the player, so that they can't join it any more.</summary>
    internal static void HandleMissedWar()
    {
        _missedRoomName = TeamPlay.BrigadeRoomName;
        ChatNotices.Show(UiText.WarHasBegun, ActualChatPanel.BrigadeBattle);
    }

    /// <summary>
    /// Called when the player returns to the menu from a clan war. If they only lost the connection, they join the battle again while it is
    /// open. Otherwise, the only player to return after a server failure would win.
    /// </summary>
    internal static void OnReturnFromWar()
    {
        if (!TeamPlay.CanRejoinWar) _missedRoomName = TeamPlay.BrigadeRoomName;
        var message = TeamPlay.CanRejoinWar ? UiText.CanRejoinWar : TeamPlay.WarResult;
        if (message != null) ChatNotices.Show(message, ActualChatPanel.BrigadeBattle);
        TeamPlay.ClearWar();
        ChatPanelController.Instatce?.Open(ActualChatPanel.BrigadeBattle);
    }
}
