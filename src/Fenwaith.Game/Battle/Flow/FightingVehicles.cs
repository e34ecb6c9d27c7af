namespace Fenwaith.Game;

/// <summary>Counts the vehicles that are still fighting on each team, including those that haven't arrived on this client yet.</summary>
public sealed class FightingVehicles(NetworkSession network, BattleVehicles vehicles, GameScore score)
{
    /// <summary>Seconds to wait for vehicles after the start or a reconnect, because their players may still be loading the map.</summary>
    private const float MaxArrivalSeconds = 60;

    private double _arrivalDeadline;

    /// <summary>Whether the score already includes every vehicle that is still expected.</summary>
    public bool HaveAllArrived => Count() == (score.OwnCount, score.EnemyCount);

    /// <summary>From now on, vehicles may arrive one by one.</summary>
    public void AwaitArrivals() => _arrivalDeadline = Clock.Now + MaxArrivalSeconds;

    public (int OwnCount, int EnemyCount) Count()
    {
        var (ownCount, enemyCount) = (score.OwnCount, score.EnemyCount);
        var mayBeMissing = !network.IsOffline && Clock.Now <= _arrivalDeadline;
        if (!mayBeMissing || network.Roster.StartingList is not { } startingList) return (ownCount, enemyCount);
        for (var playerId = 1; playerId <= startingList.Count; playerId++)
        {
            if (vehicles.HasVehicleOf(playerId) || !network.GetVehicle(playerId).IsExpected) continue;
            if (startingList.IsPlayerInTeamA(playerId) == network.Roster.Player.IsTeamA) ownCount++;
            else enemyCount++;
        }
        return (ownCount, enemyCount);
    }
}
