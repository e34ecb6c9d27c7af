namespace Fenwaith.Game;

/// <summary>Waits for the room to decide who has destroyed a vehicle, because each client may have seen a different last shot.</summary>
internal sealed class KillConfirmation(NetworkSession network, BattlePhase phase, BattleVehicles vehicles, GameStats stats)
{
    /// <summary>Seconds to wait for the room. No report arrives while the connection is lost.</summary>
    private const double MaxWaitSeconds = 2;

    /// <param name="lastShooter">The vehicle that fired the last shot as seen by this client. It gets the kill if the room doesn't
    /// respond.</param>
    public IEnumerator<Wait> Await(VehicleController vehicle, VehicleController? lastShooter)
    {
        var isAlone = network.IsOffline || network.Room is { OtherPlayers.Count: 0 };
        var deadline = isAlone ? Clock.Now : Clock.Now + MaxWaitSeconds;
        var roomVehicle = network.GetVehicle(vehicle.PlayerId);
        while (Clock.Now < deadline && roomVehicle.DestroyerId == null) yield return Wait.ForFrames(1);
        var killer = FindKiller(roomVehicle.DestroyerId, lastShooter);
        // After the battle, everyone's kills are read from the room instead.
        if (!phase.IsOver && killer != null) stats.GetPlayerStats(killer.PlayerId).Kills++;
        foreach (var listener in IBattleListener.All) listener.OnKillConfirmed(vehicle, killer);
    }

    private VehicleController? FindKiller(int? destroyerId, VehicleController? lastShooter) => destroyerId switch
    {
        null => lastShooter,
        0 => null, // nobody gets the kill
        { } playerId => vehicles.FindByPlayerId(playerId) ?? lastShooter,
    };
}
