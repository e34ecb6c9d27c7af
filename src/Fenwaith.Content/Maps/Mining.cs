namespace Fenwaith.Content;

/// <summary>
/// The mining map: an open-pit mine, in which a giant digger eats into the last ridge. South and north mirror each other, and both teams
/// start on shelves above the pit. There are three routes: the high haul road in the west, the floor below the conveyor, and a narrow
/// trench in the east.
/// </summary>
[MapScene("Scene005_Mining")]
public sealed partial class Mining : MapDesign
{
    private static readonly Color _sand = 0xD9BD98, _floorColor = 0xC4AC9E, _gravel = 0xAD9282, _ore = 0x857A9C, _roadColor = 0xEAD8BC;
    private static readonly Color[] _wallColors = [0xB8734A, 0x8E5A50, 0x7D6A8C, 0xC08A55];

    /// <summary>Colours of the tops of low rocks. Players see them against the sand, so they contain only a little of its colour.</summary>
    private static readonly Color[] _topColors = [.. _wallColors.Select(static wallColor => wallColor.Mix(_sand, 0.35f))];

    private static readonly Color _machineColor = 0xF2B134, _steelColor = 0x5B6472, _buildingColor = 0xE9E4DA, _accentColor = 0xD9603B;

    public override Atmosphere Atmosphere { get; } = new()
    {
        SunDirection = new(-0.74f, 0.66f, -0.2f),
        Sun = 0xFFF4DE,
        SunPower = 0.98f,
        SkyAmbientColor = 0xC3D0E2,
        GroundAmbientColor = 0xA8978A,
        AmbientPower = 0.42f,
        HorizonColor = 0xEFE0CC,
        LowSkyColor = 0xBFD0DC,
        ZenithColor = 0x5F8FB8,
        SunGlowColor = 0x3A3020,
        FogReach = 640,
        ShadowColor = 0x2E2A40,
        DustColor = 0xD6C6B4,
        RimLightPower = 0.35f,
    };

    public override BattlePositions BattlePositions { get; } = new(
        [(new(166, 80), new(346, 432)), (new(346, 80), new(166, 432))],
        [
            new(200, 240), new(200, 272), new(66, 256), new(430, 256), new(250, 176), new(250, 336), new(196, 188), new(196, 324),
            new(330, 190), new(330, 322), new(70, 160), new(70, 352), new(430, 170), new(430, 342), new(256, 90), new(256, 422),
        ])
    {
        Flags = (_flagPosition, new(_flagPosition.X, Ground.Size - _flagPosition.Y)),
        TeleportPads = [new(64, 256), new(206, 256), new(432, 256)],
        PadColor = 0x5B6472,
    };

    protected override DebrisSettings Debris { get; } = new()
    {
        WindDirection = new(-0.6f, 0.8f),
        DriftColor = _sand,
        Props =
        [
            ("heap", _gravel, _sand), ("great heap", _ore, _sand), ("block0", _wallColors[0], _topColors[0]),
            ("block1", _wallColors[1], _topColors[1]),
            ("block2", _wallColors[2], _topColors[2]), ("block3", _wallColors[3], _topColors[3]), ("crusher", _gravel, _sand),
            ("box", null, _sand), ("tank", null, _sand), ("wreck", null, _sand),
        ],
        Stains = [("wreck", 0x3A3230), ("tank", 0x6A5440)],
    };

    private static readonly Vector2 _flagPosition = new(256, 80);

    private const float FloorHeight = 5, ShelfHeight = 14, SpoilBankHeight = 5, MaxSpoilHeight = 18;
    private static readonly Vector2 _pitCentre = new(240, Centre.Y);

