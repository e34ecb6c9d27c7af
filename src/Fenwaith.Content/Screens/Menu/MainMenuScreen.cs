namespace Fenwaith.Content;

/// <summary>The hangar's screen: the vehicle keeps the middle, four frame panels stand around it, and one button is loud.</summary>
public static class MainMenuScreen
{
    private const float PlayerPad = 10;

    /// <summary>All that the scene of the hangar needs of it. The page's own Escape is the last to be heard.</summary>
    public static Node Build()
    {
        var menu = new MenuManager { Sound = new Speaker() };
        var frames = Frames.Number("", Theme.Small, Theme.Faint);
        frames.IsEnabled = false;
        return new Node("MenuScreen")
        {
            new ScreenLayer(), menu, menu.Sound, BoosterScreen.Icons(), Frames.Veils(), Top(), Left(), Right(), List(), Bottom(), OptionsScreen.Build(), AccountScreen.Build(),
            GarageScreen.Selector(), GarageScreen.VehicleInfo(), ShowroomScreen.Vehicle(), ShowroomScreen.Weapon(), ComparisonScreen.Build(), UpgradeScreen.Build(), BoosterScreen.Build(), StatisticsScreen.Build(), AchievementScreen.Build(), ShopScreen.Build(), MessagesScreen.Build(), ModerationScreen.Build(), ClanRatingScreen.Build(), EraScreen.Build(),
            Dialogs.Escape(menu.HidePanels), new Node("Fps") { frames, new FpsMeter(), new FpsView { Label = frames } }.Pin(0.5f, 1, 0, -30),
        }.ByKeys();
    }

    // ---- above ----

    private static Node Top()
    {
        var name = Frames.Text("", Theme.Lead, side: -1, weight: FontWeight.SemiBold, hasShade: true);
        var (playerName, progress) = (new PlayerNameController { NameLabel = name }, new Plate { Radius = 3.5f, Color = Theme.Action });
        var stars = Insignias.Stars(out var lit);
        var player = Kit.Row(
            Insignias.Badge(70, out var rank, progress, lit).And(HelpHand.TapHere()),
            Kit.Column(Kit.Row(Kit.Text(name).With(playerName).Named("PlayerName"), Premium(out var premium)).Gap(14), Kit.Row(stars, Bar(progress).Wide(150)).Gap(14)).Gap(8).Across(-1))
            .Gap(18).Pad(PlayerPad).Pin(0, 1, Theme.ScreenMargin - PlayerPad, 24 - PlayerPad).Press(TopPanelController.OnClickRank, Frames.Bare(Theme.Radius)).Named("Player");
        var money = Offers.Purses(out var coins, out var golds).And(
            Buttons.Quiet(Words.Shop, static () => ShopPanelController.Instance?.Open(ShoppingEnum.Golds), Signs.Shop, Dialogs.HeadHeight),
            Buttons.Small("MenuButton", Signs.Menu, TopPanelController.OnClickMenu, Dialogs.HeadHeight)).Pin(1, 1, Theme.ScreenMargin, Theme.ScreenMargin).Named("Money");
        var panel = new Node("TopPanel").PinEdge(isTop: true).High(120).And(player, money, Notice()).SlidesFrom(Slides.Up, out var slide);
        return panel.With(new TopPanelController { Slide = slide, Name = playerName, CoinsLabel = coins, GoldsLabel = golds, Rank = rank, Premium = premium });
    }

    /// <summary>Between the two, when the server is away. It makes room for pages as they do.</summary>
    private static Node Notice()
    {
        var line = ServerLine(out var notice).High(40).With(Frames.Panel(radius: 20)).Pin(0.5f, 1, 0, 104);
        return new Node("ServerNotice") { notice }.Fill().And(line);
    }

    /// <param name="notice">Shows the line when it is true.</param>
    internal static Node ServerLine(out ServerNotice notice)
    {
        var text = Frames.Text(Words.ServerIsAway, Theme.Small, side: -1);
        var line = Kit.Row(Parts.Sign(Signs.Warning, 20, Theme.Action), Kit.Text(text)).Gap(12).Pad(18, 0);
        line.IsOn = false;
        notice = new() { Line = line, Text = text };
        return line;
    }

    private static Node Premium(out PlatinumIndicator indicator)
    {
        var words = Frames.Text("", Theme.Small, Theme.Premium.Mix(Color.White, 0.25f), weight: FontWeight.SemiBold);
        return Kit.Row(Parts.Sign(Signs.Diamond, 16, Theme.Premium), Kit.Text(words)).Gap(7).Pad(13, 0).High(32)
            .With(new Plate { Radius = 16, Color = Theme.Premium.Fade(0.2f) }, indicator = new() { CountLabel = words }).Named("Premium");
    }

