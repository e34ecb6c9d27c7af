using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Counts down to the next clan war, warns the player shortly before it begins, and then takes them into its battle.</summary>
internal sealed class WarCountdown
{
    private const double SignalIntervalSeconds = 5;

    /// <summary>Seconds between checks whether an upcoming clan war has been cancelled.</summary>
    private const double WarCheckSeconds = 60;

    /// <summary>Seconds between attempts to join the battle of a clan war that has begun.</summary>
    private const double JoinRetrySeconds = 20;

    private (DateTime Time, bool IsTeamEmpty, bool IsFighter) _lastWarning;
    private double _nextCheckTime, _nextJoinTime, _nextSignalTime, _countdownEndTime;
    private string _missedRoomName = "";

    /// <summary>Seconds left in a countdown that doesn't belong to a clan war, or null if there is none.</summary>
    public double? OtherSecondsLeft => _countdownEndTime > Clock.Now ? _countdownEndTime - Clock.Now : null;

    /// <summary>Starts a countdown that doesn't belong to a clan war.</summary>
    public void SetTime(double seconds) => _countdownEndTime = Clock.Now + seconds;

    /// <summary>Whether the player is in the menu, and not already joining a platoon battle or a clan war.</summary>
    private static bool IsPlayerAvailable => !TeamPlay.IsBrigadeWar && ChatManager.Instance is { IsPlatoonActual: false };

    /// <summary>
    /// Counts down to the next clan war. When it begins, asks the server whether it takes place and lets the players in the team join the
    /// battle. Other members only update the status of the war.
    /// </summary>
    public void Update()
    {
        if (!IsPlayerAvailable) return;
        if (BrigadeBattlesController.ActualBrigadeWar is { SecondsLeft: > 0 } nextWar)
        {
            if (nextWar.SecondsLeft < BrigadeBattlesController.FinalCountdownSeconds) WarnAboutWar(nextWar);
            if (Clock.Now < _nextCheckTime) return;
            _nextCheckTime = Clock.Now + WarCheckSeconds;
            BrigadeBattlesController.LoadWars();
        }
        else if (Clock.Now >= _nextJoinTime && BrigadeBattlesController.Wars.FirstOrDefault(static war => war.IsOngoing) is { } war)
        {
            _nextJoinTime = Clock.Now + JoinRetrySeconds;
            TryJoin(war);
        }
    }

    /// <summary>Joins the battle of a clan war if the player fights in it and the server confirms that it takes place.</summary>
    private void TryJoin(BrigadeWar war)
    {
        if (!war.CanBeJoined || war.RoomName == _missedRoomName || !BrigadeBattlesController.IsFighter) BrigadeBattlesController.LoadWars();
        else BackEndManager.Instance?.ClanWars.CheckRoom(war.RoomName, reply =>
        {
            if (reply != Replies.Ok) BrigadeBattlesController.Setup();
            else if (IsPlayerAvailable) GoToWar(war);
        });
    }

    public void Reset()
    {
        _nextCheckTime = 0;
        _nextJoinTime = 0;
        _countdownEndTime = 0;
        _missedRoomName = "";
        _lastWarning = default;
    }

    private void WarnAboutWar(BrigadeWar war)
    {
        var isTeamEmpty = BrigadeBattlesController.WarPlayers.Count == 0; // the last player may have left the team
        var isFighter = BrigadeBattlesController.IsFighter;
        var warning = (war.ServerWarTime, isTeamEmpty, isFighter);
        if (_lastWarning != warning)
        {
            _lastWarning = warning;
            _nextSignalTime = Clock.Now;
            ChatNotices.Remove(UiText.TeamIsEmpty); // the team may no longer be empty
            if (isTeamEmpty) ChatNotices.ShowRefusal(UiText.TeamIsEmpty, ActualChatPanel.BrigadeBattle, NoticeTone.Bad);
            else if (isFighter) ChatNotices.Show(UiText.WarStartingSoon, ActualChatPanel.BrigadeBattle);
            if (isTeamEmpty || isFighter) NotificationController.AddUnread(ActualChatPanel.BrigadeBattle);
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
    public void HandleMissedWar()
    {
        _missedRoomName = TeamPlay.BrigadeRoomName;
        ChatNotices.Show(UiText.WarHasBegun, ActualChatPanel.BrigadeBattle);
    }

    /// <summary>
    /// Called when the player returns to the menu from a clan war. If they only lost the connection, they join the battle again while it is
    /// open. Otherwise, the only player to return after a server failure would win.
    /// </summary>
    public void OnReturnFromWar()
    {
        if (!TeamPlay.CanRejoinWar) _missedRoomName = TeamPlay.BrigadeRoomName;
        var message = TeamPlay.CanRejoinWar ? UiText.CanRejoinWar : TeamPlay.WarResult;
        if (message != null) ChatNotices.Show(message, ActualChatPanel.BrigadeBattle);
        TeamPlay.ClearWar();
        ChatPanelController.Instatce?.Open(ActualChatPanel.BrigadeBattle);
    }
}
