namespace Fenwaith.Game;

/// <summary>
/// The result of the battle, on which all clients have to agree. A client that sees a decision reports it to the room, and the server tells
/// everyone. Each client then ends its battle. The server checks whether a team has no vehicles left, but it doesn't know the map: so if a
/// team has won by flag or base, each client first has to see that itself.
/// </summary>
internal sealed class RoomResult(
    NetworkSession network, BattlePhase phase, BattleEnd end, BattleVehicles vehicles, FightingVehicles fightingVehicles,
    BattleLog log)
{
    /// <summary>Seconds to wait for the room to confirm the result before this client reports it again.</summary>
    private const float ReportIntervalSeconds = 1;

    private double _lastReportTime = double.MinValue;

    /// <summary>The map's flags or bases, if it has any.</summary>
    public CtfManager? Objectives { get; set; }

    /// <summary>Whether the room already contains the battle's result.</summary>
    public bool IsDecided => network.Room is { } room && ReadResult(room) != RoomGameResultEnum.InGame;

    /// <summary>After a reconnect, the result may arrive before the player's vehicle.</summary>
    private bool IsPlayerInTeamA => vehicles.Own?.Owner.IsTeamA ?? network.Roster.Player.IsTeamA;

    /// <summary>Stops the fighting and reports a result, at most once a second. Called every frame until the room confirms it.</summary>
    public void Report(GameResultEnum result)
    {
        if (phase.IsOver || Clock.Now < _lastReportTime + ReportIntervalSeconds) return;
        _lastReportTime = Clock.Now;
        end.StopFighting(result);
        Write(result.ForRoom(IsPlayerInTeamA));
    }

    /// <summary>Writes the result to the room, unless another client has been quicker.</summary>
    public void Write(RoomGameResultEnum result)
    {
        Dictionary<string, Value> changes = new() { [RoomKeys.Result] = (int)result };
        Dictionary<string, Value> expectedValues = new() { [RoomKeys.Result] = network.Room?[RoomKeys.Result] ?? default };
        network.Client.Write(changes, expectedValues);
        log.WriteResult(vehicles.Own, $"{result}");
    }

    /// <summary>Ends the battle with the room's result, unless this client still has to see the victory.</summary>
    public void Accept(RoomGameResultEnum result)
    {
        if (phase.IsOver || result.ForPlayer(IsPlayerInTeamA) is not { } outcome) return;
        if (HasSeen(result, outcome)) end.Finish(outcome);
    }

    /// <summary>
    /// Checks the room's result again once all vehicles are back after a reconnect. If all other players have left, they have accepted the
    /// result, so this client accepts it too.
    /// </summary>
    /// <returns>Whether the room has a result that this client still rejects.</returns>
    public bool Recheck()
    {
        if (!IsDecided || network.Room is not { } room) return false;
        var result = ReadResult(room);
        Accept(result);
        if (phase.IsOver) return false;
        if (room.OtherPlayers.Count > 0 || result.ForPlayer(IsPlayerInTeamA) is not { } outcome) return true;
        Objectives?.Victory.Decide(result); // this client hasn't seen how the objective was reached
        end.Finish(outcome);
        return false;
    }

    private static RoomGameResultEnum ReadResult(Room room) => (RoomGameResultEnum)room[RoomKeys.Result].Int;

    /// <summary>Whether this client has seen the victory. Only needed for a victory by flag or base.</summary>
    private bool HasSeen(RoomGameResultEnum result, GameResultEnum outcome)
    {
        var isWonByObjective = network.Room?[RoomKeys.Objective].Int == (int)result;
        if (!isWonByObjective) return true;
        var hasSeenObjectiveReached = Objectives is { CtfGameResult: not GameResultEnum.NA };
        if (hasSeenObjectiveReached) return true;
        var (ownCount, enemyCount) = fightingVehicles.Count();
        var losingTeamCount = outcome == GameResultEnum.Victory ? enemyCount : ownCount;
        return losingTeamCount == 0;
    }
}
