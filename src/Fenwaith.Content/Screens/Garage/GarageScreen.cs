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
        var page = new TankSelectorController
        {
            Slide = new(),
            GarageMarkers = _garages.ToDictionary(static row => row.Garage, static _ => UiElements.BuildSelectionOutline()),
        };
        var cards = _garages.Select(row =>
            BuildCard(row.Garage, row.Name, row.Flag, row.Vehicles).WithChildren(page.GarageMarkers[row.Garage]));
        return Pages.BuildFadingPage("TankSelectorPanel", page, overlayOpacity: 0.66f,
            Dialogs.BuildPageHeader(UiText.ChooseGarage, page.GoBack),
            PurchaseElements.BuildWallet(),
            Layout.Row([.. cards]).Gap(18).CrossAlign(-1).Named("Garages"));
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
        var statusLabel = new Label();
        var page = new PanelSelectorInfouUI
        {
            Slide = new(),
            GarageName = Frames.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.SemiBold, hasOutline: true),
            GarageNames = _garages.ToDictionary(static row => row.Garage, static row => row.Name),
            tankNameLabel = Frames.CreateLabel("", Theme.TitleFontSize, alignment: -1, weight: FontWeight.SemiBold),
            Tier = UiElements.CreateTier(),
            vehicleReadyLabel = UiElements.BuildChip(statusLabel, Theme.SuccessColor, IconSet.Check),
            State = statusLabel,
            infoBars = CreateStatBars(),
            Pager = InputControls.CreatePager(GarageRows.MaxVehicles),
            Offer = PurchaseElements.CreateOffer(),
            DarkOverlay = BuildDarkOverlay(),
        };
        page.tankNameLabel.Spacing = 1.2f;
        var previewArea = new Node("Stand").Fill()
            .WithChildren(page.DarkOverlay, Pages.BuildPreviewArea(page.SwitchVehicle, page.OnClickToTank));
        return Pages.BuildSlidingPage("VehicleSelectorInfouUI", page, previewArea,
            Dialogs.BuildPageHeader(page.GarageName, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            PurchaseElements.BuildWallet().SlideFrom(SlideAnimations.AboveScreen),
            Dialogs.BuildSidePanel(hasBalances: true,
                Layout.Row(page.Tier.Node, Layout.Text(page.tankNameLabel), Layout.Space(), page.vehicleReadyLabel).Gap(12),
                Layout.Space(),
                page.infoBars.Node,
                Layout.Space(),
                Layout.Space(),
                page.Offer.Node).SlideFrom(SlideAnimations.RightOfScreen),
            InputControls.BuildPager(page.Pager, page.SwitchVehicle).Pin(0.5f, 0, Pages.PreviewAreaCentreX, 44)
                .SlideFrom(SlideAnimations.BelowScreen));
    }

    /// <summary>Darkens the hangar until the player can tap the vehicle.</summary>
    private static Node BuildDarkOverlay()
    {
        var fade = new Fade { Opacity = 0 };
        return Pages.BuildDarkOverlay(0.5f).With(fade, new DimUntilPressable { Fade = fade, BlockedOpacity = 1, PressableOpacity = 0 });
    }

    private static InfoBarsuUI CreateStatBars()
    {
        var statNames = VehicleSummary.StatNames;
        var infoBars = new InfoBarsuUI
        {
            ValueLabels = [.. statNames.Select(static _ => Frames.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold))],
            Bars = [.. statNames.Select(static _ => new RoundedPanel())],
        };
        return infoBars.PlaceOn(Layout.Column([.. statNames.Select(BuildStat)]).Gap(27).Named("Figures"));

        Node BuildStat(Phrase name, int index) => Layout.Column().Gap(7).WithChildren(
            Layout.Row(
                Layout.Text(name, Theme.BodyFontSize, Theme.MutedText),
                Layout.Space(),
                Layout.Text(infoBars.ValueLabels[index])),
            UiElements.BuildProgressBar(infoBars.Bars[index], Theme.TextColor));
    }
}
