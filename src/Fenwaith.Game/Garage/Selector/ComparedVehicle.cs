namespace Fenwaith.Game;

/// <summary>One of the two vehicles that are being compared.</summary>
public sealed class ComparedVehicle : Component
{
    public required Label TankName { get; init; }
    public required TierView Tier { get; init; }
    public required Label RatingLabel { get; init; }
    public required BackgroundLoader Picture { get; init; }
    public required Node ShineEffect { get; init; }

    private int _tankId;

    public void Setup(int tankId)
    {
        var vehicle = Tanks.Get(tankId);
        TankName.Text = vehicle.Name;
        Tier.Show(vehicle.Tier);
        RatingLabel.Text = UpgradeRating.ToUiNumber(new VehicleRating(UserSettings.Instance, tankId).Value);
        Picture.Path = vehicle.ImagePath;
        if (tankId == _tankId) return;
        _tankId = tankId;
        ShineEffect.IsOn = false; // restarts the effect
        ShineEffect.IsOn = true;
    }
}
