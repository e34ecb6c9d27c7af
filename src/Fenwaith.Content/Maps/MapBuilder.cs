namespace Fenwaith.Content;

/// <summary>Builds the node with a whole map from its design and its finished meshes.</summary>
internal sealed class MapBuilder(MapDesign design, MapParts parts)
{
    // Metres beyond which the simpler meshes are drawn.
    private const float SimpleMeshDistance = 45, SimplestMeshDistance = 140;
    // Metres beyond which drifts and ruts aren't drawn, because they would only be a few pixels high.
    private const float DriftDrawDistance = 85;
    private const string GrassNodeName = "Grass";
    private const string AirNodeName = "Air";

    private readonly Terrain _terrain = new() { Heights = parts.Heights, Width = Ground.Size, Length = Ground.Size };
    private readonly Material _groundMaterial = new(MaterialKind.Ground, Color.White, parts.ShadowTexture);

    /// <summary>Finds the nodes of a finished map that low graphics settings leave out. They hide no vehicles.</summary>
    public static IEnumerable<Node> FindDecorations(Node map) => new[] { GrassNodeName, AirNodeName }.Select(map.Find).OfType<Node>();

    public Node BuildMap()
    {
        var map = new Node(design.GetType().Name)
        {
            BuildTerrain(), BuildScenery(), Backdrop.Build(design), ObstacleNodes.Build(parts.Obstacles),
        };
        if (design.Liquid is { } liquid)
        {
            var surfaceModel = new Model { Mesh = parts.LiquidSurface, Materials = { _groundMaterial } };
            LiquidNodes.AddTo(map, liquid, surfaceModel);
        }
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

    /// <summary>Lists all mines and breakable props in the same order for all players.</summary>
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
