namespace Fenwaith.Game;

/// <summary>Takes the player into the battle of a clan war that has begun, if they fight in it.</summary>
public sealed class WarEntry(Messenger messenger, WarSchedule wars, WarTeam team, Platoon platoon, ChatNotices notices)
{
    private const double RetrySeconds = 20;

    private double _nextAttemptTime;

    /// <summary>The room of a clan war that the player can't join any more, because its battle has started without them.</summary>
    private string _missedRoomName = "";

    /// <summary>Whether the player is in the menu, and not already joining a platoon battle or a clan war.</summary>
    public bool IsPlayerAvailable => messenger.Lobby is { CanStartWar: true };

    public void Clear()
    {
        _nextAttemptTime = 0;
        _missedRoomName = "";
    }

    /// <summary>Joins a clan war that has begun, or updates its status if the player doesn't fight in it. Called in each frame.</summary>
    public void Update()
    {
        if (Clock.Now < _nextAttemptTime || wars.All.FirstOrDefault(static war => war.IsOngoing) is not { } war) return;
        _nextAttemptTime = Clock.Now + RetrySeconds;
        TryJoin(war);
    }

    private void TryJoin(ClanWar war)
    {
        var canJoin = war.CanBeJoined && war.RoomName != _missedRoomName && team.IsFighter;
        if (canJoin) messenger.Server?.ClanWars.CheckRoom(war.RoomName, reply => Join(war, isConfirmed: reply == Replies.Ok));
        else wars.Load();
    }

    /// <param name="isConfirmed">Whether the server confirms that the war takes place.</param>
    private void Join(ClanWar war, bool isConfirmed)
    {
        if (!isConfirmed)
        {
            team.LoadAll();
            return;
        }
        if (messenger.Lobby is not { CanStartWar: true } lobby) return;
        platoon.LeaveForSoloBattle(); // the teammate would wait for the player
        lobby.StartWar(new() { ClanTag = war.OwnTag, RoomName = war.RoomName, Team = war.IsChallenger ? 1 : 2, MapIndex = war.MapIndex });
    }

    /// <summary>Called when the player can't join, because the battle has started without them.</summary>
    public void OnWarMissed(string roomName)
    {
        _missedRoomName = roomName;
        notices.Show(UiText.WarHasBegun);
    }

    /// <summary>Called when the player returns from a clan war. After a lost connection, they join it again while it is open.</summary>
    public void OnReturn(ClanWarBattle war)
    {
        if (!war.CanRejoin) _missedRoomName = war.RoomName;
        var message = war.CanRejoin ? UiText.CanRejoinWar : war.Result;
        if (message != null) notices.Show(message);
    }
}
