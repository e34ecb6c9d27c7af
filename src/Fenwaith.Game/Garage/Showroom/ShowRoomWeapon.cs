namespace Fenwaith.Game;

/// <summary>The showroom page for a cannon, which the player can view from all sides.</summary>
public sealed class ShowRoomWeapon : ShowroomPage
{
    public static ShowRoomWeapon? Instance => Registry<ShowRoomWeapon>.NewestComponent;

    private int weaponIdInShowRoom;

    public void ShowWeapon(int weaponId)
    {
        weaponIdInShowRoom = weaponId;
        ShowItem();
    }

    /// <summary>Shows a cannon that the player has just bought, and congratulates them.</summary>
    public void CelebratePurchase(int weaponId)
    {
        PlayAplaus();
        ShowWeapon(weaponId);
    }

    protected override void OnOpened() => Hangar.SelectWeaponInShowRoom(weaponIdInShowRoom);
    public override void GoBack() => UpgradeuUI.Instance?.ShowWeapon(weaponIdInShowRoom);

    protected override void ShowValues()
    {
        base.ShowValues();
        var weapon = Weapons.Get(weaponIdInShowRoom);
        View.ShowName(weapon.Name, weapon.Tier);
        View.Offer.ShowCannon(weaponIdInShowRoom, OnClickSelectLabel, OnClickBuy);
    }

    protected override bool IsOwned => Profile.OwnedWeapons.Contains(weaponIdInShowRoom);

    /// <summary>Mounts the cannon on the selected vehicle.</summary>
    public override void OnClickSelectLabel() => CannonMount.OfSelectedVehicle.Mount(weaponIdInShowRoom, Close);

    public void OnClickBuy()
    {
        if (Shop.TryBuyWeapon(weaponIdInShowRoom)) PlayAplaus();
        Refresh();
    }
}
