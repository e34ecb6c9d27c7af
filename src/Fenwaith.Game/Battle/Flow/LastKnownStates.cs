namespace Fenwaith.Game;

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
