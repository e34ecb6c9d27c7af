namespace Fenwaith.Content;

/// <summary>A solid object on the map: its collision shape, position, rotation and scale.</summary>
public readonly record struct Obstacle(string Name, ColliderShape Shape, Vector3 Position, Quaternion Rotation, float Scale);

/// <summary>The meshes and textures of a map. They are built once and shared by all scenes that show the map.</summary>
internal sealed class MapParts
{
    /// <summary>Metres from the camera beyond which meshes with medium detail are drawn.</summary>
    private const float MediumDetailDistance = 45;

    /// <summary>Metres from the camera beyond which meshes with low detail are drawn.</summary>
    private const float LowDetailDistance = 140;

    /// <summary>Vehicles are damaged up to this height above the lava, in metres.</summary>
    private const float VehicleClearance = 0.8f;

    /// <summary>Drifts and ruts are drawn up to this distance in metres. Farther away, they would only be a few pixels high.</summary>
    private const float DriftDrawDistance = 85;

    private const string GrassNodeName = "Grass", AirNodeName = "Air";

    public required float[,] Heights { get; init; }
    public required ImmutableArray<(Mesh DetailedMesh, Mesh SimpleMesh, Mesh SimplestMesh)> Chunks { get; init; }
    public required Mesh? LiquidSurface { get; init; }
    public required ImmutableArray<(Mesh Mesh, Mesh? SimpleMesh, float DrawDistance)> Scenery { get; init; }

    /// <summary>Meshes of wheel ruts, and of the drifts at the foot of large props.</summary>
    public required ImmutableArray<Mesh> Drifts { get; init; }
    public required Picture ShadowTexture { get; init; }
    public required Picture MinimapImage { get; init; }
    public required ImmutableArray<Obstacle> Obstacles { get; init; }

    /// <summary>
    /// Finds the grass and the particles in the air, which low graphics settings leave out. They hide no vehicles, so leaving them out
    /// gives no advantage.
    /// </summary>
    public static IEnumerable<Node> FindDecorations(Node map) => new[] { GrassNodeName, AirNodeName }.Select(map.Find).OfType<Node>();

    public Node BuildMap(MapDesign design)
    {
        Atmosphere.Current = design.Atmosphere;
        var groundMaterial = new Material(MaterialKind.Ground, Color.White, ShadowTexture);
        var solidMaterial = new Material(MaterialKind.Solid, Color.White);

        var surface = new Terrain { Heights = Heights, Width = Ground.Size, Length = Ground.Size };
        var terrain = new Node("Terrain", tag: "Terrain", layer: Layers.GetNumber("Terrain")) { surface };
        foreach (var (detailedMesh, simpleMesh, simplestMesh) in Chunks)
            terrain.Add(new Model
            {
                Mesh = detailedMesh,
                Lods = [(MediumDetailDistance, simpleMesh), (LowDetailDistance, simplestMesh)],
                Materials = { groundMaterial },
            });
        var (scenery, grass) = (new Node("Scenery"), new Node(GrassNodeName));
        scenery.Add(grass);
        foreach (var (mesh, simpleMesh, drawDistance) in Scenery)
        {
            var isGrass = drawDistance == Content.Scenery.NearDistance;
            var model = new Model { Mesh = mesh, DrawDistance = drawDistance, Materials = { solidMaterial }, BecomesSeeThrough = !isGrass };
            if (simpleMesh != null) model.Lods = [(MediumDetailDistance, simpleMesh)];
            (isGrass ? grass : scenery).Add(model);
        }
        foreach (var mesh in Drifts)
            scenery.Add(new Model { Mesh = mesh, DrawDistance = DriftDrawDistance, Materials = { groundMaterial } });
        var obstacles = new Node("Obstacles");
        foreach (var (name, shape, position, rotation, scale) in Obstacles)
        {
            var obstacle = new Node(name, position: position, rotation: Rotations.ToAngles(rotation), scale: new(scale));
            obstacle.Add(new Collider { Shape = shape });
            obstacles.Add(obstacle);
        }
        AddBorder(obstacles);

        var map = new Node(design.GetType().Name) { terrain, scenery, design.BuildBackdrop(), obstacles };
        if (LiquidSurface != null) map.Add(CreateLiquidSurface(design, groundMaterial));
        AddLiquids(map, design);
        if (design.AirParticles is { } particles) map.Add(new Node(AirNodeName) { new AirParticleRenderer { Particles = particles } });
        map.Add(new Node("BorderWind") { new BorderWind() });
        design.BattlePositions?.AddToMap(map, surface, design.Symmetry);
        design.AddMovingScenery(map, surface);
        design.AddReactiveProps((buildProp, x, z, degrees) =>
        {
            AddProp(buildProp(), new(x, z), degrees);
            AddProp(buildProp(), design.Symmetry.GetCounterpart(x, z),
                float.RadiansToDegrees(design.Symmetry.GetCounterpart(float.DegreesToRadians(degrees))));
        });
        List<MineController> mines = [];
        // the mines are in the order in which they were placed, which is the same for all players
        map.GetBelow(mines);
        if (mines.Count > 0) map.Add(new Node("MineList") { new MineList { Mines = mines } });
        List<Breakable> breakables = [];
        map.GetBelow(breakables);
        if (breakables.Count > 0) map.Add(new Node("BreakableList") { new BreakableList { Breakables = breakables } });
        return map;

        void AddProp(Node prop, Vector2 position, float degrees)
        {
            prop.Place(new(position.X, surface.HeightAt(new(position.X, 0, position.Y)), position.Y),
                Rotations.FromAngles(new(0, degrees, 0)));
            map.Add(prop);
        }
    }

