namespace Fenwaith.Content;

/// <summary>A prop that has been placed on the map.</summary>
internal readonly record struct PlacedProp(Prop Prop, Matrix4x4 Transform)
{
    public Vector2 Position => new(Transform.M41, Transform.M43);
    public float Heading => MathF.Atan2(Transform.M31, Transform.M33);
}

/// <summary>Places the static props of a map, some at random. Some methods depend on the props that have been placed before.</summary>
/// <param name="battlePositions">Null for maps without battles, on which nothing can be placed at starting points.</param>
public sealed class Scenery(Ground ground, MapSymmetry symmetry, BattlePositions? battlePositions)
{
    public const float NearDistance = 45; // metres up to which grass and pebbles are drawn
    public const float MediumDistance = 115; // metres up to which bushes and boulders are drawn
    public const float UnlimitedDistance = float.PositiveInfinity;

    private readonly List<PlacedProp> _placedProps = [];
    private readonly List<Vector2> _obstaclePositions = [];
    private readonly ImmutableArray<Vector2> _teleportPads = battlePositions?.TeleportPads ?? [];

    public Ground Ground { get; } = ground;
    internal IReadOnlyList<PlacedProp> PlacedProps => _placedProps;
    internal WheelRuts Ruts { get; } = new(ground, symmetry);

    public void Place(ReadOnlySpan<PropPlacement> placements)
    {
        foreach (var placement in placements)
        {
            var (x, z) = (placement.X, placement.Z);
            var shape = Matrix4x4.CreateScale(placement.Scale) * Matrix4x4.CreateRotationX(placement.Tilt)
                * Matrix4x4.CreateRotationY(placement.Heading);
            if (placement.FollowsSlope) shape = Matrix4x4.Transform(shape, Rotations.FromTo(Vector3.UnitY, Ground.GetNormal(x, z)));
            var position = Ground.GetPoint(x, z, heightAboveGround: placement.Elevation - placement.SinkDepth);
            _placedProps.Add(new(placement.Prop, shape * Matrix4x4.CreateTranslation(position)));
        }
    }

    /// <summary>Places each prop twice, at corresponding positions in both halves, so that no team has an advantage.</summary>
    public void PlaceInBothHalves(ReadOnlySpan<PropPlacement> placements)
    {
        foreach (var placement in placements)
        {
            var counterpart = symmetry.GetCounterpart(placement.X, placement.Z);
            var counterpartHeading = symmetry.GetCounterpart(placement.Heading);
            Place([placement, placement with { X = counterpart.X, Z = counterpart.Z, Heading = counterpartHeading }]);
        }
    }

    /// <summary>Places variants of a prop in both halves of the map, such as rocks for cover.</summary>
    public void PlaceVariants(ImmutableArray<Prop> variants, ReadOnlySpan<Spot> spots, float sinkDepth = 0)
    {
        foreach (var spot in spots) PlaceInBothHalves([PropPlacement.ChooseVariant(variants, spot) with { SinkDepth = sinkDepth }]);
    }

    /// <summary>Places props near each starting point, where players see them when the battle begins.</summary>
    /// <param name="placements">Places relative to a starting point: x is to the right, and z is towards the enemy.</param>
    public void PlaceAtStarts(ReadOnlySpan<PropPlacement> placements)
    {
        foreach (var placement in placements)
            foreach (var (position, heading) in battlePositions!.GetPositionsAtStarts(placement.X, placement.Z, placement.Heading))
                Place([placement with { X = position.X, Z = position.Z, Heading = heading }]);
    }

    /// <summary>Places a small prop, which stops no vehicle, beside some of the large props placed before, alike in both halves.</summary>
    /// <param name="offset">Metres to the right of the large prop, and metres in front of it, if it has its normal size.</param>
    /// <param name="fraction">Fraction of the large props that get the small one.</param>
    public void PlaceBeside(ImmutableArray<Prop> largeProps, Prop smallProp, Vector2 offset, float fraction = 0.4f)
    {
        foreach (var largeProp in _placedProps.Where(placedProp => largeProps.Contains(placedProp.Prop)).ToArray())
        {
            if (GetSymmetricNoise(largeProp.Position) > fraction) continue;
            var position = Vector3.Transform(new(offset.X, 0, offset.Z), largeProp.Transform);
            Place([new(smallProp, position.X, position.Z, largeProp.Heading)]);
        }
    }

