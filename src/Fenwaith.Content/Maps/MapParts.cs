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

    /// <summary>Metres from the ground to the parts of a vehicle that lava damages.</summary>
    private const float VehicleClearance = 0.8f;

    /// <summary>Drifts and ruts are drawn up to this distance in metres. Farther away, they would only be a few pixels high.</summary>
    private const float DriftDrawDistance = 85;

    private const string Grass = "Grass", Air = "Air";

    public required float[,] Heights { get; init; }
    public required ImmutableArray<(Mesh Fine, Mesh Plain, Mesh Plainest)> Chunks { get; init; }
    public required Mesh? LiquidSurface { get; init; }
    public required ImmutableArray<(Mesh Mesh, Mesh? Plain, float Sight)> Scenery { get; init; }

    /// <summary>Meshes of wheel ruts, and of the drifts at the foot of large props.</summary>
    public required ImmutableArray<Mesh> Drifts { get; init; }
    public required Picture ShadowPicture { get; init; }
    public required Picture Minimap { get; init; }
    public required ImmutableArray<Obstacle> Obstacles { get; init; }

    /// <summary>
    /// Finds the grass and the particles in the air, which low graphics settings leave out. They hide no vehicles, so leaving them out
    /// gives no advantage.
    /// </summary>
    public static IEnumerable<Node> FindDecorations(Node map) => new[] { Grass, Air }.Select(map.Find).OfType<Node>();

    public Node Build(MapDesign land)
    {
        Atmosphere.Current = land.Air;
        var ground = new Material(MaterialKind.Ground, Color.White, ShadowPicture);
        var solid = new Material(MaterialKind.Solid, Color.White);

        var surface = new Terrain { Heights = Heights, Width = Ground.Size, Length = Ground.Size };
        var terrain = new Node("Terrain", tag: "Terrain", layer: Layers.GetNumber("Terrain")) { surface };
        foreach (var (fine, plain, plainest) in Chunks)
            terrain.Add(new Model
            {
                Mesh = fine,
                Lods = [(MediumDetailDistance, plain), (LowDetailDistance, plainest)],
                Materials = { ground },
            });
        var (scenery, grass) = (new Node("Scenery"), new Node(Grass));
        scenery.Add(grass);
        foreach (var (mesh, plain, sight) in Scenery)
        {
            var isGrass = sight == Content.Scenery.Tiny;
            var model = new Model { Mesh = mesh, DrawDistance = sight, Materials = { solid }, BecomesSeeThrough = !isGrass };
            if (plain != null) model.Lods = [(MediumDetailDistance, plain)];
            (isGrass ? grass : scenery).Add(model);
        }
        foreach (var mesh in Drifts)
            scenery.Add(new Model { Mesh = mesh, DrawDistance = DriftDrawDistance, Materials = { ground } });
        var obstacles = new Node("Obstacles");
        foreach (var (name, form, at, turn, scale) in Obstacles)
        {
            var obstacle = new Node(name, at: at, turn: Rotations.ToAngles(turn), scale: new(scale));
            obstacle.Add(new Collider { Shape = form });
            obstacles.Add(obstacle);
        }
        AddBorder(obstacles);

        var map = new Node(land.GetType().Name) { terrain, scenery, land.BuildBackdrop(), obstacles };
        if (LiquidSurface != null) map.Add(CreateLiquidSurface(land, ground));
        AddLiquids(map, land);
        if (land.AirSpecks is { } specks) map.Add(new Node(Air) { new FloatingSpecks { Specks = specks } });
        map.Add(new Node("BorderWind") { new BorderWind() });
        land.Places?.Build(map, surface, land.Symmetry);
        land.AddMovingScenery(map, surface);
        land.AddReactiveProps((make, x, z, degrees) =>
        {
            Put(make(), new(x, z), degrees);
            Put(make(), land.Symmetry.GetCounterpart(x, z),
                float.RadiansToDegrees(land.Symmetry.GetCounterpart(float.DegreesToRadians(degrees))));
        });
        List<MineController> mines = [];
        map.GetBelow(mines); // in the order in which they were placed, which is the same for all players
        if (mines.Count > 0) map.Add(new Node("MineList") { new MineList { Mines = mines } });
        List<Breakable> breakables = [];
        map.GetBelow(breakables);
        if (breakables.Count > 0) map.Add(new Node("BreakableList") { new BreakableList { Breakables = breakables } });
        return map;

        void Put(Node thing, Vector2 at, float degrees)
        {
            thing.Place(new(at.X, surface.HeightAt(new(at.X, 0, at.Y)), at.Y),
                Rotations.FromAngles(new(0, degrees, 0)));
            map.Add(thing);
        }
    }

    private static void AddLiquids(Node map, MapDesign land)
    {
        if (land.WaterLevel > 0)
        {
            var (centre, size) = Below(land.WaterLevel / 2, land.WaterLevel);
            map.Add(new Node("Water") { new Liquid { Level = land.WaterLevel } });
            map.Add(Hazards.River(centre, size));
        }
        if (land.LavaLevel > 0)
        {
            var (centre, size) = Below(land.LavaLevel / 2, land.LavaLevel + 2 * VehicleClearance);
            map.Add(new Node("Lava") { new Liquid { Level = land.LavaLevel, IsLava = true } });
            map.Add(Hazards.Magma(centre, size));
        }

        static (Vector3 Centre, Vector3 Size) Below(float middle, float height) =>
            (new(MapDesign.Middle.X, middle, MapDesign.Middle.Y), new(Ground.Size, height, Ground.Size));
    }

    /// <summary>Creates the surface of water, lava or ice. Water and, more slowly, lava are animated.</summary>
    private Node CreateLiquidSurface(MapDesign land, Material ground)
    {
        var surface = new Node("Flood") { new Model { Mesh = LiquidSurface, Materials = { ground } } };
        if (land.WaterLevel > 0) surface.Add(new WaterAnimator());
        if (land.LavaLevel > 0) surface.Add(new WaterAnimator { CycleSeconds = 25 });
        return surface;
    }

    /// <summary>Adds invisible walls around the map. They are too high to fly over, because there is no ground beyond them.</summary>
    private static void AddBorder(Node obstacles)
    {
        const float thickness = 6, height = 400, inside = 2;
        for (var side = 0; side < 4; side++)
        {
            var (sine, cosine) = MathF.SinCos(side * MathF.PI / 2);
            var away = Ground.Size / 2 - inside + thickness / 2;
            var place = new Vector3(MapDesign.Middle.X + sine * away, 0, MapDesign.Middle.Y + cosine * away);
            var node = new Node("Border", at: place, turn: new(0, side * 90, 0));
            node.Add(new Collider { Shape = ColliderShape.Box(Ground.Size, height, thickness) });
            obstacles.Add(node);
        }
    }
}
