namespace Fenwaith.Game;

public class CannonShowroom : ShowroomPage
{
    protected override bool IsOwned => Profile.OwnedWeapons.Contains(ItemId);

    public void ShowWeapon(int weaponId) => ShowItem(weaponId, isJustBought: false);

    public void CelebratePurchase(int weaponId) => ShowItem(weaponId, isJustBought: true);

    protected override void OnOpened() => Hangar.ShowWeaponInShowroom(ItemId);
    public override void GoBack() => Navigation.OpenCannonUpgrades(ItemId);

    protected override void ShowValues()
    {
        base.ShowValues();
        var weapon = Weapons.Get(ItemId);
        View.ShowName(weapon.Name, weapon.Tier);
        View.Offer.ShowCannon(ItemId, SelectItem, BuyItem);
    }

    protected override bool TryBuy() => Shop.TryBuyWeapon(ItemId);
    public override void SelectItem() => CannonMount.OfSelectedVehicle.Mount(ItemId, onMounted: Close);
}
