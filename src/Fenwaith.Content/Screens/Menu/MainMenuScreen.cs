namespace Fenwaith.Content;

/// <summary>
/// The main menu. Its panels lie along the edges, so that the vehicle in the centre stays visible, and only the Play button stands out.
/// </summary>
public static class MainMenuScreen
{
    private const float PlayerPadding = 10;

    /// <summary>The main menu with all its pages.</summary>
    public static Node Build()
    {
        var menu = new MenuManager { Sound = new Speaker() };
        return new Node("MenuScreen")
        {
            new ScreenLayer(),
            menu,
            menu.Sound,
            BoosterScreen.CreateIconList(),
            Frames.BuildEdgeGradients(),
            BuildTopPanel(),
            BuildLeftPanel(),
            BuildRightPanel(),
            BuildMenu(),
            BuildBottomPanel(),
            OptionsScreen.Build(),
            AccountScreen.Build(),
            GarageScreen.BuildGarageSelection(),
            GarageScreen.BuildVehicleSelection(),
            ShowroomScreen.BuildVehiclePage(),
            ShowroomScreen.BuildWeaponPage(),
            ComparisonScreen.Build(),
            UpgradeScreen.Build(),
            BoosterScreen.Build(),
            StatisticsScreen.Build(),
            AchievementScreen.Build(),
            ShopScreen.Build(),
            MessagesScreen.Build(),
            ModerationScreen.Build(),
            ClanRatingScreen.Build(),
            EraScreen.Build(),
            Dialogs.CloseOnEscape(menu.HidePanels),
            BuildFrameRate(),
        }.WithKeyboardNavigation();
    }

    private static Node BuildFrameRate()
    {
        var label = Frames.CreateNumberLabel("", Theme.SmallFontSize, Theme.FaintText);
        label.IsEnabled = false;
        return new Node("Fps") { label, new FpsMeter(), new FpsView { Label = label } }.Pin(0.5f, 1, 0, -30);
    }

    // ---- top of the screen ----

    private static Node BuildTopPanel()
    {
        var moneyRow = PurchaseElements.BuildBalances(out var coinsLabel, out var goldLabel).PinToCorner(1, 1).Named("Money").WithChildren(
            Buttons.BuildSecondaryButton(UiText.Shop, OpenShop, IconSet.Shop, Dialogs.HeaderHeight),
            Buttons.BuildIconButton("MenuButton", IconSet.Menu, TopPanelController.OnClickMenu, Dialogs.HeaderHeight));
        var panel = new Node("TopPanel").PinToEdge(isTop: true).Height(120).SlideFrom(SlideAnimations.AboveScreen, out var animator)
            .WithChildren(
                BuildPlayer(out var nameController, out var rankView, out var premiumIndicator),
                moneyRow,
                BuildServerNotice());
        return panel.With(new TopPanelController
        {
            Slide = animator,
            Name = nameController,
            CoinsLabel = coinsLabel,
            GoldsLabel = goldLabel,
            RankView = rankView,
            PremiumIndicator = premiumIndicator,
        });

        static void OpenShop() => ShopPanelController.Instance?.Open(ShoppingEnum.Golds);
    }

    private static Node BuildPlayer(
        out PlayerNameController nameController, out InsigniaView rankView, out PlatinumIndicator premiumIndicator)
    {
        var progressBar = new RoundedPanel { Radius = 3.5f, Color = Theme.PrimaryColor };
        var starsRow = RankBadges.BuildStars(out var starNodes);
        var nameNode = Layout.Text(out var nameLabel, Theme.LeadFontSize, alignment: -1, weight: FontWeight.SemiBold, hasOutline: true);
        nameController = new() { NameLabel = nameLabel };
        var player = Layout.Row().Gap(18).Pad(PlayerPadding).Named("Player").WithChildren(
            RankBadges.BuildBadge(70, out rankView, progressBar, starNodes).WithChildren(HelpHand.BuildStatisticsHint()),
            Layout.Column().Gap(8).CrossAlign(-1).WithChildren(
                Layout.Row(nameNode.With(nameController).Named("PlayerName"), BuildPremiumChip(out premiumIndicator)).Gap(14),
                Layout.Row(starsRow, BuildProgressBar(progressBar).Width(150)).Gap(14)));
        player.Pin(0, 1, Theme.ScreenMargin - PlayerPadding, 24 - PlayerPadding);
        return player.MakeClickable(TopPanelController.OnClickRank, Frames.CreateHoverBackground(Theme.Radius));
    }

