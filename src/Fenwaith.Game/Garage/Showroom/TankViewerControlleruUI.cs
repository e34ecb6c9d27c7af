namespace Fenwaith.Game;

/// <summary>The showroom page for a vehicle, which the player can view from all sides.</summary>
public sealed class TankViewerControlleruUI : ShowroomPage
{
    public static TankViewerControlleruUI? Instance => Registry<TankViewerControlleruUI>.NewestComponent;

    private int tankIdInShowRoom;
    private bool _isFromGarage;

    public void ShowTank(int tankId)
    {
        if (!IsOpen) _isFromGarage = PanelSelectorInfouUI.Instance is { IsOpen: true };
        tankIdInShowRoom = tankId;
        ShowItem();
    }

    /// <summary>Shows a vehicle that the player has just bought, and congratulates them.</summary>
    public void CelebratePurchase(int tankId)
    {
        PlayAplaus();
        ShowTank(tankId);
    }

    protected override void OnOpened() => Hangar.SelectTankInShowRoom(tankIdInShowRoom);

    /// <summary>Returns to the garage with this vehicle in front. If the vehicle was bought in the shop, returns to the hangar.</summary>
    public override void GoBack()
    {
        if (_isFromGarage || !IsOwned) PanelSelectorInfouUI.Instance?.ShowInGarage(tankIdInShowRoom);
        else Close();
    }

    protected override void ShowValues()
    {
        base.ShowValues();
        var vehicle = Tanks.Get(tankIdInShowRoom);
        View.ShowName(vehicle.Name, vehicle.Tier);
        View.vehicleAviableLabel.IsOn = Shop.CanBuyTank(tankIdInShowRoom);
        View.Offer.ShowVehicle(Shop, tankIdInShowRoom, OnClickSelectLabel, OnClickBuy);
    }

    protected override bool IsOwned => Profile.OwnedVehicles.Contains(tankIdInShowRoom);

    public override void OnClickSelectLabel()
    {
        Profile.SelectedTankId = tankIdInShowRoom;
        Close();
    }

    public void OnClickBuy()
    {
        if (Shop.TryBuyTank(tankIdInShowRoom)) PlayAplaus();
        Refresh();
    }
}
