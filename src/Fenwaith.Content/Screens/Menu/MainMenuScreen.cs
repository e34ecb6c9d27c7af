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
        var progressBar = new RoundedPanel { Radius = 3.5f, Color = Theme.PrimaryColor };
        var stars = RankBadges.CreateStars();
        var panel = new TopPanelController
        {
            Slide = new(),
            Name = new()
            {
                NameLabel = Frames.CreateLabel("", Theme.LeadFontSize, alignment: -1, weight: FontWeight.SemiBold, hasOutline: true),
            },
            CoinsLabel = PurchaseElements.CreateBalanceLabel(),
            GoldsLabel = PurchaseElements.CreateBalanceLabel(),
            RankView = RankBadges.CreateBadge(70, progressBar, stars.BrightStars),
            PremiumIndicator = new() { CountLabel = new() },
        };
        return new Node("TopPanel").PinToEdge(isTop: true).Height(120).SlideFrom(SlideAnimations.AboveScreen, panel.Slide).With(panel)
            .WithChildren(
                BuildPlayer(panel, stars.Node, progressBar),
                PurchaseElements.BuildBalances(panel.CoinsLabel, panel.GoldsLabel).PinToCorner(1, 1).Named("Money").WithChildren(
                    Buttons.BuildSecondaryButton(UiText.Shop, OpenShop, IconSet.Shop, Dialogs.HeaderHeight),
                    Buttons.BuildIconButton("MenuButton", IconSet.Menu, TopPanelController.OnClickMenu, Dialogs.HeaderHeight)),
                BuildServerNotice());

        static void OpenShop() => ShopPanelController.Instance?.Open(ShoppingEnum.Golds);
    }

    /// <summary>The player's rank, name and premium battles. A click opens the statistics.</summary>
    private static Node BuildPlayer(TopPanelController panel, Node stars, RoundedPanel progressBar)
    {
        var player = Layout.Row().Gap(18).Pad(PlayerPadding).Named("Player").WithChildren(
            panel.RankView.Node.WithChildren(HelpHand.BuildStatisticsHint()),
            Layout.Column().Gap(8).CrossAlign(-1).WithChildren(
                Layout.Row(
                    Layout.Text(panel.Name.NameLabel).With(panel.Name).Named("PlayerName"),
                    UiElements.BuildChip(panel.PremiumIndicator.CountLabel, Theme.Premium, IconSet.Diamond).With(panel.PremiumIndicator)
                        .Named("Premium")).Gap(14),
                Layout.Row(stars, BuildProgressBar(progressBar).Width(150)).Gap(14)));
        player.Pin(0, 1, Theme.ScreenMargin - PlayerPadding, 24 - PlayerPadding);
        return player.MakeClickable(TopPanelController.OnClickRank, Frames.CreateHoverBackground(Theme.Radius));
    }

    /// <summary>A notice at the top of the screen. It is shown while there is a problem, for example with the server.</summary>
    private static Node BuildServerNotice()
    {
        var notice = CreateServerNotice();
        notice.MessageNode.Height(40).With(Frames.CreatePanel(radius: 20)).Pin(0.5f, 1, 0, 104);
        return new Node("ServerNotice") { notice }.Fill().WithChildren(notice.MessageNode);
    }

    /// <returns>The component that shows and hides the notice. It has to be on a node that stays active.</returns>
    internal static ServerNotice CreateServerNotice()
    {
        var text = Frames.CreateLabel(UiText.ServerUnreachable, Theme.SmallFontSize, alignment: -1);
        var line = Layout.Row(UiElements.BuildIcon(IconSet.Warning, 20, Theme.PrimaryColor), Layout.Text(text)).Gap(12).Pad(18, 0);
        line.IsOn = false;
        return new() { MessageNode = line, Text = text };
    }

    private static Node BuildProgressBar(RoundedPanel valueBar) =>
        new Node("Bar") { Frames.CreateSunkenBackground(3.5f), Frames.CreateStretchedNode("Value", valueBar) }.Height(7);

    // ---- sides of the screen ----

    private static Node BuildLeftPanel()
    {
        var headingLabel = Frames.CreateLabel(UiText.Boosters, Theme.SmallFontSize, Theme.MutedText, alignment: -1, FontWeight.SemiBold,
            hasOutline: true);
        var panel = new LeftPanelController { Slide = new(), Slots = BoosterScreen.CreateSlots() };
        return Layout.Column(Layout.Text(headingLabel), BoosterScreen.BuildSlotColumn(panel.Slots)).CrossAlign(-1).Named("LeftPanel")
            .Pin(0, 0.5f, Theme.ScreenMargin, 42).SlideFrom(SlideAnimations.LeftOfScreen, panel.Slide).With(panel);
    }

    private static Node BuildRightPanel()
    {
        var rules = new VisibilityRules();
        var panel = new RightPanelController
        {
            Slide = new(),
            VRValue = Frames.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.SemiBold),
            AchievementButton = AchievementScreen.CreateButton(),
        };
        return Layout.Column().Gap(12).Width(214).Named("RightPanel").WithChildren(
            Layout.Column().Gap(2).Pad(16, 14).MakeClickable(RightPanelController.OnClickRating).Named("Rating").WithChildren(
                Layout.Text(UiText.Rating, Theme.SmallFontSize, Theme.MutedText, alignment: 0),
                Layout.Text(panel.VRValue)),
            rules.ShowIf(static () => ChatPanelController.IsAvailable, UnreadBadge.BuildMessagesButton()),
            panel.AchievementButton.Button,
            BuildPremiumButton())
            .Pin(1, 0.5f, Theme.ScreenMargin, 85).SlideFrom(SlideAnimations.RightOfScreen, panel.Slide).With(rules, panel);
    }

    private static Node BuildPremiumButton()
    {
        var button = Layout.Row(UiElements.BuildIcon(IconSet.Diamond, 21, Theme.Premium), Layout.Text(UiText.Premium)).Named("Premium");
        button.Gap(16).Pad(18, 0).Height(55).MakeClickable(PlatinumButtonController.OnClick);
        return Layout.Column(button).With(new PlatinumButtonController { Button = button });
    }

    /// <summary>The list that the menu button opens, with everything that players need less often than a battle.</summary>
    private static Node BuildMenu()
    {
        var panel = new MenuPanelController { Slide = new() };
        return Layout.Column().Gap(2).Pad(12).Width(330).With(Frames.CreatePanel()).Named("MenuPanel").WithChildren(
            BuildMenuRow<TankSelectorController>(UiText.Garage, IconSet.Garage),
            BuildMenuRow<VehicleInfoDynauUI>(UiText.CompareVehicles, IconSet.Compare),
            BuildMenuRow<StatisticsController>(UiText.Statistics, IconSet.Trophy),
            BuildMenuRow(UiText.Training, IconSet.Training, BattleLauncher.StartTutorial),
            BuildDivider(),
            BuildMenuRow(UiText.Account, IconSet.Person, PanelState.AccountPanelName),
            BuildMenuRow(UiText.Options, IconSet.Gear, PanelState.OptionsPanelName),
            BuildDivider(),
            BuildMenuRow(UiText.Community, IconSet.Friends, FacebookButtonController.OnClickLikeUs).With(new FacebookButtonController()),
            BuildMenuRow(UiText.Forum, IconSet.Chat, MenuManager.ShowFenwaithForum),
            BuildMenuRow(UiText.SendFeedback, IconSet.Mail, MenuManager.SendEmail),
            BuildMenuRow(UiText.PrivacyPolicy, IconSet.Lock, MenuManager.ShowFenwaithPrivacyPolicy),
            BuildDivider(),
            BuildMenuRow(UiText.Quit, IconSet.Exit, static () => MenuManager.Instance?.ShowQuit()))
            .Pin(1, 1, Theme.ScreenMargin, 98).SlideFrom(SlideAnimations.RightOfScreen, panel.Slide).With(panel);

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
        var panel = new BottomPanelController
        {
            Slide = new(),
            TankName = Frames.CreateLabel("", Theme.BigFontSize, weight: FontWeight.Bold, hasOutline: true),
            TankTier = UiElements.CreateTier(),
            firePower = CreateUpgradeCard(TankUpgradeEnum.Weapon, UiText.Cannon, IconSet.Shell),
            protection = CreateUpgradeCard(TankUpgradeEnum.Missiles, UiText.Missiles, IconSet.Rocket),
            crew = CreateUpgradeCard(TankUpgradeEnum.Shield, UiText.Armor, IconSet.Shield),
            mobility = CreateUpgradeCard(TankUpgradeEnum.Engine, UiText.Engine, IconSet.Engine),
            viewRange = CreateUpgradeCard(TankUpgradeEnum.Range, UiText.Sensors, IconSet.Sensor),
            PremiumBattles = new()
            {
                CountLabel = Frames.CreateLabel("", Theme.SmallFontSize, Theme.PrimaryTextColor.Fade(0.75f), alignment: -1),
            },
        };
        panel.TankName.Spacing = 2.5f;
        var vehicle = new Button { Clicked = BottomPanelController.OnClickVehicle };
        return new Node("BottomPanel").PinToEdge(isTop: false).Height(260).SlideFrom(SlideAnimations.BelowScreen, panel.Slide).With(panel)
            .WithChildren(
                new Node("Vehicle", size: new(620, 430)) { vehicle }.Pin(0.5f, 0, 0, 165),
                Layout.Row(panel.TankTier.Node, Layout.Text(panel.TankName)).Gap(16).Pin(0.5f, 0, 0, 172).Named("Caption"),
                Layout.Row().Gap(10).PinToCorner(0, 0).Named("Upgrades").WithChildren(
                    panel.firePower.Node,
                    panel.protection.Node,
                    panel.crew.Node,
                    panel.mobility.Node,
                    panel.viewRange.Node),
                BuildPlayButton(panel));
    }

    private static UpgradeButtonsuUI CreateUpgradeCard(TankUpgradeEnum kind, Phrase name, VectorIcon icon)
    {
        var stars = RankBadges.CreateStars();
        var timerLabel = Frames.CreateNumberLabel("", Theme.TinyFontSize, Theme.PrimaryTextColor);
        var card = new UpgradeButtonsuUI
        {
            Stars = stars.BrightStars,
            EmptyStars = stars.EmptyStars,
            ProgressBar = new()
            {
                Radius = 5,
                Color = Theme.SuccessColor.Mix(Color.White, 0.22f),
                BottomColor = Theme.SuccessColor,
            },
            Timer = UiElements.BuildBadge(timerLabel, Theme.PrimaryColor).Named("Timer"),
            TimerLabel = timerLabel,
            particleBurst = LightBurst.Create(),
        };
        var node = Layout.Column().Gap(14).Pad(17, 0).Align(0).Size(208, 115).Named(name.Name).WithChildren(
            Layout.Row().Gap(14).WithChildren(
                UiElements.BuildIcon(icon, 40),
                Layout.Column(Layout.Text(name, weight: FontWeight.SemiBold), stars.Node).Gap(5).CrossAlign(-1)),
            BuildProgressBar(card.ProgressBar).Height(10),
            card.Timer,
            card.particleBurst.Node);
        return card.PlaceOn(node.MakeClickable(() => UpgradeuUI.Instance?.Open(kind)));
    }

    /// <summary>The Play button, which is the largest button of the menu.</summary>
    private static Node BuildPlayButton(BottomPanelController panel)
    {
        var button = new Button { Clicked = panel.OnClickPlayButton, Key = Key.Enter };
        var background = new RoundedPanel { Radius = 17, ShadowBlur = 25, ShadowOffset = 6 };
        var icon = new Icon { Shape = IconSet.Play };
        var label = Frames.CreateLabel(UiText.Play, Theme.BigFontSize, alignment: -1, weight: FontWeight.Bold);
        var appearance = new ButtonAppearance { Button = button, Background = background, Label = label, Icon = icon, IsPrimary = true };
        var battlesLeftLabel = panel.PremiumBattles.CountLabel;
        var rules = new VisibilityRules();
        var withoutPlatoonHint = rules.ShowIf(static () => PlatoonController.IsInPlatoon,
            Layout.Text(UiText.WithoutPlatoon, Theme.SmallFontSize, battlesLeftLabel.Color));
        return Layout.Row().Gap(24).Align(0).Size(438, 115).PinToCorner(1, 0).With(button, appearance, rules).Named("Play").WithChildren(
            Frames.CreateStretchedNode("Face", background),
            new Node("Sign") { icon }.Size(42, 42),
            Layout.Column(
                Layout.Row(Layout.Text(label), withoutPlatoonHint).Gap(12),
                Layout.Text(battlesLeftLabel).With(panel.PremiumBattles)).Gap(0).CrossAlign(-1));
    }
}
