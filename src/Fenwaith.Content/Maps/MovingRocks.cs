namespace Fenwaith.Content;

/// <summary>Moves rock along the conveyor of the mining map to the crusher, and waste rock onto the banks in front of the camps.</summary>
internal sealed class MovingRocks(Node map, Terrain terrain)
{
    private const float BeltMetresPerSecond = 4, FallMetresPerSecond = 8;

    private static readonly ImmutableArray<Lazy<Mesh>> _conveyorLoads =
        [.. new[] { MiningColors.Ore, MiningColors.Gravel, MiningColors.Wall[0] }.Select(static color => CreateRockMesh(sideCount: 7, color,
            [new(-0.2f, 1.25f), new(0.35f, 1.1f), new(0.9f, 0.5f), new(1.1f, 0.05f)]))];

    private static readonly Lazy<Mesh> _clod = CreateRockMesh(sideCount: 5, MiningColors.Ore, [new(-0.2f, 0.75f), new(0.7f, 0.45f)]);

    private static Lazy<Mesh> CreateRockMesh(int sideCount, Color color, Ring[] rings) =>
        new(() => PropMesh.Build(mesh => mesh.UsePaint(color).AddLathe(default, new(0.1f, 1, 0.05f), sideCount, rings)));

    public void AddToMap(BattlePositions positions)
    {
        AddConveyorLoads();
        var spreaders = positions.GetPositionsAtStarts(
            MiningScenery.SpreaderRightOffset, MiningScenery.SpreaderForwardOffset, MiningScenery.SpreaderHeading);
        foreach (var (position, heading) in spreaders) AddSpreaderLoads(position, heading);
    }

    private void AddConveyorLoads()
    {
        const int count = 12;
        const float startX = 250; // the moving rock first appears here, hidden in a large heap
        const float totalSeconds = (startX - MiningScenery.BeltEndX) / BeltMetresPerSecond;
        var (start, end) = (GetBeltPoint(startX, startX), GetBeltPoint(MiningScenery.BeltEndX, MiningScenery.LastBeltX));
        for (var i = 0; i < count; i++)
            AddCart(_conveyorLoads[i % _conveyorLoads.Length].Value, 2 * Scenery.MediumDistance, start, end, BeltMetresPerSecond,
                delay: i * totalSeconds / count);

        // the end of the belt is as high above the ground as the last piece of the conveyor
        Vector3 GetBeltPoint(float x, float groundX) =>
            new(x, terrain.GetPoint(new(groundX, MapDesign.Centre.Z)).Y + Conveyor.BeltTopHeight, MapDesign.Centre.Z);
    }

    /// <summary>Adds the clods on a spreader's belt, and those that fall off its end.</summary>
    private void AddSpreaderLoads(Vector2 position, float heading)
    {
        var transform = Matrix4x4.CreateRotationY(heading) * Matrix4x4.CreateTranslation(terrain.GetPoint(position));
        var (start, end) = (Vector3.Transform(Spreader.BeltStart, transform), Vector3.Transform(Spreader.BeltEnd, transform));
        AddClods(count: 4, start, end, BeltMetresPerSecond);
        AddClods(count: 2, end, Vector3.Transform(Spreader.HeapTop, transform), FallMetresPerSecond);
    }

    private void AddClods(int count, Vector3 start, Vector3 end, float metresPerSecond)
    {
        for (var i = 0; i < count; i++)
            AddCart(_clod.Value, Scenery.MediumDistance, start, end, metresPerSecond,
                delay: i * Vector3.Distance(start, end) / metresPerSecond / count);
    }

    private void AddCart(Mesh mesh, float drawDistance, Vector3 start, Vector3 end, float metresPerSecond, float delay)
    {
        var loadNode = new Node("Load", rotation: new(0, delay * 17, 0))
        {
            new Model { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) }, DrawDistance = drawDistance },
        };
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
}
