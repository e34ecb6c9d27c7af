namespace Fenwaith.Content;

/// <summary>The player's rank on the results page, and the banner for a new level.</summary>
internal static class RankPanel
{
    /// <summary>The player's rank, with the experience that is still missing for the next one.</summary>
    public static LevelProgressPanel Create(UserSettings profile)
    {
        var progressBar = new RoundedPanel();
        var newRankBadge = RankBadges.CreateBadge(size: 146);
        var newLevelLabel = Labels.CreateLabel("", 110, weight: FontWeight.Bold);
        var rank = new LevelProgressPanel
        {
            Profile = profile,
            RankBadge = RankBadges.CreateBadge(size: 74, progressBar),
            LevelLabel = Labels.CreateLabel("", Theme.LeadFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold),
            RemainingPointsLabel = Labels.CreateLabel("", Theme.LeadFontSize, Theme.SuccessColor, Alignment.End, weight: FontWeight.SemiBold),
            TotalBar = new(),
            LevelUpBanner = BuildLevelUpBanner(newRankBadge, newLevelLabel),
            NewRankBadge = newRankBadge,
            NewLevelLabel = newLevelLabel,
            CountingSound = new() { Sound = Library.Find<Sound>("SOUNDS/Counting"), Loops = true },
        };
        var bonusText = UiText.NextLevelReward.Format(NumberFormatter.FormatGrouped(RankLevel.BonusCoins));
        return rank.PlaceOn(Layout.Row().Gap(18).With(rank.CountingSound).Named("Rank").WithChildren(
            rank.RankBadge.Node,
            Layout.Column().Gap(8).Grow().WithChildren(
                Layout.Row(Layout.Text(rank.LevelLabel), Layout.Space(), Layout.Text(rank.RemainingPointsLabel)),
                ProgressBars.BuildProgressBar(progressBar, Theme.PrimaryColor, height: 10, rank.TotalBar),
                Layout.Text(bonusText, Theme.SmallFontSize, Theme.MutedText))));
    }

    /// <summary>The banner for a new level. It covers the page for a few seconds, but blocks no clicks.</summary>
    private static Node BuildLevelUpBanner(InsigniaView rankView, Label levelLabel)
    {
        var background = new RoundedPanel { Radius = 2, Color = Theme.Scrim with { A = 0.96f } }.WithBorder(Theme.PrimaryColor, width: 2);
        var banner = Layout.Column().Gap(16).CentreChildren().Height(320).StretchAcross(-4);
        banner.With(background, Banners.CreateShrinkAnimator(seconds: 0.3f)).WithChildren(
            Layout.Row().Gap(34).WithChildren(
                rankView.Node,
                Layout.Column().Gap(0).WithChildren(
                    Layout.Text(UiText.NewLevel, Theme.TitleFontSize, Theme.PrimaryColor, FontWeight.SemiBold),
                    Layout.Text(levelLabel))),
            Layout.Row().Gap(16).WithChildren(
                Layout.Text(UiText.Bonus, Theme.LeadFontSize, Theme.MutedText),
                Prices.BuildMoney(RankLevel.BonusCoins, size: Theme.TitleFontSize)));
        var fanfareSpeaker = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/upgrade"), AutoPlay = true };
        return new Node("LevelUp", isOn: false) { banner, fanfareSpeaker }.Fill();
    }
}
