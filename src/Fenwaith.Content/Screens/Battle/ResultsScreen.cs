namespace Fenwaith.Content;

/// <summary>What the battle has earned: the own side on the left, the own reward on the right with the way on below it.</summary>
public static class ResultsScreen
{
    private const float RewardWidth = 480, MedalWidth = 214;

    // Columns of the table.
    private const float Vehicle = 190, Figure = 84, Count = 58, Medals = 110, Gold = 74;

    [Scene(AppConstant.SceneGameResults)]
    internal static Node Build()
    {
        GameResultsManageruUI.SetupTestData();
        var levelUp = LevelUp(out var newRank, out var newLevel);
        var medals = MedalsOf(GameStats.Instance.GetMyPlayerStats()).Select(static medal => Medal(medal.Sign, medal.Name, medal.Gold)).ToArray();
        var (medalSound, counting) = (new Speaker { Sound = Library.Find<Sound>("SOUNDS/SignalGood"), Volume = 0.8f }, new Speaker { Sound = Library.Find<Sound>("SOUNDS/Counting"), Loops = true });
        var rank = Rank(counting, levelUp, newRank, newLevel, out var ranking);
        var (gift, question) = (ResultsOffers.Gift(), ResultsOffers.Question(out var asking));
        var results = new GameResultsManageruUI { panelUserRanking = ranking, Medals = new() { Medals = medals, Sound = medalSound }, Gift = gift, Question = asking };
        return new("Results")
        {
            new Node("BackEndManager") { new BackEndManager() }, ResultsStage.Build(GameStats.Instance),
            new Node("GameResults")
            {
                new ScreenLayer(), results, results.Medals, medalSound, MenuScene.Music(out var music, volume: 0.35f), music, Frames.Veils(130, 560), Headline(),
                Dialogs.Escape(results.OnClickMainMenuButton),
                Kit.Row(Kit.Column(OwnSide(), Extras(gift)).Gap(20).Grow(), Reward(results, rank, medals))
                    .Gap(20).Across(1).PinEdge(isTop: false, margin: Theme.ScreenMargin).Named("Panels"),
                question, levelUp,
                ShopScreen.Build(dimness: 0.94f),
            }.ByKeys(),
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
        if (TeamPlay.IsBrigadeWar && TeamPlay.MayWarGoOn) headline.Add(Badge(Kit.Text(Words.WarMayGoOn))); // the others may wait there already
        if (AppManager.IsDebugNet) headline.Add(Kit.Text(Frames.Text(UserSettings.Instance.RoomName, hasShade: true)));
        var own = GameStats.Instance.GetMyPlayerStats();
        if (own.TierBonus > 0) headline.Add(Bonus(Words.TierBonus.With(Theme.Roman(own.TankTier)), own.TierBonus));
        if (own.CtfBonus > 0) headline.Add(Bonus(own.CapturedPoints >= 1 ? Words.BaseBonus : Words.FlagBonus, own.CtfBonus));
        return headline;
    }

    private static Node Bonus(Phrase name, int coins) => Badge(Kit.Text(name, color: Theme.Soft), Parts.Money(coins));
    private static Node Badge(params Node[] parts) => Kit.Row(parts).Gap(14).Pad(18, 0).High(44).With(Frames.Panel(22));

    // ---- the own side ----

    private static Node OwnSide()
    {
        var table = Kit.Column(Heading()).Gap(4).Pad(14, 12).With(Frames.Panel()).Named("OwnSide");
        var battle = GameStats.Instance;
        foreach (var player in battle.GameResult == GameResultEnum.NA ? [battle.GetMyPlayerStats()] : battle.GetMyTeamPlayersSortedByXP()) table.Add(Line(player));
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
        if (player.IsPlatinum || TankManager.Instance.GetTank(player.TankId).IsAceTank) name.Add(Parts.Sign(Signs.Diamond, 17, Theme.Premium));
        if (player.HasCapturedEnemyFlag) name.Add(Parts.Sign(Signs.Flag, 18, Theme.Enemy));
        if (player.HasReturnedYouFlag) name.Add(Parts.Sign(Signs.Flag, 18, Theme.Friend));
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
        if (player.AceGunner) yield return (Signs.Scope, Words.AceGunner, StaticIdentifiers.GoldForAceGunner);
        if (player.TankKiller) yield return (Signs.Crown, Words.DroneKiller, StaticIdentifiers.GoldForDroneKiller);
        if (player.Defender) yield return (Signs.Shield, Words.Defender, StaticIdentifiers.GoldForDefender);
    }

    /// <summary>What else can be done here.</summary>
    private static Node Extras(CommercialController gift)
    {
        RewardedAdsManager videos = null!;
        var coins = Buttons.Quiet(Words.FreeCoins, () => videos.OnClickFreeCoins(), Signs.Film);
        videos = new() { FreeCoinsButton = coins, GiftButton = gift.FreeCoinsButton };
        var shop = Buttons.Quiet(Words.Shop, static () => ShopPanelController.Instance?.Open(ShoppingEnum.Golds), Signs.Shop);
        return Kit.Row(shop, coins, gift.FreeCoinsButton, ShowroomScreen.Share("shfbrs")).Gap(12).With(videos, gift).Named("Extras");
    }

    // ---- the own reward ----

    private static Node Reward(GameResultsManageruUI results, Node rank, Node[] medals)
    {
        var own = GameStats.Instance.GetMyPlayerStats();
        var (withPremium, without) = own.CoinsWithAndWithoutPremium;
        var reward = Kit.Column(
            Kit.Row(Earned(Words.WithPremium, withPremium, own.XP, isPaid: own.IsPlatinum, Theme.Premium), Earned(Words.WithoutPremium, without, own.XP, isPaid: !own.IsPlatinum, Theme.Text)).Gap(12),
            rank).Gap(18).Pad(22).Wide(RewardWidth).With(Frames.Panel()).Named("Reward");
        foreach (var pair in medals.Chunk(2)) reward.Add(Kit.Row(pair).Gap(8).High(58));
        if (!GameResultsManageruUI.IsNextBattleOffered) return reward.And(MessagesScreen.WithNews(Buttons.Main(Words.MainMenu, results.OnClickMainMenuButton), isGameResult: true));
        return reward.And(
            Buttons.Main(Words.NextBattle, results.OnClickPlayButton, Signs.Play),
            MessagesScreen.WithNews(Buttons.Quiet(Words.MainMenu, results.OnClickMainMenuButton), isGameResult: true));
    }

    /// <summary>Both ways to be paid; the one that does not apply stays dim.</summary>
    private static Node Earned(Phrase name, int coins, int experience, bool isPaid, Color color)
    {
        var (ink, sign) = isPaid ? (Theme.Text, color) : (Theme.Faint, Theme.Faint);
        return Kit.Column(
            Kit.Row(Parts.Sign(Signs.Diamond, 18, sign), Kit.Text(name, Theme.Small, sign, FontWeight.SemiBold)).Gap(8),
            Kit.Row(Parts.Sign(Signs.Coin, 30, isPaid ? Theme.Coin : Theme.Faint), Kit.Value(NumberFormatter.Grouped(coins), Theme.Head, ink)).Gap(10),
            Kit.Row(Parts.Sign(Signs.Star, 22, isPaid ? Theme.Action : Theme.Faint), Kit.Value(Words.ExperienceOf.With(NumberFormatter.Grouped(experience)), Theme.Body, ink)).Gap(12))
            .Gap(9).Pad(18, 14).Across(-1).Sunken(12).Grow().Named(name.Name);
    }

    private static Node Rank(Speaker counting, Node levelUp, InsigniaView newRank, Label newLevel, out PanelUserRankinguUI ranking)
    {
        var (counted, goal) = (new Plate(), new Plate());
        var (level, points) = (Frames.Text("", Theme.Lead, weight: FontWeight.SemiBold, side: -1), Frames.Text("", Theme.Lead, Theme.Good, side: 1, weight: FontWeight.SemiBold));
        var badge = Insignias.Badge(74, out var rank, counted);
        ranking = new()
        {
            Rank = rank, levelNumber = level, vasksNumber = points, Goal = goal, levelUp = levelUp, NewRank = newRank, NewLevel = newLevel, countingSound = counting,
        };
        return Kit.Row(badge, Kit.Column(
            Kit.Row(Kit.Text(level), Kit.Space(), Kit.Text(points)), Parts.Bar(counted, Theme.Action, 10, goal),
            Kit.Text(Words.NewLevelPays.With(NumberFormatter.Grouped(UserRanking.LevelUpBonusCoins)), Theme.Small, Theme.Soft)).Gap(8).Grow()).Gap(18).With(ranking, counting).Named("Rank");
    }

    /// <summary>Lies over the page for a few seconds and stops no click.</summary>
    private static Node LevelUp(out InsigniaView rank, out Label level)
    {
        level = Frames.Text("", 110, weight: FontWeight.Bold);
        var band = Kit.Column(
            Kit.Row(Insignias.Badge(146, out rank), Kit.Column(Kit.Text(Words.NewLevel, Theme.Title, Theme.Action, FontWeight.SemiBold), Kit.Text(level)).Gap(0)).Gap(34),
            Kit.Row(Kit.Text(Words.Bonus, Theme.Lead, Theme.Soft), Parts.Money(UserRanking.LevelUpBonusCoins, size: Theme.Title)).Gap(16))
            .Gap(16).Across(0).Along(0).High(320)
            .With(new Plate { Radius = 2, Color = Theme.Scrim with { A = 0.96f }, Line = Theme.Action, LineBottom = Theme.Action, LineWidth = 2 }, ComesIn());
        (band.Area.AnchorLow, band.Area.AnchorHigh, band.Area.OffsetLow, band.Area.OffsetHigh) = (new(0, 0.5f), new(1, 0.5f), new(-4, 0), new(4, 0));
        return new Node("LevelUp", on: false) { band, new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/upgrade"), PlaysAtOnce = true } }.Fill();
    }

    private static Node Medal(Sketch sign, Phrase name, int gold)
    {
        var sparks = LightBurst.Build(out var burst);
        burst.Play(); // as soon as the medal is there
        var medal = Kit.Row(
            Kit.Column(sparks, Parts.Sign(sign, 31, Theme.Gold)).Across(0).Along(0).Size(58, 58)
                .With(new Plate { Radius = 29, Color = Theme.Gold.Fade(0.14f), Line = Theme.Gold, LineBottom = Theme.Gold, LineWidth = 2 }),
            Kit.Column(Kit.Text(name, Theme.Small, weight: FontWeight.SemiBold), Parts.Money(gold, isGold: true, Theme.Small, Theme.Gold)).Gap(3).Across(-1)).Gap(10).Wide(MedalWidth)
            .With(ComesIn()).Named(name.Name);
        medal.Area.Pivot = new(0, 0.5f); // its sign stays in the panel while it comes
        return medal;
    }

    /// <summary>Quickly, from the front.</summary>
    private static Motions ComesIn() => new(playsAtOnce: true) { { "", new Motion(0.3f, static (node, at) => node.LocalScale = new(1.5f - 0.5f * MathF.Sqrt(at))) } };
}
