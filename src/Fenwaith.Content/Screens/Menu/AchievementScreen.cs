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
        var unseenLabel = Frames.Text("", 17, weight: FontWeight.SemiBold);
        var badge = UiElements.Badge(unseenLabel, Theme.Bad);
        var button = Layout.Column().Gap(8).Pad(18, 13).Named("Awards").WithChildren(
            Layout.Row(UiElements.Icon(IconSet.Trophy, 24, Theme.MutedText), Layout.Text(UiText.Awards)).Gap(16),
            BuildArrowRow(size: 13, Theme.Action, Theme.FaintText.Fade(0.5f), out var arrowPanel).Height(13),
            badge,
            LightBurst.Build(out var sparksAnimator));
        button.Clickable(static () => AchievementWindow.Instance?.ShowPanel());
        controller = new() { Button = button, Arrows = arrowPanel, Badge = badge, UnseenLabel = unseenLabel, Sparks = sparksAnimator };
        return button;
    }

    public static Node Build()
    {
        var nameLabel = Frames.Text("", Theme.Head, weight: FontWeight.Bold);
        var progressBar = new RoundedPanel();
        var arrowRow = BuildArrowRow(size: 22, Theme.ActionText.Fade(0.55f), Theme.FaintText.Fade(0.5f), out var arrowPanel).Fill();
        var frame = Dialogs.Frame(IconSet.Trophy, Theme.Gold, nameLabel,
            Layout.WrappedText(out var textLabel, Theme.Body, Theme.MutedText),
            Layout.Space(4),
            Layout.Row().Gap(12).WithChildren(
                UiElements.ProgressBar(progressBar, Theme.Action, BarHeight).WithChildren(arrowRow).Grow(),
                Layout.Text(out var percentLabel, Theme.Lead, alignment: 1, weight: FontWeight.SemiBold).Width(70)),
            Layout.Row().Gap(24).Align(0).Height(64).WithSunkenBackground().AssignTo(out var rewardRow).WithChildren(
                Layout.Text(UiText.Reward, Theme.Small, Theme.MutedText),
                UiElements.Money(out var coinsLabel, size: Theme.Lead),
                UiElements.Money(out var goldLabel, isGold: true, Theme.Lead)));
        frame.WithChildren(Dialogs.CloseButton(static () => AchievementWindow.Instance?.HidePanel())).Pin(0.5f, 0.5f);
        return Pages.FadingPage("AchievementWindow", out var animator, 0.7f, frame).With(new AchievementWindow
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
