namespace Fenwaith.Game;

/// <summary>Counts the vehicles that are still fighting on each team, including those that haven't arrived on this client yet.</summary>
/// <param name="score">Counts those that have arrived.</param>
public sealed class FightingVehicles(NetworkSession network, BattleVehicles vehicles, GameScore score)
{
    /// <summary>Seconds to wait for vehicles after the start or a reconnect, because their players may still be loading the map.</summary>
    private const float MaxArrivalSeconds = 60;

    private double _arrivalDeadline;

    public bool HaveAllArrived => CountMissing() == (0, 0);

    /// <summary>From now on, vehicles may arrive one by one.</summary>
    public void AwaitArrivals() => _arrivalDeadline = Clock.Now + MaxArrivalSeconds;

    public (int OwnCount, int EnemyCount) Count()
    {
        var missing = CountMissing();
        return (score.OwnCount + missing.OwnCount, score.EnemyCount + missing.EnemyCount);
    }

    private (int OwnCount, int EnemyCount) CountMissing()
    {
        var mayBeMissing = !network.IsOffline && Clock.Now <= _arrivalDeadline;
        if (!mayBeMissing || network.Roster.StartingList is not { } startingList) return (0, 0);
        var isOwnTeamA = network.Roster.Player.IsTeamA;
        var (ownCount, enemyCount) = (0, 0);
        for (var playerId = 1; playerId <= startingList.Count; playerId++)
        {
            if (vehicles.HasVehicleOf(playerId) || !network.GetVehicle(playerId).IsExpected) continue;
            var isOnOwnTeam = startingList.IsPlayerInTeamA(playerId) == isOwnTeamA;
            if (isOnOwnTeam) ownCount++;
            else enemyCount++;
        }
        return (ownCount, enemyCount);
    }
}