    /// <summary>Returns noise from 0 to 1, which is the same for the corresponding position in the other half of the map.</summary>
    private float GetSymmetricNoise(Vector2 position)
    {
        const float roundingMargin = 0.3f; // the positions in the two halves may differ by a rounding error
        var firstHalfPosition = symmetry.ToFirstHalf(position.X, position.Z);
        return Noise.GetValue((int)(firstHalfPosition.X + roundingMargin), (int)(firstHalfPosition.Z + roundingMargin), seed: 141);
    }

    /// <summary>Scatters props that vehicles drive through, such as grass and stones.</summary>
    /// <param name="seed">Each call needs its own seed. Otherwise, its props would stand at the positions of others.</param>
    public void Scatter(int seed, int attempts, PropDensity getDensity, PropFactory createProp)
    {
        foreach (var (position, number) in ChoosePositions(seed, attempts, getDensity))
            Place([createProp(position.X, position.Z, number)]);
    }

    /// <summary>
    /// Scatters props that stop vehicles, such as trees. They keep a distance from all props placed before. Unlike rocks for cover, they
    /// don't stand at the same positions in both halves of the map.
    /// </summary>
    /// <param name="minSpacing">Minimum distance in metres between all props placed by this method, so that vehicles fit through.</param>
    public void ScatterObstacles(int seed, int attempts, PropDensity getDensity, PropFactory createProp, float minSpacing)
    {
        const float minPropDistance = 3;
        Vector2[] propPositions = [.. _placedProps.Select(static prop => prop.Position)];
        foreach (var (position, number) in ChoosePositions(seed, attempts, getDensity))
        {
            if (IsNear(_obstaclePositions, position, minSpacing)) continue;
            // Remembered even if another prop blocks it. Otherwise, moving that prop would also move all later ones.
            _obstaclePositions.Add(position);
            if (!IsNear(propPositions, position, minPropDistance)) Place([createProp(position.X, position.Z, number)]);
        }
    }

    /// <summary>Chooses random positions, more of them where the density is higher, and none on teleport pads.</summary>
    private IEnumerable<(Vector2 Position, int Number)> ChoosePositions(int seed, int attempts, PropDensity getDensity)
    {
        const float padDistance = TeleportPad.Radius + 2.4f;
        for (var number = 0; number < attempts; number++)
        {
            var position = GetRandomPoint(number, seed) * Ground.Size;
            if (Succeeds(number, seed, getDensity, position) && !IsNearPad(position, padDistance)) yield return (position, number);
        }
    }

    /// <summary>Scatters small props right in front of each starting point, where players look when the battle begins.</summary>
    /// <param name="attempts">Number of attempts for each starting point.</param>
    public void ScatterAtStarts(int seed, int attempts, PropDensity getDensity, PropFactory createProp)
    {
        const float forwardOffset = 10, maxOffset = 34;
        foreach (var (startIndex, start) in battlePositions!.StartingPoints.Index())
            for (var i = 0; i < attempts; i++)
            {
                var number = startIndex * attempts + i;
                var offset = maxOffset * (2 * GetRandomPoint(number, seed) - Vector2.One);
                var position = start.Position + start.EnemyDirection * forwardOffset + offset;
                if (Succeeds(number, seed, getDensity, position)) Place([createProp(position.X, position.Z, number)]);
            }
    }

    private static Vector2 GetRandomPoint(int number, int seed) => new(Noise.GetValue(number, 1, seed), Noise.GetValue(number, 2, seed));

    /// <summary>Whether an attempt to place a prop succeeds. The higher the density at its position, the more attempts do.</summary>
    private static bool Succeeds(int number, int seed, PropDensity getDensity, Vector2 position) =>
        Noise.GetValue(number, 3, seed) < getDensity(position.X, position.Z);

    internal bool IsNearPad(Vector2 position, float maxDistance) => IsNear(_teleportPads, position, maxDistance);

    private static bool IsNear(IEnumerable<Vector2> points, Vector2 position, float maxDistance) =>
        points.Any(point => Vector2.DistanceSquared(point, position) < maxDistance * maxDistance);
}
