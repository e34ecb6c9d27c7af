namespace Fenwaith.Content;

/// <summary>The page on which players choose a garage to select another vehicle.</summary>
public static class GarageScreen
{
    private const float CardWidth = 364, CardHeight = 500;

    /// <summary>Name and flag of each garage, and the vehicles on its card. The first one is the largest.</summary>
    private static readonly (GarageId Garage, Phrase Name, VehiclePaints Flag, Tank[] Vehicles)[] _garages =
    [
        (GarageId.d01,   UiText.MossGarage,  VehiclePaints.Moss,  [Tanks.Triton, Tanks.Gecko, Tanks.Hornet, Tanks.Stinger]),
        (GarageId.d02,   UiText.SteelGarage, VehiclePaints.Steel, [Tanks.Lucipher, Tanks.Trident, Tanks.Seth, Tanks.Inferno]),
        (GarageId.d03,   UiText.SandGarage,  VehiclePaints.Sand,  [Tanks.Lilly, Tanks.Edna, Tanks.FatMary, Tanks.Bertha]),
        (GarageId.Elite, UiText.EliteGarage, VehiclePaints.Elite,
            [Tanks.RapierELITE, Tanks.FireflyELITE, Tanks.RavenELITE, Tanks.GremlinELITE]),
    ];

    public static IEnumerable<GarageId> Garages => _garages.Select(static row => row.Garage);
    public static IReadOnlyDictionary<GarageId, Phrase> GarageNames =>
        _garages.ToDictionary(static row => row.Garage, static row => row.Name);

    public static Node Build(HangarGarages cameraPaths, UserSettings profile)
    {
        var page = new GarageSelectionPage
        {
            Garages = cameraPaths,
            Profile = profile,
            GarageMarkers = _garages.ToDictionary(static row => row.Garage, static _ => Frames.BuildSelectionOutline()),
        };
        var cards = _garages.Select(row =>
            BuildCard(page, row.Garage, row.Name, row.Flag, row.Vehicles).WithChildren(page.GarageMarkers[row.Garage]));
        return Pages.BuildFadingPage("TankSelectorPanel", page, overlayOpacity: 0.66f,
            Pages.BuildHeader(UiText.ChooseGarage, page.GoBack),
            WalletDisplay.Build(),
            Layout.Row([.. cards]).Gap(18).CrossAlign(Alignment.Start).Named("Garages"));
    }

    private static Node BuildCard(GarageSelectionPage page, GarageId garage, Phrase name, VehiclePaints flag, Tank[] vehicles)
    {
        var otherVehicles = vehicles[1..].Select(static vehicle => VehicleViews.BuildImage(vehicle, width: 100, opacity: 0.8f));
        var card = Layout.Column().Gap(12).Pad(22, 24).Size(CardWidth, CardHeight).Named(name.Name).WithChildren(
            Layout.Row(BuildFlag(flag), Layout.Text(name, Theme.LeadFontSize, weight: FontWeight.SemiBold)).Gap(14),
            Layout.Space(),
            VehicleViews.BuildImage(vehicles[0], width: 320),
            Layout.Space(),
            Layout.Row([.. otherVehicles]).Gap(10).Align(Alignment.Centre));
        card.MakeClickable(() => page.OpenGarage(garage));
        var area = card.Get<Button>()!;
        // the garage is prepared while the button is still held down
        return card.With(new EventController { Area = area, PointerDown = () => page.PrepareGarage(garage) });
    }

    public static Node BuildFlag(VehiclePaints paints, float size = 34) => new Node("Flag")
    {
        new RoundedPanel { Radius = 5, Color = paints.Main.Mix(Color.White, 0.1f), BottomColor = paints.Main },
        new Node("Band", size: new(size, size * 0.2f)) { new RoundedPanel { Radius = 0, Color = paints.Accent } },
    }.Size(size, size * 0.72f);
}
