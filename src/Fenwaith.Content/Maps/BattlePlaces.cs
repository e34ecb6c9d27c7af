namespace Fenwaith.Content;

/// <summary>Positions on a map that matter in battles: starting points, flags, bases, teleport pads, and checkpoints for bots.</summary>
/// <param name="Groups">Pairs of starting points that face each other. The room chooses one pair.</param>
public sealed record BattlePlaces(ImmutableArray<(Vector2 SideA, Vector2 SideB)> Groups, ImmutableArray<Vector2> Checkpoints)
{
    /// <summary>Positions of the two flags, on flat, open ground. Null if the map has no flags.</summary>
    public (Vector2 SideA, Vector2 SideB)? Flags { get; init; }

    /// <summary>Centres of the two bases, on flat, open ground. Null if the map has no bases.</summary>
    public (Vector2 SideA, Vector2 SideB)? Bases { get; init; }

    /// <summary>Positions of the teleport pads, on open ground.</summary>
    public ImmutableArray<Vector2> TeleportPads { get; init; } = [];

    public Color PadColor { get; init; } = 0x5B6472;

    /// <summary>
    /// Returns a position and a heading near each starting point. Props placed there give every team the same view when the battle begins.
    /// </summary>
    /// <param name="aside">Metres to the right of the starting point. For every second group it is to the left instead, because
    /// the land there is mirrored.</param>
    /// <param name="ahead">Metres from the starting point towards the enemy.</param>
    /// <param name="turn">Heading in radians, relative to the direction of the enemy.</param>
    internal IEnumerable<(Vector2 At, float Heading)> GetPlacesAtStarts(
        float aside, float ahead, float turn) =>
        Starts.Select(start => (
            start.Middle + start.Towards * ahead
                + new Vector2(start.Towards.Y, -start.Towards.X) * (aside * start.Side),
            MathF.Atan2(start.Towards.X, start.Towards.Y) + turn * start.Side));

    /// <summary>
    /// All starting points with the direction towards the enemy. MirrorSign alternates between 1 and -1 from group to group.
    /// </summary>
    internal IEnumerable<(Vector2 Middle, Vector2 Towards, int Side)> Starts =>
        Groups.SelectMany(static (group, i) =>
    {
        var towards = Vector2.Normalize(group.SideB - group.SideA);
        var side = i % 2 == 0 ? 1 : -1;
        return new[] { (group.SideA, towards, side), (group.SideB, -towards, side) };
    });

    /// <summary>Whether a position must stay free of tall props because a starting point, flag, base or teleport pad is near.</summary>
    internal bool IsKeptFree(float x, float z)
    {
        const float aroundPad = 12, aroundFlag = 23, aroundStart = 26;
        var place = new Vector2(x, z);
        foreach (var pad in TeleportPads)
            if (IsNear(pad, aroundPad)) return true;
        foreach (var (sideA, sideB) in Groups)
            if (IsNear(sideA, aroundStart) || IsNear(sideB, aroundStart)) return true;
        return (Flags ?? Bases) is var (own, enemy) && (IsNear(own, aroundFlag) || IsNear(enemy, aroundFlag));

        bool IsNear(Vector2 middle, float metres) => Vector2.DistanceSquared(middle, place) < metres * metres;
    }

    private const int StartsPerTeam = 7, StartsInFrontRow = 4;
    private const float StartSpacing = 11;

    internal void Build(Node map, Terrain ground, MapSymmetry halves)
    {
        List<Node> groups = [];
        foreach (var (sideA, sideB) in Groups)
        {
            var group = new Node("Group" + (groups.Count + 1).ToString(CultureInfo.InvariantCulture));
            AddTeamStarts(group, "AteamPos", sideA, sideB, ground, rightIs: 1);
            AddTeamStarts(group, "BteamPos", sideB, sideA, ground, rightIs: halves.FlipsX == halves.FlipsZ ? 1 : -1);
            groups.Add(group);
        }
        var starts = new Node("StartPositions") { new StartPositions { group = groups } };
        foreach (var group in groups) starts.Add(group);
        map.Add(starts);
        map.Add(FlagsAndBases.Build(Place(Flags), Place(Bases)));
        var bots = new Node("AIManager") { new AIManager() };
        foreach (var place in Checkpoints)
            bots.Add(new Node("Checkpoint", at: GetPoint(ground, place)) { new AICheckpoint() });
        map.Add(bots);
        foreach (var pad in TeleportPads)
        {
            var (node, place) = (TeleportPad.Build(PadColor), GetPoint(ground, pad));
            node.Place(place, Rotations.Between(Vector3.UnitY, ground.NormalAt(place)));
            map.Add(node);
        }

        (Vector3, Vector3)? Place((Vector2 SideA, Vector2 SideB)? pair) =>
            pair is var (sideA, sideB) ? (GetPoint(ground, sideA), GetPoint(ground, sideB)) : null;
    }

    /// <summary>Adds the starting positions of a team: two rows that face the enemy.</summary>
    /// <param name="rightIs">1, or -1 to swap left and right for the second team on maps whose halves mirror each other.</param>
    private static void AddTeamStarts(Node group, string name, Vector2 middle, Vector2 enemy, Terrain ground, int rightIs)
    {
        var ahead = Vector2.Normalize(enemy - middle);
        var right = new Vector2(ahead.Y, -ahead.X) * rightIs;
        var heading = float.RadiansToDegrees(MathF.Atan2(ahead.X, ahead.Y));
        for (var i = 0; i < StartsPerTeam; i++)
        {
            var isInFront = i < StartsInFrontRow;
            var aside = isInFront ? i - (StartsInFrontRow - 1) / 2f : i - StartsInFrontRow - (StartsPerTeam - StartsInFrontRow - 1) / 2f;
            var place = middle + right * (aside * StartSpacing) + ahead * (isInFront ? StartSpacing / 2 : -StartSpacing / 2);
            var number = (i + 1).ToString(CultureInfo.InvariantCulture);
            group.Add(new Node(name + number, at: GetPoint(ground, place), turn: new(0, heading, 0)));
        }
    }

    private static Vector3 GetPoint(Terrain ground, Vector2 place) =>
        new(place.X, ground.HeightAt(new(place.X, 0, place.Y)), place.Y);
}
