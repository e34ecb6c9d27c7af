namespace Fenwaith.Game;

/// <summary>The page of a garage. It shows one vehicle at a time, with its stats and what the player can do with it.</summary>
public sealed class PanelSelectorInfouUI : HangarPage
{
    public static PanelSelectorInfouUI? Instance => Registry<PanelSelectorInfouUI>.NewestComponent;

    public required HangarParts Hangar { get; init; }
    public required GarageShop Shop { get; init; }
    public required UserSettings Profile { get; init; }

    public required Label GarageName { get; init; }
    public required IReadOnlyDictionary<GarageEnum, Phrase> GarageNames { get; init; }
    public required Label tankNameLabel { get; init; }
    public required TierView Tier { get; init; }
    public required Node vehicleReadyLabel { get; init; }

    /// <summary>Says whether the player owns the vehicle or has selected it.</summary>
    public required Label State { get; init; }
    public required InfoBarsuUI infoBars { get; init; }
    public required PagerView Pager { get; init; }
    public required GarageOffer Offer { get; init; }

    /// <summary>Darkens the displayed vehicle, unless the player has selected it.</summary>
    public required Node DarkOverlay { get; init; }

    /// <summary>The displayed vehicle.</summary>
    private int _tankId = Tanks.StarterId;

    private CameraMovementPaths Garages => Hangar.Garages;
    private bool IsOwned => Profile.OwnedVehicles.Contains(_tankId);
    private bool IsSelected => _tankId == Profile.SelectedTankId;

    /// <summary>Opens the garage of a vehicle, with that vehicle in front.</summary>
    public void ShowInGarage(int tankId)
    {
        Garages.GoToActual(tankId);
        if (IsOpen) Refresh();
        else Open();
    }

    protected override void OnOpened() => Hangar.Display.SwitchView(PathEnum.TankSelectorInfo);

    public override void GoBack() => TankSelectorController.Instance?.Reopen();

    protected override void ShowValues()
    {
        _tankId = Garages.GetActualDroneID();
        var vehicle = Tanks.Get(_tankId);
        GarageName.Text = GarageNames[Garages.CurrentGarage.GarageType];
        tankNameLabel.Text = vehicle.Name;
        Tier.Show(vehicle.Tier);
        DarkOverlay.IsOn = !IsSelected;
        vehicleReadyLabel.IsOn = IsOwned;
        State.Text = IsSelected && IsOwned ? UiText.Selected : UiText.Owned;
        infoBars.Setup(_tankId);
        Pager.Show(Garages.CurrentGarage.Points.Count, Garages.CurrentGarage.Index);
        Offer.ShowVehicle(Shop, _tankId, OnClickSelectTank, OnClickBuy);
    }

    /// <param name="direction">1 for the next vehicle, -1 for the previous one.</param>
    public void SwitchVehicle(int direction)
    {
        Garages.MoveToVehicle(Garages.CurrentGarage.Index + direction);
        Refresh();
    }

    public void OnClickSelectTank()
    {
        Profile.SelectedTankId = _tankId;
        Close();
    }

    public void OnClickBuy()
    {
        if (Shop.TryBuyTank(_tankId)) TankViewerControlleruUI.Instance?.CelebratePurchase(_tankId);
        else Refresh();
    }

    /// <summary>Selects the vehicle that the player has tapped. If the player doesn't own it, opens the showroom instead.</summary>
    public void OnClickToTank()
    {
        if (!IsSelected && !ClickDelay.IsOver) return; // the player probably meant to tap a garage's card, which was here a moment ago
        if (IsOwned) OnClickSelectTank();
        else TankViewerControlleruUI.Instance?.ShowTank(_tankId);
    }
}
