namespace Fenwaith.Game;

public class VehicleShowroom : ShowroomPage
{
    private bool _isFromGarage;

    protected override bool IsOwned => Profile.OwnedVehicles.Contains(ItemId);

    public void ShowTank(int tankId) => ShowVehicle(tankId, isJustBought: false);

    public void CelebratePurchase(int tankId) => ShowVehicle(tankId, isJustBought: true);

    private void ShowVehicle(int tankId, bool isJustBought)
    {
        if (!IsOpen) _isFromGarage = Navigation.IsGarageOpen;
        ShowItem(tankId, isJustBought);
    }

    protected override void OnOpened() => Hangar.ShowVehicleInShowroom(ItemId);

    /// <summary>Returns to the garage with this vehicle in front. If the vehicle was bought in the shop, returns to the hangar.</summary>
    public override void GoBack()
    {
        if (_isFromGarage || !IsOwned) Navigation.OpenGarageOf(ItemId);
        else Close();
    }

    protected override void ShowValues()
    {
        base.ShowValues();
        var vehicle = Tanks.Get(ItemId);
        View.ShowName(vehicle.Name, vehicle.Tier);
        View.AvailableNotice.IsOn = Shop.CanBuyTank(ItemId);
        View.Offer.ShowVehicle(Shop, ItemId, SelectItem, BuyItem);
    }

    protected override bool TryBuy() => Shop.TryBuyTank(ItemId);

    public override void SelectItem()
    {
        Profile.SelectedTankId = ItemId;
        Close();
    }
}
