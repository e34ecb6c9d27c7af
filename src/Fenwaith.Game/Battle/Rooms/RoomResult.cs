namespace Fenwaith.Game;

/// <summary>
/// The result of the battle, on which all clients have to agree. A client that sees a decision reports it to the room
/// (<see cref="Report"/>), and the server tells everyone. Each client then ends its battle (<see cref="Accept"/>). The server checks
/// whether a team has no vehicles left, but it doesn't know the map: so if a team has won by flag or base, each client first has to see
/// that itself.
/// </summary>
internal sealed class RoomResult(
    NetworkSession network, BattlePhase phase, BattleEnd end, BattleVehicles vehicles, FightingVehicles fightingVehicles,
    BattleLog log)
{
    /// <summary>Seconds to wait for the room to confirm the result before this client reports it again.</summary>
    private const float ReportIntervalSeconds = 1;

    private double _lastReportTime = double.MinValue;

    public CtfManager? Objectives { get; set; }
    public bool IsDecided => network.Room is { } room && ReadResult(room) != RoomGameResultEnum.InGame;

    /// <summary>Whether the battle goes on here although the room contains a result, because this client hasn't seen the victory.</summary>
    public bool IsRejectedHere => IsDecided && !phase.IsOver;

    /// <summary>After a reconnect, the result may arrive before the player's vehicle.</summary>
    private bool IsPlayerInTeamA => vehicles.Own?.Owner.IsTeamA ?? network.Roster.Player.IsTeamA;

    /// <summary>Stops the fighting and reports a result, at most once a second. Called every frame until the room confirms it.</summary>
    public void Report(GameResultEnum playerResult)
    {
        if (phase.IsOver || Clock.Now < _lastReportTime + ReportIntervalSeconds) return;
        _lastReportTime = Clock.Now;
        end.OnDecided(playerResult);
        Write(playerResult.ForRoom(IsPlayerInTeamA));
    }

    /// <summary>Writes the result to the room, unless another client changes it at the same moment.</summary>
    public void Write(RoomGameResultEnum roomResult)
    {
        Dictionary<string, Value> changes = new() { [RoomKeys.Result] = (int)roomResult };
        Dictionary<string, Value> expectedValues = new() { [RoomKeys.Result] = network.Room?[RoomKeys.Result] ?? default };
        network.Client.Write(changes, expectedValues);
        log.WriteResult(vehicles.Own, $"{roomResult}");
    }

    /// <summary>Ends the battle with the room's result, unless it isn't decided or this client still has to see the victory.</summary>
    public void Accept(RoomGameResultEnum roomResult)
    {
        if (phase.IsOver || roomResult.ForPlayer(IsPlayerInTeamA) is not { } playerResult) return;
        if (IsPlausible(roomResult, playerResult)) end.Finish(playerResult);
    }

    /// <summary>Accepts the room's result once all vehicles are back. If all other players have left, they have accepted it too.</summary>
    public void AcceptAfterReconnect()
    {
        if (!IsDecided || network.Room is not { } room) return;
        var roomResult = ReadResult(room);
        Accept(roomResult);

        if (phase.IsOver || room.OtherPlayers.Count > 0) return;
        if (roomResult.ForPlayer(IsPlayerInTeamA) is not { } playerResult) return;
        Objectives?.Victory.Accept(roomResult); // this client hasn't seen how the objective was reached
        end.Finish(playerResult);
    }

    private static RoomGameResultEnum ReadResult(Room room) => (RoomGameResultEnum)room[RoomKeys.Result].Int;

    /// <summary>Whether the result can be right, as seen by this client. Only a victory by flag or base has to be checked.</summary>
    private bool IsPlausible(RoomGameResultEnum roomResult, GameResultEnum playerResult)
    {
        var objectiveWinner = (RoomGameResultEnum?)network.Room?[RoomKeys.Objective].Int;
        var isWonByObjective = objectiveWinner == roomResult;
        if (!isWonByObjective) return true;
        if (Objectives is { IsWon: true }) return true;

        var (ownCount, enemyCount) = fightingVehicles.Count();
        var losingTeamCount = playerResult == GameResultEnum.Victory ? enemyCount : ownCount;
        return losingTeamCount == 0; // such a team has lost in any case
    }
}