    private static readonly RoadNetwork _roads = new(MapSymmetry.NorthAndSouth,
        new(9, new Vector3(70, ShelfHeight, 110), new(130, ShelfHeight, 84), new(256, ShelfHeight, 96), new(380, ShelfHeight, 84),
            new(432, ShelfHeight, 100)),
        // the high haul road
        new(9, new Vector3(92, ShelfHeight, 98), new(64, ShelfHeight, 150), new(68, ShelfHeight, 206), new(64, ShelfHeight, 256)),
        // the ramp from the haul road down to the pit
        new(9, new Vector3(68, ShelfHeight, 206), new(104, 11, 214), new(148, FloorHeight, 226), new(190, FloorHeight, 240)),
        // the road from the camps down to the floor of the pit
        new(10,
            new Vector3(256, ShelfHeight, 96), new(262, ShelfHeight, 116), new(250, FloorHeight, 172),
            new(224, FloorHeight, 214), new(212, FloorHeight, 256))
        { BankWidth = 14 },
        // the narrow trench in the east
        new(11,
            new Vector3(432, ShelfHeight, 96), new(436, FloorHeight, 152),
            new(428, FloorHeight, 206), new(432, FloorHeight, 256))
        { BankWidth = 8 },
        // the passage between the trench and the floor of the pit
        new(9, new Vector3(330, FloorHeight, 196), new(428, FloorHeight, 206)) { BankWidth = 8 });

    /// <summary>Returns 0 on the floor of the pit, and 1 on the shelf around it.</summary>
    private static float GetOutsidePitMask(float x, float z) =>
        Noise.SmoothStep(133, 143, Vector2.Distance(new(x, z), _pitCentre) + 8 * Noise.GradientNoise(x / 40, z / 40, 91));

    /// <summary>
    /// Returns the height of the rock at the border: two walls with a ledge between them, around a square with round corners.
    /// </summary>
    private static float GetBorderHeight(float x, float z)
    {
        const int exponent = 7;
        // These distances are aligned with the ground's lowest level of detail. Otherwise, the walls would visibly change shape as players
        // approach.
        const float startDistance = 208, width = 16;
        var (distanceX, distanceZ) = (MathF.Abs(x - Centre.X), MathF.Abs(z - Centre.Y));
        var distance = MathF.Pow(MathF.Pow(distanceX, exponent) + MathF.Pow(distanceZ, exponent), 1f / exponent);
        var unevenness = 1 + 0.25f * Noise.GradientNoise(x / 45, z / 45, 92);
        return unevenness * (18 * GetRise(startDistance) + 20 * GetRise(startDistance + 2 * width));

        float GetRise(float start) => Math.Clamp((distance - start) / width, 0, 1);
    }

    /// <summary>Returns the height of the last ridge between the pit and the trench, where the digger works.</summary>
    private static float GetRidgeHeight(float x, float z)
    {
        var crestDistance = MathF.Abs(x - 396 - 3 * MathF.Sin(z / 9));
        return 9 * Noise.SmoothStep(24, 12, crestDistance) * Noise.SmoothStep(44, 32, Centre.Y - z);
    }

    /// <summary>Returns the height of the flat-topped hill that was left standing in each half of the pit.</summary>
    private static float GetHillHeight(float x, float z) => 7 * Noise.SmoothStep(38, 14, Vector2.Distance(new(x, z), new(194, 188)));

    /// <summary>
    /// Banks of spoil in front of the camps. Their level crests are low enough for players to see the giant digger, but hide the starting
    /// vehicles from the other side of the pit.
    /// </summary>
    private static readonly Road[] _spoilBanks =
        [new(1, new Vector2(157, 118), new(197, 113)), new(1, new Vector2(317, 116), new(357, 116))];

    /// <summary>Returns 1 on the crests of the banks of spoil, and 0 beside them.</summary>
    private static float GetSpoilMask(float x, float z)
    {
        const float outerDistance = 14, innerDistance = 2, minZ = 99, maxZ = 132;
        var position = new Vector2(x, GetDistanceToBorder(z));
        // skips the search below for most of the map, which is far away from the banks
        if (position.Y is < minZ or > maxZ) return 0;
        return Noise.SmoothStep(outerDistance, innerDistance,
            MathF.Min(_spoilBanks[0].FindNearestPoint(position).Distance, _spoilBanks[1].FindNearestPoint(position).Distance));
    }

    public override MapSymmetry Symmetry => MapSymmetry.NorthAndSouth;

