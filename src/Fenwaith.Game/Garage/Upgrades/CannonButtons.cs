namespace Fenwaith.Game;

/// <summary>The buttons for mounting and removing a cannon. They are hidden for other parts.</summary>
public sealed class CannonButtons : Component
{
    public required Node EquipButton { get; init; }
    public required Node UnequipButton { get; init; }

    public void Show(UpgradableItem subject)
    {
        var isEquipped = subject.Kind == TankUpgradeEnum.Weapon && GarageShop.IsEquipped(subject.Id);
        Node.IsOn = subject.Kind == TankUpgradeEnum.Weapon;
        EquipButton.IsOn = !isEquipped && subject.IsStageUnlocked(1);
        UnequipButton.IsOn = isEquipped;
    }
}
