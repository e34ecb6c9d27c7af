namespace Fenwaith.Game;

/// <summary>The page that compares the stats of the selected vehicle with those of another one.</summary>
public class VehicleComparisonPage : HangarPage
{
    public required UserSettings Profile { get; init; }
    public required ComparedVehicle SelectedVehicle { get; init; }
    public required ComparedVehicle OtherVehicle { get; init; }
    public required IReadOnlyList<ComparedStat> Stats { get; init; }

    /// <summary>Markers in the list of vehicles, by vehicle id. Only the marker of the other vehicle is shown.</summary>
    public required IReadOnlyDictionary<int, Node> VehicleMarkers { get; init; }

    private int _otherVehicleId = Tanks.StarterId;

    protected override void OnOpened()
    {
        AudioController.Instance?.Play(Announcement.CompareVehicle);
        if (_otherVehicleId == Profile.SelectedTankId) _otherVehicleId = ChooseOtherVehicle();
    }

    /// <summary>Prefers vehicles that the player doesn't own, because they may be looking for their next one.</summary>
    private int ChooseOtherVehicle()
    {
        var otherVehicles = Tanks.PlayableTanks.Where(tank => tank.Id != Profile.SelectedTankId);
        var newVehicles = otherVehicles.Where(tank => !Profile.OwnedVehicles.Contains(tank.Id));
        return newVehicles.Concat(otherVehicles).First().Id;
    }

    protected override void ShowValues()
    {
        var selectedId = Profile.SelectedTankId;
        SelectedVehicle.Show(selectedId, new VehicleRating(Profile, selectedId).Value);
        OtherVehicle.Show(_otherVehicleId, new VehicleRating(Profile, _otherVehicleId).Value);
        var selectedStats = new VehicleSummary(Profile, selectedId).GetStats();
        var otherStats = new VehicleSummary(Profile, _otherVehicleId).GetStats();
        // Both lists and the rows on the page have the order of VehicleSummary.
        for (var i = 0; i < Stats.Count; i++) Stats[i].Show(selectedStats[i], otherStats[i]);
        foreach (var (tankId, marker) in VehicleMarkers) marker.IsOn = tankId == _otherVehicleId;
    }

    public void Compare(int tankId)
    {
        _otherVehicleId = tankId;
        Refresh();
    }
}

public sealed class ComparedVehicle : Component
{
    public required Label TankName { get; init; }
    public required TierView Tier { get; init; }
    public required Label RatingLabel { get; init; }
    public required BackgroundLoader Picture { get; init; }
    public required Node ShineEffect { get; init; }

    private int _tankId;

    public void Show(int tankId, float rating)
    {
        var vehicle = Tanks.Get(tankId);
        TankName.Text = vehicle.Name;
        Tier.Show(vehicle.Tier);
        RatingLabel.Text = UpgradeRating.ToUiNumber(rating);
        Picture.Path = vehicle.ImagePath;
        if (tankId == _tankId) return;
        _tankId = tankId;
        ShineEffect.IsOn = false; // restarts the effect
        ShineEffect.IsOn = true;
    }
}

/// <summary>Compares a stat of two vehicles with bars that grow from the centre. Highlights the better one.</summary>
public sealed class ComparedStat : Component
{
    public required Label OwnValue { get; init; }
    public required Label OtherValue { get; init; }
    public required GrowingBar OwnBar { get; init; }
    public required GrowingBar OtherBar { get; init; }
    public required Color DefaultColor { get; init; }
    public required Color BetterValueColor { get; init; }

    public void Show(VehicleStat own, VehicleStat other)
    {
        OwnValue.Text = own.Text;
        OwnValue.Color = own.Fraction > other.Fraction ? BetterValueColor : DefaultColor;
        OwnBar.Show(own.Fraction, OwnValue.Color);
        OtherValue.Text = other.Text;
        OtherValue.Color = other.Fraction > own.Fraction ? BetterValueColor : DefaultColor;
        OtherBar.Show(other.Fraction, OtherValue.Color);
    }
}

/// <summary>A bar that fills a fraction of its row. The screen that contains it adds a panel to the filled part.</summary>
public sealed class GrowingBar
{
    private const float Height = 9, MinWidth = 0.01f; // the row widens both parts according to their weights

    public Node Value { get; } = new("Value", size: new(MinWidth, Height));
    public Node Empty { get; } = new("Empty", size: new(MinWidth, Height));

    public void Show(float fraction, Color color)
    {
        Value.Area.GrowWeight = fraction;
        Empty.Area.GrowWeight = 1 - fraction;
        Value.Get<RoundedPanel>()!.Color = color;
    }
}
