using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Counts down to the next clan war, warns the player shortly before it begins, and then takes them into its battle.</summary>
public sealed class WarCountdown(Messenger messenger, WarSchedule wars, WarTeam team, Platoon platoon)
{
    /// <summary>Length of the final countdown to a clan war. It is shown in red, with a sound every few seconds.</summary>
    public const double FinalSeconds = 270;
    private const double SignalIntervalSeconds = 5;

    /// <summary>Seconds between checks whether an upcoming clan war has been cancelled.</summary>
    private const double WarCheckSeconds = 60;

    /// <summary>Seconds between attempts to join the battle of a clan war that has begun.</summary>
    private const double JoinRetrySeconds = 20;

    private readonly ChatNotices _notices = ChatNotices.In(ActualChatPanel.BrigadeBattle);
    private Warning? _lastWarning;
    private double _nextCheckTime, _nextJoinTime, _nextSignalTime, _otherEndTime;

    /// <summary>The room of a clan war whose battle has started without the player.</summary>
    private string _missedRoomName = "";

    /// <summary>
    /// Seconds until a clan war that begins within the hour, negative once it has begun. Without such a war, the seconds left in another
    /// countdown. Null if there is neither.
    /// </summary>
    public double? SecondsLeft => wars.CurrentWar?.SecondsLeft ?? (_otherEndTime > Clock.Now ? _otherEndTime - Clock.Now : null);

    /// <summary>Whether the player is in the menu, and not already joining a platoon battle or a clan war.</summary>
    private static bool IsPlayerAvailable => !TeamPlay.IsBrigadeWar && ChatManager.Instance is { IsPlatoonActual: false };

    /// <summary>Starts a countdown that doesn't belong to a clan war.</summary>
    public void StartOther(double seconds) => _otherEndTime = Clock.Now + seconds;

    public void Clear()
    {
        _nextCheckTime = 0;
        _nextJoinTime = 0;
        _otherEndTime = 0;
        _missedRoomName = "";
        _lastWarning = null;
    }

    /// <summary>
    /// Counts down to the next clan war. When it begins, asks the server whether it takes place and lets the players in the team join the
    /// battle. Other members only update the status of the war.
    /// </summary>
    public void Update()
    {
        if (!IsPlayerAvailable) return;
        if (wars.CurrentWar is { SecondsLeft: > 0 } nextWar)
        {
            if (nextWar.SecondsLeft < FinalSeconds) Warn(nextWar);
            if (Clock.Now < _nextCheckTime) return;
            _nextCheckTime = Clock.Now + WarCheckSeconds;
            wars.Load();
        }
        else if (Clock.Now >= _nextJoinTime && wars.All.FirstOrDefault(static war => war.IsOngoing) is { } war)
        {
            _nextJoinTime = Clock.Now + JoinRetrySeconds;
            TryJoin(war);
        }
    }

    private void Warn(BrigadeWar war)
    {
        var warning = new Warning(war.ServerWarTime, IsTeamEmpty: team.Players.Count == 0, team.IsFighter);
        if (_lastWarning != warning)
        {
            _lastWarning = warning;
            _nextSignalTime = Clock.Now;
            ShowWarning(warning);
        }
        if (Clock.Now < _nextSignalTime) return;
        _nextSignalTime = Clock.Now + SignalIntervalSeconds;
        MenuSounds.PlaySignal();
    }

    private void ShowWarning(Warning warning)
    {
        _notices.Remove(UiText.TeamIsEmpty); // the team may no longer be empty
        if (warning.IsTeamEmpty) _notices.ShowRefusal(UiText.TeamIsEmpty, NoticeTone.Bad);
        else if (warning.IsFighter) _notices.Show(UiText.WarStartingSoon);
        else return;
        _notices.AddUnread();
    }

    /// <summary>Joins the battle of a clan war if the player fights in it and the server confirms that it takes place.</summary>
    private void TryJoin(BrigadeWar war)
    {
        if (!war.CanBeJoined || war.RoomName == _missedRoomName || !team.IsFighter) wars.Load();
        else messenger.Server?.ClanWars.CheckRoom(war.RoomName, reply =>
        {
            if (reply != Replies.Ok) team.LoadAll();
            else if (IsPlayerAvailable) GoToWar(war);
        });
    }

    private void GoToWar(BrigadeWar war)
    {
        platoon.LeaveForSoloBattle(); // leaves the platoon, so that the teammate doesn't wait for the player
        TeamPlay.LeaveTeams();
        TeamPlay.War = new() { ClanTag = war.OwnTag, RoomName = war.RoomName, Team = war.IsChallenger ? 1 : 2, MapIndex = war.MapID };
        ChatManager.Instance?.StartBrigadeWar();
    }

    /// <summary>Called when the battle of a clan war has started without the player, so that they can't join it any more.</summary>
    public void HandleMissedWar()
    {
        _missedRoomName = TeamPlay.BrigadeRoomName;
        _notices.Show(UiText.WarHasBegun);
    }

    /// <summary>
    /// Called when the player returns to the menu from a clan war. If they only lost the connection, they join the battle again while it is
    /// open. Otherwise, the only player to return after a server failure would win.
    /// </summary>
    public void OnReturnFromWar()
    {
        if (TeamPlay.War is not { } war) return;
        if (!war.CanRejoin) _missedRoomName = war.RoomName;
        var message = war.CanRejoin ? UiText.CanRejoinWar : war.Result;
        if (message != null) _notices.Show(message);
        TeamPlay.War = null;
        ChatPanelController.Instatce?.Open(ActualChatPanel.BrigadeBattle);
    }

    /// <summary>What the player has been told about an upcoming war. They are told again when it changes.</summary>
    private readonly record struct Warning(DateTime WarTime, bool IsTeamEmpty, bool IsFighter);
}
