namespace Fenwaith.Content;

/// <summary>The pages on which players select another vehicle: first a garage, and then one of its vehicles.</summary>
public static class GarageScreen
{
    private const float CardWidth = 364, CardHeight = 500;

    /// <summary>
    /// The name and flag of each garage, and the vehicles on its card. The first vehicle is shown larger than the others.
    /// </summary>
    private static readonly (GarageEnum Garage, Phrase Name, VehiclePaints Flag, Tank[] Vehicles)[] _garages =
    [
        (GarageEnum.d01,   UiText.MossGarage,  VehiclePaints.Moss,  [Tanks.Triton, Tanks.Gecko, Tanks.Hornet, Tanks.Stinger]),
        (GarageEnum.d02,   UiText.SteelGarage, VehiclePaints.Steel, [Tanks.Lucipher, Tanks.Trident, Tanks.Seth, Tanks.Inferno]),
        (GarageEnum.d03,   UiText.SandGarage,  VehiclePaints.Sand,  [Tanks.Lilly, Tanks.Edna, Tanks.FatMary, Tanks.Bertha]),
        (GarageEnum.Elite, UiText.EliteGarage, VehiclePaints.Elite,
            [Tanks.RapierELITE, Tanks.FireflyELITE, Tanks.RavenELITE, Tanks.GremlinELITE]),
    ];

    public static IEnumerable<GarageEnum> Garages => _garages.Select(static row => row.Garage);

    // ---- choosing a garage ----

    public static Node BuildGarageSelection()
    {
        var selectionMarks = new Dictionary<GarageEnum, Node>();
        var cards = Layout.Row().Gap(18).CrossAlign(-1).Named("Garages");
        foreach (var (garage, name, flag, vehicles) in _garages)
            cards.Add(BuildCard(garage, name, flag, vehicles).WithChildren(selectionMarks[garage] = UiElements.BuildSelectionOutline()));
        var page = Pages.BuildFadingPage("TankSelectorPanel", out var pageAnimator, overlayOpacity: 0.66f,
            Dialogs.BuildPageHeader(UiText.ChooseGarage, static () => TankSelectorController.Instance?.GoBack()),
            PurchaseElements.BuildWallet(),
            cards);
        return page.With(new TankSelectorController { Slide = pageAnimator, GarageMarkers = selectionMarks });
    }

    private static Node BuildCard(GarageEnum garage, Phrase name, VehiclePaints flag, Tank[] vehicles)
    {
        var otherVehicles = vehicles[1..].Select(static vehicle => UiElements.BuildVehicleImage(vehicle, 100, 0.8f));
        var card = Layout.Column().Gap(12).Pad(22, 24).Size(CardWidth, CardHeight).Named(name.Name).WithChildren(
            Layout.Row(BuildFlag(flag), Layout.Text(name, Theme.LeadFontSize, weight: FontWeight.SemiBold)).Gap(14),
            Layout.Space(),
            UiElements.BuildVehicleImage(vehicles[0], 320),
            Layout.Space(),
            Layout.Row([.. otherVehicles]).Gap(10).Align(0));
        card.MakeClickable(() => TankSelectorController.OnClickGarage(garage));
        var area = card.Get<Button>()!;
        return card.With(new EventController { Area = area, PointerDown = () => TankSelectorController.OnDownButton(garage) });
    }

    /// <summary>A small flag in a nation's colours.</summary>
    public static Node BuildFlag(VehiclePaints paints, float size = 34) => new Node("Flag")
    {
        new RoundedPanel { Radius = 5, Color = paints.Main.Mix(Color.White, 0.1f), BottomColor = paints.Main },
        new Node("Band", size: new(size, size * 0.2f)) { new RoundedPanel { Radius = 0, Color = paints.Accent } },
    }.Size(size, size * 0.72f);

    // ---- choosing a vehicle ----

    public static Node BuildVehicleSelection()
    {
        PanelSelectorInfouUI page = null!;
        var titleLabel = Frames.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.SemiBold, hasOutline: true);
        var header = Dialogs.BuildPageHeader(titleLabel, static () => PanelSelectorInfouUI.Instance?.GoBack())
            .SlideFrom(SlideAnimations.AboveScreen, out var headerAnimator);
        var balances = PurchaseElements.BuildWallet().SlideFrom(SlideAnimations.AboveScreen, out var balancesAnimator);
        var panel = Dialogs.BuildSidePanel(hasBalances: true,
            Layout.Row().Gap(12).WithChildren(
                UiElements.BuildTier(out var tierView),
                Layout.Text(out var nameLabel, Theme.TitleFontSize, alignment: -1, weight: FontWeight.SemiBold),
                Layout.Space(),
                UiElements.BuildChip(out var statusLabel, Theme.SuccessColor, IconSet.Check).AssignTo(out var statusBadge)),
            Layout.Space(),
            BuildStats(out var infoBars),
            Layout.Space(),
            Layout.Space(),
            PurchaseElements.BuildBuyPanel(out var offer));
        panel.SlideFrom(SlideAnimations.RightOfScreen, out var panelAnimator);
        nameLabel.Spacing = 1.2f;
        var pager = InputControls.BuildPager(Hangar.MaxVehiclesPerGarage, step => page.SwitchVehicle(step), out var pagerView);
        pager.Pin(0.5f, 0, Pages.PreviewAreaCentreX, 44).SlideFrom(SlideAnimations.BelowScreen, out var pagerAnimator);

        var darkOverlay = BuildDarkOverlay();
        var previewArea = new Node("Stand").Fill()
            .WithChildren(darkOverlay, Pages.BuildPreviewArea(step => page.SwitchVehicle(step), () => page.OnClickToTank()));
        ReadOnlySpan<Animator> panelAnimators = [headerAnimator, balancesAnimator, panelAnimator, pagerAnimator];
        var screen = Pages.BuildSlidingPage("VehicleSelectorInfouUI", out var pageAnimator, panelAnimators, previewArea, header,
            balances, panel, pager);
        page = new()
        {
            Slide = pageAnimator,
            GarageName = titleLabel,
            GarageNames = _garages.ToDictionary(static row => row.Garage, static row => row.Name),
            tankNameLabel = nameLabel,
            Tier = tierView,
            vehicleReadyLabel = statusBadge,
            State = statusLabel,
            infoBars = infoBars,
            Pager = pagerView,
            Offer = offer,
            DarkOverlay = darkOverlay,
        };
        return screen.With(page);
    }

    /// <summary>Darkens the hangar until the player can tap the vehicle.</summary>
    private static Node BuildDarkOverlay()
    {
        var fade = new Fade { Opacity = 0 };
        return Pages.BuildDarkOverlay(0.5f).With(fade, new DimUntilPressable { Fade = fade, BlockedOpacity = 1, PressableOpacity = 0 });
    }

    private static Node BuildStats(out InfoBarsuUI infoBars)
    {
        var values = new Label[VehicleSummary.StatCount];
        var statBars = new RoundedPanel[VehicleSummary.StatCount];
        var column = Layout.Column().Gap(27).Named("Figures");
        for (var i = 0; i < values.Length; i++)
            column.Add(Layout.Column().Gap(7).WithChildren(
                Layout.Row(
                    Layout.Text(VehicleSummary.StatNames[i], Theme.BodyFontSize, Theme.MutedText),
                    Layout.Space(),
                    Layout.Text(out values[i], Theme.LeadFontSize, weight: FontWeight.SemiBold)),
                UiElements.BuildProgressBar(statBars[i] = new(), Theme.TextColor)));
        infoBars = new() { ValueLabels = values, Bars = statBars };
        return column.With(infoBars);
    }
}
