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
        Enumerable.Range(1, 3).Max(static league => WeaponManager.Instance.GetPrimaryWeaponLeagueIDList(league).Count);

    public static Node Build()
    {
        UpgradeuUI page = null!;
        var header = Dialogs.BuildPageHeader(UiText.Upgrades, static () => UpgradeuUI.Instance?.GoBack())
            .SlideFrom(SlideAnimations.AboveScreen, out var headerAnimator);
        var balances = PurchaseElements.BuildWallet().SlideFrom(SlideAnimations.AboveScreen, out var balancesAnimator);
        var kindButtons = BuildKindButtons(kind => page.Open(kind), out var selectionMarks)
            .SlideFrom(SlideAnimations.LeftOfScreen, out var kindButtonsAnimator);
        var panel = Dialogs.BuildSidePanel(hasBalances: true,
            BuildTitle(out var titleView),
            BuildLevelMarks(out var levelsView),
            Layout.Space(),
            BuildDescriptions(out var descriptions),
            Layout.Space(),
            Frames.BuildDivider(),
            Layout.BuildWrappedText(UiText.LevelDescription.Format(UpgradableItem.LevelsPerStage), Theme.SmallFontSize, Theme.MutedText)
                .AssignTo(out var extraCostNote),
            BuildClock(out var clock),
            PurchaseElements.BuildBuyPanel(out var offer),
            BuildCannonButtons(() => page, out var cannonButtons));
        panel.Gap(16).SlideFrom(SlideAnimations.RightOfScreen, out var panelAnimator);
        var pager = Layout.Row(InputControls.BuildPager(_maxPagerDots, step => page.SwitchItem(step), out var pagerView));
        pager.Pin(0.5f, 0, Pages.PreviewAreaCentreX, 44).SlideFrom(SlideAnimations.BelowScreen, out var pagerAnimator);

        ReadOnlySpan<Animator> panelAnimators = [headerAnimator, balancesAnimator, panelAnimator, kindButtonsAnimator, pagerAnimator];
        var previewArea = Pages.BuildPreviewArea(step => page.SwitchItem(step));
        var screen = Pages.BuildSlidingPage("UpgradePanel", out var pageAnimator, panelAnimators, previewArea, header, balances,
            kindButtons, pager, panel);
        var speaker = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/upgrade") };
        page = new()
        {
            Slide = pageAnimator,
            KindMarkers = selectionMarks,
            StageTitles = _upgradeKinds.ToDictionary(static kind => kind.UpgradeKind, static kind => kind.Title),
            Title = titleView,
            Levels = levelsView,
            Descriptions = descriptions,
            ExtraCostNote = extraCostNote,
            UpgradeClock = clock,
            Offer = offer,
            CannonButtons = cannonButtons,
            Pager = pagerView,
            UpgradeDoneAudio = speaker,
        };
        return screen.With(speaker, page);
    }

    private static Node BuildKindButtons(Action<TankUpgradeEnum> open, out Dictionary<TankUpgradeEnum, Node> selectionMarks)
    {
        selectionMarks = [];
        var column = Layout.Column().CrossAlign(0).Pin(0, 0.5f, Theme.ScreenMargin).Named("Kinds");
        foreach (var (kind, name, _, icon) in _upgradeKinds)
        {
            var button = Layout.CentreInSquare(80, UiElements.BuildIcon(icon, 38)).MakeClickable(() => open(kind)).Named(name.Name);
            column.Add(button.WithChildren(selectionMarks[kind] = UiElements.BuildSelectionOutline()));
        }
        return column;
    }

    private static Node BuildTitle(out UpgradeTitle view)
    {
        var nameLabel = Frames.CreateLabel("", Theme.TitleFontSize, alignment: -1, weight: FontWeight.SemiBold).WithWrapping();
        var row = Layout.Row().Gap(12).Named("Title").WithChildren(
            UiElements.BuildTier(out var tierView),
            Layout.Text(nameLabel).Grow(),
            UiElements.BuildChip(out var statusLabel, Theme.SuccessColor).AssignTo(out var statusBadge));
        view = new() { UpgradeName = nameLabel, Tier = tierView, StatusBadge = statusBadge, StatusLabel = statusLabel };
        return row.With(view);
    }

    /// <summary>Shows how long the next upgrade takes, or how much time is left while an upgrade is running.</summary>
    private static Node BuildClock(out UpgradeClock clock)
    {
        var durationRow = Layout.Row().Gap(12).Named("Duration").WithChildren(
            UiElements.BuildIcon(IconSet.Clock, 24, Theme.MutedText),
            Layout.Text(out var durationLabel, alignment: -1),
            Layout.Space(),
            Layout.Text(UiText.UpgradeRunsOffline, Theme.SmallFontSize, Theme.MutedText));
        var progressBar = new RoundedPanel();
        var countdown = Layout.Column().Gap(14).Pad(20, 18).WithSunkenBackground(12).Named("Countdown").WithChildren(
            Layout.Row().Gap(12).WithChildren(
                UiElements.BuildIcon(IconSet.Clock, 26, Theme.PrimaryColor),
                Layout.Text(UiText.UpgradeInProgress, Theme.BodyFontSize, Theme.MutedText),
                Layout.Space(),
                Layout.BuildNumber(out var timeLeftLabel, Theme.TitleFontSize)),
            UiElements.BuildProgressBar(progressBar, Theme.PrimaryColor, 10));
        clock = new()
        {
            Duration = durationRow,
            DurationLabel = durationLabel,
            CountdownNode = countdown,
            TimeUpgrade = timeLeftLabel,
            TimeBar = progressBar,
        };
        return Layout.Column(durationRow, countdown).Gap(0).With(clock).Named("Time");
    }

    private static Node BuildCannonButtons(Func<UpgradeuUI> getPage, out CannonButtons cannonButtons)
    {
        var row = Dialogs.BuildAnswerButtons(
            Buttons.BuildSecondaryButton(UiText.TestFireCannon, () => getPage().OnClickWeaponShowRoom(), IconSet.Scope),
            Buttons.BuildSecondaryButton(UiText.Mount, () => getPage().OnClickEquip()).BlockEarlyClicks().AssignTo(out var equipButton),
            Buttons.BuildSecondaryButton(UiText.Remove, () => getPage().OnClickUnequip()).BlockEarlyClicks()
                .AssignTo(out var unequipButton));
        cannonButtons = new() { EquipButton = equipButton, UnequipButton = unequipButton };
        return row.With(cannonButtons).Named("CannonButtons");
    }

    /// <summary>Shows a mark for each upgrade level, grouped by stages.</summary>
    private static Node BuildLevelMarks(out UpgradeLevels view)
    {
        var reachedMarks = new Node[UpgradePrices.MaxLevel];
        var nextMarks = new Node[UpgradePrices.MaxLevel];
        var stageEffects = new Animator[UpgradableItem.StageCount];
        var marks = Layout.Row().Gap(12).Named("Marks");
        for (var stage = 0; stage < UpgradableItem.StageCount; stage++)
        {
            var levelIndices = Enumerable.Range(stage * UpgradableItem.LevelsPerStage, UpgradableItem.LevelsPerStage);
            marks.Add(Layout.Row([.. levelIndices.Select(BuildMark)]).Gap(4).Grow()
                .WithChildren(LightBurst.Build(out stageEffects[stage])));
        }
        var node = Layout.Column().Gap(9).Named("Level").WithChildren(
            Layout.Row(
                Layout.Text(UiText.Upgrades, Theme.BodyFontSize, Theme.MutedText),
                Layout.Space(),
                Layout.Text(out var levelLabel, Theme.TitleFontSize, weight: FontWeight.SemiBold),
                Layout.Text(UiText.OfLevelCount.Format(UpgradePrices.MaxLevel), Theme.SmallFontSize, Theme.MutedText)),
            marks);
        view = new() { Level = levelLabel, ReachedLevelMarkers = reachedMarks, NextLevelMarkers = nextMarks, StageEffects = stageEffects };
        return node.With(view);

        Node BuildMark(int index) => new Node("Mark")
        {
            new RoundedPanel { Radius = 3, Color = Theme.SunkenSurface },
            (nextMarks[index] = Frames.CreateStretchedNode("Next", new RoundedPanel { Radius = 3, Color = Theme.SuccessColor.Fade(0.4f) },
                isOn: false)),
            (reachedMarks[index] = Frames.CreateStretchedNode("Lit", new RoundedPanel { Radius = 3, Color = Theme.SuccessColor },
                isOn: false)),
        }.Height(12).Grow();
    }

    private static Node BuildDescriptions(out UpgradeDescription[] descriptions)
    {
        descriptions = new UpgradeDescription[MaxStatRows];
        var column = Layout.Column().Gap(22).Named("Lines");
        for (var i = 0; i < MaxStatRows; i++) column.Add(BuildDescription(out descriptions[i]));
        return column;
    }

    /// <summary>
    /// Shows one of the vehicle's stats: its current value, its value after the next level and, in a fainter colour, its value at the end
    /// of the stage.
    /// </summary>
    private static Node BuildDescription(out UpgradeDescription description)
    {
        var (currentBar, nextBar) = (new RoundedPanel(), new RoundedPanel());
        var node = Layout.Column().Gap(7).WithChildren(
            Layout.Row(
                Layout.Text(out var nameLabel, Theme.BodyFontSize, Theme.MutedText, alignment: -1),
                Layout.Space(),
                Layout.Text(out var currentLabel, Theme.BodyFontSize, weight: FontWeight.SemiBold),
                UiElements.BuildIcon(IconSet.Right, 15, Theme.FaintText).AssignTo(out var arrow),
                Layout.Text(out var nextLabel, Theme.LeadFontSize, Theme.SuccessColor, weight: FontWeight.SemiBold),
                Layout.Row(Layout.Text(Phrase.FromText("/"), Theme.SmallFontSize, Theme.FaintText),
                    Layout.Text(out var stageEndLabel, Theme.SmallFontSize, Theme.FaintText)).AssignTo(out var stageEndRow)),
            UiElements.BuildProgressBar(currentBar, Theme.TextColor, nextValueBar: nextBar));
        description = new()
        {
            StatName = nameLabel,
            BaseValue = currentLabel,
            PlusValue = nextLabel,
            Arrow = arrow,
            MaxValue = stageEndLabel,
            StageEndNode = stageEndRow,
            ActualProgressBar = currentBar,
            nextProgressBar = nextBar,
        };
        return node.With(description);
    }
}
