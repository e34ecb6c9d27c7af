namespace Fenwaith.Content;

/// <summary>The panel with the player's reward, rank and medals, and the button for the next battle.</summary>
internal static class RewardPanel
{
    private const float Width = 480;

    public static Node Build(ResultsPage results, PlayerStats ownStats)
    {
        var (premiumCoins, normalCoins) = ownStats.Reward.CoinsWithAndWithoutPremium;
        var experience = ownStats.Reward.Experience;
        var reward = Layout.Column().Gap(18).Pad(22).Width(Width).With(Frames.CreatePanel()).Named("Reward").WithChildren(
            Layout.Row().Gap(12).WithChildren(
                BuildEarnings(UiText.WithPremium, premiumCoins, experience, isPaid: ownStats.IsPlatinum, Theme.Premium),
                BuildEarnings(UiText.WithoutPremium, normalCoins, experience, isPaid: !ownStats.IsPlatinum, Theme.TextColor)),
            results.Rank.Node);
        foreach (var pair in results.Medals.Medals.Chunk(2)) reward.Add(Layout.Row(pair).Gap(8).Height(58));
        var hasNext = BattleLauncher.IsNextBattleOffered;
        if (hasNext) reward.Add(Buttons.BuildPrimaryButton(UiText.NextBattle, results.OnClickPlayButton, IconSet.Play));
        var menuButton = hasNext
            ? Buttons.BuildSecondaryButton(UiText.MainMenu, results.OnClickMainMenuButton)
            : Buttons.BuildPrimaryButton(UiText.MainMenu, results.OnClickMainMenuButton);
        return reward.WithChildren(UnreadBadge.AddTo(menuButton, isGameResult: true));
    }

    /// <summary>The reward with or without a premium account. The reward that the player doesn't get is dimmed.</summary>
    private static Node BuildEarnings(Phrase name, int coins, int experience, bool isPaid, Color color)
    {
        var experienceText = UiText.ExperienceAmount.Format(NumberFormatter.FormatGrouped(experience));
        return Layout.Column().Gap(9).Pad(18, 14).CrossAlign(Alignment.Start).WithSunkenBackground(12).Grow().Named(name.Name).WithChildren(
            Layout.Row().Gap(8).WithChildren(
                Icons.BuildIcon(IconSet.Diamond, 18, GetColor(color)),
                Layout.Text(name, Theme.SmallFontSize, GetColor(color), FontWeight.SemiBold)),
            Layout.Row().Gap(10).WithChildren(
                Icons.BuildIcon(IconSet.Coin, 30, GetColor(Theme.Coin)),
                Layout.BuildValue(NumberFormatter.FormatGrouped(coins), Theme.HeadFontSize, GetColor(Theme.TextColor))),
            Layout.Row().Gap(12).WithChildren(
                Icons.BuildIcon(IconSet.Star, 22, GetColor(Theme.PrimaryColor)),
                Layout.BuildValue(experienceText, Theme.BodyFontSize, GetColor(Theme.TextColor))));

        Color GetColor(Color normalColor) => isPaid ? normalColor : Theme.FaintText;
    }
}
