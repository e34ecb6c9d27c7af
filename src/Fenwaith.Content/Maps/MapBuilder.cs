namespace Fenwaith.Content;

/// <summary>Builds the node with a whole map from its design and its finished meshes.</summary>
internal sealed class MapBuilder(MapDesign design, MapParts parts)
{
    // Metres beyond which the simpler meshes are drawn.
    private const float SimpleMeshDistance = 45, SimplestMeshDistance = 140;
    // Metres beyond which drifts and ruts aren't drawn, because they would only be a few pixels high.
    private const float DriftDrawDistance = 85;
    private const float VehicleClearance = 0.8f; // metres above the lava up to which vehicles are damaged
    private const string GrassNodeName = "Grass";
    private const string AirNodeName = "Air";

    private readonly Terrain _terrain = new() { Heights = parts.Heights, Width = Ground.Size, Length = Ground.Size };
    private readonly Material _groundMaterial = new(MaterialKind.Ground, Color.White, parts.ShadowTexture);

    /// <summary>Finds the nodes of a finished map that low graphics settings leave out. They hide no vehicles.</summary>
    public static IEnumerable<Node> FindDecorations(Node map) => new[] { GrassNodeName, AirNodeName }.Select(map.Find).OfType<Node>();

    public Node BuildMap()
    {
        var map = new Node(design.GetType().Name) { BuildTerrain(), BuildScenery(), Backdrop.Build(design), BuildObstacles() };
        if (design.Liquid is { } liquid) AddLiquid(map, liquid);
        if (design.AirParticles is { } particles) map.Add(new Node(AirNodeName) { new AirParticleRenderer { Particles = particles } });
        map.Add(new Node("BorderWind") { new BorderWind() });
        if (design.BattlePositions is { } battlePositions)
            new BattlePositionsBuilder(battlePositions, _terrain, design.Symmetry).AddToMap(map);
        design.AddMovingScenery(map, _terrain);
        foreach (var prop in design.CreateReactiveProps()) AddInBothHalves(map, prop);
        AddPropLists(map);
        return map;
    }

    private Node BuildTerrain()
    {
        var terrainNode = new Node("Terrain", tag: "Terrain", layer: Layers.GetNumber("Terrain")) { _terrain };
        foreach (var (detailedMesh, simpleMesh, simplestMesh) in parts.Chunks)
            terrainNode.Add(new Model
            {
                Mesh = detailedMesh,
                Lods = [(SimpleMeshDistance, simpleMesh), (SimplestMeshDistance, simplestMesh)],
                Materials = { _groundMaterial },
            });
        return terrainNode;
    }

    private Node BuildScenery()
    {
        var material = new Material(MaterialKind.Solid, Color.White);
        var grass = new Node(GrassNodeName);
        var scenery = new Node("Scenery") { grass };
        foreach (var (mesh, simpleMesh, drawDistance) in parts.Scenery)
        {
            var isGrass = drawDistance == Scenery.NearDistance; // only grass and pebbles disappear so early
            var model = new Model { Mesh = mesh, DrawDistance = drawDistance, Materials = { material }, BecomesSeeThrough = !isGrass };
            if (simpleMesh != null) model.Lods = [(SimpleMeshDistance, simpleMesh)];
            (isGrass ? grass : scenery).Add(model);
        }
        foreach (var mesh in parts.Drifts)
            scenery.Add(new Model { Mesh = mesh, DrawDistance = DriftDrawDistance, Materials = { _groundMaterial } });
        return scenery;
    }

    private Node BuildObstacles()
    {
        var obstacles = new Node("Obstacles");
        foreach (var (name, shape, position, rotation, scale) in parts.Obstacles)
        {
            var obstacle = new Node(name, position: position, rotation: Rotations.ToAngles(rotation), scale: new(scale));
            obstacle.Add(new Collider { Shape = shape });
            obstacles.Add(obstacle);
        }
        for (var side = 0; side < 4; side++) obstacles.Add(BuildBorderWall(side));
        return obstacles;
    }

    /// <summary>Builds one of the invisible walls around the map. They are too high to fly over.</summary>
    private static Node BuildBorderWall(int side)
    {
        const float thickness = 6, height = 400, inset = 2;
        const float distance = Ground.Size / 2 - inset + thickness / 2;
        var (sin, cos) = MathF.SinCos(side * MathF.PI / 2);
        var position = new Vector3(MapDesign.Centre.X + sin * distance, 0, MapDesign.Centre.Z + cos * distance);
        return new("Border", position: position, rotation: new(0, side * 90, 0))
        {
            new Collider { Shape = ColliderShape.Box(Ground.Size, height, thickness) },
        };
    }

    private void AddLiquid(Node map, MapLiquid liquid)
    {
        var height = liquid.SurfaceHeight;
        // halfway between the surface and 0
        var volumeCentre = new Vector3(MapDesign.Centre.X, height / 2, MapDesign.Centre.Z);
        var surface = new Node("Flood") { new Model { Mesh = parts.LiquidSurface, Materials = { _groundMaterial } } };
        map.Add(surface);
        switch (liquid.Kind)
        {
            case LiquidKind.Water:
                surface.Add(new WaterAnimator());
                map.Add(new Node("Water") { new Liquid { Level = height } });
                map.Add(Hazards.BuildWaterVolume(volumeCentre, new(Ground.Size, height, Ground.Size)));
                break;
            case LiquidKind.Lava:
                surface.Add(new WaterAnimator { CycleSeconds = 25 });
                map.Add(new Node("Lava") { new Liquid { Level = height, IsLava = true } });
                const float extraHeight = 2 * VehicleClearance; // half of it above the surface, half of it below 0
                map.Add(Hazards.BuildLavaVolume(volumeCentre, new(Ground.Size, height + extraHeight, Ground.Size)));
                break;
            case LiquidKind.Ice:
                break; // vehicles drive on it
        }
    }

    private void AddInBothHalves(Node map, ReactiveProp prop)
    {
        var counterpartHeading = design.Symmetry.GetCounterpart(heading: float.DegreesToRadians(prop.Degrees));
        AddProp(new(prop.X, prop.Z), prop.Degrees);
        AddProp(design.Symmetry.GetCounterpart(prop.X, prop.Z), float.RadiansToDegrees(counterpartHeading));

        void AddProp(Vector2 position, float degrees)
        {
            var propNode = prop.Build();
            propNode.Place(_terrain.GetPoint(position), Rotations.FromAngles(new(0, degrees, 0)));
            map.Add(propNode);
        }
    }

    /// <summary>Lists all mines and breakable props in the order in which they were placed. It is the same for all players.</summary>
    private static void AddPropLists(Node map)
    {
        List<MineController> mines = [];
        map.GetBelow(mines);
        if (mines.Count > 0) map.Add(new Node("MineList") { new MineList { Mines = mines } });
        List<Breakable> breakables = [];
        map.GetBelow(breakables);
        if (breakables.Count > 0) map.Add(new Node("BreakableList") { new BreakableList { Breakables = breakables } });
    }
}
