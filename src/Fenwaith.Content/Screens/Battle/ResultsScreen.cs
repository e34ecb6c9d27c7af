namespace Fenwaith.Content;

/// <summary>The screen after a battle, with the team's results, the reward, and what to do next.</summary>
internal static class ResultsScreen
{
    [Scene(AppConstant.SceneGameResults)]
    internal static Node Build()
    {
        var (profile, userManager, stats) = (UserSettings.Instance, UserManager.Instance, GameStats.Instance);
        SampleStats.RegisterIfEmpty(stats); // so that developers can open this scene without a battle
        var ownStats = stats.GetMyPlayerStats();
        var results = CreatePage(profile, stats, ownStats, userManager.Rewards);
        var music = MenuScene.CreateMusic(volume: 0.35f);
        return new("Results")
        {
            new Node("BackEndManager") { results.BackEnd },
            ResultsStage.Build(stats, profile.Options.IsLowQuality),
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
                BuildHeadline(stats.GameResult, ownStats, profile.RoomName),
                Dialogs.BuildEscapeButton(results.OnClickMainMenuButton),
                BuildPanels(
                    Layout.Column(ResultsTable.Build(stats), BuildExtraButtons(results.GiftOffer, userManager.Rewards)).Gap(20).Grow(),
                    RewardPanel.Build(results, ownStats)),
                results.RatingPrompt.Node,
                results.Rank.LevelUpBanner,
                ShopScreen.Build(profile, userManager.Wallet, Checkout.Instance, overlayOpacity: 0.94f),
            }.WithKeyboardNavigation(),
        };
    }

    private static ResultsPage CreatePage(UserSettings profile, GameStats stats, PlayerStats ownStats, Rewards rewards) => new()
    {
        HasOffers = !BotHostSettings.Current.IsActive,
        Profile = profile,
        Stats = stats,
        BackEnd = new(),
        Rank = RankPanel.Create(profile),
        Medals = new()
        {
            Medals = [.. Medals.GetWonBy(ownStats).Select(static medal => Medals.Build(medal.Icon, medal.Name, medal.Gold))],
            Sound = new() { Sound = Library.Find<Sound>("SOUNDS/SignalGood"), Volume = 0.8f },
        },
        GiftOffer = ResultsOffers.CreateGift(profile, rewards),
        RatingPrompt = ResultsOffers.CreateRatingRequest(profile, rewards),
    };

    private static Node BuildPanels(Node left, Node right) =>
        Layout.Row(left, right).Gap(20).CrossAlign(Alignment.End).PinToEdge(isTop: false, margin: Theme.ScreenMargin).Named("Panels");

    /// <summary>The result of the battle in large letters, with the bonuses that the player has earned below it.</summary>
    private static Node BuildHeadline(GameResultEnum result, PlayerStats ownStats, string roomName)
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
        if (DebugOptions.ReportsBattleEvents) headline.Add(Layout.Text(Labels.CreateLabel(roomName, hasOutline: true)));

        var reward = ownStats.Reward;
        var tier = RomanNumerals.Format(ownStats.TankTier);
        if (reward.TierBonus > 0) headline.Add(BuildBonus(UiText.TierBonus.Format(tier), reward.TierBonus));
        var hasCapturedBase = ownStats.CapturedPercent >= 1; // flags don't count here
        var objectiveBonusName = hasCapturedBase ? UiText.BaseBonus : UiText.FlagBonus;
        if (reward.ObjectiveBonus > 0) headline.Add(BuildBonus(objectiveBonusName, reward.ObjectiveBonus));
        return headline;
    }

    private static Node BuildBonus(Phrase name, int coins) =>
        BuildBadge(Layout.Text(name, color: Theme.MutedText), Prices.BuildMoney(coins));

    private static Node BuildBadge(params ReadOnlySpan<Node> children) =>
        Layout.Row(children).Gap(14).Pad(18, 0).Height(44).With(Frames.CreatePanel(radius: 22));

    /// <summary>Buttons for the shop, for free coins, for a gift and for sharing a screenshot.</summary>
    private static Node BuildExtraButtons(FreeCoinsOffer gift, Rewards rewards)
    {
        var videoOffer = new VideoOffer
        {
            Rewards = rewards,
            FreeCoinsButton = Buttons.BuildSecondaryButton(UiText.FreeCoins, icon: IconSet.Film),
            GiftOffer = gift,
        };
        return Layout.Row().Gap(12).With(videoOffer, gift).Named("Extras").WithChildren(
            Buttons.BuildSecondaryButton(UiText.Shop, static () => ShopPage.Instance?.Open(ShopTab.PremiumAccount), IconSet.Shop),
            videoOffer.FreeCoinsButton.WhenClicked(videoOffer.OnClickFreeCoins),
            gift.FreeCoinsButton,
            ShareButton.Build(PhotoShare.ResultsSetting));
    }
}