    private static Node BuildPremiumChip(out PlatinumIndicator indicator)
    {
        var chip = UiElements.BuildChip(out var countLabel, Theme.Premium, IconSet.Diamond).Named("Premium");
        indicator = new() { CountLabel = countLabel };
        return chip.With(indicator);
    }

    /// <summary>A notice at the top of the screen. It is shown while there is a problem, for example with the server.</summary>
    private static Node BuildServerNotice()
    {
        var line = BuildServerNoticeLine(out var notice).Height(40).With(Frames.CreatePanel(radius: 20)).Pin(0.5f, 1, 0, 104);
        return new Node("ServerNotice") { notice }.Fill().WithChildren(line);
    }

    /// <param name="notice">The component that shows and hides the notice.</param>
    internal static Node BuildServerNoticeLine(out ServerNotice notice)
    {
        var text = Frames.CreateLabel(UiText.ServerUnreachable, Theme.SmallFontSize, alignment: -1);
        var line = Layout.Row(UiElements.BuildIcon(IconSet.Warning, 20, Theme.PrimaryColor), Layout.Text(text)).Gap(12).Pad(18, 0);
        line.IsOn = false;
        notice = new() { MessageNode = line, Text = text };
        return line;
    }

    private static Node BuildProgressBar(RoundedPanel valueBar) =>
        new Node("Bar") { Frames.CreateSunkenBackground(3.5f), Frames.CreateStretchedNode("Value", valueBar) }.Height(7);

    // ---- sides of the screen ----

    private static Node BuildLeftPanel()
    {
        var headingLabel = Frames.CreateLabel(UiText.Boosters, Theme.SmallFontSize, Theme.MutedText, alignment: -1, FontWeight.SemiBold,
            hasOutline: true);
        var panel = Layout.Column(Layout.Text(headingLabel), BoosterScreen.BuildSlots(out var boosterSlots)).CrossAlign(-1)
            .Named("LeftPanel");
        panel.Pin(0, 0.5f, Theme.ScreenMargin, 42).SlideFrom(SlideAnimations.LeftOfScreen, out var animator);
        return panel.With(new LeftPanelController { Slide = animator, Slots = boosterSlots });
    }

    private static Node BuildRightPanel()
    {
        var rules = new VisibilityRules();
        var panel = Layout.Column().Gap(12).Width(214).Named("RightPanel").WithChildren(
            BuildRatingButton(out var ratingLabel),
            rules.ShowIf(static () => ChatPanelController.IsAvailable, MessagesScreen.BuildMessagesButton()),
            AchievementScreen.BuildButton(out var awardsButton),
            BuildPremiumButton());
        panel.Pin(1, 0.5f, Theme.ScreenMargin, 85).SlideFrom(SlideAnimations.RightOfScreen, out var animator);
        return panel.With(rules, new RightPanelController { Slide = animator, VRValue = ratingLabel, AchievementButton = awardsButton });
    }

    private static Node BuildRatingButton(out Label ratingLabel) =>
        Layout.Column().Gap(2).Pad(16, 14).MakeClickable(RightPanelController.OnClickRating).Named("Rating").WithChildren(
            Layout.Text(UiText.Rating, Theme.SmallFontSize, Theme.MutedText, alignment: 0),
            Layout.Text(out ratingLabel, Theme.HeadFontSize, weight: FontWeight.SemiBold));

    private static Node BuildPremiumButton()
    {
        var button = Layout.Row(UiElements.BuildIcon(IconSet.Diamond, 21, Theme.Premium), Layout.Text(UiText.Premium)).Named("Premium");
        button.Gap(16).Pad(18, 0).Height(55).MakeClickable(PlatinumButtonController.OnClick);
        return Layout.Column(button).With(new PlatinumButtonController { Button = button });
    }

