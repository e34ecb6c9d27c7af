using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Takes the battle apart when the connection is lost, and puts it together again once the client has rejoined the room.</summary>
internal sealed class BattleRestorer(
    NetworkSession network, BattlePhase phase, BattleVehicles vehicles, StartCountdown countdown, SurvivorRule survivorRule,
    GameStats stats, PlayerView view)
{
    public LastKnownStates LastKnownStates { get; } = new();

    public void RemoveRoomObjects()
    {
        if (view.IsSniperActive) view.DeactivateSniper();
        RemoveVehicles();
        NetObjects.RemoveAll(network.Client);
    }

    public void RemoveVehicles()
    {
        LastKnownStates.Save(vehicles.All);
        vehicles.Clear();
        foreach (var listener in IBattleListener.All) listener.OnVehiclesChanged(vehicles.All);
    }

    /// <summary>Reads the state of the battle from the room. The vehicles then arrive one by one.</summary>
    public void ReadState(Room room)
    {
        survivorRule.AwaitVehicles(mayBattleBeOver: true);
        countdown.ForgetLatestStart();
        BreakableList.Instance?.SyncWithRoom();
        Registry<MineList>.NewestComponent?.SyncWithRoom();
        phase.StartTime.Read(room.Properties);
        RoomStatistics.ReadKills(room, stats);
    }
}
