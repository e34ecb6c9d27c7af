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

/// <summary>Remembers the vehicles while the connection is lost, because the room only knows where they started.</summary>
internal sealed class LastKnownStates
{
    /// <summary>The last state of each player's vehicle, by player id.</summary>
    private readonly Dictionary<int, (Vector3 Position, Quaternion Rotation, int RocketCount, double? FireStartTime)> _states = [];

    public void Save(List<VehicleController> vehicles)
    {
        foreach (var vehicle in vehicles)
        {
            var rocketCount = vehicle.Weapons.SecondaryWeapon?.Capacity ?? 0;
            _states[vehicle.PlayerId] = (vehicle.Node.Position, vehicle.Node.Rotation, rocketCount, vehicle.EngineFire.StartTime);
        }
    }

    /// <summary>Whether the player's vehicle was in the battle before a reconnect.</summary>
    public bool Has(int playerId) => _states.ContainsKey(playerId);

    public void RestorePosition(VehicleController vehicle)
    {
        if (_states.TryGetValue(vehicle.PlayerId, out var state)) vehicle.Node.Place(state.Position, state.Rotation);
    }

    public void RestoreRockets(VehicleController vehicle)
    {
        if (!_states.TryGetValue(vehicle.PlayerId, out var state) || vehicle.Weapons.SecondaryWeapon is not { } launcher) return;
        launcher.Capacity = state.RocketCount;
        if (vehicle.IsMine) GameGuiManager.Instance?.ControlPanel.Rockets.Show(state.RocketCount);
    }

    /// <summary>Sets fire to a vehicle that was already burning when it arrived, with the fire's start time if it is known.</summary>
    public void RestoreFire(VehicleController vehicle) =>
        vehicle.EngineFire.Start(_states.GetValueOrDefault(vehicle.PlayerId).FireStartTime);
}