    /// <summary>The list that the menu button opens, with everything that players need less often than a battle.</summary>
    private static Node BuildMenu()
    {
        var list = Layout.Column().Gap(2).Pad(12).Width(330).With(Frames.CreatePanel()).Named("MenuPanel").WithChildren(
            BuildMenuRow<TankSelectorController>(UiText.Garage, IconSet.Garage),
            BuildMenuRow<VehicleInfoDynauUI>(UiText.CompareVehicles, IconSet.Compare),
            BuildMenuRow<StatisticsController>(UiText.Statistics, IconSet.Trophy),
            BuildMenuRow(UiText.Training, IconSet.Training, BottomPanelController.StartTutorial),
            BuildDivider(),
            BuildMenuRow(UiText.Account, IconSet.Person, PanelState.AccountPanelName),
            BuildMenuRow(UiText.Options, IconSet.Gear, PanelState.OptionsPanelName),
            BuildDivider(),
            BuildMenuRow(UiText.Community, IconSet.Friends, FacebookButtonController.OnClickLikeUs).With(new FacebookButtonController()),
            BuildMenuRow(UiText.Forum, IconSet.Chat, MenuManager.ShowFenwaithForum),
            BuildMenuRow(UiText.SendFeedback, IconSet.Mail, MenuManager.SendEmail),
            BuildMenuRow(UiText.PrivacyPolicy, IconSet.Lock, MenuManager.ShowFenwaithPrivacyPolicy),
            BuildDivider(),
            BuildMenuRow(UiText.Quit, IconSet.Exit, static () => MenuManager.Instance?.ShowQuit()));
        list.Pin(1, 1, Theme.ScreenMargin, 98).SlideFrom(SlideAnimations.RightOfScreen, out var animator);
        return list.With(new MenuPanelController { Slide = animator });

        static Node BuildDivider() => Layout.Column(Frames.BuildDivider()).Pad(12, 6);
    }

    /// <summary>A row of the menu that opens a page.</summary>
    private static Node BuildMenuRow<T>(Phrase text, VectorIcon icon) where T : HangarPage =>
        BuildMenuRow(text, icon, static () => Registry<T>.NewestComponent?.ShowPanel())
            .With(new MissingPageCheck { PageName = typeof(T).Name, IsInScene = static () => Registry<T>.NewestComponent != null });

    /// <summary>A row of the menu that opens or closes a side panel.</summary>
    private static Node BuildMenuRow(Phrase text, VectorIcon icon, string panelName) =>
        BuildMenuRow(text, icon, () => MenuManager.Instance?.PlayAnimation(panelName))
            .With(new MissingPageCheck { PageName = panelName, IsInScene = () => Scenes.Find(panelName) != null });

    private static Node BuildMenuRow(Phrase text, VectorIcon icon, Action onClicked) =>
        Layout.Row(UiElements.BuildIcon(icon, 24, Theme.MutedText), Layout.Text(text)).Gap(16).Pad(16, 0).Height(48)
            .MakeClickable(onClicked, Frames.CreateHoverBackground()).Named(text.Name);

    // ---- bottom of the screen ----

    private static Node BuildBottomPanel()
    {
        var vehicle = new Button { Clicked = BottomPanelController.OnClickVehicle };
        var caption = Layout.Row().Gap(16).Pin(0.5f, 0, 0, 172).Named("Caption").WithChildren(
            UiElements.BuildTier(out var tierView),
            Layout.Text(out var nameLabel, Theme.BigFontSize, weight: FontWeight.Bold, hasOutline: true));
        nameLabel.Spacing = 2.5f;
        var upgrades = Layout.Row().Gap(10).PinToCorner(0, 0).Named("Upgrades").WithChildren(
            BuildUpgradeCard(TankUpgradeEnum.Weapon, UiText.Cannon, IconSet.Shell, out var cannon),
            BuildUpgradeCard(TankUpgradeEnum.Missiles, UiText.Missiles, IconSet.Rocket, out var rockets),
            BuildUpgradeCard(TankUpgradeEnum.Shield, UiText.Armor, IconSet.Shield, out var shield),
            BuildUpgradeCard(TankUpgradeEnum.Engine, UiText.Engine, IconSet.Engine, out var engine),
            BuildUpgradeCard(TankUpgradeEnum.Range, UiText.Sensors, IconSet.Sensor, out var sensors));
        var panel = new Node("BottomPanel").PinToEdge(isTop: false).Height(260);
        panel.SlideFrom(SlideAnimations.BelowScreen, out var animator).WithChildren(
            new Node("Vehicle", size: new(620, 430)) { vehicle }.Pin(0.5f, 0, 0, 165),
            caption,
            upgrades,
            BuildPlayButton(static () => BottomPanelController.Instance?.OnClickPlayButton(), out var premiumBattles));
        return panel.With(new BottomPanelController
        {
            Slide = animator,
            TankName = nameLabel,
            TankTier = tierView,
            firePower = cannon,
            protection = rockets,
            crew = shield,
            mobility = engine,
            viewRange = sensors,
            PremiumBattles = premiumBattles,
        });
    }

