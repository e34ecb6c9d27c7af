namespace Fenwaith.Game;

/// <summary>The right panel of the main menu, with the selected vehicle's rating and the player's achievements.</summary>
public sealed class RightPanelController : FramePanel, IRegistered
{
    public static RightPanelController? Instance => Registry<RightPanelController>.NewestComponent;

    public override MainMenuPanelsSide Side => MainMenuPanelsSide.Right;
    public required Label VRValue { get; init; }
    public required AchievementButton AchievementButton { get; init; }

    private static AchievementProgress Achievements => new(UserSettings.Instance.Achievements, AchievementuUIList.Instance);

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

    /// <summary>Shows a message that explains the vehicle's rating.</summary>
    public static void OnClickRating() => WindowManager.ShowWindowSystemMessage()?.SetVRInfo();
}
