namespace Fenwaith.Game;

/// <summary>Takes the battle apart when the connection is lost, and puts it together again once the client has rejoined the room.</summary>
internal sealed class BattleRestorer(
    NetworkSession network, BattlePhase phase, BattleVehicles vehicles, StartCountdown countdown, SurvivorRule survivorRule,
    GameStats stats, PlayerView view)
{
    public LastKnownStates LastKnownStates { get; } = new();

    /// <summary>Removes everything that the room sends again after the reconnect: vehicles and all other objects in it.</summary>
    public void RemoveAllObjects()
    {
        if (view.IsSniperActive) view.DeactivateSniper();
        RemoveVehicles();
        NetObjects.RemoveAll(network.Client);
    }

    /// <summary>Removes all vehicles, but remembers their states.</summary>
    public void RemoveVehicles()
    {
        LastKnownStates.Save(vehicles.All);
        vehicles.Clear();
        foreach (var listener in IBattleListener.All) listener.OnVehiclesChanged(vehicles.All);
    }

    /// <summary>Reads what has happened in the room in the meantime. The room sends the vehicles separately.</summary>
    public void ReadState(Room room)
    {
        survivorRule.OnVehiclesMayArrive(mayBattleBeOver: true); // it may have been decided in the meantime
        countdown.ClearStartDeadline(); // the player's vehicle isn't back yet
        BreakableList.Instance?.SyncWithRoom();
        Registry<MineList>.NewestComponent?.SyncWithRoom();
        phase.StartTime.Read(room.Properties);
        RoomStatistics.ReadKills(room, stats);
    }
}

/// <summary>Remembers the vehicles while the connection is lost, because the room only knows where they started.</summary>
internal sealed class LastKnownStates
{
    private readonly Dictionary<int, State> _statesByPlayerId = [];
    private readonly record struct State(Vector3 Position, Quaternion Rotation, int RocketCount, double? FireStartTime);

    public void Save(List<VehicleController> vehicles)
    {
        foreach (var vehicle in vehicles)
        {
            var rocketCount = vehicle.Weapons.RocketLauncher?.Capacity ?? 0;
            _statesByPlayerId[vehicle.PlayerId] =
                new(vehicle.Node.Position, vehicle.Node.Rotation, rocketCount, vehicle.EngineFire.StartTime);
        }
    }

    /// <summary>Whether the player's vehicle was in the battle before a reconnect.</summary>
    public bool HasVehicleOf(int playerId) => _statesByPlayerId.ContainsKey(playerId);

    public void RestorePosition(VehicleController vehicle)
    {
        if (_statesByPlayerId.TryGetValue(vehicle.PlayerId, out var state))
            vehicle.Node.Place(state.Position, state.Rotation);
    }

    public void RestoreRockets(VehicleController vehicle)
    {
        if (!_statesByPlayerId.TryGetValue(vehicle.PlayerId, out var state)) return;
        if (vehicle.Weapons.RocketLauncher is not { } launcher) return;
        launcher.Capacity = state.RocketCount;
        if (vehicle.IsMine) GameGuiManager.Instance?.ControlPanel.Rockets.Show(state.RocketCount);
    }

    /// <summary>Sets fire to a vehicle that burns according to the room. A fire seen earlier keeps its start time.</summary>
    public void ContinueFire(VehicleController vehicle) =>
        vehicle.EngineFire.Start(_statesByPlayerId.GetValueOrDefault(vehicle.PlayerId).FireStartTime);
}
