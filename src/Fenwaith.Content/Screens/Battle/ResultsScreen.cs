namespace Fenwaith.Content;

/// <summary>What the battle has earned: the own side on the left, the own reward on the right with the way on below it.</summary>
public static class ResultsScreen
{
    private const float RewardWidth = 480;

    // Columns of the table.
    private const float Vehicle = 190, Figure = 84, Count = 58, Medals = 110, Gold = 74;

    [Scene(AppConstant.SceneGameResults)]
    internal static Node Build()
    {
        var controller = new PlainResults();
        return new("Results")
        {
            controller, new Node("BackEndManager") { new BackEndManager() }, ResultsStage.Build(GameStats.Instance),
            new Node("Screen")
            {
                new ScreenLayer(), Frames.Veils(130, 560), Headline(),
                Kit.Row(OwnSide().Grow(), Reward(controller)).Gap(20).Across(1).PinEdge(isTop: false, margin: Theme.ScreenMargin).Named("Panels"),
            },
        };
    }

    private static Node Headline()
    {
        var (words, color) = GameStats.Instance.GameResult switch
        {
            GameResultEnum.Victory => (Words.Victory, Theme.Good),
            GameResultEnum.Defeat => (Words.Defeat, Theme.Bad),
            GameResultEnum.Draw => (Words.Draw, Theme.Text),
            GameResultEnum.NetError => (Words.LostConnection, Theme.Soft),
            _ => (Words.BattleLeft, Theme.Soft),
        };
        var headline = Kit.Column(Kit.Text(Frames.Text(words, Theme.Huge, color, side: -1, weight: FontWeight.Bold, hasShade: true)))
            .Gap(4).Across(-1).Pin(0, 1, Theme.ScreenMargin + 6, 24).Named("Headline");
        var own = GameStats.Instance.GetMyPlayerStats();
        return own.TierBonus == 0 ? headline : headline.And(
            Kit.Row(Kit.Text(Words.TierBonus.With(Theme.Roman(own.TankTier)), color: Theme.Soft), Parts.Money(own.TierBonus)).Gap(14).Pad(18, 0).High(44).With(Frames.Panel(22)));
    }

    // ---- the own side ----

    private static Node OwnSide()
    {
        var table = Kit.Column(Heading()).Gap(4).Pad(14, 12).With(Frames.Panel()).Named("OwnSide");
        foreach (var player in GameStats.Instance.GetMyTeamPlayersSortedByXP()) table.Add(Line(player));
        return table;
    }

    private static Node Heading()
    {
        return Kit.Row(
            Name(Words.YourSide).Grow(), Name(Words.Vehicle).Wide(Vehicle), Name(Words.Damage, 1).Wide(Figure), Name(Words.Kills, 1).Wide(Count), Name(Words.Medals, 0).Wide(Medals),
            Name(Words.ExperienceShort, 1).Wide(Count), Name(Words.Coins, 1).Wide(Figure), Name(Words.Gold, 1).Wide(Gold)).Pad(16, 0).High(40).Named("Heading");

        static Node Name(Phrase words, int side = -1) => Kit.Text(words, Theme.Small, Theme.Faint, side: side);
    }

    private static Node Line(PlayerStats player)
    {
        var name = Kit.Row(Kit.Name(player.PlayerName, color: player.IsMine ? Theme.Action : Theme.Text).Grow()).Gap(8).Grow();
        if (player.IsPlatinum) name.Add(Parts.Sign(Signs.Diamond, 17, Theme.Premium));
        if (player.HasCapturedEnemyFlag || player.HasReturnedYouFlag) name.Add(Parts.Sign(Signs.Flag, 18, Theme.Friend));
        return Kit.Row(
            name, Kit.Row(Parts.Tier(player.TankTier), Kit.Name(player.TankName, Theme.Small, Theme.Soft).Grow()).Wide(Vehicle),
            Number(player.Damage).Wide(Figure), Number(player.Kills).Wide(Count),
            Kit.Row([.. MedalsOf(player).Select(static medal => Parts.Sign(medal.Sign, 23, Theme.Gold))]).Gap(6).Along(0).Wide(Medals),
            Number(player.XP).Wide(Count), Number(player.TotalCoins).Wide(Figure), Number(player.Gold, Theme.Gold).Wide(Gold))
            .Pad(16, 0).High(54).With(new Plate { Radius = 10, Color = player.IsMine ? Theme.Action.Fade(0.13f) : Color.White.Fade(0.035f) }).Named("Player");

        static Node Number(int value, Color? color = null) => Kit.Value(value == 0 ? "\u2013" : NumberFormatter.Grouped(value), color: value == 0 ? Theme.Faint : color, side: 1);
    }

    private static IEnumerable<(Sketch Sign, Phrase Name, int Gold)> MedalsOf(PlayerStats player)
    {
        if (player.Executioner) yield return (Signs.Skull, Words.Executioner, StaticIdentifiers.GoldForExecutioner);
        if (player.TankKiller) yield return (Signs.Crown, Words.DroneKiller, StaticIdentifiers.GoldForDroneKiller);
        if (player.AceGunner) yield return (Signs.Scope, Words.AceGunner, StaticIdentifiers.GoldForAceGunner);
        if (player.Defender) yield return (Signs.Shield, Words.Defender, StaticIdentifiers.GoldForDefender);
    }

    // ---- the own reward ----

    private static Node Reward(PlainResults controller)
    {
        var own = GameStats.Instance.GetMyPlayerStats();
        var reward = Kit.Column(
            Kit.Row(Earned(Signs.Coin, Theme.Coin, own.TotalCoins), Earned(Signs.Star, Theme.Action, own.XP)).Gap(12)).Gap(16).Pad(22).Wide(RewardWidth).With(Frames.Panel()).Named("Reward");
        foreach (var medals in MedalsOf(own).Chunk(2)) reward.Add(Kit.Row([.. medals.Select(static medal => Medal(medal.Sign, medal.Name, medal.Gold))]).Gap(14));
        return reward.And(Buttons.Main(Words.NextBattle, controller.OnClickNext, Signs.Play), Buttons.Quiet(Words.MainMenu, controller.OnClickMenu).On(Key.Escape));
    }

    private static Node Earned(Sketch sign, Color color, int amount) =>
        Kit.Row(Parts.Sign(sign, 30, color), Kit.Value(NumberFormatter.Grouped(amount), Theme.Head)).Gap(10).Along(0).High(82).Sunken(12).Grow().Named("Earned");

    private static Node Medal(Sketch sign, Phrase name, int gold) => Kit.Row(
        Kit.Middle(58, Parts.Sign(sign, 31, Theme.Gold)).With(new Plate { Radius = 29, Color = Theme.Gold.Fade(0.14f), Line = Theme.Gold, LineBottom = Theme.Gold, LineWidth = 2 }),
        Kit.Column(Kit.Text(name, Theme.Small, weight: FontWeight.SemiBold), Parts.Money(gold, isGold: true, Theme.Small, Theme.Gold)).Gap(3).Across(-1)).Gap(13).Grow().Named(name.Name);
}
