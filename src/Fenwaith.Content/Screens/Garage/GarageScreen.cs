namespace Fenwaith.Content;

/// <summary>The pages on which players select another vehicle: first a garage, and then one of its vehicles.</summary>
public static class GarageScreen
{
    private const float CardWidth = 364, CardHeight = 500;

    /// <summary>
    /// The name and flag of each garage, and the vehicles on its card. The first vehicle is shown larger than the others.
    /// </summary>
    private static readonly (GarageEnum Garage, Phrase Name, Paints Flag, Tank[] Vehicles)[] _garages =
    [
        (GarageEnum.d01,   Words.MossGarage,  Paints.Moss,  [Tanks.Triton, Tanks.Gecko, Tanks.Hornet, Tanks.Stinger]),
        (GarageEnum.d02,   Words.SteelGarage, Paints.Steel, [Tanks.Lucipher, Tanks.Trident, Tanks.Seth, Tanks.Inferno]),
        (GarageEnum.d03,   Words.SandGarage,  Paints.Sand,  [Tanks.Lilly, Tanks.Edna, Tanks.FatMary, Tanks.Bertha]),
        (GarageEnum.Elite, Words.EliteGarage, Paints.Elite,
            [Tanks.RapierELITE, Tanks.FireflyELITE, Tanks.RavenELITE, Tanks.GremlinELITE]),
    ];

    public static IEnumerable<GarageEnum> Garages => _garages.Select(static row => row.Garage);

    // ---- choosing a garage ----

    public static Node Selector()
    {
        var marks = new Dictionary<GarageEnum, Node>();
        var cards = Kit.Row().Gap(18).CrossAlign(-1).Named("Garages");
        foreach (var (garage, name, flag, vehicles) in _garages)
            cards.Add(Card(garage, name, flag, vehicles).And(marks[garage] = Parts.Chosen()));
        var page = Pages.Fading("TankSelectorPanel", out var slide, dimness: 0.66f,
            Dialogs.Header(Words.ChooseGarage, static () => TankSelectorController.Instance?.GoBack()),
            Offers.Wallet(),
            cards);
        return page.With(new TankSelectorController { Slide = slide, Marks = marks });
    }

    private static Node Card(GarageEnum garage, Phrase name, Paints flag, Tank[] vehicles)
    {
        var others = vehicles[1..].Select(static vehicle => Parts.VehiclePicture(vehicle, 100, 0.8f));
        var card = Kit.Column().Gap(12).Pad(22, 24).Size(CardWidth, CardHeight).Named(name.Name).And(
            Kit.Row(Pennant(flag), Kit.Text(name, Theme.Lead, weight: FontWeight.SemiBold)).Gap(14),
            Kit.Space(),
            Parts.VehiclePicture(vehicles[0], 320),
            Kit.Space(),
            Kit.Row([.. others]).Gap(10).Align(0));
        card.Clickable(() => TankSelectorController.OnClickGarage(garage));
        var area = card.Get<Button>()!;
        return card.With(new EventController { Area = area, PointerDown = () => TankSelectorController.OnDownButton(garage) });
    }

    /// <summary>A small flag in a nation's colours.</summary>
    public static Node Pennant(Paints paints, float size = 34) => new Node("Flag")
    {
        new RoundBox { Radius = 5, Color = paints.Main.Mix(Color.White, 0.1f), Bottom = paints.Main },
        new Node("Band", size: new(size, size * 0.2f)) { new RoundBox { Radius = 0, Color = paints.Accent } },
    }.Size(size, size * 0.72f);

    // ---- choosing a vehicle ----

    public static Node VehicleInfo()
    {
        PanelSelectorInfouUI page = null!;
        var title = Frames.Text("", Theme.Title, weight: FontWeight.SemiBold, hasShade: true);
        var head = Dialogs.Header(title, static () => PanelSelectorInfouUI.Instance?.GoBack())
            .SlidesFrom(Slides.Up, out var above);
        var wallet = Offers.Wallet().SlidesFrom(Slides.Up, out var aboveRight);
        var panel = Dialogs.SidePanel(hasWallet: true,
            Kit.Row().Gap(12).And(
                Parts.Tier(out var tier),
                Kit.Text(out var name, Theme.Title, side: -1, weight: FontWeight.SemiBold),
                Kit.Space(),
                Parts.Chip(out var state, Theme.Good, IconSet.Check).As(out var owned)),
            Kit.Space(),
            Figures(out var bars),
            Kit.Space(),
            Kit.Space(),
            Offers.BuyPanel(out var offer));
        panel.SlidesFrom(Slides.Right, out var beside);
        name.Spacing = 1.2f;
        var pager = Choices.Pager(Hangar.MaxVehiclesInGarage, by => page.SwitchVehicle(by), out var view);
        pager.Pin(0.5f, 0, Pages.BesidePanelX, 44).SlidesFrom(Slides.Down, out var under);

        var shade = Shade();
        var stand = new Node("Stand").Fill()
            .And(shade, Pages.SubjectArea(by => page.SwitchVehicle(by), () => page.OnClickToTank()));
        ReadOnlySpan<Animator> slides = [above, aboveRight, beside, under];
        var info = Pages.Sliding("VehicleSelectorInfouUI", out var slide, slides, stand, head,
            wallet, panel, pager);
        page = new()
        {
            Slide = slide,
            GarageName = title,
            GarageNames = _garages.ToDictionary(static row => row.Garage, static row => row.Name),
            tankNameLabel = name,
            Tier = tier,
            vehicleReadyLabel = owned,
            State = state,
            infoBars = bars,
            Pager = view,
            Offer = offer,
            DarkOverlay = shade,
        };
        return info.With(page);
    }

    /// <summary>Darkens the hangar until the page accepts taps on the vehicle.</summary>
    private static Node Shade()
    {
        var fade = new Fade { Opacity = 0 };
        return Pages.Overlay(0.5f).With(fade, new DimUntilSeen { Fade = fade, UnseenOpacity = 1, SeenOpacity = 0 });
    }

    private static Node Figures(out InfoBarsuUI bars)
    {
        var values = new Label[VehicleSummary.Count];
        var plates = new RoundBox[VehicleSummary.Count];
        var column = Kit.Column().Gap(27).Named("Figures");
        for (var i = 0; i < values.Length; i++)
            column.Add(Kit.Column().Gap(7).And(
                Kit.Row(
                    Kit.Text(VehicleSummary.Names[i], Theme.Body, Theme.Soft),
                    Kit.Space(),
                    Kit.Text(out values[i], Theme.Lead, weight: FontWeight.SemiBold)),
                Parts.Bar(plates[i] = new(), Theme.Text)));
        bars = new() { Values = values, Bars = plates };
        return column.With(bars);
    }
}
