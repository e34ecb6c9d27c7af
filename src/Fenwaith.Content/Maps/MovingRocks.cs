namespace Fenwaith.Content;

/// <summary>
/// Moves rocks on the mining map: along the conveyor to the crusher, and on the belts of the spreaders, which drop waste rock onto the
/// banks in front of the camps. Each rock is the cargo of an invisible cart.
/// </summary>
internal sealed class MovingRocks(Node map, Terrain terrain)
{
    private const float BeltMetresPerSecond = 4, FallMetresPerSecond = 8;

    private static readonly ImmutableArray<Lazy<Mesh>> _largeRocks =
        [CreateLargeRock(MiningColors.Ore), CreateLargeRock(MiningColors.Gravel), CreateLargeRock(MiningColors.Wall[0])];

    private static readonly Lazy<Mesh> _smallRock =
        CreateRockMesh(MiningColors.Ore, sideCount: 5, outline: [new(-0.2f, 0.75f), new(0.7f, 0.45f)]);

    public void AddToMap(BattlePositions positions)
    {
        AddRocksOnConveyor();
        var spreaders = positions.GetPositionsAtStarts(
            MiningMachines.SpreaderRightOffset, MiningMachines.SpreaderForwardOffset, MiningMachines.SpreaderHeading);
        foreach (var (position, heading) in spreaders) AddRocksOnSpreader(position, heading);
    }

    private static Lazy<Mesh> CreateLargeRock(Color color) =>
        CreateRockMesh(color, sideCount: 7, outline: [new(-0.2f, 1.25f), new(0.35f, 1.1f), new(0.9f, 0.5f), new(1.1f, 0.05f)]);

    /// <param name="outline">Heights and radii of the rock, from its bottom to its top.</param>
    private static Lazy<Mesh> CreateRockMesh(Color color, int sideCount, Ring[] outline) => new(() => PropMesh.Build(mesh =>
    {
        var axis = new Vector3(0.1f, 1, 0.05f);
        mesh.UsePaint(color).AddLathe(Vector3.Zero, axis, sideCount, outline);
    }));

    private void AddRocksOnConveyor()
    {
        const int count = 12;
        const float startX = 250; // the rocks first appear here, hidden in a large heap
        const float totalSeconds = (startX - MiningMachines.BeltEndX) / BeltMetresPerSecond;
        const float drawDistance = 2 * Scenery.MediumDistance;
        var start = GetBeltPoint(startX, groundX: startX);
        // the belt ends above higher ground, but at the height of the conveyor's westernmost piece
        var end = GetBeltPoint(MiningMachines.BeltEndX, groundX: MiningMachines.WesternmostBeltX);
        for (var i = 0; i < count; i++)
        {
            var rock = _largeRocks[i % _largeRocks.Length].Value;
            AddRock(rock, drawDistance, start, end, BeltMetresPerSecond, delay: i * totalSeconds / count);
        }

        // returns a point on the belt, as high above the ground as it is at another x coordinate
        Vector3 GetBeltPoint(float x, float groundX) =>
            new(x, terrain.GetPoint(new(groundX, MapDesign.Centre.Z)).Y + Conveyor.BeltTopHeight, MapDesign.Centre.Z);
    }

    /// <summary>Adds the rocks on a spreader's belt, and those that fall off its end.</summary>
    private void AddRocksOnSpreader(Vector2 position, float heading)
    {
        var transform = Matrix4x4.CreateRotationY(heading) * Matrix4x4.CreateTranslation(terrain.GetPoint(position));
        var (start, end) = (Vector3.Transform(Spreader.BeltStart, transform), Vector3.Transform(Spreader.BeltEnd, transform));
        AddSmallRocks(count: 4, start, end, BeltMetresPerSecond);
        AddSmallRocks(count: 2, end, Vector3.Transform(Spreader.HeapTop, transform), FallMetresPerSecond);
    }

    private void AddSmallRocks(int count, Vector3 start, Vector3 end, float metresPerSecond)
    {
        for (var i = 0; i < count; i++)
        {
            var delay = i * Vector3.Distance(start, end) / metresPerSecond / count;
            AddRock(_smallRock.Value, Scenery.MediumDistance, start, end, metresPerSecond, delay);
        }
    }

    private void AddRock(Mesh mesh, float drawDistance, Vector3 start, Vector3 end, float metresPerSecond, float delay)
    {
        var anyHeading = delay * 17; // degrees; the delay is different for each rock, so neighbours differ
        var rock = new Node("Load", rotation: new(0, anyHeading, 0))
        {
            new Model { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) }, DrawDistance = drawDistance },
        };
        var cart = new Cart
        {
            startPosition = start, endPosition = end, cargo = rock, speed = metresPerSecond, timeToStart = delay, loop = true,
        };
        map.Add(new Node("Cart") { rock, cart });
    }
}
