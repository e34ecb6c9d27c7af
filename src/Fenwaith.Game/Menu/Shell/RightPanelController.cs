namespace Fenwaith.Game;

/// <summary>The rating of the chosen vehicle, and what waits for the player, at the right of the menu.</summary>
public sealed class RightPanelController : FramePanel, IKnown
{
    public static RightPanelController? Instance => Known<RightPanelController>.One;

    public required Label VRValue { get; init; }
    public required AchievementButton Awards { get; init; }

    protected override void Show()
    {
        VRValue.Text = UpgradeRating.ToUiNumber(VehicleFigures.RatingOf(UserSettings.Instance.SelectedTankId));
        Awards.Show();
    }

    public override void Frame()
    {
        base.Frame();
        if (ShowNow) Awards.Celebrate();
    }

    /// <summary>Explains the number.</summary>
    public static void OnClickRating() => WindowManager.ShowWindowSystemMessage()?.SetVRInfo();
}
