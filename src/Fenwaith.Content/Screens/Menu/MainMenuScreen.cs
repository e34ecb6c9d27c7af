namespace Fenwaith.Content;

/// <summary>
/// The main menu. Its panels lie along the edges, so that the vehicle in the centre stays visible, and only the Play button stands out.
/// </summary>
public static class MainMenuScreen
{
    private const float PlayerPad = 10;

    /// <summary>The main menu with all its pages.</summary>
    public static Node Build()
    {
        var menu = new MenuManager { Sound = new Speaker() };
        return new Node("MenuScreen")
        {
            new ScreenLayer(),
            menu,
            menu.Sound,
            BoosterScreen.Icons(),
            Frames.EdgeShades(),
            BuildTopPanel(),
            BuildLeftPanel(),
            BuildRightPanel(),
            BuildMenu(),
            BuildBottomPanel(),
            OptionsScreen.Build(),
            AccountScreen.Build(),
            GarageScreen.Selector(),
            GarageScreen.VehicleInfo(),
            ShowroomScreen.Vehicle(),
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
            FramesPerSecond(),
        }.WithKeyboard();
    }

    private static Node FramesPerSecond()
    {
        var frames = Frames.Number("", Theme.Small, Theme.Faint);
        frames.IsEnabled = false;
        return new Node("Fps") { frames, new FpsMeter(), new FpsView { Label = frames } }.Pin(0.5f, 1, 0, -30);
    }

    // ---- top of the screen ----

    private static Node BuildTopPanel()
    {
        var money = Offers.Balances(out var coins, out var golds).PinCorner(1, 1).Named("Money").And(
            Buttons.Secondary(Words.Shop, OpenShop, IconSet.Shop, Dialogs.HeaderHeight),
            Buttons.Small("MenuButton", IconSet.Menu, TopPanelController.OnClickMenu, Dialogs.HeaderHeight));
        var panel = new Node("TopPanel").PinEdge(isTop: true).Height(120).SlidesFrom(Slides.Up, out var slide).And(
            BuildPlayer(out var name, out var rank, out var premium),
            money,
            Notice());
        return panel.With(new TopPanelController
        {
            Slide = slide,
            Name = name,
            CoinsLabel = coins,
            GoldsLabel = golds,
            Rank = rank,
            Premium = premium,
        });

        static void OpenShop() => ShopPanelController.Instance?.Open(ShoppingEnum.Golds);
    }

    private static Node BuildPlayer(
        out PlayerNameController name, out InsigniaView rank, out PlatinumIndicator premium)
    {
        var progress = new RoundBox { Radius = 3.5f, Color = Theme.Action };
        var stars = Insignias.Stars(out var lit);
        var label = Kit.Text(out var text, Theme.Lead, side: -1, weight: FontWeight.SemiBold, hasShade: true);
        name = new() { NameLabel = text };
        var player = Kit.Row().Gap(18).Pad(PlayerPad).Named("Player").And(
            Insignias.Badge(70, out rank, progress, lit).And(HelpHand.TapHere()),
            Kit.Column().Gap(8).CrossAlign(-1).And(
                Kit.Row(label.With(name).Named("PlayerName"), Premium(out premium)).Gap(14),
                Kit.Row(stars, Bar(progress).Width(150)).Gap(14)));
        player.Pin(0, 1, Theme.ScreenMargin - PlayerPad, 24 - PlayerPad);
        return player.Clickable(TopPanelController.OnClickRank, Frames.HoverBackground(Theme.Radius));
    }

    private static Node Premium(out PlatinumIndicator indicator)
    {
        var chip = Parts.Chip(out var words, Theme.Premium, IconSet.Diamond).Named("Premium");
        indicator = new() { CountLabel = words };
        return chip.With(indicator);
    }

    /// <summary>A notice at the top of the screen. It is shown while there is a problem, for example with the server.</summary>
    private static Node Notice()
    {
        var line = ServerLine(out var notice).Height(40).With(Frames.Panel(radius: 20)).Pin(0.5f, 1, 0, 104);
        return new Node("ServerNotice") { notice }.Fill().And(line);
    }

    /// <param name="notice">The component that shows the notice while something is wrong.</param>
    internal static Node ServerLine(out ServerNotice notice)
    {
        var text = Frames.Text(Words.ServerUnreachable, Theme.Small, side: -1);
        var line = Kit.Row(Parts.Icon(IconSet.Warning, 20, Theme.Action), Kit.Text(text)).Gap(12).Pad(18, 0);
        line.IsOn = false;
        notice = new() { Line = line, Text = text };
        return line;
    }

