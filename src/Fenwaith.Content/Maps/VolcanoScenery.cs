namespace Fenwaith.Content;

/// <summary>Places everything on the volcano map: industry, camps and bases, and also the rocks and plants.</summary>
internal sealed class VolcanoScenery(Scenery scenery)
{
    private const float PlinthHeight = 9; // high enough to hide the camps from each other

    private static readonly Prop _plinth = new("plinth", AddPlinth) { ShadeRange = 6 };

    private static readonly Prop _derrick =
        new("derrick", static mesh => new Derrick(mesh, VolcanoColors.Iron, VolcanoColors.Accent, height: 30).AddParts())
        { ShadeRange = 4 };
    private static readonly Prop _coolingTower = new("cooler", static mesh =>
        new CoolingTower(mesh, VolcanoColors.Building, VolcanoColors.Accent, steamColor: 0xA8848A).AddParts())
    { ShadeRange = 4, BuildCollider = CoolingTower.AddCollider };
    private static readonly Prop _fuelTank =
        new("tank", static mesh => OutpostBuildings.AddFuelTank(mesh, VolcanoColors.Building, VolcanoColors.Accent));
    private static readonly Prop _pipe =
        new("pipe", static mesh => new Pipe(mesh, VolcanoColors.Building, VolcanoColors.Accent).AddParts());
    private static readonly Prop _redContainer = new("box1", static mesh => OutpostBuildings.AddContainer(mesh, 0xB4543A));
    private static readonly Prop _blueContainer = new("box2", static mesh => OutpostBuildings.AddContainer(mesh, 0x3D7F86));
    private static readonly Prop _dome =
        new("dome", static mesh => OutpostBuildings.AddDome(mesh, VolcanoColors.Building, VolcanoColors.Accent)) { ShadeRange = 3 };
    private static readonly Prop _tower =
        new("tower", static mesh => new Watchtower(mesh, VolcanoColors.Iron, VolcanoColors.Building, VolcanoColors.Accent).AddParts());
    private static readonly Prop _pad =
        new("pad", static mesh => RoadMarks.AddPad(mesh, 0x6E646C, VolcanoColors.Accent)) { DrawDistance = Scenery.MediumDistance };
    private static readonly Prop _wreck = new("wreck", static mesh => new Wreck(mesh, rustColor: 0x7A4A3A).AddParts());
    private static readonly Prop _tent = new("tent",
        static mesh => OutpostBuildings.AddTent(mesh, VolcanoColors.Building, VolcanoColors.Accent));
    private static readonly Prop _beacon = new("beacon", static mesh => RoadMarks.AddLampPost(mesh, VolcanoColors.Accent));
    private static readonly Prop _wall = new("wall1", static mesh => OutpostBuildings.AddWall(mesh, seed: 1, length: 7.6f, 0x8B7F86));

    public void PlaceProps()
    {
        var rocks = new VolcanoRocks(scenery);
        rocks.PlaceRocksBetweenRoutes();
        rocks.PlaceBorderCliffs();
        PlaceIsland();
        PlaceIndustry();
        PlaceCamps();
        PlaceBases();
        rocks.PlaceCover();
        scenery.PlaceBeside([_wall], Prop.CreateSmall("pickaxe", SmallProps.AddPickaxe), offset: new(-1.4f, 0.31f));
        scenery.PlaceBeside([_tent], Prop.CreateSmall("fireplace", SmallProps.AddFireplace), offset: new(-4.4f, 0.4f), fraction: 1);
        new VolcanoPlants(scenery).PlaceProps();
        AddRuts();
    }

    private void PlaceIsland()
    {
        var centre = MapDesign.Centre;
        scenery.Place([new(_plinth, centre.X, centre.Z), new(_derrick, centre.X, centre.Z, Heading: 0.4f) { Elevation = PlinthHeight }]);
        scenery.PlaceInBothHalves(
        [
            PropPlacement.AtAnyHeading(_fuelTank, new(244, 238)),
            PropPlacement.AtAnyHeading(_fuelTank, new(239, 241)),
            new(_pipe, 272, 236, Heading: 1.2f),
            new(_redContainer, 238, 226, Heading: 0.5f),
        ]);
    }

    private void PlaceIndustry() => scenery.PlaceInBothHalves(
    [
        new(_dome, 64, 150, Heading: 1.9f),
        new(_redContainer, 74, 138, Heading: 0.8f),
        PropPlacement.AtAnyHeading(_coolingTower, new(454, 176)),
        PropPlacement.AtAnyHeading(_coolingTower, new(456, 204, Size: 0.85f)),
        new(_pipe, 440, 142, Heading: 1.4f),
        new(_pipe, 400, 176, Heading: 0.2f),
        new(_pipe, 438, 226),
        new(_blueContainer, 404, 208, Heading: 0.3f),
        new(_redContainer, 397, 222, Heading: 1.4f),
    ]);

    private void PlaceCamps() => scenery.PlaceAtStarts(
    [
        new(_wreck, -26, 15, Heading: 0.9f),
        new(_tent, 22, 48, Heading: -0.4f),
        new(_beacon, -21, 20),
        new(_beacon, -21, 40),
    ]);

    private void PlaceBases() => scenery.PlaceInBothHalves(
    [
        new(_pad, VolcanoLand.SouthernBase.X, VolcanoLand.SouthernBase.Z),
        new(_wall, 247, 118, Heading: 0.1f),
        new(_wall, 256, 120),
        new(_wall, 265, 118, Heading: -0.1f),
        new(_wall, 250, 82),
        new(_wall, 262, 82),
        new(_tower, 238, 84, Heading: 0.2f),
        new(_blueContainer, 276, 86, Heading: 0.9f),
        new(_redContainer, 232, 116.6f, Heading: 1.9f), // this container leaves room for the largest tank beside it
    ]);

    private void AddRuts()
    {
        // from the western camp
        scenery.Ruts.Add(spacing: 2.4f, width: 0.5f,
            [new(132, 48), new(160, 70), new(184, 100), new(198, 134), new(214, 166), new(208, 206)]);
        // from the eastern camp
        scenery.Ruts.Add(spacing: 2.4f, width: 0.5f,
            [new(380, 48), new(352, 70), new(322, 92), new(308, 116), new(306, 138), new(298, 166), new(304, 206)]);
    }

    private static void AddPlinth(MeshBuilder mesh)
    {
        new LayeredRock(Seed: 71, Radius: 14, PlinthHeight, LayerCount: 2)
        {
            Colors = VolcanoColors.Cliff, TopColor = VolcanoColors.Ash, Taper = 0.2f, Roughness = 0.2f, SideCount = 10,
        }.AddTo(mesh);
    }
}
