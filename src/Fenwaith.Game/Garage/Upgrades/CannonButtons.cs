namespace Fenwaith.Game;

/// <summary>The buttons for mounting and removing a cannon. They are hidden for other parts.</summary>
public sealed class CannonButtons : Component
{
    public required Node EquipButton { get; init; }
    public required Node UnequipButton { get; init; }

    public void Show(UpgradableItem item)
    {
        var isMounted = item.IsCannon && CannonMount.OfSelectedVehicle.Holds(item.Id);
        var isOwned = item.IsStageUnlocked(1); // true for each stage of a cannon that the player owns
        Node.IsOn = item.IsCannon;
        EquipButton.IsOn = !isMounted && isOwned;
        UnequipButton.IsOn = isMounted;
    }
}
