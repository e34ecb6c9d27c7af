namespace Fenwaith.Content;

/// <summary>The outposts, camps and wrecks of the desert map, and rocks for cover.</summary>
internal sealed class DesertScenery(Scenery scenery, BattlePositions battlePositions)
{
    private static readonly Prop _tower =
        new("tower", static mesh => new Watchtower(mesh, frameColor: 0x6D6259, cabinColor: 0xD9C7A4, DesertColors.Red).AddParts());
    private static readonly Prop _fuelTank = new("tank", static mesh => OutpostBuildings.AddFuelTank(mesh, 0xE8DCC4, DesertColors.Red));
    private static readonly Prop _blueContainer = new("box1", static mesh => OutpostBuildings.AddContainer(mesh, 0x3F8F93));
    private static readonly Prop _redContainer = new("box2", static mesh => OutpostBuildings.AddContainer(mesh, DesertColors.Red));
    private static readonly Prop _wall = new("wall",
        static mesh => OutpostBuildings.AddWall(mesh, seed: 4, length: 7.6f, DesertColors.Wall));
    private static readonly Prop _tent = new("tent", static mesh => OutpostBuildings.AddTent(mesh, clothColor: 0xD8C39A, DesertColors.Red));
    private static readonly Prop _wreck = new("wreck", static mesh => new Wreck(mesh, rustColor: 0x9A6A4C).AddParts());
    private static readonly Prop _deadTree = new("dead", static mesh => BareTree.AddTo(mesh, seed: 3, barkColor: 0x8B7466));

    private static readonly ImmutableArray<Prop> _coverRocks = Prop.CreateVariants(4, static i =>
        new($"cover{i}", mesh => Rocks.AddCoverRock(mesh, i, DesertColors.Rock, DesertColors.LowRockTop)));

    public void PlaceProps()
    {
        new DesertMesas(scenery).PlaceProps();
        PlaceOutposts();
        PlaceSkeleton();
        PlaceConvoy();
        PlaceCamps();
        PlaceCover();
        scenery.PlaceBeside([_wall], Prop.CreateSmall("spare wheel", SmallProps.AddSpareWheel), offset: new(1.6f, 0.31f));
        scenery.PlaceBeside([_tent], Prop.CreateSmall("fireplace", SmallProps.AddFireplace), offset: new(-4.4f, 0.4f), fraction: 1);
        new DesertPlants(scenery, battlePositions).PlaceProps();
        AddRuts();
    }

    private void PlaceOutposts()
    {
        scenery.PlaceInBothHalves(
        [
            new(_tower, 226, 226, Heading: 0.3f),
            new(_fuelTank, 216, 206),
            new(_fuelTank, 211.4f, 208.6f, Heading: 1, Scale: 0.9f),
            new(_blueContainer, 229, 204, Heading: 1.2f),
            new(_redContainer, 292, 196, Heading: 0.35f),
            new(_blueContainer, 296.5f, 193.5f, Heading: 0.55f),
        ]);
        // a curved row of walls, far enough from the rock for the widest vehicle to pass
        for (var i = 0; i < 4; i++)
            scenery.PlaceInBothHalves([new(_wall, 290 + i * 9, 222 - i * 3.5f, Heading: 0.35f + 0.06f * i)]);
        // a straight row of two walls
        for (var i = 0; i < 2; i++) scenery.PlaceInBothHalves([new(_wall, 236 - i * 9, 190 - i * 2, Heading: -0.2f)]);
    }

    /// <summary>Places the ribs of a giant skeleton, which are far enough apart for vehicles to leave between them.</summary>
    private void PlaceSkeleton()
    {
        Prop[] ribs = [CreateRib(-1), CreateRib(1)];
        for (var i = 0; i < 4; i++)
            foreach (var rib in ribs)
            {
                var size = 1.02f - 0.06f * MathF.Abs(i - 1.6f); // the ribs in the middle are the largest
                scenery.PlaceInBothHalves([new(rib, 62 + 0.6f * i, 126 + i * 8, Heading: 0.12f, Scale: size) { Tilt = 0.1f }]);
            }

        static Prop CreateRib(int side)
        {
            var rib = new GiantRib(side);
            return new($"rib{side}", rib.AddTo) { ShadeRange = 1, BuildCollider = rib.AddCollider };
        }
    }

    private void PlaceConvoy() => scenery.PlaceInBothHalves(
    [
        new(_wreck, 76, 318, Heading: 0.4f),
        new(_blueContainer, 54, 326, Heading: 0.2f),
        new(_redContainer, 74, 342, Heading: 1.1f),
        new(_wreck, 56, 358, Heading: 2.9f),
        new(_wall, 112, 210, Heading: -0.9f),
        new(_wall, 114, 188, Heading: 1.3f),
    ]);

    /// <summary>Places the camps. The positions are relative to each starting point.</summary>
    private void PlaceCamps() => scenery.PlaceAtStarts(
    [
        new(_tower, -27, 22),
        new(_tent, -24, 9, Heading: 0.5f),
        new(_blueContainer, -35, 14, Heading: 1.1f), // touches a rock beside one of the camps, so that there is no gap
        new(_fuelTank, 30, 17),
        new(_wall, 24, 29, Heading: 0.2f),
        new(_wreck, 15, 52, Heading: 2.2f),
        new(_deadTree, -22, 33, Scale: 1.4f),
    ]);

    private void PlaceCover()
    {
        scenery.PlaceVariants(_coverRocks,
        [
            // x, z, size
            new(236, 178, 3.2f), new(239, 180.5f, 2), new(277, 183, 2.8f), new(274.5f, 185, 1.7f), new(251, 206, 2.6f), new(286, 158, 3.4f),
            new(229, 160, 2.4f), new(330, 128, 3), new(318, 140, 2.2f), new(82, 176, 2.8f), new(46, 202, 3), new(452, 172, 3),
            new(150, 120, 3.2f), new(170, 292, 2.6f), new(250, 82, 3.2f), new(258, 62, 2.6f),
        ]);
        scenery.PlaceInBothHalves([new(_deadTree, 238, 172, Heading: 1, Scale: 1.3f), new(_deadTree, 289, 176, Heading: 3, Scale: 1.1f)]);
    }

    private void AddRuts()
    {
        scenery.Ruts.Add(spacing: 2.4f, width: 0.5f,
            [new(84, 46), new(106, 62), new(138, 98), new(156, 115), new(182, 140), new(204, 152), new(236, 150)]);
        scenery.Ruts.Add(spacing: 2.4f, width: 0.5f,
            [new(460, 50), new(438, 64), new(404, 98), new(376, 120), new(344, 120)]);
    }
}
