namespace Fenwaith.Content;

/// <summary>Places the static props of a map. <see cref="RandomProps"/> scatters others between them.</summary>
/// <param name="battlePositions">Null for maps without battles, on which nothing can be placed at starting points.</param>
public sealed class Scenery(Ground ground, MapSymmetry symmetry, BattlePositions? battlePositions)
{
    public const float NearDistance = 45; // metres up to which grass and pebbles are drawn
    public const float MediumDistance = 115; // metres up to which bushes and boulders are drawn
    public const float UnlimitedDistance = float.PositiveInfinity;

    private readonly List<PlacedProp> _placedProps = [];
    private readonly ImmutableArray<Vector2> _teleportPads = battlePositions?.TeleportPads ?? [];

    public Ground Ground { get; } = ground;
    internal BattlePositions? BattlePositions { get; } = battlePositions;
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
            foreach (var (position, heading) in BattlePositions!.GetPositionsAtStarts(placement.X, placement.Z, placement.Heading))
                Place([placement with { X = position.X, Z = position.Z, Heading = heading }]);
    }

    /// <summary>Places a small prop, which stops no vehicle, beside some of the large ones, alike in both halves.</summary>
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

    /// <summary>Returns noise from 0 to 1, which is the same at corresponding positions in both halves.</summary>
    private float GetSymmetricNoise(Vector2 position)
    {
        const float roundingMargin = 0.3f; // the positions in the two halves may differ by a rounding error
        var firstHalfPosition = symmetry.ToFirstHalf(position.X, position.Z);
        return Noise.GetValue((int)(firstHalfPosition.X + roundingMargin), (int)(firstHalfPosition.Z + roundingMargin), seed: 141);
    }

    internal bool IsNearPad(Vector2 position, float maxDistance) => IsNear(_teleportPads, position, maxDistance);

    internal static bool IsNear(IEnumerable<Vector2> points, Vector2 position, float maxDistance) =>
        points.Any(point => Vector2.DistanceSquared(point, position) < maxDistance * maxDistance);
}
