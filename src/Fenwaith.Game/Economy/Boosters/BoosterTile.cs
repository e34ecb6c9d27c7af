namespace Fenwaith.Game;

/// <summary>Tile for one of the boosters that fit into the selected slot.</summary>
public class BoosterTile : Component
{
    public required Label BoosterText { get; init; }

    public required Icon Icon { get; init; }
    public required Color UnlockedColor { get; init; }
    public required Color LockedColor { get; init; }
    public required Node Lock { get; init; }
    public required Node SelectionMark { get; init; }
    public required Node BoosterEmitter { get; init; } // on while the booster is selected
    public BoosterId Id { get; private set; }

    public void Show(BoosterKind booster, bool isLocked, bool isSelected)
    {
        Id = booster.Id;
        BoosterText.Text = BoosterTexts.GetEffectText(booster);
        Icon.Shape = BoosterSpritesList.Instance?.Find(booster.IconName);
        Icon.Color = isLocked ? LockedColor : UnlockedColor;
        Lock.IsOn = isLocked;
        SelectionMark.IsOn = isSelected;
    }
}

/// <summary>The icons of all boosters. Each scene that shows boosters has one such list.</summary>
public sealed class BoosterSpritesList : Component, IRegistered
{
    public static BoosterSpritesList? Instance => Registry<BoosterSpritesList>.NewestComponent;

    /// <summary>Icons by name: "Ammo01" to "Ammo05", the same for "Armor", "Engine" and "ViewRange", and "Empty".</summary>
    public required IReadOnlyDictionary<string, VectorIcon> IconsByName { get; init; }

    public VectorIcon? Find(string name) => IconsByName.GetValueOrDefault(name);
}

/// <summary>One of a vehicle's four booster slots. Shows its booster, or a marker if the slot is empty.</summary>
public class BoosterSlotView : Component
{
    public required SlotId Slot { get; init; }
    public required Label BoosterText { get; init; }
    public required Node Icon { get; init; }
    public required Node EmptyMarker { get; init; }
    public required Node SelectionMark { get; init; }

    public void Setup(VehicleBoosters boosters, SlotId? selectedSlot = null)
    {
        var booster = boosters[Slot];
        BoosterText.Text = BoosterTexts.GetEffectText(booster.Kind);
        BoosterText.Node.IsOn = !booster.IsEmpty;
        Icon.IsOn = !booster.IsEmpty;
        EmptyMarker.IsOn = booster.IsEmpty;
        SelectionMark.IsOn = Slot == selectedSlot;
    }

    public void OnClickSlot() => BoosterSlotPaneluUI.Instance?.Open(Slot);
}
