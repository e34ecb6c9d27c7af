namespace Fenwaith.Content;

/// <summary>
/// The results of a battle. The table of the player's team is on the left; the reward and the button for the next battle are on the right.
/// </summary>
public static partial class ResultsScreen
{
    [Scene(AppConstant.SceneGameResults)]
    internal static Node Build()
    {
        GameResultsManageruUI.SetupTestData();
        var levelUp = LevelUp(out var newRank, out var newLevel);
        var own = GameStats.Instance.GetMyPlayerStats();
        Node[] medals = [.. MedalsOf(own).Select(static medal => Medal(medal.Sign, medal.Name, medal.Gold))];
        var medalSound = new Speaker { Sound = Library.Find<Sound>("SOUNDS/SignalGood"), Volume = 0.8f };
        var rank = Rank(levelUp, newRank, newLevel, out var ranking);
        var gift = ResultsOffers.Gift();
        var question = ResultsOffers.RatingRequest(out var asking);
        var results = new GameResultsManageruUI
        {
            panelUserRanking = ranking,
            Medals = new() { Medals = medals, Sound = medalSound },
            Gift = gift,
            Question = asking,
        };
        return new("Results")
        {
            new Node("BackEndManager") { new BackEndManager() },
            ResultsStage.Build(GameStats.Instance),
            new Node("GameResults")
            {
                new ScreenLayer(),
                results,
                results.Medals,
                medalSound,
                MenuScene.Music(out var music, volume: 0.35f),
                music,
                Frames.EdgeShades(130, 560),
                Headline(),
                Dialogs.CloseOnEscape(results.OnClickMainMenuButton),
                Kit.Row().Gap(20).CrossAlign(1).PinEdge(isTop: false, margin: Theme.ScreenMargin).Named("Panels").And(
                    Kit.Column(TeamTable(), Extras(gift)).Gap(20).Grow(),
                    BuildReward(results, rank, medals)),
                question,
                levelUp,
                ShopScreen.Build(dimness: 0.94f),
            }.WithKeyboard(),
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
        var title = Frames.Text(words, Theme.Huge, color, side: -1, weight: FontWeight.Bold, hasShade: true);
        var headline = Kit.Column(Kit.Text(title)).Gap(4).CrossAlign(-1).Pin(0, 1, Theme.ScreenMargin + 6, 24).Named("Headline");
        var othersMayWait = TeamPlay.IsBrigadeWar && TeamPlay.CanRejoinWar;
        if (othersMayWait) headline.Add(Badge(Kit.Text(Words.CanRejoinWar)));
        if (AppManager.IsDebugNet) headline.Add(Kit.Text(Frames.Text(UserSettings.Instance.RoomName, hasShade: true)));
        var own = GameStats.Instance.GetMyPlayerStats();
        if (own.TierBonus > 0)
            headline.Add(Bonus(Words.TierBonus.With(StringUtils.ToRoman(own.TankTier)), own.TierBonus));
        if (own.CtfBonus > 0)
            headline.Add(Bonus(own.CapturedPoints >= 1 ? Words.BaseBonus : Words.FlagBonus, own.CtfBonus));
        return headline;
    }

    private static Node Bonus(Phrase name, int coins) =>
        Badge(Kit.Text(name, color: Theme.Soft), Parts.Money(coins));

    private static Node Badge(params ReadOnlySpan<Node> parts) =>
        Kit.Row(parts).Gap(14).Pad(18, 0).Height(44).With(Frames.Panel(22));

    /// <summary>Buttons for the shop, for free coins, for a gift and for sharing a screenshot.</summary>
    private static Node Extras(CommercialController gift)
    {
        RewardedAdsManager videos = null!;
        var coins = Buttons.Secondary(Words.FreeCoins, () => videos.OnClickFreeCoins(), IconSet.Film);
        videos = new() { FreeCoinsButton = coins, Gift = gift };
        return Kit.Row().Gap(12).With(videos, gift).Named("Extras").And(
            Buttons.Secondary(Words.Shop, static () => ShopPanelController.Instance?.Open(ShoppingEnum.PremiumAccount), IconSet.Shop),
            coins,
            gift.FreeCoinsButton,
            ShowroomScreen.Share("shfbrs"));
    }

    private static IEnumerable<(VectorIcon Sign, Phrase Name, int Gold)> MedalsOf(PlayerStats player) =>
        from won in player.Medals
        let medal = StatisticsScreen.Medals.First(medal => medal.Type == won.Type)
        select (medal.Sign, medal.Name, won.Gold);
}