    protected override float GetHeight(float x, float z)
    {
        var mirroredZ = GetDistanceToBorder(z);
        var height = float.Lerp(FloorHeight + GetHillHeight(x, mirroredZ), ShelfHeight + GetRidgeHeight(x, mirroredZ),
            GetOutsidePitMask(x, mirroredZ));
        height += 0.7f * Noise.FractalNoise(x / 30, z / 30, 93);
        height = MathF.Max(height, MathF.Min(height + SpoilBankHeight * GetSpoilMask(x, z), MaxSpoilHeight));
        height = _roads.GetLevelledHeight(height, x, z);
        return height + GetBorderHeight(x, z);
    }

    protected override Color GetGroundColor(Vector3 position, Vector3 normal)
    {
        var random = Noise.GetValue((int)position.X, (int)position.Z, 2);
        var patchNoise = Noise.FractalNoise(position.X / 28, position.Z / 28, 94, 2);
        var color = _sand.Mix(_floorColor, Noise.SmoothStep(ShelfHeight - 2, FloorHeight + 1, position.Y));
        color = color.Mix(_gravel, Noise.SmoothStep(0, 0.6f, patchNoise)).Mix(_ore, 0.6f * Noise.SmoothStep(-0.25f, -0.65f, patchNoise));
        var wear = _roads.GetWear(position.X, position.Z);
        color = color.Mix(_ore, 0.55f * GetSpoilMask(position.X, position.Z)).Mix(_roadColor, 0.85f * wear);
        // ore that trucks have spilt
        color = color.Mix(_ore, 0.45f * wear * Noise.SmoothStep(0.1f, 0.45f, Noise.FractalNoise(position.X / 11, position.Z / 11, 99)));
        if (normal.Y < 0.93f) color = color.Mix(GetRockColor(position.X, position.Z), Noise.SmoothStep(0.93f, 0.86f, normal.Y));
        return color.Shade(0.96f + 0.08f * random);
    }

    /// <summary>
    /// Returns the colour of the rock, whose layers are visible in every wall. Both triangles of a grid cell belong to the same layer.
    /// </summary>
    private Color GetRockColor(float x, float z)
    {
        const float layerHeight = 5.4f;
        var height = GetHeight(GetCellCentre(x), GetCellCentre(z)) + 2.4f * Noise.GradientNoise(x / 36, z / 36, 97);
        return _wallColors[(int)(height / layerHeight) & 3];

        static float GetCellCentre(float coordinate) => (MathF.Floor(coordinate / Ground.CellSize) + 0.5f) * Ground.CellSize;
    }

    /// <summary>X coordinate of the conveyor's last piece.</summary>
    private const float LastBeltX = 118;

    /// <summary>X coordinate at which the rock falls off the conveyor into the crusher.</summary>
    private const float BeltEndX = 104.5f;

    private static readonly Lazy<Mesh>[] _rockLoads =
        [.. new[] { _ore, _gravel, _wallColors[0] }.Select(
            static color => new Lazy<Mesh>(() => Breakables.BuildMesh(m => AddRockLoad(m, color))))];

    private static void AddRockLoad(MeshBuilder mesh, Color color) => mesh.UsePaint(color).AddLathe(default, new(0.1f, 1, 0.05f), 7,
        new Vector2(-0.2f, 1.25f), new(0.35f, 1.1f), new(0.9f, 0.5f), new(1.1f, 0.05f));

    private static readonly Lazy<Mesh> _clodMesh = new(static () => Breakables.BuildMesh(static m =>
        m.UsePaint(_ore).AddLathe(default, new(0.1f, 1, 0.05f), 5, new Vector2(-0.2f, 0.75f), new(0.7f, 0.45f))));

