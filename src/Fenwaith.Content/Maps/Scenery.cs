namespace Fenwaith.Content;

/// <summary>A prop that has been placed on the map.</summary>
internal readonly record struct PlacedProp(Prop Prop, Matrix4x4 Transform)
{
    public Vector2 Position => new(Transform.M41, Transform.M43);

    /// <summary>Whether the prop is visible from anywhere and stops vehicles.</summary>
    public bool IsLarge => Prop.DrawDistance == Scenery.UnlimitedDistance;
}

/// <summary>Places the static props of a map. <see cref="SceneryMeshes"/> turns them into meshes and colliders.</summary>
public sealed class Scenery(Ground ground, MapSymmetry symmetry, BattlePositions? battlePositions)
{
    /// <summary>Grass and pebbles are drawn up to this distance, in metres.</summary>
    public const float NearDistance = 45;

    /// <summary>Bushes and boulders are drawn up to this distance, in metres.</summary>
    public const float MediumDistance = 115;

    /// <summary>Large props are drawn at any distance.</summary>
    public const float UnlimitedDistance = float.PositiveInfinity;

    private readonly List<PlacedProp> _placedProps = [];
    private readonly List<Vector2> _scatteredPositions = [];
    private readonly ImmutableArray<Vector2> _teleportPads = battlePositions?.TeleportPads ?? [];

    public Ground Ground { get; } = ground;
    internal IReadOnlyList<PlacedProp> PlacedProps => _placedProps;
    internal WheelRuts Ruts { get; } = new(ground, symmetry);

    /// <summary>Places props on the ground.</summary>
    public void Place(ReadOnlySpan<PropPlacement> placements)
    {
        foreach (var placement in placements)
        {
            var (x, z) = (placement.X, placement.Z);
            var shape = Matrix4x4.CreateScale(placement.Scale) * Matrix4x4.CreateRotationX(placement.Tilt)
                * Matrix4x4.CreateRotationY(placement.Heading);
            if (placement.FollowsSlope) shape = Matrix4x4.Transform(shape, Rotations.FromTo(Vector3.UnitY, Ground.GetNormal(x, z)));
            _placedProps.Add(new(placement.Prop, shape * Matrix4x4.CreateTranslation(Ground.GetPoint(x, z, -placement.SinkDepth))));
        }
    }

    /// <summary>
    /// Places each prop at its position and at the corresponding position in the other half, so that no team has an advantage.
    /// </summary>
    public void PlaceInBothHalves(ReadOnlySpan<PropPlacement> placements)
    {
        foreach (var placement in placements)
        {
            var counterpart = symmetry.GetCounterpart(placement.X, placement.Z);
            var counterpartHeading = symmetry.GetCounterpart(placement.Heading);
            Place([placement, placement with { X = counterpart.X, Z = counterpart.Y, Heading = counterpartHeading }]);
        }
    }

    /// <summary>Places variants of a prop in both halves of the map, such as rocks for cover.</summary>
    public void PlaceVariants(ImmutableArray<Prop> variants, ReadOnlySpan<Spot> spots, float sinkDepth = 0)
    {
        foreach (var spot in spots) PlaceInBothHalves([PropPlacement.ChooseVariant(variants, spot) with { SinkDepth = sinkDepth }]);
    }

    /// <summary>Places props near each starting point, where players see them when the battle begins.</summary>
    /// <param name="placements">Places relative to a starting point: x is the distance to the right, and z the distance towards the enemy.
    /// <see cref="BattlePositions.GetPositionsAtStarts"/> explains more.</param>
    public void PlaceAtStarts(ReadOnlySpan<PropPlacement> placements)
    {
        foreach (var placement in placements)
            foreach (var (position, heading) in battlePositions!.GetPositionsAtStarts(placement.X, placement.Z, placement.Heading))
                Place([placement with { X = position.X, Z = position.Y, Heading = heading }]);
    }

    /// <summary>
    /// Places a small prop beside some of the large props of one kind, at the same positions in both halves of the map. Vehicles can drive
    /// through it.
    /// </summary>
    /// <param name="namePrefix">The beginning of the large props' names.</param>
    /// <param name="offset">Metres to the right of the large prop, and metres in front of it.</param>
    public void PlaceBeside(string namePrefix, Prop prop, Vector2 offset, float fraction = 0.4f)
    {
        foreach (var (largeProp, transform) in _placedProps.ToArray())
        {
            if (!largeProp.Name.StartsWith(namePrefix, StringComparison.Ordinal)) continue;
            var firstHalfPosition = symmetry.ToFirstHalf(transform.M41, transform.M43);
            if (Noise.GetValue((int)(firstHalfPosition.X + 0.3f), (int)(firstHalfPosition.Y + 0.3f), 141) > fraction) continue;
            var position = Vector3.Transform(new(offset.X, 0, offset.Y), transform);
            Place([new(prop, position.X, position.Z, Heading: MathF.Atan2(transform.M31, transform.M33))]);
        }
    }

