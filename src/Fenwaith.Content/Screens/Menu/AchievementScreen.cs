namespace Fenwaith.Content;

/// <summary>
/// The achievement that the player is working towards: its button in the hangar, and the window that the button opens. Both show the
/// progress as ten arrows.
/// </summary>
public static class AchievementScreen
{
    private const int ArrowCount = 10;
    private const float BarHeight = 38;

    public static AchievementButton CreateButton()
    {
        var unseenLabel = Labels.CreateLabel("", 17, weight: FontWeight.SemiBold);
        var controller = new AchievementButton
        {
            Button = Layout.Column().Gap(8).Pad(18, 13).Named("Awards"),
            Arrows = CreateArrows(Theme.PrimaryColor, Theme.FaintText.Fade(0.5f)),
            BadgeNode = Badges.BuildBadge(unseenLabel, Theme.DangerColor),
            UnseenLabel = unseenLabel,
            Sparks = LightBurst.Create(),
        };
        controller.Button.MakeClickable(static () => AchievementWindow.Instance?.ShowPanel()).WithChildren(
            Layout.Row(Icons.BuildIcon(IconSet.Trophy, 24, Theme.MutedText), Layout.Text(UiText.Awards)).Gap(16),
            BuildArrowRow(controller.Arrows, size: 13).Height(13),
            controller.BadgeNode,
            controller.Sparks.Node);
        return controller;
    }

    public static Node Build()
    {
        var window = new AchievementWindow
        {
            Slide = new(),
            QuestName = Labels.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.Bold),
            QuestText = Labels.CreateLabel("", Theme.BodyFontSize, Theme.MutedText).WithWrapping(),
            PercentText = Labels.CreateLabel("", Theme.LeadFontSize, alignment: Alignment.End, weight: FontWeight.SemiBold),
            ProgressBar = new(),
            Arrows = CreateArrows(Theme.PrimaryTextColor.Fade(0.55f), Theme.FaintText.Fade(0.5f)),
            RewardText = Labels.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold),
            RewardGoldText = Labels.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold),
            Reward = Layout.Row().Gap(24).Align(Alignment.Centre).Height(64).WithSunkenBackground(),
        };
        var frame = Dialogs.BuildFrame(IconSet.Trophy, Theme.Gold, window.QuestName,
            Layout.Text(window.QuestText),
            Layout.Space(4),
            Layout.Row().Gap(12).WithChildren(
                ProgressBars.BuildProgressBar(window.ProgressBar, Theme.PrimaryColor, BarHeight)
                    .WithChildren(BuildArrowRow(window.Arrows, size: 22).Fill()).Grow(),
                Layout.Text(window.PercentText).Width(70)),
            window.Reward.WithChildren(
                Layout.Text(UiText.Reward, Theme.SmallFontSize, Theme.MutedText),
                Prices.BuildMoney(window.RewardText),
                Prices.BuildMoney(window.RewardGoldText, isGold: true)));
        frame.WithChildren(Dialogs.BuildCloseButton(window.HidePanel)).Pin(0.5f, 0.5f);
        return Pages.BuildFadingPage("AchievementWindow", window, 0.7f, frame);
    }

    private static ArrowPanelController CreateArrows(Color reachedColor, Color remainingColor) => new()
    {
        Arrows = [.. Enumerable.Range(0, ArrowCount).Select(static _ => new Icon { Shape = IconSet.Right })],
        ReachedColor = reachedColor,
        RemainingColor = remainingColor,
    };

    private static Node BuildArrowRow(ArrowPanelController arrowPanel, float size)
    {
        return Layout.Row([.. arrowPanel.Arrows.Select(BuildArrow)]).Named("Arrows");

        Node BuildArrow(Icon arrow) => Layout.Row(new Node("Arrow") { arrow }.Size(size, size)).Align(Alignment.Centre).Width(1).Grow();
    }
}
