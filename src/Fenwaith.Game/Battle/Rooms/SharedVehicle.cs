using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A vehicle that has joined the battle on this client. Each frame, it follows its counterpart on the driver's client.</summary>
internal sealed class SharedVehicle(NetView view, VehicleController vehicle, VehicleUpdates updates, WreckPlacement wreckPlacement)
{
    public VehicleDriver Driver { get; } = new(view, vehicle, updates);

    /// <summary>The player or bot for whom the vehicle was spawned, whoever drives it now.</summary>
    public required int PlayerId { get; init; }

    public void Update()
    {
        Driver.Update();
        if (!view.IsLocallyOwned) updates.MoveVehicle();
        if (vehicle.IsDestroyed) wreckPlacement.Update();
        Driver.ReplaceIfAway();
    }
}
