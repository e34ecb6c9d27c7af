namespace Fenwaith.Game;

/// <summary>A garage's vehicles one by one: what each can do, and what the player can do with it.</summary>
public sealed class PanelSelectorInfouUI : HangarPage
{
    public static PanelSelectorInfouUI? Instance => Known<PanelSelectorInfouUI>.One;

    public required Label GarageName { get; init; }
    public required IReadOnlyDictionary<GarageEnum, Phrase> GarageNames { get; init; }
    public required Label tankNameLabel { get; init; }
    public required TierView Tier { get; init; }
    public required Node vehicleReadyLabel { get; init; }

    /// <summary>On that: whether he has it or drives it.</summary>
    public required Label State { get; init; }
    public required InfoBarsuUI infoBars { get; init; }
    public required PagerView Pager { get; init; }
    public required Offer Offer { get; init; }

    /// <summary>Keeps another vehicle than the one in use in the dark until a tap takes it along.</summary>
    public required Node Shade { get; init; }

    private static CameraMovementPaths? Garages => CameraMovementPaths.Instance;

    /// <summary>Opens the garage of a vehicle, before it.</summary>
    public void ShowAt(int tankId)
    {
        Garages?.GoToActual(tankId);
        if (ShowNow) Refresh();
        else ShowPanel();
    }

    protected override void Came() => GarageManager.Instance?.LeaveStand(PathEnum.TankSelectorInfo);

    public override void GoBack()
    {
        TankSelectorController.Instance?.CanPlayAudio = false;
        TankSelectorController.Instance?.ShowPanel();
    }

    protected override void Show()
    {
        if (Garages is not { } garages) return;
        var tankId = garages.GetActualDroneID();
        var tank = TankManager.Instance.GetTank(tankId);
        GarageName.Text = GarageNames[garages.Open.GarageType];
        tankNameLabel.Text = tank.Name;
        Tier.Show(tank.Tier);
        Shade.IsOn = tankId != UserSettings.Instance.SelectedTankId;
        vehicleReadyLabel.IsOn = TankUpgrades.IsTankPurchased(tankId);
        State.Text = GarageShop.IsDriven(tankId) ? Words.Selected : Words.Owned;
        infoBars.Setup(tankId);
        Pager.Show(garages.Open.Points.Count, garages.Open.Index);
        GarageShop.PresentTank(tankId, Offer, OnClickSelectTank, OnClickBuy);
    }

    /// <param name="by">1 to the next vehicle, -1 to the one before.</param>
    public void Turn(int by)
    {
        if (Garages is not { } garages) return;
        garages.GoTo(garages.Open.Index + by);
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
        if (GarageShop.TryBuyTank(tankId)) TankViewerControlleruUI.Instance?.Celebrate(tankId);
        else Refresh();
    }

    /// <summary>A tap on the vehicle takes it along, or shows it from all sides.</summary>
    public void OnClickToTank()
    {
        if (Shade.IsOn && !IsSeen) return; // it was meant for another garage, whose card lay there
        if (TankUpgrades.IsTankPurchased(Garages!.GetActualDroneID())) OnClickSelectTank();
        else TankViewerControlleruUI.Instance?.ShowTank(Garages.GetActualDroneID());
    }
}
