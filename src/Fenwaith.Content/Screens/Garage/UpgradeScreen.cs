namespace Fenwaith.Content;

/// <summary>The page for upgrading a part of the vehicle: what the next level improves and costs.</summary>
public static class UpgradeScreen
{
    private const int MaxStatRows = 4;
    private const int LeagueCount = 3; // leagues with cannons

    /// <summary>The vehicle parts that can be upgraded. The page of a cannon has its name as the title.</summary>
    private static readonly (UpgradeKind Kind, Phrase Name, Phrase Title, VectorIcon Icon)[] _vehicleParts =
    [
        (UpgradeKind.Weapon,   UiText.Cannon,   UiText.Cannon,       IconSet.Shell),
        (UpgradeKind.Missiles, UiText.Missiles, UiText.MissileLevel, IconSet.Rocket),
        (UpgradeKind.Shield,   UiText.Armor,    UiText.ArmorLevel,   IconSet.Shield),
        (UpgradeKind.Engine,   UiText.Engine,   UiText.EngineLevel,  IconSet.Engine),
        (UpgradeKind.Range,    UiText.Sensors,  UiText.SensorsLevel, IconSet.Sensor),
    ];

    /// <summary>Number of dots in the pager. The longest list that it shows contains all cannons of a league.</summary>
    private static readonly int _maxPagerDots =
        Enumerable.Range(1, LeagueCount).Max(static league => Weapons.GetCannonIdsOfLeague(league).Count);

    public static Node Build(HangarParts hangar, GarageShop shop, UserSettings profile)
    {
        var page = CreatePage(hangar, shop, profile);
        page.StageCompleted += OnStageCompleted;
        return Pages.BuildSlidingPage("UpgradePanel", page, Pages.BuildPreviewArea(page.SwitchItem),
            Pages.BuildHeader(UiText.Upgrades, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            WalletDisplay.Build().SlideFrom(SlideAnimations.AboveScreen),
            BuildKindButtons(page).SlideFrom(SlideAnimations.LeftOfScreen),
            Layout.Row(Pagers.Build(page.Pager, page.SwitchItem)).Pin(PinPoint.Bottom, Pages.PreviewAreaCentreX, 44)
                .SlideFrom(SlideAnimations.BelowScreen),
            BuildSidePanel(page).SlideFrom(SlideAnimations.RightOfScreen))
            .With(page.UpgradeDoneAudio);
    }

    private static UpgradePage CreatePage(HangarParts hangar, GarageShop shop, UserSettings profile) => new()
    {
        Hangar = hangar,
        Shop = shop,
        Profile = profile,
        KindMarkers = _vehicleParts.ToDictionary(static part => part.Kind, static _ => Frames.BuildSelectionOutline()),
        Title = UpgradeElements.CreateTitle(_vehicleParts.ToDictionary(static part => part.Kind, static part => part.Title)),
        Levels = UpgradeLevelMarks.Create(),
        Comparison = new()
        {
            Rows = [.. Enumerable.Range(0, MaxStatRows).Select(static _ => UpgradeElements.CreateStatRow())],
            ExtraCostNote = Layout.BuildWrappedText(
                UiText.LevelDescription.Format(UpgradableItem.LevelsPerStage), Theme.SmallFontSize, Theme.MutedText),
        },
        UpgradeClock = UpgradeElements.CreateClock(),
        Offer = Offers.Create(),
        CannonButtons = new()
        {
            EquipButton = Buttons.BuildSecondaryButton(UiText.Mount).BlockEarlyClicks(),
            UnequipButton = Buttons.BuildSecondaryButton(UiText.Remove).BlockEarlyClicks(),
        },
        Pager = Pagers.Create(_maxPagerDots),
        UpgradeDoneAudio = new() { Sound = Library.Find<Sound>("Audio/DynaUI/upgrade") },
    };

    private static Node BuildSidePanel(UpgradePage page) => Pages.BuildSidePanel(hasBalances: true,
        page.Title.Node,
        page.Levels.Node,
        Layout.Space(),
        Layout.Column([.. page.Comparison.Rows.Select(static row => row.Node)]).Gap(22).Named("Lines"),
        Layout.Space(),
        Frames.BuildDivider(),
        page.Comparison.ExtraCostNote,
        page.UpgradeClock.Node,
        page.Offer.Node,
        BuildCannonButtons(page)).Gap(16);

    /// <summary>Celebrates a completed upgrade stage, also on the card in the main menu.</summary>
    private static void OnStageCompleted(UpgradableItem item)
    {
        AudioController.Instance?.Play(Announcement.UpgradeComplete);
        AchievementController.UpdateProgress();
        BottomPanelController.Instance?.GetCard(item.Kind).CompletionEffect.Play();
    }

    private static Node BuildKindButtons(UpgradePage page)
    {
        return Layout.Column([.. _vehicleParts.Select(part => BuildButton(part.Kind, part.Name, part.Icon))])
            .CrossAlign(Alignment.Centre).Pin(PinPoint.Left, insetX: Theme.ScreenMargin).Named("Kinds");

        Node BuildButton(UpgradeKind kind, Phrase name, VectorIcon icon) =>
            Layout.CentreInSquare(80, Icons.BuildIcon(icon, 38)).MakeClickable(() => page.Open(kind)).Named(name.Name)
                .WithChildren(page.KindMarkers[kind]);
    }

    private static Node BuildCannonButtons(UpgradePage page) => Dialogs.BuildAnswerButtons(
        Buttons.BuildSecondaryButton(UiText.TestFireCannon, page.OnClickWeaponShowRoom, IconSet.Scope),
        page.CannonButtons.EquipButton.WhenClicked(page.OnClickEquip),
        page.CannonButtons.UnequipButton.WhenClicked(page.OnClickUnequip)).With(page.CannonButtons).Named("CannonButtons");
}
