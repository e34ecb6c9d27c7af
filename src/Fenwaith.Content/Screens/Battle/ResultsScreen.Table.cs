namespace Fenwaith.Content;

// The table with the results of the player's team.
public static partial class ResultsScreen
{
    // Widths of the table's columns.
    private const float Vehicle = 190, Figure = 84, Count = 58;
    private const float MedalsColumnWidth = 110, GoldColumnWidth = 74;

    private static Node TeamTable()
    {
        var table = Kit.Column(Heading()).Gap(4).Pad(14, 12).With(Frames.Panel()).Named("OwnSide");
        var battle = GameStats.Instance;
        var hasLeft = battle.GameResult == GameResultEnum.NA;
        foreach (var player in hasLeft ? [battle.GetMyPlayerStats()] : battle.GetMyTeamPlayersSortedByXP())
            table.Add(PlayerRow(player));
        return table;
    }

    private static Node Heading()
    {
        return Kit.Row().Pad(16, 0).Height(40).Named("Heading").And(
            Name(Words.YourSide).Grow(),
            Name(Words.Vehicle).Width(Vehicle),
            Name(Words.Damage, side: 1).Width(Figure),
            Name(Words.Kills, side: 1).Width(Count),
            Name(Words.Medals, side: 0).Width(MedalsColumnWidth),
            Name(Words.ExperienceShort, side: 1).Width(Count),
            Name(Words.Coins, side: 1).Width(Figure),
            Name(Words.Gold, side: 1).Width(GoldColumnWidth));

        static Node Name(Phrase words, int side = -1) =>
            Kit.Text(words, Theme.Small, Theme.Faint, side: side);
    }

    private static Node PlayerRow(PlayerStats player)
    {
        var ground = new RoundBox { Radius = 10, Color = player.IsMine ? Theme.Action.Fade(0.13f) : Color.White.Fade(0.035f) };
        var medals = MedalsOf(player).Select(static medal => Parts.Icon(medal.Sign, 23, Theme.Gold));
        return Kit.Row().Pad(16, 0).Height(54).With(ground).Named("Player").And(
            BuildPlayerName(player),
            Kit.Row(Parts.Tier(player.TankTier), Kit.Name(player.TankName, Theme.Small, Theme.Soft).Grow())
                .Width(Vehicle),
            Number(player.Damage).Width(Figure),
            Number(player.Kills).Width(Count),
            Kit.Row([.. medals]).Gap(6).Align(0).Width(MedalsColumnWidth),
            Number(player.XP).Width(Count),
            Number(player.TotalCoins).Width(Figure),
            Number(player.Gold, Theme.Gold).Width(GoldColumnWidth));

        static Node Number(int value, Color? color = null) => value == 0
            ? Kit.Value("\u2013", color: Theme.Faint, side: 1)
            : Kit.Value(NumberFormatter.FormatGrouped(value), color: color, side: 1);
    }

    /// <summary>The name of a player, with icons for a premium account or vehicle and for flags.</summary>
    private static Node BuildPlayerName(PlayerStats player)
    {
        var name = Kit.Row(Kit.Name(player.PlayerName, color: player.IsMine ? Theme.Action : Theme.Text).Grow()).Gap(8).Grow();
        if (player.IsPlatinum) name.Add(Parts.Icon(IconSet.Diamond, 17, Theme.Premium));
        else if (TankManager.Instance.GetTank(player.TankId).IsAceTank) name.Add(Parts.Icon(IconSet.Diamond, 17, Theme.Gold));
        if (player.HasCapturedEnemyFlag) name.Add(Parts.Icon(IconSet.Flag, 18, Theme.Enemy));
        if (player.HasReturnedYouFlag) name.Add(Parts.Icon(IconSet.Flag, 18, Theme.Friend));
        return name;
    }
}