    private static void AddLiquids(Node map, MapDesign design)
    {
        if (design.WaterLevel > 0)
        {
            var (centre, size) = GetVolume(design.WaterLevel / 2, design.WaterLevel);
            map.Add(new Node("Water") { new Liquid { Level = design.WaterLevel } });
            map.Add(Hazards.BuildWaterVolume(centre, size));
        }
        if (design.LavaLevel > 0)
        {
            var (centre, size) = GetVolume(design.LavaLevel / 2, design.LavaLevel + 2 * VehicleClearance);
            map.Add(new Node("Lava") { new Liquid { Level = design.LavaLevel, IsLava = true } });
            map.Add(Hazards.BuildLavaVolume(centre, size));
        }

        static (Vector3 Centre, Vector3 Size) GetVolume(float centreHeight, float height) =>
            (new(MapDesign.Centre.X, centreHeight, MapDesign.Centre.Y), new(Ground.Size, height, Ground.Size));
    }

    /// <summary>Creates the surface of water, lava or ice. Water and, more slowly, lava are animated.</summary>
    private Node CreateLiquidSurface(MapDesign design, Material material)
    {
        var surface = new Node("Flood") { new Model { Mesh = LiquidSurface, Materials = { material } } };
        if (design.WaterLevel > 0) surface.Add(new WaterAnimator());
        if (design.LavaLevel > 0) surface.Add(new WaterAnimator { CycleSeconds = 25 });
        return surface;
    }

    /// <summary>Adds invisible walls around the map. They are too high to fly over, because there is no ground beyond them.</summary>
    private static void AddBorder(Node obstacles)
    {
        const float thickness = 6, height = 400, inset = 2;
        for (var side = 0; side < 4; side++)
        {
            var (sin, cos) = MathF.SinCos(side * MathF.PI / 2);
            var distance = Ground.Size / 2 - inset + thickness / 2;
            var position = new Vector3(MapDesign.Centre.X + sin * distance, 0, MapDesign.Centre.Y + cos * distance);
            var node = new Node("Border", position: position, rotation: new(0, side * 90, 0));
            node.Add(new Collider { Shape = ColliderShape.Box(Ground.Size, height, thickness) });
            obstacles.Add(node);
        }
    }
}
