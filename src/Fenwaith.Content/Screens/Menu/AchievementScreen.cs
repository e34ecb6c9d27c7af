namespace Fenwaith.Content;

/// <summary>
/// The achievement that the player is working towards: its button in the hangar, and the window that the button opens. Both show the
/// progress as ten arrows.
/// </summary>
public static class AchievementScreen
{
    private const int ArrowCount = 10;
    private const float BarHeight = 38;

    public static Node BuildButton(out AchievementButton controller)
    {
        var unseenLabel = Frames.CreateLabel("", 17, weight: FontWeight.SemiBold);
        var badge = UiElements.BuildBadge(unseenLabel, Theme.DangerColor);
        var button = Layout.Column().Gap(8).Pad(18, 13).Named("Awards").WithChildren(
            Layout.Row(UiElements.BuildIcon(IconSet.Trophy, 24, Theme.MutedText), Layout.Text(UiText.Awards)).Gap(16),
            BuildArrowRow(size: 13, Theme.PrimaryColor, Theme.FaintText.Fade(0.5f), out var arrowPanel).Height(13),
            badge,
            LightBurst.Build(out var sparksAnimator));
        button.MakeClickable(static () => AchievementWindow.Instance?.ShowPanel());
        controller = new() { Button = button, Arrows = arrowPanel, BadgeNode = badge, UnseenLabel = unseenLabel, Sparks = sparksAnimator };
        return button;
    }

    public static Node Build()
    {
        var nameLabel = Frames.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.Bold);
        var progressBar = new RoundedPanel();
        var arrowRow = BuildArrowRow(size: 22, Theme.PrimaryTextColor.Fade(0.55f), Theme.FaintText.Fade(0.5f), out var arrowPanel).Fill();
        var frame = Dialogs.BuildFrame(IconSet.Trophy, Theme.Gold, nameLabel,
            Layout.BuildWrappedText(out var textLabel, Theme.BodyFontSize, Theme.MutedText),
            Layout.Space(4),
            Layout.Row().Gap(12).WithChildren(
                UiElements.BuildProgressBar(progressBar, Theme.PrimaryColor, BarHeight).WithChildren(arrowRow).Grow(),
                Layout.Text(out var percentLabel, Theme.LeadFontSize, alignment: 1, weight: FontWeight.SemiBold).Width(70)),
            Layout.Row().Gap(24).Align(0).Height(64).WithSunkenBackground().AssignTo(out var rewardRow).WithChildren(
                Layout.Text(UiText.Reward, Theme.SmallFontSize, Theme.MutedText),
                UiElements.BuildMoney(out var coinsLabel, size: Theme.LeadFontSize),
                UiElements.BuildMoney(out var goldLabel, isGold: true, Theme.LeadFontSize)));
        frame.WithChildren(Dialogs.BuildCloseButton(static () => AchievementWindow.Instance?.HidePanel())).Pin(0.5f, 0.5f);
        return Pages.BuildFadingPage("AchievementWindow", out var animator, 0.7f, frame).With(new AchievementWindow
        {
            Slide = animator,
            QuestName = nameLabel,
            QuestText = textLabel,
            PercentText = percentLabel,
            ProgressBar = progressBar,
            Arrows = arrowPanel,
            RewardText = coinsLabel,
            RewardGoldText = goldLabel,
            Reward = rewardRow,
        });
    }

    private static Node BuildArrowRow(float size, Color reachedColor, Color remainingColor, out ArrowPanelController arrowPanel)
    {
        var arrows = Enumerable.Range(0, ArrowCount).Select(static _ => new Icon { Shape = IconSet.Right }).ToArray();
        arrowPanel = new() { Arrows = arrows, ReachedColor = reachedColor, RemainingColor = remainingColor };
        return Layout.Row([.. arrows.Select(BuildArrow)]).Named("Arrows");

        Node BuildArrow(Icon arrow) => Layout.Row(new Node("Arrow") { arrow }.Size(size, size)).Align(0).Width(1).Grow();
    }
}
