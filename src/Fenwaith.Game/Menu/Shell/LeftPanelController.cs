namespace Fenwaith.Game;

/// <summary>The left panel of the main menu, with the selected vehicle's boosters.</summary>
public sealed class LeftPanelController : FramePanel, IRegistered
{
    public static LeftPanelController? Instance => Registry<LeftPanelController>.NewestComponent;

    public override MainMenuPanelsSide Side => MainMenuPanelsSide.Left;
    public required IReadOnlyList<BoosterSlotView> Slots { get; init; }

    protected override void ShowValues()
    {
        var boosters = new VehicleBoosters(UserSettings.Instance.SelectedTankId, UserSettings.Instance);
        foreach (var slot in Slots) slot.Setup(boosters);
    }
}