    /// <summary>Moves rock along the conveyor to the crusher, and waste rock onto the banks in front of the camps.</summary>
    internal override void AddMovingScenery(Node map, Terrain terrain)
    {
        const int loadCount = 12, clodCount = 4, fallingClodCount = 2;
        const float beltSpeed = 4, fallSpeed = 8; // metres per second
        const float startX = 250; // x coordinate at which the moving rock first appears, hidden in a large heap
        var beltSeconds = (startX - BeltEndX) / beltSpeed;
        var (beltStart, beltEnd) = (GetBeltPoint(startX, startX), GetBeltPoint(BeltEndX, LastBeltX));
        for (var i = 0; i < loadCount; i++)
            AddCart(_rockLoads[i % _rockLoads.Length].Value, 2 * Scenery.MediumDistance, beltStart, beltEnd, beltSpeed,
                i * beltSeconds / loadCount);

        var spreaders = BattlePositions.GetPositionsAtStarts(SpreaderRightOffset, SpreaderForwardOffset, SpreaderHeading);
        foreach (var (position, heading) in spreaders)
        {
            var basePosition = new Vector3(position.X, terrain.HeightAt(new(position.X, 0, position.Y)), position.Y);
            var transform = Matrix4x4.CreateRotationY(heading) * Matrix4x4.CreateTranslation(basePosition);
            var (start, end, heap) = (ToWorld(Pithead.BeltStart), ToWorld(Pithead.BeltEnd), ToWorld(Pithead.HeapTop));
            for (var i = 0; i < clodCount; i++)
                AddCart(_clodMesh.Value, Scenery.MediumDistance, start, end, beltSpeed,
                    i * Vector3.Distance(start, end) / beltSpeed / clodCount);
            for (var i = 0; i < fallingClodCount; i++)
                AddCart(_clodMesh.Value, Scenery.MediumDistance, end, heap, fallSpeed,
                    i * Vector3.Distance(end, heap) / fallSpeed / fallingClodCount);

            Vector3 ToWorld(Vector3 point) => Vector3.Transform(point, transform);
        }

        void AddCart(Mesh mesh, float drawDistance, Vector3 start, Vector3 end, float metresPerSecond, float delay)
        {
            var model =
                new Model { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) }, DrawDistance = drawDistance };
            var loadNode = new Node("Load", rotation: new(0, delay * 17, 0)) { model };
            var cart = new Cart
            {
                startPosition = start,
                endPosition = end,
                cargo = loadNode,
                speed = metresPerSecond,
                timeToStart = delay,
                loop = true,
            };
            map.Add(new Node("Cart") { loadNode, cart });
        }

        Vector3 GetBeltPoint(float x, float groundX) =>
            new(x, terrain.HeightAt(new(groundX, 0, Centre.Y)) + Conveyor.BeltTopHeight, Centre.Y);
    }

    protected override void AddBackdrop(MeshBuilder mesh)
    {
        const float rimHeight = 51;
        AddClouds(mesh, 10, 260, 0xFFFFFF, 15);
        AddPlain(mesh, rimHeight, _sand);
        // buildings on the rim of the pit, and heaps of waste rock
        foreach (var (x, z, height) in new[] { (-300f, 120f, 46f), (-310f, -150f, 38f) })
            mesh.WithTransform(Matrix4x4.CreateTranslation(x, rimHeight, z),
                () => Industry.AddDerrick(mesh, _steelColor, _machineColor, height));
        // these buildings are in view of players who start on the opposite side of the pit
        foreach (var northSign in new[] { -1, 1 })
        {
            mesh.WithTransform(GetTransform(-205, 300 * northSign, 1.1f * northSign),
                () => Pithead.AddWindingTower(mesh, _steelColor, _machineColor));
            mesh.WithTransform(GetTransform(310, 128 * northSign, 0.6f * northSign),
                () => Pithead.AddSmelter(mesh, _buildingColor, _accentColor));
        }
        AddToHorizon(mesh, 16, 400, 260, rimHeight - 2, i =>
            Rocks.AddLayeredRock(mesh, i, 50 + 50 * Noise.GetValue(i, 3), 16 + 34 * Noise.GetValue(i, 4), 3, 0.5f, 0.4f,
                _wallColors, _sand, 9));

        static Matrix4x4 GetTransform(float x, float z, float heading) =>
            Matrix4x4.CreateScale(1.8f) * Matrix4x4.CreateRotationY(heading) * Matrix4x4.CreateTranslation(x, rimHeight, z);
    }
}
