namespace Fenwaith.Content;

/// <summary>Positions on a map that matter in battles, from starting points to checkpoints for bots.</summary>
/// <param name="StartGroups">Pairs of starting points that face each other. The land at every second pair is mirrored.</param>
/// <param name="Checkpoints">Points on the routes, between which bots drive.</param>
public sealed record BattlePositions(ImmutableArray<(Vector2 TeamA, Vector2 TeamB)> StartGroups, ImmutableArray<Vector2> Checkpoints)
{
    /// <summary>Positions of the two flags, on flat, open ground. Null if the map has no flags.</summary>
    public (Vector2 TeamA, Vector2 TeamB)? Flags { get; init; }

    /// <summary>Centres of the two bases, on flat, open ground. Null if the map has no bases.</summary>
    public (Vector2 TeamA, Vector2 TeamB)? Bases { get; init; }

    public ImmutableArray<Vector2> TeleportPads { get; init; } = [];
    public Color PadColor { get; init; } = 0x5B6472;

    /// <summary>Returns a position near each starting point. Props there give every team the same view.</summary>
    /// <param name="rightOffset">Metres to the right of the starting point, or to the left where the land is mirrored.</param>
    /// <param name="forwardOffset">Metres from the starting point towards the enemy.</param>
    /// <param name="relativeHeading">Heading in radians, relative to the direction of the enemy.</param>
    internal IEnumerable<(Vector2 Position, float Heading)> GetPositionsAtStarts(
        float rightOffset, float forwardOffset, float relativeHeading)
    {
        foreach (var (start, forward, mirrorSign) in StartingPoints)
        {
            var right = new Vector2(forward.Z, -forward.X);
            var position = start + forward * forwardOffset + right * (rightOffset * mirrorSign);
            yield return (position, MathF.Atan2(forward.X, forward.Z) + relativeHeading * mirrorSign);
        }
    }

    internal IEnumerable<StartingPoint> StartingPoints
    {
        get
        {
            var mirrorSign = 1;
            foreach (var (teamA, teamB) in StartGroups)
            {
                var enemyDirection = Vector2.Normalize(teamB - teamA);
                yield return new(teamA, enemyDirection, mirrorSign);
                yield return new(teamB, -enemyDirection, mirrorSign);
                mirrorSign = -mirrorSign;
            }
        }
    }

    /// <summary>Whether tall props would be in the way, because a starting point, flag, base or teleport pad is near.</summary>
    internal bool MustStayFree(float x, float z)
    {
        const float padRadius = 12, flagRadius = 23, startRadius = 26;
        var position = new Vector2(x, z);
        foreach (var pad in TeleportPads)
            if (IsNear(pad, padRadius)) return true;
        foreach (var (positionA, positionB) in StartGroups)
            if (IsNear(positionA, startRadius) || IsNear(positionB, startRadius)) return true;
        if ((Flags ?? Bases) is not { } flagsOrBases) return false; // no map has both
        return IsNear(flagsOrBases.TeamA, flagRadius) || IsNear(flagsOrBases.TeamB, flagRadius);

        bool IsNear(Vector2 centre, float radius) => Vector2.DistanceSquared(centre, position) < radius * radius;
    }
}

/// <summary>A point at which the vehicles of one team start.</summary>
/// <param name="MirrorSign">-1 if left and right are swapped on the land around this point, otherwise 1.</param>
internal readonly record struct StartingPoint(Vector2 Position, Vector2 EnemyDirection, int MirrorSign);
