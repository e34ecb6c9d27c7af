namespace Fenwaith.Game;

/// <summary>The boosters of the chosen vehicle, at the left of the menu.</summary>
public sealed class LeftPanelController : FramePanel, IKnown
{
    public static LeftPanelController? Instance => Known<LeftPanelController>.One;

    public required IReadOnlyList<BoosterSlotuUI> Slots { get; init; }

    protected override void Show()
    {
        var boosters = new BoosterManagerUUI(UserSettings.Instance.SelectedTankId);
        foreach (var slot in Slots) slot.Setup(boosters);
    }
}
