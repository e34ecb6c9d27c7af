using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Counts down to the next clan war, warns the player shortly before it begins, and then takes them into its battle.</summary>
public sealed class WarCountdown(Messenger messenger, WarSchedule wars, WarTeam team, Platoon platoon)
{
    /// <summary>Length of the final countdown to a clan war. It is shown in red, with a sound every few seconds.</summary>
    public const double FinalSeconds = 270;

    /// <summary>Seconds between checks whether an upcoming clan war has been cancelled.</summary>
    private const double WarCheckSeconds = 60;

    /// <summary>Seconds between attempts to join the battle of a clan war that has begun.</summary>
    private const double JoinRetrySeconds = 20;

    private readonly ChatNotices _notices = ChatNotices.In(ActualChatPanel.BrigadeBattle);
    private readonly WarWarning _warning = new(team);
    private double _nextCheckTime, _nextJoinTime, _otherEndTime;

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
        _warning.Clear();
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
            if (nextWar.SecondsLeft < FinalSeconds) _warning.Update(nextWar);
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
}
