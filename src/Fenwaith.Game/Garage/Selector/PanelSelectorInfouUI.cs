namespace Fenwaith.Game;

/// <summary>The page of a garage. It shows one vehicle at a time, with its stats and what the player can do with it.</summary>
public sealed class PanelSelectorInfouUI : HangarPage
{
    public static PanelSelectorInfouUI? Instance => Registry<PanelSelectorInfouUI>.NewestComponent;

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

    private static CameraMovementPaths? Garages => CameraMovementPaths.Instance;

    /// <summary>Opens the garage of a vehicle, with that vehicle in front.</summary>
    public void ShowInGarage(int tankId)
    {
        Garages?.GoToActual(tankId);
        if (ShowNow) Refresh();
        else ShowPanel();
    }

    protected override void OnOpened() => GarageManager.Instance?.SwitchView(PathEnum.TankSelectorInfo);

    public override void GoBack()
    {
        TankSelectorController.Instance?.CanPlayAudio = false;
        TankSelectorController.Instance?.ShowPanel();
    }

    protected override void Show()
    {
        if (Garages is not { } garages) return;
        var tankId = garages.GetActualDroneID();
        var vehicle = TankManager.Instance.GetTank(tankId);
        GarageName.Text = GarageNames[garages.CurrentGarage.GarageType];
        tankNameLabel.Text = vehicle.Name;
        Tier.Show(vehicle.Tier);
        DarkOverlay.IsOn = tankId != UserSettings.Instance.SelectedTankId;
        vehicleReadyLabel.IsOn = TankUpgrades.IsTankPurchased(tankId);
        State.Text = GarageShop.IsSelected(tankId) ? UiText.Selected : UiText.Owned;
        infoBars.Setup(tankId);
        Pager.Show(garages.CurrentGarage.Points.Count, garages.CurrentGarage.Index);
        GarageShop.ShowTankOffer(tankId, Offer, OnClickSelectTank, OnClickBuy);
    }

    /// <param name="direction">1 for the next vehicle, -1 for the previous one.</param>
    public void SwitchVehicle(int direction)
    {
        if (Garages is not { } garages) return;
        garages.MoveToVehicle(garages.CurrentGarage.Index + direction);
        Refresh();
    }

    public void OnClickSelectTank()
    {
        UserSettings.Instance.SelectedTankId = Garages!.GetActualDroneID();
        HidePanel();
    }

    public void OnClickBuy()
    {
        var tankId = Garages!.GetActualDroneID();
        if (GarageShop.TryBuyTank(tankId)) TankViewerControlleruUI.Instance?.CelebratePurchase(tankId);
        else Refresh();
    }

    /// <summary>Selects the vehicle that the player has tapped. If the player doesn't own it, opens the showroom instead.</summary>
    public void OnClickToTank()
    {
        if (DarkOverlay.IsOn && !AcceptsClicks) return; // the player probably meant to tap a garage's card, which was here a moment ago
        if (TankUpgrades.IsTankPurchased(Garages!.GetActualDroneID())) OnClickSelectTank();
        else TankViewerControlleruUI.Instance?.ShowTank(Garages.GetActualDroneID());
    }
}
