using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Takes the battle apart when the connection is lost, and puts it together again once the client has rejoined the room.</summary>
internal sealed class BattleRestorer(GameManager battle)
{
    /// <summary>Removes everything that the room will send again.</summary>
    public void RemoveRoomObjects()
    {
        if (battle.View.IsSniperActive) battle.View.DeactivateSniper();
        RemoveVehicles();
        NetObjects.RemoveAll(GameNetwork.Client);
    }

    /// <summary>Removes all vehicles after saving their state.</summary>
    public void RemoveVehicles()
    {
        battle.LastKnownStates.Save(battle.Vehicles.All);
        battle.Vehicles.Clear();
        BattleEvents.NotifyVehiclesChanged(battle.Vehicles.All);
    }

    /// <summary>Reads the state of the battle from the room. The vehicles then arrive one by one.</summary>
    public void ReadState(Room room, BattleStartTime startTime)
    {
        battle.SurvivorRule.AwaitVehicles(mayBattleBeOver: true);
        battle.Countdown.AwaitVehicles();
        BreakableList.Instance?.SyncWithRoom();
        Registry<MineList>.NewestComponent?.SyncWithRoom();
        startTime.Read(room.Properties);
        RoomStatistics.ReadKills(room, battle.Stats);
    }

    public void SpawnOwnVehicle() => new VehicleSpawner(battle).SpawnOwnVehicle();
}