    private static Node Bar(Plate value) => new Node("Bar") { Frames.Well(3.5f), Frames.Stretched("Value", value) }.High(7);

    // ---- at the sides ----

    private static Node Left()
    {
        var panel = Kit.Column(Kit.Text(Frames.Text(Words.Boosters, Theme.Small, Theme.Soft, side: -1, FontWeight.SemiBold, hasShade: true)), BoosterScreen.Slots(out var slots))
            .Across(-1).Pin(0, 0.5f, Theme.ScreenMargin, 42).Named("LeftPanel").SlidesFrom(Slides.Left, out var slide);
        return panel.With(new LeftPanelController { Slide = slide, Slots = slots });
    }

    private static Node Right()
    {
        var rating = Frames.Text("", Theme.Head, weight: FontWeight.SemiBold);
        var card = Kit.Column(Kit.Text(Words.Rating, Theme.Small, Theme.Soft, side: 0), Kit.Text(rating)).Gap(2).Pad(16, 14);
        var premium = Kit.Row(Parts.Sign(Signs.Diamond, 21, Theme.Premium), Kit.Text(Words.Premium)).Gap(16).Pad(18, 0).High(55).Press(PlatinumButtonController.OnClick).Named("Premium");
        var when = new ShownWhile();
        var panel = Kit.Column(
            card.Press(RightPanelController.OnClickRating).Named("Rating"), when.If(static () => ChatPanelController.IsOffered, MessagesScreen.Button()), AchievementScreen.Button(out var awards), Kit.Column(premium).With(new PlatinumButtonController { Button = premium }))
            .Gap(12).Wide(192).Pin(1, 0.5f, Theme.ScreenMargin, 85).Named("RightPanel").SlidesFrom(Slides.Right, out var slide);
        return panel.With(when).With(new RightPanelController { Slide = slide, VRValue = rating, Awards = awards });
    }

    /// <summary>All that is needed less often than a battle.</summary>
    private static Node List()
    {
        var list = Kit.Column(
            Row<TankSelectorController>(Words.Garage, Signs.Garage),
            Row<VehicleInfoDynauUI>(Words.CompareVehicles, Signs.Compare),
            Row<StatisticsController>(Words.Statistics, Signs.Trophy),
            Row(Words.Training, Signs.Training, BottomPanelController.StartTutorial),
            Rule(),
            Row(Words.Account, Signs.Person, PanelState.AccountPanelName),
            Row(Words.Options, Signs.Gear, PanelState.OptionsPanelName),
            Rule(),
            Row(Words.Community, Signs.Friends, FacebookButtonController.OnClickLikeUs).With(new FacebookButtonController()),
            Row(Words.Forum, Signs.Chat, MenuManager.ShowFenwaithForum),
            Row(Words.SendFeedback, Signs.Mail, MenuManager.SendEmail),
            Row(Words.PrivacyPolicy, Signs.Lock, MenuManager.ShowFenwaithPrivacyPolicy),
            Rule(),
            Row(Words.Quit, Signs.Exit, static () => MenuManager.Instance?.ShowQuit()))
            .Gap(2).Pad(12).Wide(330).With(Frames.Panel()).Pin(1, 1, Theme.ScreenMargin, 98).Named("MenuPanel").SlidesFrom(Slides.Right, out var slide);
        return list.With(new MenuPanelController { Slide = slide });

        static Node Rule() => Kit.Column(Frames.Rule()).Pad(12, 6);
    }

    /// <summary>Opens a page.</summary>
    private static Node Row<T>(Phrase words, Sketch sign) where T : HangarPage =>
        Row(words, sign, static () => Known<T>.One?.ShowPanel()).With(new ListedPage { Page = typeof(T).Name, IsThere = static () => Known<T>.One != null });

    /// <summary>Opens or closes a side panel.</summary>
    private static Node Row(Phrase words, Sketch sign, string panel) =>
        Row(words, sign, () => MenuManager.Instance?.PlayAnimation(panel)).With(new ListedPage { Page = panel, IsThere = () => Scenes.Find(panel) != null });

    private static Node Row(Phrase words, Sketch sign, Action clicked) =>
        Kit.Row(Parts.Sign(sign, 24, Theme.Soft), Kit.Text(words)).Gap(16).Pad(16, 0).High(48).Press(clicked, Frames.Bare()).Named(words.Name);

