namespace Fenwaith.Content;

/// <summary>
/// The page for upgrading one part of the vehicle. It shows what the next level improves, what it costs and how long it takes.
/// </summary>
public static class UpgradeScreen
{
    private const int MaxStatRows = 4;

    /// <summary>
    /// The vehicle parts that can be upgraded, each with the headline for its upgrades. Cannons show their own names instead.
    /// </summary>
    private static readonly (TankUpgradeEnum UpgradeKind, Phrase Name, Phrase Title, VectorIcon Icon)[] _upgradeKinds =
    [
        (TankUpgradeEnum.Weapon,   UiText.Cannon,   UiText.Cannon,       IconSet.Shell),
        (TankUpgradeEnum.Missiles, UiText.Missiles, UiText.MissileLevel, IconSet.Rocket),
        (TankUpgradeEnum.Shield,   UiText.Armor,    UiText.ArmorLevel,   IconSet.Shield),
        (TankUpgradeEnum.Engine,   UiText.Engine,   UiText.EngineLevel,  IconSet.Engine),
        (TankUpgradeEnum.Range,    UiText.Sensors,  UiText.SensorsLevel, IconSet.Sensor),
    ];

    /// <summary>Number of dots in the pager. The longest list that it shows contains all cannons of a league.</summary>
    private static readonly int _maxPagerDots =
        Enumerable.Range(1, 3).Max(static league => Weapons.GetCannonsOfLeague(league).Count);

    public static Node Build()
    {
        var page = new UpgradeuUI
        {
            Slide = new(),
            KindMarkers = _upgradeKinds.ToDictionary(static kind => kind.UpgradeKind, static _ => UiElements.BuildSelectionOutline()),
            Title = CreateTitle(),
            Levels = CreateLevelMarks(),
            Comparison = new()
            {
                Rows = [.. Enumerable.Range(0, MaxStatRows).Select(static _ => CreateDescription())],
                ExtraCostNote = Layout.BuildWrappedText(
                    UiText.LevelDescription.Format(UpgradableItem.LevelsPerStage), Theme.SmallFontSize, Theme.MutedText),
            },
            UpgradeClock = CreateClock(),
            Offer = PurchaseElements.CreateOffer(),
            CannonButtons = new()
            {
                EquipButton = Buttons.BuildSecondaryButton(UiText.Mount).BlockEarlyClicks(),
                UnequipButton = Buttons.BuildSecondaryButton(UiText.Remove).BlockEarlyClicks(),
            },
            Pager = InputControls.CreatePager(_maxPagerDots),
            UpgradeDoneAudio = new() { Sound = Library.Find<Sound>("Audio/DynaUI/upgrade") },
        };
        return Pages.BuildSlidingPage("UpgradePanel", page, Pages.BuildPreviewArea(page.SwitchItem),
            Dialogs.BuildPageHeader(UiText.Upgrades, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            PurchaseElements.BuildWallet().SlideFrom(SlideAnimations.AboveScreen),
            BuildKindButtons(page).SlideFrom(SlideAnimations.LeftOfScreen),
            Layout.Row(InputControls.BuildPager(page.Pager, page.SwitchItem)).Pin(0.5f, 0, Pages.PreviewAreaCentreX, 44)
                .SlideFrom(SlideAnimations.BelowScreen),
            Dialogs.BuildSidePanel(hasBalances: true,
                page.Title.Node,
                page.Levels.Node,
                Layout.Space(),
                Layout.Column([.. page.Comparison.Rows.Select(static description => description.Node)]).Gap(22).Named("Lines"),
                Layout.Space(),
                Frames.BuildDivider(),
                page.Comparison.ExtraCostNote,
                page.UpgradeClock.Node,
                page.Offer.Node,
                BuildCannonButtons(page)).Gap(16).SlideFrom(SlideAnimations.RightOfScreen))
            .With(page.UpgradeDoneAudio);
    }

    private static Node BuildKindButtons(UpgradeuUI page)
    {
        return Layout.Column([.. _upgradeKinds.Select(kind => BuildButton(kind.UpgradeKind, kind.Name, kind.Icon))])
            .CrossAlign(0).Pin(0, 0.5f, Theme.ScreenMargin).Named("Kinds");

        Node BuildButton(TankUpgradeEnum kind, Phrase name, VectorIcon icon) =>
            Layout.CentreInSquare(80, UiElements.BuildIcon(icon, 38)).MakeClickable(() => page.Open(kind)).Named(name.Name)
                .WithChildren(page.KindMarkers[kind]);
    }

    private static Node BuildCannonButtons(UpgradeuUI page) => Dialogs.BuildAnswerButtons(
        Buttons.BuildSecondaryButton(UiText.TestFireCannon, page.OnClickWeaponShowRoom, IconSet.Scope),
        page.CannonButtons.EquipButton.WhenClicked(page.OnClickEquip),
        page.CannonButtons.UnequipButton.WhenClicked(page.OnClickUnequip)).With(page.CannonButtons).Named("CannonButtons");

    private static UpgradeTitle CreateTitle()
    {
        var statusLabel = new Label();
        var title = new UpgradeTitle
        {
            UpgradeName = Frames.CreateLabel("", Theme.TitleFontSize, alignment: -1, weight: FontWeight.SemiBold).WithWrapping(),
            Tier = UiElements.CreateTier(),
            StatusBadge = UiElements.BuildChip(statusLabel, Theme.SuccessColor),
            StatusLabel = statusLabel,
            StageTitles = _upgradeKinds.ToDictionary(static kind => kind.UpgradeKind, static kind => kind.Title),
        };
        return title.PlaceOn(Layout.Row(title.Tier.Node, Layout.Text(title.UpgradeName).Grow(), title.StatusBadge).Gap(12).Named("Title"));
    }

    /// <summary>Shows a mark for each upgrade level, grouped by stages.</summary>
    private static UpgradeLevels CreateLevelMarks()
    {
        var levels = new UpgradeLevels
        {
            Level = Frames.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.SemiBold),
            ReachedLevelMarkers = CreateMarkers("Lit", Theme.SuccessColor),
            NextLevelMarkers = CreateMarkers("Next", Theme.SuccessColor.Fade(0.4f)),
            StageEffects = [.. Enumerable.Range(0, UpgradableItem.StageCount).Select(static _ => LightBurst.Create())],
        };
        return levels.PlaceOn(Layout.Column().Gap(9).Named("Level").WithChildren(
            Layout.Row(
                Layout.Text(UiText.Upgrades, Theme.BodyFontSize, Theme.MutedText),
                Layout.Space(),
                Layout.Text(levels.Level),
                Layout.Text(UiText.OfLevelCount.Format(UpgradePrices.MaxLevel), Theme.SmallFontSize, Theme.MutedText)),
            Layout.Row([.. Enumerable.Range(0, UpgradableItem.StageCount).Select(BuildStage)]).Gap(12).Named("Marks")));

        static Node[] CreateMarkers(string name, Color color)
        {
            var levels = Enumerable.Range(0, UpgradePrices.MaxLevel);
            return [.. levels.Select(_ => Frames.CreateStretchedNode(name, CreateBackground(color), isOn: false))];
        }

        static RoundedPanel CreateBackground(Color color) => new() { Radius = 3, Color = color };

        Node BuildStage(int stage)
        {
            var levelIndices = Enumerable.Range(stage * UpgradableItem.LevelsPerStage, UpgradableItem.LevelsPerStage);
            return Layout.Row([.. levelIndices.Select(BuildMark)]).Gap(4).Grow().WithChildren(levels.StageEffects[stage].Node);
        }

        Node BuildMark(int index) =>
            new Node("Mark") { CreateBackground(Theme.SunkenSurface), levels.NextLevelMarkers[index], levels.ReachedLevelMarkers[index] }
                .Height(12).Grow();
    }

