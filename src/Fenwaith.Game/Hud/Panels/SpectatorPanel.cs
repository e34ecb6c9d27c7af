namespace Fenwaith.Game;

/// <summary>The panel for spectators, with the name and the hit points of the vehicle that they are watching.</summary>
public sealed class SpectatorPanel
{
    private VehicleController? _vehicle;

    public required Node Node { get; init; }
    public required Label VehicleLabel { get; init; }

    public void Watch(VehicleController vehicle)
    {
        _vehicle = vehicle;
        Refresh();
    }

    public void Refresh()
    {
        if (_vehicle is not { } vehicle) return;
        var name = PlayerName.EscapeMarkup(vehicle.NickName);
        VehicleLabel.Text = string.Create(CultureInfo.InvariantCulture, $"{name} {vehicle.Health.Current}/{vehicle.Health.Maximum}");
    }

    public void OnVehicleDamaged(VehicleController vehicle)
    {
        if (vehicle == _vehicle) Refresh();
    }
}