    // ---- below ----

    private static Node Bottom()
    {
        var (name, tier) = (Frames.Text("", Theme.Big, weight: FontWeight.Bold, hasShade: true), Frames.Text("", Theme.Small, Theme.OnTier, weight: FontWeight.SemiBold));
        name.Spacing = 2.5f;
        var caption = Kit.Row(new Node("Tier") { new Plate { Color = Theme.Action, Radius = 6 }, tier }.Size(38, 25), Kit.Text(name)).Gap(16).Pin(0.5f, 0, 0, 172).Named("Caption");
        var upgrades = Kit.Row(
            Upgrade(TankUpgradeEnum.Weapon, Words.Cannon, Signs.Shell, out var cannon), Upgrade(TankUpgradeEnum.Missiles, Words.Missiles, Signs.Rocket, out var rockets),
            Upgrade(TankUpgradeEnum.Shield, Words.Armor, Signs.Shield, out var shield), Upgrade(TankUpgradeEnum.Engine, Words.Engine, Signs.Engine, out var engine),
            Upgrade(TankUpgradeEnum.Range, Words.Sensors, Signs.Sensor, out var sensors))
            .Gap(10).Pin(0, 0, Theme.ScreenMargin, Theme.ScreenMargin).Named("Upgrades");
        var play = Play(static () => BottomPanelController.Instance?.OnClickPlayButton(), out var battles);
        var vehicle = new Node("Vehicle", size: new(620, 430)) { new Button { Clicked = BottomPanelController.OnClickVehicle } }.Pin(0.5f, 0, 0, 165);
        var panel = new Node("BottomPanel").PinEdge(isTop: false).High(260).And(vehicle, caption, upgrades, play).SlidesFrom(Slides.Down, out var slide);
        var controller = new BottomPanelController
        {
            Slide = slide, TankName = name, TankTier = tier, firePower = cannon, protection = rockets, crew = shield, mobility = engine, viewRange = sensors,
            PremiumBattles = battles,
        };
        return panel.With(controller);
    }

    private static Node Upgrade(TankUpgradeEnum kind, Phrase name, Sketch sign, out UpgradeButtonsuUI card)
    {
        var (bar, time) = (new Plate { Radius = 5, Color = Theme.Good.Mix(Color.White, 0.22f), Bottom = Theme.Good }, Frames.Number("", Theme.Tiny, Theme.OnAction));
        var stars = Insignias.Stars(out var lit, out var open);
        var timer = Kit.Row(Kit.Text(time)).Pad(8, 0).High(26).With(new Plate { Radius = 13, Color = Theme.Action }).Pin(1, 1, -9, -11).Named("Timer");
        return Kit.Column(
            Kit.Row(Parts.Sign(sign, 40), Kit.Column(Kit.Text(name, weight: FontWeight.SemiBold), stars).Gap(5).Across(-1)).Gap(14), Bar(bar).High(10))
            .Gap(14).Pad(17, 0).Along(0).Wide(208).High(115).Press(() => UpgradeuUI.Instance?.Open(kind)).And(timer, LightBurst.Build(out var burst))
            .With(card = new() { Stars = lit, EmptyStars = open, Bar = bar, Timer = timer, TimerLabel = time, particleBurst = burst }).Named(name.Name);
    }

    /// <summary>The loud one.</summary>
    private static Node Play(Action clicked, out PlatinumIndicator battles)
    {
        var (button, plate, sign) = (new Button { Clicked = clicked, Key = Key.Enter }, new Plate { Radius = 17, ShadowReach = 25, ShadowDrop = 6 }, new Sign { Sketch = Signs.Play });
        var words = Frames.Text(Words.Play, Theme.Big, side: -1, weight: FontWeight.Bold);
        var left = Frames.Text("", Theme.Small, Theme.OnAction.Fade(0.75f), side: -1);
        return Kit.Row().Gap(24).Along(0).Wide(438).High(115).With(button, new ButtonLook { Button = button, Plate = plate, Label = words, Sign = sign, IsMain = true })
            .And(Frames.Stretched("Face", plate), new Node("Sign") { sign }.Size(42, 42),
                Kit.Column(Kit.Text(words), Kit.Text(left).With(battles = new() { CountLabel = left })).Gap(0).Across(-1))
            .Pin(1, 0, Theme.ScreenMargin, Theme.ScreenMargin).Named("Play");
    }
}
