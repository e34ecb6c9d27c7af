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

/// <summary>The right panel of the main menu, with the selected vehicle's rating and the player's achievements.</summary>
public sealed class RightPanelController : FramePanel, IRegistered
{
    public static RightPanelController? Instance => Registry<RightPanelController>.NewestComponent;

    public override MainMenuPanelsSide Side => MainMenuPanelsSide.Right;
    public required Label VRValue { get; init; }
    public required AchievementButton AchievementButton { get; init; }

    private static AchievementProgress Achievements => new(UserSettings.Instance.Achievements, AchievementList.Instance);

    protected override void ShowValues()
    {
        VRValue.Text = UpgradeRating.ToUiNumber(new VehicleRating(UserSettings.Instance, UserSettings.Instance.SelectedTankId).Value);
        AchievementButton.Show(Achievements, AchievementNews.Current);
    }

    public override void OnFrame()
    {
        base.OnFrame();
        if (IsShown && AchievementNews.Current.TryTakeEffect()) AchievementButton.Celebrate(Achievements);
    }

    public static void OnClickRating() => MenuMessageWindow.Open()?.Show(SystemMessages.RatingInfo);
}
