namespace Fenwaith.Content;

/// <summary>Sets the colour of a vehicle's lamps and shield once its team is known.</summary>
internal sealed class TeamColors : Component
{
    public required VehicleController Vehicle { get; init; }
    public required Material Lamps { get; init; }

    public override void OnFrame()
    {
        if (!GameManager.IsReady || GameManager.Instance!.Vehicles.Own == null) return; // the player's team isn't known yet
        Lamps.Color = Vehicle.IsEnemy ? VehiclePaints.EnemyColor : VehiclePaints.FriendColor;
        if (Vehicle.EnergyShield.Bubble?.Get<ShieldController>() is { } shield) ShieldVisuals.SetShieldColor(shield, Lamps.Color);
        IsEnabled = false;
    }
}
