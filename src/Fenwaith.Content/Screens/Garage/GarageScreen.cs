namespace Fenwaith.Content;

/// <summary>The way to another vehicle: first a garage, then its vehicles one by one.</summary>
public static class GarageScreen
{
    private const float CardWidth = 364, CardHeight = 500;

    /// <summary>What each garage is called, its flag, and what its card shows; the first one large.</summary>
    private static readonly (GarageEnum Garage, Phrase Name, Color Paint, Color Accent, Tank[] Vehicles)[] _garages =
    [
        (GarageEnum.d01,   Words.MossGarage,  0x788A58, 0xF07A3C, [Tanks.Triton, Tanks.Gecko, Tanks.Hornet, Tanks.Stinger]),
        (GarageEnum.d02,   Words.SteelGarage, 0x7D92AD, 0xFFC93F, [Tanks.Lucipher, Tanks.Trident, Tanks.Seth, Tanks.Inferno]),
        (GarageEnum.d03,   Words.SandGarage,  0xC9A266, 0x23B5A6, [Tanks.Lilly, Tanks.Edna, Tanks.FatMary, Tanks.Bertha]),
        (GarageEnum.Elite, Words.EliteGarage, 0x3B4254, 0xF0BE57, [Tanks.RapierELITE, Tanks.FireflyELITE, Tanks.RavenELITE, Tanks.GremlinELITE]),
    ];

    // ---- choosing a garage ----

    public static Node Selector()
    {
        var marks = new Dictionary<GarageEnum, Node>();
        var cards = Kit.Row().Gap(18).Across(-1).Named("Garages");
        foreach (var (garage, name, paint, accent, vehicles) in _garages)
            cards.Add(Card(garage, name, paint, accent, vehicles).And(marks[garage] = Parts.Chosen()));
        return Pages.Fading("TankSelectorPanel", out var slide, dimness: 0.66f,
            Dialogs.Head(Words.ChooseGarage, static () => TankSelectorController.Instance?.GoBack()), Offers.Wallet().Pin(1, 1, Theme.ScreenMargin, Theme.ScreenMargin), cards)
            .With(new TankSelectorController { Slide = slide, Marks = marks });
    }

    private static Node Card(GarageEnum garage, Phrase name, Color paint, Color accent, Tank[] vehicles) => Kit.Column(
        Kit.Row(Pennant(paint, accent), Kit.Text(name, Theme.Lead, weight: FontWeight.SemiBold)).Gap(14),
        Kit.Space(), Parts.VehiclePicture(vehicles[0], 320), Kit.Space(),
        Kit.Row([.. vehicles[1..].Select(static vehicle => Parts.VehiclePicture(vehicle, 100, 0.8f))]).Gap(10).Along(0))
        .Gap(12).Pad(22, 24).Size(CardWidth, CardHeight).Press(() => TankSelectorController.OnClickGarage(garage)).Named(name.Name);

    /// <summary>The flag of a nation: its paint with its accent.</summary>
    private static Node Pennant(Color paint, Color accent, float size = 34) => new Node("Flag")
    {
        new Plate { Radius = 5, Color = paint.Mix(Color.White, 0.1f), Bottom = paint }, new Node("Band", size: new(size, size * 0.2f)) { new Plate { Radius = 0, Color = accent } },
    }.Size(size, size * 0.72f);

    /// <summary>The flag before a nation's row in a list.</summary>
    public static Node Pennant(TankNation nation) => Pennant(_garages[(int)nation - 1].Paint, _garages[(int)nation - 1].Accent, 40);

    // ---- its vehicles ----

    public static Node VehicleInfo()
    {
        var (title, name, tier) = (Frames.Text("", Theme.Title, weight: FontWeight.SemiBold, hasShade: true), Frames.Text("", Theme.Title, side: -1, weight: FontWeight.SemiBold), new Label());
        name.Spacing = 1.2f;
        PanelSelectorInfouUI page = null!;
        var owned = Parts.Chip(Words.Owned, Theme.Good, Signs.Check);
        var head = Dialogs.Head(title, static () => PanelSelectorInfouUI.Instance?.GoBack()).SlidesFrom(Slides.Up, out var above);
        var wallet = Offers.Wallet().Pin(1, 1, Theme.ScreenMargin, Theme.ScreenMargin).SlidesFrom(Slides.Up, out var aboveRight);
        var panel = Dialogs.SidePanel(hasWallet: true,
            Kit.Row(Parts.Tier(tier), Kit.Text(name), Kit.Space(), owned).Gap(12), Kit.Space(), Figures(out var bars), Kit.Space(), Kit.Space(), Offers.Foot(out var offer))
            .SlidesFrom(Slides.Right, out var beside);
        var pager = Choices.Pager(Hangar.MostInGarage, by => page.Turn(by), out var view).Pin(0.5f, 0, Pages.AsidePanel, 44).SlidesFrom(Slides.Down, out var under);
        var info = Pages.Sliding("VehicleSelectorInfouUI", out var slide, [above, aboveRight, beside, under],
            Pages.Thing(by => page.Turn(by), () => page.OnClickToTank()), head, wallet, panel, pager);
        page = new()
        {
            Slide = slide, GarageName = title, GarageNames = _garages.ToDictionary(static row => row.Garage, static row => row.Name), tankNameLabel = name, TierLabel = tier,
            vehicleReadyLabel = owned, infoBars = bars, Pager = view, Offer = offer,
        };
        return info.With(page);
    }

    private static Node Figures(out InfoBarsuUI bars)
    {
        var (values, plates) = (new Label[VehicleFigures.Count], new Plate[VehicleFigures.Count]);
        var column = Kit.Column().Gap(27).Named("Figures");
        for (var i = 0; i < values.Length; i++)
        {
            (values[i], plates[i]) = (Frames.Text("", Theme.Lead, weight: FontWeight.SemiBold), new());
            column.Add(Kit.Column(Kit.Row(Kit.Text(VehicleFigures.Names[i], Theme.Body, Theme.Soft), Kit.Space(), Kit.Text(values[i])), Parts.Bar(plates[i], Theme.Text)).Gap(7));
        }
        return column.With(bars = new() { Values = values, Bars = plates });
    }
}