    private static Node Bar(RoundBox value) =>
        new Node("Bar") { Frames.Well(3.5f), Frames.Stretched("Value", value) }.Height(7);

    // ---- sides of the screen ----

    private static Node BuildLeftPanel()
    {
        var heading = Frames.Text(Words.Boosters, Theme.Small, Theme.Soft, side: -1, FontWeight.SemiBold, hasShade: true);
        var panel = Kit.Column(Kit.Text(heading), BoosterScreen.Slots(out var slots)).CrossAlign(-1)
            .Named("LeftPanel");
        panel.Pin(0, 0.5f, Theme.ScreenMargin, 42).SlidesFrom(Slides.Left, out var slide);
        return panel.With(new LeftPanelController { Slide = slide, Slots = slots });
    }

    private static Node BuildRightPanel()
    {
        var when = new VisibilityRules();
        var panel = Kit.Column().Gap(12).Width(214).Named("RightPanel").And(
            Rating(out var rating),
            when.If(static () => ChatPanelController.IsAvailable, MessagesScreen.Button()),
            AchievementScreen.BuildButton(out var awards),
            BuildPremiumButton());
        panel.Pin(1, 0.5f, Theme.ScreenMargin, 85).SlidesFrom(Slides.Right, out var slide);
        return panel.With(when, new RightPanelController { Slide = slide, VRValue = rating, Awards = awards });
    }

    private static Node Rating(out Label rating) =>
        Kit.Column().Gap(2).Pad(16, 14).Clickable(RightPanelController.OnClickRating).Named("Rating").And(
            Kit.Text(Words.Rating, Theme.Small, Theme.Soft, side: 0),
            Kit.Text(out rating, Theme.Head, weight: FontWeight.SemiBold));

    private static Node BuildPremiumButton()
    {
        var button = Kit.Row(Parts.Icon(IconSet.Diamond, 21, Theme.Premium), Kit.Text(Words.Premium)).Named("Premium");
        button.Gap(16).Pad(18, 0).Height(55).Clickable(PlatinumButtonController.OnClick);
        return Kit.Column(button).With(new PlatinumButtonController { Button = button });
    }

    /// <summary>The list that the menu button opens, with everything that players need less often than a battle.</summary>
    private static Node BuildMenu()
    {
        var list = Kit.Column().Gap(2).Pad(12).Width(330).With(Frames.Panel()).Named("MenuPanel").And(
            Row<TankSelectorController>(Words.Garage, IconSet.Garage),
            Row<VehicleInfoDynauUI>(Words.CompareVehicles, IconSet.Compare),
            Row<StatisticsController>(Words.Statistics, IconSet.Trophy),
            Row(Words.Training, IconSet.Training, BottomPanelController.StartTutorial),
            Rule(),
            Row(Words.Account, IconSet.Person, PanelState.AccountPanelName),
            Row(Words.Options, IconSet.Gear, PanelState.OptionsPanelName),
            Rule(),
            Row(Words.Community, IconSet.Friends, FacebookButtonController.OnClickLikeUs).With(new FacebookButtonController()),
            Row(Words.Forum, IconSet.Chat, MenuManager.ShowFenwaithForum),
            Row(Words.SendFeedback, IconSet.Mail, MenuManager.SendEmail),
            Row(Words.PrivacyPolicy, IconSet.Lock, MenuManager.ShowFenwaithPrivacyPolicy),
            Rule(),
            Row(Words.Quit, IconSet.Exit, static () => MenuManager.Instance?.ShowQuit()));
        list.Pin(1, 1, Theme.ScreenMargin, 98).SlidesFrom(Slides.Right, out var slide);
        return list.With(new MenuPanelController { Slide = slide });

        static Node Rule() => Kit.Column(Frames.Rule()).Pad(12, 6);
    }

    /// <summary>A row of the menu that opens a page.</summary>
    private static Node Row<T>(Phrase words, VectorIcon sign) where T : HangarPage =>
        Row(words, sign, static () => Registry<T>.Newest?.ShowPanel())
            .With(new MissingPageCheck { Page = typeof(T).Name, IsInScene = static () => Registry<T>.Newest != null });

    /// <summary>A row of the menu that opens or closes a side panel.</summary>
    private static Node Row(Phrase words, VectorIcon sign, string panel) =>
        Row(words, sign, () => MenuManager.Instance?.PlayAnimation(panel))
            .With(new MissingPageCheck { Page = panel, IsInScene = () => Scenes.Find(panel) != null });