    /// <summary>Returns points all around the map, at equal distances from each other.</summary>
    /// <param name="distance">Metres from the centre of the map to each side.</param>
    public static IEnumerable<(float X, float Z, int Index)> GetPointsAround(int countPerSide, float distance)
    {
        for (var i = 0; i < 4 * countPerSide; i++)
        {
            var offset = distance * (i % countPerSide * 2f / countPerSide - 1);
            var (x, z) = (i / countPerSide) switch
            {
                0 => (offset, -distance),
                1 => (distance, offset),
                2 => (-offset, distance),
                _ => (-distance, -offset),
            };
            yield return (MapDesign.Centre.X + x, MapDesign.Centre.Y + z, i);
        }
    }

    /// <inheritdoc cref="Scatter(int, int, Func{float, float, float}, Func{float, float, int, PropPlacement}, float)"/>
    public void Scatter(int seed, int attempts, Func<float, float, float> getProbability, RandomProps props, float minSpacing = 0) =>
        Scatter(seed, attempts, getProbability, props.Create, minSpacing);

    /// <summary>Scatters props at random.</summary>
    /// <param name="getProbability">Returns how likely a prop is at a position, from 0 to 1.</param>
    /// <param name="createProp">Creates the prop for a position. The last argument is the number of the attempt, from which the variant,
    /// the heading and the size can be derived.</param>
    /// <param name="minSpacing">Minimum distance in metres between all props scattered with this parameter, so that vehicles fit through.
    /// These props are never placed inside others.</param>
    public void Scatter(
        int seed, int attempts, Func<float, float, float> getProbability, Func<float, float, int, PropPlacement> createProp,
        float minSpacing = 0)
    {
        const float padDistance = TeleportPad.Radius + 2.4f, propDistance = 3;
        Vector2[] propPositions = minSpacing > 0 ? [.. _placedProps.Select(static prop => prop.Position)] : [];
        for (var i = 0; i < attempts; i++)
        {
            var position = new Vector2(Noise.GetValue(i, 1, seed), Noise.GetValue(i, 2, seed)) * Ground.Size;
            if (Noise.GetValue(i, 3, seed) >= getProbability(position.X, position.Y) || IsNearPad(position, padDistance)) continue;
            if (minSpacing > 0 && IsNear(_scatteredPositions, position, minSpacing)) continue;
            if (!IsNear(propPositions, position, propDistance)) Place([createProp(position.X, position.Y, i)]);
            // Remember the position even if another prop blocks it. Otherwise, moving that prop would also move all props that are
            // scattered later.
            if (minSpacing > 0) _scatteredPositions.Add(position);
        }
    }

    /// <inheritdoc cref="ScatterAtStarts(int, int, Func{float, float, float}, Func{float, float, int, PropPlacement})"/>
    public void ScatterAtStarts(int seed, int attempts, Func<float, float, float> getProbability, RandomProps props) =>
        ScatterAtStarts(seed, attempts, getProbability, props.Create);

    /// <summary>
    /// Scatters small props over the ground right in front of each starting point, so that it doesn't look bare when the battle begins. The
    /// parameters are explained at <see cref="Scatter(int, int, Func{float, float, float}, Func{float, float, int, PropPlacement}, float)"/>.
    /// </summary>
    public void ScatterAtStarts(
        int seed, int attempts, Func<float, float, float> getProbability, Func<float, float, int, PropPlacement> createProp)
    {
        const float forwardOffset = 10, maxOffset = 34;
        var index = 0;
        foreach (var (start, enemyDirection, _) in battlePositions!.StartingPoints)
            for (var end = index + attempts; index < end; index++)
            {
                var offset = new Vector2(2 * Noise.GetValue(index, 1, seed) - 1, 2 * Noise.GetValue(index, 2, seed) - 1);
                var position = start + enemyDirection * forwardOffset + maxOffset * offset;
                if (Noise.GetValue(index, 3, seed) < getProbability(position.X, position.Y))
                    Place([createProp(position.X, position.Y, index)]);
            }
    }

    internal bool IsNearPad(Vector2 position, float maxDistance) => IsNear(_teleportPads, position, maxDistance);

    private static bool IsNear(IEnumerable<Vector2> points, Vector2 position, float maxDistance) =>
        points.Any(point => Vector2.DistanceSquared(point, position) < maxDistance * maxDistance);
}
