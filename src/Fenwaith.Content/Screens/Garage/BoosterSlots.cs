namespace Fenwaith.Content;

/// <summary>Builds a vehicle's four booster slots, as shown on the main menu and on the booster page.</summary>
public static class BoosterSlots
{
    private static readonly (SlotId Slot, VectorIcon Icon)[] _slots =
    [
        (SlotId.slot01, IconSet.Shell),
        (SlotId.slot02, IconSet.Shield),
        (SlotId.slot03, IconSet.Engine),
        (SlotId.slot04, IconSet.Sensor),
    ];

    /// <summary>The icons of all boosters. Those for the same slot share an icon.</summary>
    public static BoosterSpritesList CreateIconList()
    {
        var icons = new Dictionary<string, VectorIcon> { [BoosterKinds.Empty.IconName] = IconSet.Plus };
        foreach (var (slot, icon) in _slots)
            foreach (var booster in BoosterKinds.GetKinds(slot)) icons[booster.IconName] = icon;
        return new() { IconsByName = icons };
    }

    public static BoosterSlotView[] Create() => [.. _slots.Select(static row => CreateSlot(row.Slot, row.Icon))];

    public static Node BuildColumn(IReadOnlyList<BoosterSlotView> slots) =>
        Layout.Column([.. slots.Select(static slot => slot.Node)]).CrossAlign(Alignment.Start).Named("Slots");

    private static BoosterSlotView CreateSlot(SlotId id, VectorIcon icon)
    {
        var slot = new BoosterSlotuUI
        {
            Slot = id,
            BoosterText = Labels.CreateLabel("", Theme.TinyFontSize, weight: FontWeight.SemiBold),
            Icon = Icons.BuildIcon(icon, 34, Theme.PrimaryColor),
            EmptyMarker = Icons.BuildIcon(IconSet.Plus, 28, Theme.FaintText),
            SelectionMark = Frames.BuildSelectionOutline(),
        };
        var button = Layout.Column().Gap(6).CentreChildren().Size(80, 80).MakeClickable(slot.OnClickSlot).Named(id.ToString());
        return slot.PlaceOn(button.WithChildren(slot.Icon, slot.EmptyMarker, Layout.Text(slot.BoosterText), slot.SelectionMark));
    }
}