    private static Node BuildUpgradeCard(TankUpgradeEnum kind, Phrase name, VectorIcon icon, out UpgradeButtonsuUI card)
    {
        var levelBar = new RoundedPanel
        {
            Radius = 5,
            Color = Theme.SuccessColor.Mix(Color.White, 0.22f),
            BottomColor = Theme.SuccessColor,
        };
        var timerLabel = Frames.CreateNumberLabel("", Theme.TinyFontSize, Theme.PrimaryTextColor);
        var timer = UiElements.BuildBadge(timerLabel, Theme.PrimaryColor).Named("Timer");
        var node = Layout.Column().Gap(14).Pad(17, 0).Align(0).Size(208, 115).Named(name.Name).WithChildren(
            Layout.Row().Gap(14).WithChildren(
                UiElements.BuildIcon(icon, 40),
                Layout.Column().Gap(5).CrossAlign(-1).WithChildren(
                    Layout.Text(name, weight: FontWeight.SemiBold),
                    RankBadges.BuildStars(out var filledStars, out var emptyStars))),
            BuildProgressBar(levelBar).Height(10),
            timer,
            LightBurst.Build(out var burstAnimator));
        card = new()
        {
            Stars = filledStars,
            EmptyStars = emptyStars,
            ProgressBar = levelBar,
            Timer = timer,
            TimerLabel = timerLabel,
            particleBurst = burstAnimator,
        };
        return node.MakeClickable(() => UpgradeuUI.Instance?.Open(kind)).With(card);
    }

    /// <summary>The Play button, which is the largest button of the menu.</summary>
    private static Node BuildPlayButton(Action onClicked, out PlatinumIndicator premiumBattles)
    {
        var button = new Button { Clicked = onClicked, Key = Key.Enter };
        var background = new RoundedPanel { Radius = 17, ShadowBlur = 25, ShadowOffset = 6 };
        var icon = new Icon { Shape = IconSet.Play };
        var label = Frames.CreateLabel(UiText.Play, Theme.BigFontSize, alignment: -1, weight: FontWeight.Bold);
        var battlesLeftLabel = Frames.CreateLabel("", Theme.SmallFontSize, Theme.PrimaryTextColor.Fade(0.75f), alignment: -1);
        premiumBattles = new() { CountLabel = battlesLeftLabel };
        var rules = new VisibilityRules();
        var withoutPlatoonHint = rules.ShowIf(static () => PlatoonController.IsInPlatoon,
            Layout.Text(UiText.WithoutPlatoon, Theme.SmallFontSize, battlesLeftLabel.Color));
        var appearance = new ButtonAppearance { Button = button, Background = background, Label = label, Icon = icon, IsPrimary = true };
        return Layout.Row().Gap(24).Align(0).Size(438, 115).PinToCorner(1, 0).With(button, appearance, rules).Named("Play").WithChildren(
            Frames.CreateStretchedNode("Face", background),
            new Node("Sign") { icon }.Size(42, 42),
            Layout.Column(Layout.Row(Layout.Text(label), withoutPlatoonHint).Gap(12), Layout.Text(battlesLeftLabel).With(premiumBattles))
                .Gap(0).CrossAlign(-1));
    }
}