    private static Node Row(Phrase words, VectorIcon sign, Action clicked) =>
        Kit.Row(Parts.Icon(sign, 24, Theme.Soft), Kit.Text(words)).Gap(16).Pad(16, 0).Height(48)
            .Clickable(clicked, Frames.HoverBackground()).Named(words.Name);

    // ---- bottom of the screen ----

    private static Node BuildBottomPanel()
    {
        var vehicle = new Button { Clicked = BottomPanelController.OnClickVehicle };
        var caption = Kit.Row().Gap(16).Pin(0.5f, 0, 0, 172).Named("Caption").And(
            Parts.Tier(out var tier),
            Kit.Text(out var name, Theme.Big, weight: FontWeight.Bold, hasShade: true));
        name.Spacing = 2.5f;
        var upgrades = Kit.Row().Gap(10).PinCorner(0, 0).Named("Upgrades").And(
            Upgrade(TankUpgradeEnum.Weapon, Words.Cannon, IconSet.Shell, out var cannon),
            Upgrade(TankUpgradeEnum.Missiles, Words.Missiles, IconSet.Rocket, out var rockets),
            Upgrade(TankUpgradeEnum.Shield, Words.Armor, IconSet.Shield, out var shield),
            Upgrade(TankUpgradeEnum.Engine, Words.Engine, IconSet.Engine, out var engine),
            Upgrade(TankUpgradeEnum.Range, Words.Sensors, IconSet.Sensor, out var sensors));
        var panel = new Node("BottomPanel").PinEdge(isTop: false).Height(260);
        panel.SlidesFrom(Slides.Down, out var slide).And(
            new Node("Vehicle", size: new(620, 430)) { vehicle }.Pin(0.5f, 0, 0, 165),
            caption,
            upgrades,
            BuildPlayButton(static () => BottomPanelController.Instance?.OnClickPlayButton(), out var battles));
        return panel.With(new BottomPanelController
        {
            Slide = slide,
            TankName = name,
            TankTier = tier,
            firePower = cannon,
            protection = rockets,
            crew = shield,
            mobility = engine,
            viewRange = sensors,
            PremiumBattles = battles,
        });
    }

    private static Node Upgrade(TankUpgradeEnum kind, Phrase name, VectorIcon sign, out UpgradeButtonsuUI card)
    {
        var bar = new RoundBox { Radius = 5, Color = Theme.Good.Mix(Color.White, 0.22f), Bottom = Theme.Good };
        var time = Frames.Number("", Theme.Tiny, Theme.OnAction);
        var timer = Parts.Badge(time, Theme.Action).Named("Timer");
        var part = Kit.Column().Gap(14).Pad(17, 0).Align(0).Size(208, 115).Named(name.Name).And(
            Kit.Row().Gap(14).And(
                Parts.Icon(sign, 40),
                Kit.Column().Gap(5).CrossAlign(-1).And(
                    Kit.Text(name, weight: FontWeight.SemiBold),
                    Insignias.Stars(out var lit, out var open))),
            Bar(bar).Height(10),
            timer,
            LightBurst.Build(out var burst));
        card = new()
        {
            Stars = lit,
            EmptyStars = open,
            Bar = bar,
            Timer = timer,
            TimerLabel = time,
            particleBurst = burst,
        };
        return part.Clickable(() => UpgradeuUI.Instance?.Open(kind)).With(card);
    }

    /// <summary>The Play button, which is the largest button of the menu.</summary>
    private static Node BuildPlayButton(Action clicked, out PlatinumIndicator battles)
    {
        var button = new Button { Clicked = clicked, Key = Key.Enter };
        var face = new RoundBox { Radius = 17, ShadowBlur = 25, ShadowOffset = 6 };
        var sign = new Icon { Shape = IconSet.Play };
        var words = Frames.Text(Words.Play, Theme.Big, side: -1, weight: FontWeight.Bold);
        var left = Frames.Text("", Theme.Small, Theme.OnAction.Fade(0.75f), side: -1);
        battles = new() { CountLabel = left };
        var when = new VisibilityRules();
        var alone = when.If(static () => PlatoonController.IsInPlatoon,
            Kit.Text(Words.WithoutPlatoon, Theme.Small, left.Color));
        var look = new ButtonLook { Button = button, Plate = face, Label = words, Icon = sign, IsPrimary = true };
        return Kit.Row().Gap(24).Align(0).Size(438, 115).PinCorner(1, 0).With(button, look, when).Named("Play").And(
            Frames.Stretched("Face", face),
            new Node("Sign") { sign }.Size(42, 42),
            Kit.Column(Kit.Row(Kit.Text(words), alone).Gap(12), Kit.Text(left).With(battles))
                .Gap(0).CrossAlign(-1));
    }
}
