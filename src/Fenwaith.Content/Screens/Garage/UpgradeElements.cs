namespace Fenwaith.Content;

/// <summary>The elements of the upgrade page: the item's name, its stats and the countdown.</summary>
internal static class UpgradeElements
{
    public static UpgradeTitle CreateTitle(IReadOnlyDictionary<UpgradeKind, Phrase> stageTitles)
    {
        var statusLabel = new Label();
        var title = new UpgradeTitle
        {
            UpgradeName = Labels.CreateLabel("", Theme.TitleFontSize, Theme.TextColor, Alignment.Start, FontWeight.SemiBold).WithWrapping(),
            Tier = VehicleViews.CreateTier(),
            StatusBadge = Badges.BuildChip(statusLabel, Theme.SuccessColor),
            StatusLabel = statusLabel,
            StageTitles = stageTitles,
        };
        return title.PlaceOn(Layout.Row(title.Tier.Node, Layout.Text(title.UpgradeName).Grow(), title.StatusBadge).Gap(12).Named("Title"));
    }

    /// <summary>Shows a stat of the vehicle: now, after the next level, and at the end of the stage.</summary>
    public static StatRow CreateStatRow()
    {
        var row = new StatRow
        {
            StatName = Labels.CreateLabel("", Theme.BodyFontSize, Theme.MutedText, Alignment.Start),
            CurrentValue = Labels.CreateLabel("", Theme.BodyFontSize, weight: FontWeight.SemiBold),
            NextValue = Labels.CreateLabel("", Theme.LeadFontSize, Theme.SuccessColor, weight: FontWeight.SemiBold),
            Arrow = Icons.BuildIcon(IconSet.Right, 15, Theme.FaintText),
            StageEndValue = Labels.CreateLabel("", Theme.SmallFontSize, Theme.FaintText),
            StageEndNode = Layout.Row(Layout.Text(Phrase.FromText("/"), Theme.SmallFontSize, Theme.FaintText)),
            CurrentBar = new(),
            NextBar = new(),
        };
        return row.PlaceOn(Layout.Column().Gap(7).WithChildren(
            Layout.Row(
                Layout.Text(row.StatName),
                Layout.Space(),
                Layout.Text(row.CurrentValue),
                row.Arrow,
                Layout.Text(row.NextValue),
                row.StageEndNode.WithChildren(Layout.Text(row.StageEndValue))),
            ProgressBars.BuildProgressBar(row.CurrentBar, Theme.TextColor, nextValueBar: row.NextBar)));
    }

    public static UpgradeClock CreateClock()
    {
        var clock = new UpgradeClock
        {
            Duration = Layout.Row().Gap(12).Named("Duration"),
            DurationLabel = Labels.CreateLabel("", alignment: Alignment.Start),
            CountdownNode = Layout.Column().Gap(14).Pad(20, 18).WithSunkenBackground(radius: 12).Named("Countdown"),
            TimeUpgrade = Labels.CreateNumberLabel("", Theme.TitleFontSize),
            TimeBar = new(),
        };
        return clock.PlaceOn(Layout.Column().Gap(0).Named("Time").WithChildren(
            clock.Duration.WithChildren(
                Icons.BuildIcon(IconSet.Clock, 24, Theme.MutedText),
                Layout.Text(clock.DurationLabel),
                Layout.Space(),
                Layout.Text(UiText.UpgradeRunsOffline, Theme.SmallFontSize, Theme.MutedText)),
            clock.CountdownNode.WithChildren(
                Layout.Row().Gap(12).WithChildren(
                    Icons.BuildIcon(IconSet.Clock, 26, Theme.PrimaryColor),
                    Layout.Text(UiText.UpgradeInProgress, Theme.BodyFontSize, Theme.MutedText),
                    Layout.Space(),
                    Layout.Text(clock.TimeUpgrade)),
                ProgressBars.BuildProgressBar(clock.TimeBar, Theme.PrimaryColor, height: 10))));
    }
}
