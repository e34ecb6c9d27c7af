namespace Fenwaith.Content;

/// <summary>
/// The results of a battle. The table of the player's team is on the left; the reward and the button for the next battle are on the right.
/// </summary>
internal static class ResultsScreen
{
    [Scene(AppConstant.SceneGameResults)]
    internal static Node Build()
    {
        var stats = GameStats.Instance;
        SampleStats.RegisterIfEmpty(stats);
        var backEnd = new BackEndManager();
        var ownStats = stats.GetMyPlayerStats();
        var results = new GameResultsManageruUI
        {
            HasOffers = !BotHostSettings.Current.IsActive,
            Profile = UserSettings.Instance,
            Stats = stats,
            BackEnd = backEnd,
            Rank = RankPanel.Create(),
            Medals = new()
            {
                Medals = [.. Medals.GetWonBy(ownStats).Select(static medal => Medals.Build(medal.Icon, medal.Name, medal.Gold))],
                Sound = new() { Sound = Library.Find<Sound>("SOUNDS/SignalGood"), Volume = 0.8f },
            },
            GiftOffer = ResultsOffers.CreateGift(),
            RatingPrompt = ResultsOffers.CreateRatingRequest(),
        };
        var music = MenuScene.CreateMusic(volume: 0.35f);
        return new("Results")
        {
            new Node("BackEndManager") { backEnd },
            ResultsStage.Build(stats),
            new Node("GameResults")
            {
                new ScreenLayer(),
                results,
                new ServerReconnection(),
                results.Medals,
                results.Medals.Sound,
                music,
                music.Speaker,
                Backdrops.BuildEdgeGradients(topHeight: 130, bottomHeight: 560),
                BuildHeadline(stats.GameResult, ownStats),
                Dialogs.CloseOnEscape(results.OnClickMainMenuButton),
                Layout.Row().Gap(20).CrossAlign(Alignment.End).PinToEdge(isTop: false, margin: Theme.ScreenMargin).Named("Panels")
                    .WithChildren(
                    Layout.Column(ResultsTable.Build(stats), BuildExtraButtons(results.GiftOffer)).Gap(20).Grow(),
                    RewardPanel.Build(results, ownStats)),
                results.RatingPrompt.Node,
                results.Rank.LevelUpBanner,
                ShopScreen.Build(overlayOpacity: 0.94f),
            }.WithKeyboardNavigation(),
        };
    }

    private static Node BuildHeadline(GameResultEnum result, PlayerStats ownStats)
    {
        var (text, color) = result switch
        {
            GameResultEnum.Victory => (UiText.Victory, Theme.SuccessColor),
            GameResultEnum.Defeat => (UiText.Defeat, Theme.DangerColor),
            GameResultEnum.Draw => (UiText.Draw, Theme.TextColor),
            GameResultEnum.NetError => (UiText.ResultConnectionLost, Theme.MutedText),
            _ => (UiText.YouLeftBattle, Theme.MutedText),
        };
        var title = Labels.CreateLabel(text, Theme.HugeFontSize, color, Alignment.Start, weight: FontWeight.Bold, hasOutline: true);
        var headline = Layout.Column(Layout.Text(title)).Gap(4).CrossAlign(Alignment.Start)
            .Pin(PinPoint.TopLeft, Theme.ScreenMargin + 6, 24).Named("Headline");
        if (TeamPlay.War is { CanRejoin: true }) headline.Add(BuildBadge(Layout.Text(UiText.CanRejoinWar)));
        if (DebugOptions.ReportsBattleEvents)
            headline.Add(Layout.Text(Labels.CreateLabel(UserSettings.Instance.RoomName, hasOutline: true)));
        if (ownStats.Reward.TierBonus > 0)
            headline.Add(BuildBonus(UiText.TierBonus.Format(RomanNumerals.Format(ownStats.TankTier)), ownStats.Reward.TierBonus));
        if (ownStats.Reward.ObjectiveBonus > 0)
            headline.Add(BuildBonus(ownStats.CapturedPercent >= 1 ? UiText.BaseBonus : UiText.FlagBonus, ownStats.Reward.ObjectiveBonus));
        return headline;
    }

    private static Node BuildBonus(Phrase name, int coins) =>
        BuildBadge(Layout.Text(name, color: Theme.MutedText), Prices.BuildMoney(coins));

    private static Node BuildBadge(params ReadOnlySpan<Node> children) =>
        Layout.Row(children).Gap(14).Pad(18, 0).Height(44).With(Frames.CreatePanel(radius: 22));

    /// <summary>Buttons for the shop, for free coins, for a gift and for sharing a screenshot.</summary>
    private static Node BuildExtraButtons(FreeCoinsOffer gift)
    {
        var adsManager = new RewardedAdsManager
        {
            Rewards = UserManager.Instance.Rewards,
            FreeCoinsButton = Buttons.BuildSecondaryButton(UiText.FreeCoins, icon: IconSet.Film),
            GiftOffer = gift,
        };
        return Layout.Row().Gap(12).With(adsManager, gift).Named("Extras").WithChildren(
            Buttons.BuildSecondaryButton(UiText.Shop, static () => ShopPanelController.Instance?.Open(ShoppingEnum.PremiumAccount),
                IconSet.Shop),
            adsManager.FreeCoinsButton.WhenClicked(adsManager.OnClickFreeCoins),
            gift.FreeCoinsButton,
            ShareButton.Build(PhotoShare.ResultsSetting));
    }
}
