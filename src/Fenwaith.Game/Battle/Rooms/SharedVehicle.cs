namespace Fenwaith.Game;

/// <summary>A vehicle that has joined the battle on this client. Each frame, it follows its counterpart on the driver's client.</summary>
internal sealed class SharedVehicle(BattlePhase phase, VehicleUpdates updates, WreckPlacement wreckPlacement, VehicleDriver driver)
{
    public VehicleDriver Driver => driver;

    /// <summary>Number on the starting list of the player or bot for whom the vehicle was spawned. 0 if they aren't on it.</summary>
    public required int PlayerId { get; init; }

    public void Update()
    {
        driver.Update();
        if (!updates.View.IsLocallyOwned) updates.MoveVehicle(isBattleOver: phase.IsOver);
        if (updates.Vehicle.IsDestroyed) wreckPlacement.Update();
        driver.TakeOverIfAbandoned();
    }
}
