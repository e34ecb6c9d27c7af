namespace Fenwaith.Content;

/// <summary>The remains of the old town on the jungle map: its gates, and pillars along its roads.</summary>
internal sealed class AztecsTown(Scenery scenery)
{
    public static readonly Prop Pylon = new("pylon", TownGate.AddTower);

    private static readonly Prop _lintel = new("lintel", static mesh => TownGate.AddLintel(mesh, length: 47.6f));
    private static readonly Prop _townWall = new("town wall", static mesh => CarvedStones.AddWall(mesh, seed: 1, length: 15));
    private static readonly Prop _stoneHead = new("head", CarvedStones.AddStoneHead);
    private static readonly Prop _fallenPillar = new("drums", CarvedStones.AddFallenPillar);

    /// <summary>Pillars by damage: the first one is whole, and each of the others a little lower.</summary>
    private static readonly ImmutableArray<Prop> _pillars =
        Prop.CreateVariants(4, static i => new($"pillar{i}", mesh => CarvedStones.AddPillar(mesh, i)));

    public void PlaceProps()
    {
        PlaceRoadToBridge();
        PlaceRoadToTemple();
        PlaceTownGate(190);
        PlaceTownGate(322);
        PlaceFlagCourt();
    }

    private void PlaceRoadToBridge()
    {
        (float X, float Z, int Damage)[] pillars =
        [
            (241, 216, 1), (241, 202, 0), (241, 188, 0), (240, 174, 2),
            (271, 216, 0), (271, 202, 3), (271, 188, 0), (271, 174, 1),
        ];
        foreach (var (x, z, damage) in pillars)
            scenery.PlaceInBothHalves([new(_pillars[damage], x, z, Heading: 0.1f * damage, Scale: 1.15f)]);
        scenery.PlaceInBothHalves(
        [
            // These heads touch the pillars. Through a gap, players could see the enemy's starting point.
            new(_stoneHead, 229.6f, 216, Heading: 3.4f, Scale: 1.2f),
            new(_stoneHead, 236.4f, 216, Heading: 3.4f, Scale: 1.2f),
            new(_stoneHead, 291.6f, 190, Heading: -2.7f) { Tilt = 0.16f },
            new(_fallenPillar, 269, 160, Heading: 0.4f),
            new(_fallenPillar, 278, 235, Heading: 1.2f),
        ]);
    }

    private void PlaceRoadToTemple()
    {
        var roadX = AztecsLand.TemplePosition.X;
        foreach (var side in new[] { -1, 1 })
            scenery.PlaceInBothHalves(
            [
                new(_stoneHead, roadX + side * 14, 204, Heading: MathF.PI, Scale: 1.3f),
                new(_pillars[0], roadX + side * 13, 186, Scale: 1.2f),
                new(_pillars[2], roadX + side * 12, 170, Scale: 1.2f),
            ]);
    }

    /// <summary>Places a gate in front of a starting point, wide enough for a whole team of vehicles.</summary>
    private void PlaceTownGate(float x)
    {
        const float towerDistance = 22.5f, wallDistance = 34, pillarDistance = 45, z = AztecsLand.TownWallZ;
        // There is no pillar at the inner end of the wall, because tanks would get stuck between it and the pillars around the flag.
        var outerSide = MathF.Sign(x - AztecsLand.SouthernFlag.X);
        scenery.PlaceInBothHalves(
        [
            new(Pylon, x - towerDistance, z),
            new(Pylon, x + towerDistance, z),
            new(_lintel, x, z, Heading: 0.02f),
            new(_townWall, x - wallDistance, z, Scale: 1.25f),
            new(_townWall, x + wallDistance, z, Scale: 1.25f),
            new(_pillars[1], x + outerSide * pillarDistance, z, Scale: 1.2f),
        ]);
    }

    private void PlaceFlagCourt()
    {
        const float radius = 18;
        var flag = AztecsLand.SouthernFlag;
        (int Degrees, int Damage)[] pillars = [(40, 0), (68, 1), (140, 2), (180, 0), (220, 1), (292, 2), (320, 0)];
        foreach (var (degrees, damage) in pillars)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
            var anyHeading = degrees; // in radians; only makes neighbouring pillars differ
            scenery.PlaceInBothHalves([new(_pillars[damage], flag.X + sin * radius, flag.Z + cos * radius, anyHeading)]);
        }
    }
}
