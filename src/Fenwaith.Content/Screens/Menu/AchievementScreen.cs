namespace Fenwaith.Content;

/// <summary>The page with the achievement that the player is working towards: its goal, the progress and the reward.</summary>
public static class AchievementScreen
{
    private const float BarHeight = 38;

    public static Node Build(UserSettings profile)
    {
        var (arrows, arrowRow) = AchievementArrows.Build(size: 22, Theme.PrimaryTextColor.Fade(0.55f));
        var window = new AchievementWindow
        {
            Profile = profile,
            QuestName = Labels.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.Bold),
            QuestText = Labels.CreateLabel("", Theme.BodyFontSize, Theme.MutedText).WithWrapping(),
            PercentText = Labels.CreateLabel("", Theme.LeadFontSize, alignment: Alignment.End, weight: FontWeight.SemiBold),
            ProgressBar = new(),
            Arrows = arrows,
            RewardText = Labels.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold),
            RewardGoldText = Labels.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold),
            Reward = Layout.Row().Gap(24).Align(Alignment.Centre).Height(64).WithSunkenBackground(),
        };
        var progressBar = ProgressBars.BuildProgressBar(window.ProgressBar, Theme.PrimaryColor, BarHeight).WithChildren(arrowRow.Fill());
        var reward = window.Reward.WithChildren(
            Layout.Text(UiText.Reward, Theme.SmallFontSize, Theme.MutedText),
            Prices.BuildMoney(window.RewardText),
            Prices.BuildMoney(window.RewardGoldText, isGold: true));
        var frame = Dialogs.BuildFrame(IconSet.Trophy, Theme.Gold, window.QuestName,
            Layout.Text(window.QuestText),
            Layout.Space(4),
            Layout.Row(progressBar.Grow(), Layout.Text(window.PercentText).Width(70)).Gap(12),
            reward);
        frame.WithChildren(Dialogs.BuildCloseButton(window.Close)).Pin(PinPoint.Centre);
        return Pages.BuildFadingPage("AchievementWindow", window, overlayOpacity: 0.7f, frame);
    }
}
