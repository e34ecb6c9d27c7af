namespace Fenwaith.Content;

/// <summary>Places everything on the arctic map except plants. Ice and mountains have their own classes.</summary>
internal sealed class ArcticScenery(Scenery scenery)
{
    private static readonly Prop _lostStation = new("lost station", static mesh => new LostStation(mesh).AddParts()) { ShadeRange = 5 };
    private static readonly Prop _fallenModule = new("fallen", StationModule.AddFallen) { ShadeRange = 3 };

    // Buildings consist of several props, because the collider of each prop is convex.
    private static readonly Prop _ship = new("ship", static mesh => new SupplyShip(mesh).AddParts()) { ShadeRange = 5 };
    private static readonly Prop _shipHouse = new("ship house", static mesh => new ShipSuperstructure(mesh).AddParts()) { ShadeRange = 4 };
    private static readonly Prop _dish = new("dish", StationProps.AddDish) { ShadeRange = 3 };
    private static readonly Prop _dishPost = new("dish post", StationProps.AddDishPost) { ShadeRange = 3 };

    private static readonly Prop _floes =
        new("floes", static mesh => IceProps.AddFloes(mesh, seed: 1, ArcticColors.Ice[1], ArcticColors.IceRim));
    private static readonly Prop _landingPad =
        new("pad", StationProps.AddLandingPad) { DrawDistance = 400 }; // limited, because props without a limit stop vehicles
    private static readonly Prop _crawler = new("crawler", static mesh => new SnowCrawler(mesh).AddParts()) { ShadeRange = 3 };
    private static readonly Prop _hall = new("hall", static mesh => new SnowHall(mesh).AddParts()) { ShadeRange = 4 };

    private static readonly Prop _dome =
        new("dome", static mesh => OutpostBuildings.AddDome(mesh, ArcticColors.Building, ArcticColors.Accent)) { ShadeRange = 3 };
    private static readonly Prop _fuelTank =
        new("tank", static mesh => OutpostBuildings.AddFuelTank(mesh, ArcticColors.Building, ArcticColors.Accent));
    private static readonly Prop _tower =
        new("tower", static mesh => new Watchtower(mesh, PropColors.Steel, ArcticColors.Building, ArcticColors.Accent).AddParts());
    private static readonly Prop _blueContainer = new("box1", static mesh => OutpostBuildings.AddContainer(mesh, 0x2F6F9F));
    private static readonly Prop _orangeContainer = new("box2", static mesh => OutpostBuildings.AddContainer(mesh, ArcticColors.Accent));
    private static readonly Prop _tent = new("tent",
        static mesh => OutpostBuildings.AddTent(mesh, clothColor: 0xE9E4DA, ArcticColors.Accent));

    private static readonly ImmutableArray<Prop> _coverRocks = Prop.CreateVariants(4, static i =>
        new($"cover{i}", mesh => Rocks.AddCoverRock(mesh, i, ArcticColors.Rock, ArcticColors.Snow, ArcticColors.Snow)));

    public void PlaceProps()
    {
        var ice = new ArcticIce(scenery);
        var mountains = new ArcticMountains(scenery);
        ice.PlaceCliff();
        PlaceLostStation();
        ice.PlaceBlocksBetweenCamps();
        PlaceShip();
        PlaceStation();
        ice.PlaceCover();
        PlaceCoverRocks();
        mountains.PlaceBetweenRoutes();
        scenery.PlaceAtStarts([new(_crawler, 25, 46, Heading: -0.7f), new(_tent, 26, 23.5f, Heading: 0.4f)]);
        ice.PlaceSkis(); // beside walls that have been placed before
        mountains.PlaceAtBorder();
        AddRuts();
    }

    private void PlaceLostStation() => scenery.Place(
    [
        new(_lostStation, 256, 419, Heading: 0.05f, Scale: 1.4f) { Elevation = ArcticIce.CliffHeight, SinkDepth = 0.6f },
        new(_fallenModule, 284, 372, Heading: 0.7f),
        new(_fallenModule, 224, 380, Heading: 2.3f, Scale: 0.9f),
    ]);

    private void PlaceShip()
    {
        const float x = 250, z = 122, heading = 1.2f;
        scenery.Place(
        [
            new(_ship, x, z, heading),
            new(_shipHouse, x, z, heading),
            CreateFloes(234, 124, heading: -1.4f),
            CreateFloes(262, 136, heading: 0.3f),
        ]);

        PropPlacement CreateFloes(float x, float z, float heading) =>
            new(_floes, x, z, heading, Scale: 1.2f) { Elevation = ArcticLand.GetIceThickness(scenery.Ground, x, z) };
    }

    private void PlaceStation()
    {
        scenery.Place([new(_landingPad, MapDesign.Centre.X, MapDesign.Centre.Z, Heading: 0.3f)]);
        scenery.PlaceInBothHalves(
        [
            new(_crawler, 232, 275.2f, Heading: 2.2f),
            new(_crawler, 168, 240, Heading: 0.5f, Scale: 0.95f),
            new(_dome, 214, 282, Heading: 2.6f, Scale: 1.2f),
            new(_dome, 201.8f, 269.4f, Heading: 2.2f, Scale: 0.9f),
            new(_hall, 214, 212, Heading: 0.35f),
            new(_dishPost, 176, 192, Heading: 0.5f, Scale: 1.5f),
            new(_dish, 176, 192, Heading: 0.5f, Scale: 1.5f),
            // the containers touch, so that no car gets stuck between them
            new(_blueContainer, 222, 236, Heading: 0.5f),
            new(_orangeContainer, 224.4f, 233.6f, Heading: 0.5f),
            // the fuel tanks fill the gap between the ice and the hall, so that no vehicle gets stuck there
            new(_fuelTank, 198.5f, 226, Scale: 1.3f),
            new(_fuelTank, 203, 221.5f, Heading: 1, Scale: 1.3f),
        ]);
        // the tower touches the ice, so that no vehicle gets stuck between them
        scenery.Place([new(_tower, 240, 291, Heading: 0.5f, Scale: 1.3f)]);
        scenery.PlaceInBothHalves([new(_orangeContainer, 96, 236, Heading: 1.4f), new(_blueContainer, 142, 296, Heading: 1.2f)]);
    }

    private void PlaceCoverRocks() => scenery.PlaceVariants(_coverRocks,
    [
        // x, z, size
        new(162, 214, 3.4f), new(232, 184, 3), new(140, 166, 3.4f), new(112, 316, 3), new(86, 344, 3.4f), new(250, 196, 2.6f),
        new(96, 180, 3),
    ]);

    private void AddRuts()
    {
        // from the southern camp
        scenery.Ruts.Add(spacing: 2.6f, width: 0.7f,
            [new(34, 216), new(62, 205), new(94, 216), new(120, 239), new(158, 250), new(196, 246)]);
        // from the northern camp
        scenery.Ruts.Add(spacing: 2.6f, width: 0.7f,
            [new(34, 330), new(62, 322), new(92, 307), new(119, 303), new(140, 276), new(150, 256), new(196, 250)]);
    }
}
