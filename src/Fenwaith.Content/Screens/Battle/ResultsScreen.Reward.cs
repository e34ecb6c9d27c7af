namespace Fenwaith.Content;

// The player's reward, rank and medals.
public static partial class ResultsScreen
{
    private const float RewardWidth = 480, MedalWidth = 214;

    private static Node BuildReward(GameResultsManageruUI results, PlayerStats ownStats)
    {
        var (premiumCoins, normalCoins) = ownStats.Reward.CoinsWithAndWithoutPremium;
        var experience = ownStats.Reward.Experience;
        var reward = Layout.Column().Gap(18).Pad(22).Width(RewardWidth).With(Frames.CreatePanel()).Named("Reward").WithChildren(
            Layout.Row().Gap(12).WithChildren(
                BuildEarnings(UiText.WithPremium, premiumCoins, experience, isPaid: ownStats.IsPlatinum, Theme.Premium),
                BuildEarnings(UiText.WithoutPremium, normalCoins, experience, isPaid: !ownStats.IsPlatinum, Theme.TextColor)),
            results.panelUserRanking.Node);
        foreach (var pair in results.Medals.Medals.Chunk(2)) reward.Add(Layout.Row(pair).Gap(8).Height(58));
        var hasNext = GameResultsManageruUI.IsNextBattleOffered;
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

    /// <summary>The player's rank, with the experience that is still missing for the next one.</summary>
    private static PanelUserRankinguUI CreateRank()
    {
        var progressBar = new RoundedPanel();
        var newRankBadge = RankBadges.CreateBadge(146);
        var newLevelLabel = Labels.CreateLabel("", 110, weight: FontWeight.Bold);
        var rank = new PanelUserRankinguUI
        {
            RankBadge = RankBadges.CreateBadge(74, progressBar),
            levelNumber = Labels.CreateLabel("", Theme.LeadFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold),
            vasksNumber = Labels.CreateLabel("", Theme.LeadFontSize, Theme.SuccessColor, Alignment.End, weight: FontWeight.SemiBold),
            TotalBar = new(),
            levelUp = BuildLevelUpBanner(newRankBadge, newLevelLabel),
            NewRankBadge = newRankBadge,
            NewLevelLabel = newLevelLabel,
            countingSound = new() { Sound = Library.Find<Sound>("SOUNDS/Counting"), Loops = true },
        };
        var bonusText = UiText.NextLevelReward.Format(NumberFormatter.FormatGrouped(UserRanking.LevelUpBonusCoins));
        return rank.PlaceOn(Layout.Row().Gap(18).With(rank.countingSound).Named("Rank").WithChildren(
            rank.RankBadge.Node,
            Layout.Column().Gap(8).Grow().WithChildren(
                Layout.Row(Layout.Text(rank.levelNumber), Layout.Space(), Layout.Text(rank.vasksNumber)),
                ProgressBars.BuildProgressBar(progressBar, Theme.PrimaryColor, 10, rank.TotalBar),
                Layout.Text(bonusText, Theme.SmallFontSize, Theme.MutedText))));
    }

    /// <summary>The banner that announces a new level. It covers the page for a few seconds, but doesn't block clicks.</summary>
    private static Node BuildLevelUpBanner(InsigniaView rankView, Label levelLabel)
    {
        var background = new RoundedPanel
        {
            Radius = 2,
            Color = Theme.Scrim with { A = 0.96f },
            BorderColor = Theme.PrimaryColor,
            BorderBottomColor = Theme.PrimaryColor,
            BorderWidth = 2,
        };
        var banner = Layout.Column().Gap(16).CentreChildren().Height(320).StretchAcross(-4);
        banner.With(background, SlideAnimations.CreateShrinkAnimator(0.3f)).WithChildren(
            Layout.Row().Gap(34).WithChildren(
                rankView.Node,
                Layout.Column().Gap(0).WithChildren(
                    Layout.Text(UiText.NewLevel, Theme.TitleFontSize, Theme.PrimaryColor, FontWeight.SemiBold),
                    Layout.Text(levelLabel))),
            Layout.Row().Gap(16).WithChildren(
                Layout.Text(UiText.Bonus, Theme.LeadFontSize, Theme.MutedText),
                Prices.BuildMoney(UserRanking.LevelUpBonusCoins, size: Theme.TitleFontSize)));
        var fanfareSpeaker = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/upgrade"), AutoPlay = true };
        return new Node("LevelUp", isOn: false) { banner, fanfareSpeaker }.Fill();
    }

    private static Node BuildMedal(VectorIcon icon, Phrase name, int gold)
    {
        var sparks = LightBurst.Create();
        sparks.Play(); // the sparks start as soon as the medal appears
        var background = new RoundedPanel
        {
            Radius = 29,
            Color = Theme.Gold.Fade(0.14f),
            BorderColor = Theme.Gold,
            BorderBottomColor = Theme.Gold,
            BorderWidth = 2,
        };
        var medal = Layout.Row().Gap(10).Width(MedalWidth).With(SlideAnimations.CreateShrinkAnimator(0.3f)).Named(name.Name).WithChildren(
            Layout.Column(sparks.Node, Icons.BuildIcon(icon, 31, Theme.Gold)).CentreChildren().Size(58, 58).With(background),
            Layout.Column().Gap(3).CrossAlign(Alignment.Start).WithChildren(
                Layout.Text(name, Theme.SmallFontSize, weight: FontWeight.SemiBold),
                Prices.BuildMoney(gold, isGold: true, Theme.SmallFontSize, Theme.Gold)));
        medal.Area.Pivot = new(0, 0.5f); // keeps the medal's icon inside the panel while the medal zooms in
        return medal;
    }
}
