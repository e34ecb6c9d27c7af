namespace Fenwaith.Game;

/// <summary>The page of a garage. Shows one vehicle at a time, with its stats and what the player can do.</summary>
public class GaragePage : HangarPage
{
    public required HangarParts Hangar { get; init; }
    public required GarageShop Shop { get; init; }
    public required UserSettings Profile { get; init; }
    public GarageNavigation Navigation { get; init; } = new();

    public required Label GarageName { get; init; }
    public required IReadOnlyDictionary<GarageEnum, Phrase> GarageNames { get; init; }
    public required Label VehicleName { get; init; }
    public required TierView Tier { get; init; }
    public required VehicleStatBars Stats { get; init; }
    public required Node OwnedBadge { get; init; }

    /// <summary>The text on the badge: whether the player has selected the vehicle, or only owns it.</summary>
    public required Label OwnedBadgeLabel { get; init; }
    public required PagerView Pager { get; init; }
    public required GarageOffer Offer { get; init; }

    /// <summary>Darkens the displayed vehicle, unless the player has selected it.</summary>
    public required Node DarkOverlay { get; init; }

    private int _shownVehicleId = Tanks.StarterId;

    private VehicleRow CurrentGarage => Hangar.Garages.CurrentGarage;
    private bool IsOwned => Profile.OwnedVehicles.Contains(_shownVehicleId);
    private bool IsSelected => _shownVehicleId == Profile.SelectedTankId;

    public void ShowInGarage(int tankId)
    {
        Hangar.Garages.ShowVehicle(tankId);
        if (IsOpen) Refresh();
        else Open();
    }

    protected override void OnOpened() => Hangar.Display.Show(HangarView.TankSelectorInfo);

    public override void GoBack() => Navigation.ReturnToGarages();

    protected override void ShowValues()
    {
        _shownVehicleId = CurrentGarage.CurrentVehicleId;
        var vehicle = Tanks.Get(_shownVehicleId);
        GarageName.Text = GarageNames[CurrentGarage.GarageType];
        VehicleName.Text = vehicle.Name;
        Tier.Show(vehicle.Tier);
        Stats.Show(new VehicleSummary(Profile, _shownVehicleId).GetStats());
        DarkOverlay.IsOn = !IsSelected;
        OwnedBadge.IsOn = IsOwned;
        OwnedBadgeLabel.Text = IsSelected ? UiText.Selected : UiText.Owned;
        Pager.Show(CurrentGarage.Places.Count, CurrentGarage.Index);
        Offer.ShowVehicle(Shop, _shownVehicleId, SelectVehicle, BuyVehicle);
    }

    /// <param name="direction">1 for the next vehicle, -1 for the previous one.</param>
    public void SwitchVehicle(int direction)
    {
        CurrentGarage.MoveToVehicle(CurrentGarage.Index + direction, isSmooth: true);
        Refresh();
    }

    public void SelectVehicle()
    {
        Profile.SelectedTankId = _shownVehicleId;
        Close();
    }

    public void BuyVehicle()
    {
        if (Shop.TryBuyTank(_shownVehicleId)) Navigation.CelebrateVehicle(_shownVehicleId);
        else Refresh();
    }

    /// <summary>Selects the tapped vehicle. If the player doesn't own it, opens the showroom instead.</summary>
    public void OnVehicleTapped()
    {
        // Right after the page has opened, the player probably meant to tap a garage's card, which was here a moment
        // ago. Tapping the selected vehicle is harmless, because it only closes the page.
        var isProbablyMistake = !IsSelected && !ClickDelay.IsOver;
        if (isProbablyMistake) return;

        if (IsOwned) SelectVehicle();
        else Navigation.ShowVehicle(_shownVehicleId);
    }
}
