namespace Fenwaith.Content;

/// <summary>Places all buildings of the jungle map. Those of the town and the bridges have their own classes.</summary>
internal sealed class AztecsRuins(Scenery scenery)
{
    private static readonly Color _rockMoss = AztecsColors.YoungLeaf.Shade(0.85f);
    private static readonly Prop _balustrade = new("balustrade", static mesh => CarvedStones.AddWall(mesh, seed: 2, length: 7));
    private static readonly Prop _storehouse = new("store", static mesh => new Storehouse(mesh).AddParts()) { ShadeRange = 4 };

    private static readonly Prop _offering = Prop.CreateSmall("offering", SmallProps.AddOffering);
    private static readonly Prop _riverRock = new("river rock", AddRiverRock) { ShadeRange = 6 };
    private static readonly ImmutableArray<Prop> _fordStones = Prop.CreateVariants(3, static i =>
        new($"ford stone{i}", mesh => Rocks.AddCoverRock(mesh, i, AztecsColors.Stone, _rockMoss)) { ShadeRange = 0.4f });

    private static readonly ImmutableArray<PropPlacement> _walls =
    [
        // x, z, heading, length, variant
        CreateWall(44, 226, 0.2f, 9, 2), CreateWall(62, 176, -0.3f, 11, 2),
        CreateWall(48, 140, 0.5f, 9, 0), CreateWall(196, 204, 1.5f, 9, 1),
        CreateWall(180, 186, 0.1f, 7, 0), CreateWall(322, 158, 0.2f, 9, 1),
        CreateWall(352, 192, -0.4f, 9, 1), CreateWall(396, 218, 0.3f, 9, 0),
        CreateWall(428, 196, -0.2f, 11, 2), CreateWall(404, 160, 0.6f, 9, 2),
        CreateWall(206, 134, 0.7f, 9, 2), CreateWall(320, 108, -0.5f, 9, 2),
        CreateWall(440, 236, 1.1f, 7, 2),
    ];

    private static float CentreZ => MapDesign.Centre.Z;

    public void PlaceProps()
    {
        var bridges = new AztecsBridges(scenery);
        PlaceTemple();
        bridges.PlaceBridge();
        PlaceTerraceBuildings();
        PlaceObstaclesOnRoutes();
        new AztecsTown(scenery).PlaceProps();
        bridges.PlaceAqueduct();
        PlaceCover();
        scenery.PlaceBeside([.. _walls.Select(static wall => wall.Prop)], _offering, offset: new(-0.8f, 0.75f));
    }

    private void PlaceTemple()
    {
        const float gateX = 207.2f; // in the terrace's eastern wall, where the river begins
        var shape = new TempleShape(StepCount: 7, Width: 58, StepHeight: 4.4f, StepInset: 2.9f);
        var position = AztecsLand.TemplePosition;
        scenery.Place(CreateTemple("temple", shape, position.X, position.Z, heading: 0, shadeRange: 8));
        var waterGate = new Prop("water gate", static mesh => new WaterGate(mesh).AddParts()) { ShadeRange = 4 };
        // the foot of the gate is 0.6 m below the shore, however deep the riverbed is here
        var sinkDepth = scenery.Ground.GetHeight(gateX, CentreZ) - AztecsLand.ShoreHeight + 0.6f;
        scenery.Place([new(waterGate, gateX, CentreZ, Heading: MathF.PI / 2) { SinkDepth = sinkDepth }]);
    }

    private void PlaceTerraceBuildings()
    {
        scenery.Place(CreateSanctum(197, CentreZ));
        // far enough from the temple, because flying vehicles got stuck in between
        scenery.PlaceInBothHalves([new(AztecsTown.Pylon, 188, 218)]);
    }

    /// <summary>Places a shrine on the road and a rock in the river, which block the view along both.</summary>
    private void PlaceObstaclesOnRoutes()
    {
        var shape = new TempleShape(StepCount: 2, Width: 10, StepHeight: 2.2f, StepInset: 1.5f);
        scenery.PlaceInBothHalves(CreateTemple("road shrine", shape, 256, 148, heading: 0, shadeRange: 3));
        scenery.Place([new(_riverRock, 348, CentreZ)]);
        foreach (var x in new[] { 93, 207 }) // beside the terrace's ramps
            scenery.PlaceInBothHalves([new(_balustrade, x, 194, Heading: MathF.PI / 2)]);
    }

    private void PlaceCover()
    {
        scenery.PlaceInBothHalves(_walls.AsSpan());
        scenery.PlaceVariants(_fordStones, // x, z, size
            [new(394, 246, 4.4f), new(397, 249, 2.8f), new(430, 243, 4.8f), new(419, 252, 3.2f), new(372, 247, 4)]);

        // Buildings on both sides of the road to the bridge hide the enemy's starting point from players who drive up to it.
        scenery.PlaceInBothHalves(CreateSanctum(211, 216)); // touches the terrace, so that no vehicle falls into a gap
        scenery.PlaceInBothHalves([new(_storehouse, 295, 222, Heading: 0, Scale: 0.9f)]);

        // two storehouses and a shrine in the woods in the east
        scenery.PlaceInBothHalves([new(_storehouse, 310, 204, Heading: 0.25f), new(_storehouse, 378, 166, Heading: 1.2f, Scale: 0.9f)]);
        var shrineShape = new TempleShape(StepCount: 2, Width: 11, StepHeight: 2, StepInset: 1.7f);
        scenery.PlaceInBothHalves(CreateTemple("shrine", shrineShape, 336, 174, heading: 0.2f, shadeRange: 3));
    }

    private static PropPlacement CreateWall(float x, float z, float heading, float length, int variant) =>
        new(new($"wall{variant} {length}", mesh => CarvedStones.AddWall(mesh, variant, length)), x, z, heading);

    private static void AddRiverRock(MeshBuilder mesh)
    {
        new LayeredRock(Seed: 61, Radius: 11, Height: 12, LayerCount: 2)
        {
            Colors = AztecsColors.Stone, TopColor = _rockMoss, Taper = 0.3f, Roughness = 0.4f, SideCount = 8,
        }.AddTo(mesh);
    }

    /// <summary>Creates a temple. Its stairs are props of their own, each with flights on two opposite sides.</summary>
    private static PropPlacement[] CreateTemple(string name, TempleShape shape, float x, float z, float heading, float shadeRange)
    {
        var temple = new Prop(name, mesh => new Temple(mesh, shape).AddParts()) { ShadeRange = shadeRange };
        var stairs = new Prop($"{name} stairs", mesh => new TempleStairs(mesh, shape).AddParts()) { ShadeRange = shadeRange };
        return [new(temple, x, z, heading), new(stairs, x, z, heading), new(stairs, x, z, heading + MathF.PI / 2)];
    }

    /// <summary>Creates the inner shrine of a temple, a small building that blocks the view.</summary>
    private static PropPlacement[] CreateSanctum(float x, float z) => CreateTemple(
        "sanctum", new(StepCount: 2, Width: 13, StepHeight: 2.4f, StepInset: 1.8f), x, z, heading: 0, shadeRange: 4);
}
