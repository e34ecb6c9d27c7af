namespace Fenwaith.Game;

/// <summary>Decides when a client starts the battle for everyone in its room. The waiting times are in <see cref="BattleStart"/>.</summary>
internal sealed class StartRule(RoomClient client, bool isClanWar)
{
    private readonly ResponseWait _startWait = new();

    /// <summary>When the room became full, and when a player without a known vehicle joined. Null if that isn't the case.</summary>
    private double? _roomFullSince, _vehicleUnknownSince;

    /// <summary>Keeps track of how long players have been waiting. Called every frame.</summary>
    public bool Update(Room room, double waitedSeconds)
    {
        var isAnyVehicleUnknown = room.Players.Any(static player => !PlayerNames.IncludesVehicle(player.Name));
        _vehicleUnknownSince = isAnyVehicleUnknown ? _vehicleUnknownSince ?? Clock.Now : null;
        if (Clock.Now - _vehicleUnknownSince < BattleStart.VehicleWaitSeconds) return false;
        var playerCount = room.CountParticipants();
        _roomFullSince = BattleStart.IsFull(playerCount, room.MaxPlayers) ? _roomFullSince ?? Clock.Now : null;
        if (Clock.Now - _roomFullSince >= (client.IsMaster ? 0 : BattleStart.HowLongWaitForSlowMaster)) return true;
        if (isClanWar) return GetSecondsToClanWar(room, waitedSeconds) < 0;
        return playerCount >= BattleStart.MinPlayersForGame && waitedSeconds > BattleStart.StartGameWithMinPlayersInTime;
    }

    /// <summary>Starts the battle, unless the server hasn't responded to the last attempt yet.</summary>
    public bool TryStart(Room room)
    {
        if (!_startWait.IsOver) return false;
        new BattleStarter(client, isClanWar).Start(room);
        _startWait.Begin();
        return true;
    }

    /// <summary>Seconds until a clan war starts. Clients that join late still wait briefly, so that others can reconnect.</summary>
    public double GetSecondsToClanWar(Room room, double waitedSeconds)
    {
        var startTime = room[RoomKeys.CreatedAt].Double + BattleStart.StartGameWithMinPlayersInTime;
        var secondsLeft = startTime - client.ToSharedTime(Clock.RealTime);
        return secondsLeft > 0 ? secondsLeft : BattleStart.ReconnectWaitSeconds - waitedSeconds;
    }
}
