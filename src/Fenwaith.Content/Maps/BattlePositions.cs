namespace Fenwaith.Content;

/// <summary>Positions on a map that matter in battles: starting points, flags, bases, teleport pads, and checkpoints for bots.</summary>
/// <param name="StartGroups">Pairs of starting points that face each other. The room chooses one pair.</param>
public sealed record BattlePositions(ImmutableArray<(Vector2 TeamA, Vector2 TeamB)> StartGroups, ImmutableArray<Vector2> Checkpoints)
{
    /// <summary>Positions of the two flags, on flat, open ground. Null if the map has no flags.</summary>
    public (Vector2 TeamA, Vector2 TeamB)? Flags { get; init; }

    /// <summary>Centres of the two bases, on flat, open ground. Null if the map has no bases.</summary>
    public (Vector2 TeamA, Vector2 TeamB)? Bases { get; init; }

    /// <summary>Positions of the teleport pads, on open ground.</summary>
    public ImmutableArray<Vector2> TeleportPads { get; init; } = [];

    public Color PadColor { get; init; } = 0x5B6472;

    /// <summary>
    /// Returns a position and a heading near each starting point. Props placed there give every team the same view when the battle begins.
    /// </summary>
    /// <param name="rightOffset">Metres to the right of the starting point. For every second group it is to the left instead, because
    /// the land there is mirrored.</param>
    /// <param name="forwardOffset">Metres from the starting point towards the enemy.</param>
    /// <param name="relativeHeading">Heading in radians, relative to the direction of the enemy.</param>
    internal IEnumerable<(Vector2 Position, float Heading)> GetPositionsAtStarts(
        float rightOffset, float forwardOffset, float relativeHeading) =>
        StartingPoints.Select(start => (
            start.Position + start.EnemyDirection * forwardOffset
                + new Vector2(start.EnemyDirection.Y, -start.EnemyDirection.X) * (rightOffset * start.MirrorSign),
            MathF.Atan2(start.EnemyDirection.X, start.EnemyDirection.Y) + relativeHeading * start.MirrorSign));

    /// <summary>
    /// All starting points, with the direction towards the enemy. MirrorSign is -1 for every second group, because the land there is
    /// mirrored.
    /// </summary>
    internal IEnumerable<(Vector2 Position, Vector2 EnemyDirection, int MirrorSign)> StartingPoints =>
        StartGroups.SelectMany(static (group, i) =>
    {
        var enemyDirection = Vector2.Normalize(group.TeamB - group.TeamA);
        var mirrorSign = i % 2 == 0 ? 1 : -1;
        return new[] { (group.TeamA, enemyDirection, mirrorSign), (group.TeamB, -enemyDirection, mirrorSign) };
    });

    /// <summary>Whether a position must stay free of tall props because a starting point, flag, base or teleport pad is near.</summary>
    internal bool MustStayFree(float x, float z)
    {
        const float padRadius = 12, flagRadius = 23, startRadius = 26;
        var position = new Vector2(x, z);
        foreach (var pad in TeleportPads)
            if (IsNear(pad, padRadius)) return true;
        foreach (var (positionA, positionB) in StartGroups)
            if (IsNear(positionA, startRadius) || IsNear(positionB, startRadius)) return true;
        return (Flags ?? Bases) is var (flagA, flagB) && (IsNear(flagA, flagRadius) || IsNear(flagB, flagRadius));

        bool IsNear(Vector2 centre, float radius) => Vector2.DistanceSquared(centre, position) < radius * radius;
    }

    private const int StartCountPerTeam = 7, FrontRowStartCount = 4;
    private const float StartSpacing = 11;

    internal void AddToMap(Node map, Terrain terrain, MapSymmetry symmetry)
    {
        List<Node> groups = [];
        foreach (var (positionA, positionB) in StartGroups)
        {
            var group = new Node("Group" + (groups.Count + 1).ToString(CultureInfo.InvariantCulture));
            AddTeamStarts(group, "AteamPos", positionA, positionB, terrain, rightSign: 1);
            AddTeamStarts(group, "BteamPos", positionB, positionA, terrain, rightSign: symmetry.FlipsX == symmetry.FlipsZ ? 1 : -1);
            groups.Add(group);
        }
        var startsNode = new Node("StartPositions") { new StartPositions { group = groups } };
        foreach (var group in groups) startsNode.Add(group);
        map.Add(startsNode);
        map.Add(FlagsAndBases.Build(GetPositions(Flags), GetPositions(Bases)));
        var botsNode = new Node("AIManager") { new AIManager() };
        foreach (var position in Checkpoints)
            botsNode.Add(new Node("Checkpoint", position: GetPoint(terrain, position)) { new AICheckpoint() });
        map.Add(botsNode);
        foreach (var pad in TeleportPads)
        {
            var (node, position) = (TeleportPad.Build(PadColor), GetPoint(terrain, pad));
            node.Place(position, Rotations.FromTo(Vector3.UnitY, terrain.NormalAt(position)));
            map.Add(node);
        }

        (Vector3, Vector3)? GetPositions((Vector2 TeamA, Vector2 TeamB)? pair) =>
            pair is var (positionA, positionB) ? (GetPoint(terrain, positionA), GetPoint(terrain, positionB)) : null;
    }

    /// <summary>Adds the starting positions of a team: two rows that face the enemy.</summary>
    /// <param name="rightSign">1, or -1 to swap left and right for the second team on maps whose halves mirror each other.</param>
    private static void AddTeamStarts(Node group, string namePrefix, Vector2 centre, Vector2 enemyCentre, Terrain terrain, int rightSign)
    {
        var forward = Vector2.Normalize(enemyCentre - centre);
        var right = new Vector2(forward.Y, -forward.X) * rightSign;
        var heading = float.RadiansToDegrees(MathF.Atan2(forward.X, forward.Y));
        for (var i = 0; i < StartCountPerTeam; i++)
        {
            var isInFront = i < FrontRowStartCount;
            var column = isInFront
                ? i - (FrontRowStartCount - 1) / 2f
                : i - FrontRowStartCount - (StartCountPerTeam - FrontRowStartCount - 1) / 2f;
            var position = centre + right * (column * StartSpacing) + forward * (isInFront ? StartSpacing / 2 : -StartSpacing / 2);
            var number = (i + 1).ToString(CultureInfo.InvariantCulture);
            group.Add(new Node(namePrefix + number, position: GetPoint(terrain, position), rotation: new(0, heading, 0)));
        }
    }

    private static Vector3 GetPoint(Terrain terrain, Vector2 position) =>
        new(position.X, terrain.HeightAt(new(position.X, 0, position.Y)), position.Y);
}
