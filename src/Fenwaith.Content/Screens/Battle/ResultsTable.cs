namespace Fenwaith.Content;

/// <summary>The table with the results of the player's team.</summary>
internal static class ResultsTable
{
    private const float VehicleColumnWidth = 190, MedalsColumnWidth = 110, GoldColumnWidth = 74;
    private const float LongNumberColumnWidth = 84, ShortNumberColumnWidth = 58;

    public static Node Build(GameStats battle)
    {
        var table = Layout.Column(BuildTableHeader()).Gap(4).Pad(14, 12).With(Frames.CreatePanel()).Named("OwnSide");
        var hasLeft = battle.GameResult == GameResultEnum.NA;
        foreach (var player in hasLeft ? [battle.GetMyPlayerStats()] : battle.GetMyTeamPlayersSortedByXP())
            table.Add(BuildPlayerRow(player));
        return table;
    }

    private static Node BuildTableHeader()
    {
        return Layout.Row().Pad(16, 0).Height(40).Named("Heading").WithChildren(
            BuildColumnTitle(UiText.YourTeam).Grow(),
            BuildColumnTitle(UiText.Vehicle).Width(VehicleColumnWidth),
            BuildColumnTitle(UiText.Damage, alignment: Alignment.End).Width(LongNumberColumnWidth),
            BuildColumnTitle(UiText.Kills, alignment: Alignment.End).Width(ShortNumberColumnWidth),
            BuildColumnTitle(UiText.Medals, alignment: Alignment.Centre).Width(MedalsColumnWidth),
            BuildColumnTitle(UiText.ExperienceAbbreviation, alignment: Alignment.End).Width(ShortNumberColumnWidth),
            BuildColumnTitle(UiText.Coins, alignment: Alignment.End).Width(LongNumberColumnWidth),
            BuildColumnTitle(UiText.Gold, alignment: Alignment.End).Width(GoldColumnWidth));

        static Node BuildColumnTitle(Phrase text, Alignment alignment = Alignment.Start) =>
            Layout.Text(text, Theme.SmallFontSize, Theme.FaintText, alignment: alignment);
    }

    private static Node BuildPlayerRow(PlayerStats player)
    {
        var background = new RoundedPanel
        {
            Radius = 10,
            Color = player.IsMine ? Theme.PrimaryColor.Fade(0.13f) : Color.White.Fade(0.035f),
        };
        var medals = Medals.GetWonBy(player).Select(static medal => Icons.BuildIcon(medal.Icon, 23, Theme.Gold));
        return Layout.Row().Pad(16, 0).Height(54).With(background).Named("Player").WithChildren(
            BuildPlayerName(player),
            Layout.Row(VehicleViews.BuildTier(player.TankTier),
                Layout.BuildName(player.TankName, Theme.SmallFontSize, Theme.MutedText).Grow())
                .Width(VehicleColumnWidth),
            BuildNumber(player.Damage).Width(LongNumberColumnWidth),
            BuildNumber(player.Kills).Width(ShortNumberColumnWidth),
            Layout.Row([.. medals]).Gap(6).Align(Alignment.Centre).Width(MedalsColumnWidth),
            BuildNumber(player.Reward.Experience).Width(ShortNumberColumnWidth),
            BuildNumber(player.Reward.TotalCoins).Width(LongNumberColumnWidth),
            BuildNumber(player.Reward.Gold, Theme.Gold).Width(GoldColumnWidth));

        static Node BuildNumber(int value, Color? color = null) => value == 0
            ? Layout.BuildValue("\u2013", color: Theme.FaintText, alignment: Alignment.End)
            : Layout.BuildValue(NumberFormatter.FormatGrouped(value), color: color, alignment: Alignment.End);
    }

    /// <summary>The name of a player, with icons for a premium account or vehicle and for flags.</summary>
    private static Node BuildPlayerName(PlayerStats player)
    {
        var row = Layout.Row(Layout.BuildName(player.PlayerName, color: player.IsMine ? Theme.PrimaryColor : Theme.TextColor).Grow()).Gap(8)
            .Grow();
        if (player.IsPlatinum) row.Add(Icons.BuildIcon(IconSet.Diamond, 17, Theme.Premium));
        else if (Tanks.Get(player.TankId).IsElite) row.Add(Icons.BuildIcon(IconSet.Diamond, 17, Theme.Gold));
        if (player.HasCapturedEnemyFlag) row.Add(Icons.BuildIcon(IconSet.Flag, 18, Theme.Enemy));
        if (player.HasReturnedOwnFlag) row.Add(Icons.BuildIcon(IconSet.Flag, 18, Theme.Friend));
        return row;
    }
}
