namespace Fenwaith.Game;

/// <summary>The page of a garage. It shows one vehicle at a time, with its stats and what the player can do with it.</summary>
public sealed partial class PanelSelectorInfouUI : HangarPage
{
    public static PanelSelectorInfouUI? Instance => Registry<PanelSelectorInfouUI>.NewestComponent;

    public required HangarParts Hangar { get; init; }
    public required GarageShop Shop { get; init; }
    public required UserSettings Profile { get; init; }
    public GarageNavigation Navigation { get; init; } = new();

    public required Label GarageName { get; init; }
    public required IReadOnlyDictionary<GarageEnum, Phrase> GarageNames { get; init; }
    public required Label VehicleName { get; init; }
    public required TierView Tier { get; init; }
    public required InfoBarsuUI Stats { get; init; }

    /// <summary>Only shown if the player owns the vehicle.</summary>
    public required Node OwnedBadge { get; init; }

    /// <summary>The text on the badge: whether the player has selected the vehicle, or only owns it.</summary>
    public required Label OwnedBadgeLabel { get; init; }
    public required PagerView Pager { get; init; }
    public required GarageOffer Offer { get; init; }

    /// <summary>Darkens the displayed vehicle, unless the player has selected it.</summary>
    public required Node DarkOverlay { get; init; }

    private int _tankId = Tanks.StarterId;

    private CameraMovementController Garage => Hangar.Garages.CurrentGarage;
    private bool IsOwned => Profile.OwnedVehicles.Contains(_tankId);
    private bool IsSelected => _tankId == Profile.SelectedTankId;

    /// <summary>Opens the garage of a vehicle, with that vehicle in front.</summary>
    public void ShowInGarage(int tankId)
    {
        Hangar.Garages.ShowVehicle(tankId);
        if (IsOpen) Refresh();
        else Open();
    }

    protected override void OnOpened() => Hangar.Display.Show(PathEnum.TankSelectorInfo);

    public override void GoBack() => Navigation.ReturnToGarages();

    protected override void ShowValues()
    {
        _tankId = Garage.CurrentVehicleId;
        var vehicle = Tanks.Get(_tankId);
        GarageName.Text = GarageNames[Garage.GarageType];
        VehicleName.Text = vehicle.Name;
        Tier.Show(vehicle.Tier);
        Stats.Show(new VehicleSummary(Profile, _tankId).GetStats());
        DarkOverlay.IsOn = !IsSelected;
        OwnedBadge.IsOn = IsOwned;
        OwnedBadgeLabel.Text = IsSelected ? UiText.Selected : UiText.Owned;
        Pager.Show(Garage.Places.Count, Garage.Index);
        Offer.ShowVehicle(Shop, _tankId, SelectVehicle, BuyVehicle);
    }

    /// <param name="direction">1 for the next vehicle, -1 for the previous one.</param>
    public void SwitchVehicle(int direction)
    {
        Garage.MoveToVehicle(Garage.Index + direction, isSmooth: true);
        Refresh();
    }

    public void SelectVehicle()
    {
        Profile.SelectedTankId = _tankId;
        Close();
    }

    public void BuyVehicle()
    {
        if (Shop.TryBuyTank(_tankId)) Navigation.CelebrateVehicle(_tankId);
        else Refresh();
    }

    /// <summary>Selects the vehicle that the player has tapped. If the player doesn't own it, opens the showroom instead.</summary>
    public void OnVehicleTapped()
    {
        if (!IsSelected && !ClickDelay.IsOver) return; // the player probably meant to tap a garage's card, which was here a moment ago
        if (IsOwned) SelectVehicle();
        else Navigation.ShowVehicle(_tankId);
    }
}

/// <summary>Shows the stats of a vehicle as numbers and bars.</summary>
public sealed partial class InfoBarsuUI : Component
{
    public required IReadOnlyList<Label> ValueLabels { get; init; }
    public required IReadOnlyList<RoundedPanel> Bars { get; init; }

    public void Show(ImmutableArray<VehicleStat> stats)
    {
        for (var i = 0; i < stats.Length; i++)
        {
            ValueLabels[i].Text = stats[i].Text;
            Bars[i].FillFraction = stats[i].Fraction;
        }
    }
}
