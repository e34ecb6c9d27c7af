namespace Fenwaith.Game;

/// <summary>One of a vehicle's four booster slots. Shows its booster, or a marker if the slot is empty.</summary>
public class BoosterSlotView : Component
{
    public required SlotId Slot { get; init; }
    public required Label BoosterText { get; init; }
    public required Node Icon { get; init; }
    public required Node EmptyMarker { get; init; }

    /// <summary>Marker that is shown while the player is choosing a booster for this slot.</summary>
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