    /// <summary>
    /// Shows one of the vehicle's stats: its current value, its value after the next level and, in a fainter colour, its value at the end
    /// of the stage.
    /// </summary>
    private static UpgradeDescription CreateDescription()
    {
        var description = new UpgradeDescription
        {
            StatName = Frames.CreateLabel("", Theme.BodyFontSize, Theme.MutedText, alignment: -1),
            BaseValue = Frames.CreateLabel("", Theme.BodyFontSize, weight: FontWeight.SemiBold),
            PlusValue = Frames.CreateLabel("", Theme.LeadFontSize, Theme.SuccessColor, weight: FontWeight.SemiBold),
            Arrow = UiElements.BuildIcon(IconSet.Right, 15, Theme.FaintText),
            MaxValue = Frames.CreateLabel("", Theme.SmallFontSize, Theme.FaintText),
            StageEndNode = Layout.Row(Layout.Text(Phrase.FromText("/"), Theme.SmallFontSize, Theme.FaintText)),
            ActualProgressBar = new(),
            nextProgressBar = new(),
        };
        return description.PlaceOn(Layout.Column().Gap(7).WithChildren(
            Layout.Row(
                Layout.Text(description.StatName),
                Layout.Space(),
                Layout.Text(description.BaseValue),
                description.Arrow,
                Layout.Text(description.PlusValue),
                description.StageEndNode.WithChildren(Layout.Text(description.MaxValue))),
            UiElements.BuildProgressBar(description.ActualProgressBar, Theme.TextColor, nextValueBar: description.nextProgressBar)));
    }

    /// <summary>Shows how long the next upgrade takes, or how much time is left while an upgrade is running.</summary>
    private static UpgradeClock CreateClock()
    {
        var clock = new UpgradeClock
        {
            Duration = Layout.Row().Gap(12).Named("Duration"),
            DurationLabel = Frames.CreateLabel("", alignment: -1),
            CountdownNode = Layout.Column().Gap(14).Pad(20, 18).WithSunkenBackground(12).Named("Countdown"),
            TimeUpgrade = Frames.CreateNumberLabel("", Theme.TitleFontSize),
            TimeBar = new(),
        };
        return clock.PlaceOn(Layout.Column().Gap(0).Named("Time").WithChildren(
            clock.Duration.WithChildren(
                UiElements.BuildIcon(IconSet.Clock, 24, Theme.MutedText),
                Layout.Text(clock.DurationLabel),
                Layout.Space(),
                Layout.Text(UiText.UpgradeRunsOffline, Theme.SmallFontSize, Theme.MutedText)),
            clock.CountdownNode.WithChildren(
                Layout.Row().Gap(12).WithChildren(
                    UiElements.BuildIcon(IconSet.Clock, 26, Theme.PrimaryColor),
                    Layout.Text(UiText.UpgradeInProgress, Theme.BodyFontSize, Theme.MutedText),
                    Layout.Space(),
                    Layout.Text(clock.TimeUpgrade)),
                UiElements.BuildProgressBar(clock.TimeBar, Theme.PrimaryColor, 10))));
    }
}
