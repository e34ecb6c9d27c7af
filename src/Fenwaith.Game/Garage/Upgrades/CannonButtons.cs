namespace Fenwaith.Game;

/// <summary>The buttons for mounting and removing a cannon. They are hidden for other parts.</summary>
public sealed class CannonButtons : Component
{
    public required Node EquipButton { get; init; }
    public required Node UnequipButton { get; init; }

    public void Show(UpgradableItem item)
    {
        var isEquipped = item.Kind == TankUpgradeEnum.Weapon && CannonMount.OfSelectedVehicle.Holds(item.Id);
        Node.IsOn = item.Kind == TankUpgradeEnum.Weapon;
        EquipButton.IsOn = !isEquipped && item.IsStageUnlocked(1);
        UnequipButton.IsOn = isEquipped;
    }
}
