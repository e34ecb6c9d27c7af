namespace Fenwaith.Game;

/// <summary>A vehicle that has joined the battle on this client. Its driver may be on this or another one.</summary>
internal sealed class SharedVehicle(
    BattlePhase phase, VehicleUpdates updates, WreckPlacement wreckPlacement, VehicleDriver driver)
{
    public VehicleDriver Driver => driver;

    /// <summary>Starting-list number of the player or bot who entered with the vehicle. 0 if they aren't listed.</summary>
    public required int PlayerId { get; init; }

    public void Update()
    {
        driver.Update();
        if (!updates.View.IsLocallyOwned) updates.MoveVehicle(isBattleOver: phase.IsOver);
        if (updates.Vehicle.IsDestroyed) wreckPlacement.Update();
        driver.TakeOverIfAbandoned();
    }
}
