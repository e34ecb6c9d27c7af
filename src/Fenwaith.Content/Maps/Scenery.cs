namespace Fenwaith.Content;

/// <summary>Describes how a kind of prop is built.</summary>
/// <param name="ShadeRange">Metres up to which the prop's surfaces shade each other.</param>
/// <param name="BuildCollider">Builds the part that stops vehicles, or null if all parts do that aren't thin.</param>
internal readonly record struct PropTemplate(Action<MeshBuilder> Build, float ShadeRange, Action<MeshBuilder>? BuildCollider);

/// <summary>The place of one prop on the map.</summary>
internal readonly record struct PropPlacement(string Name, Matrix4x4 Transform, float DrawDistance);

/// <summary>Places the static props of a map. <see cref="SceneryMeshes"/> turns them into meshes and colliders.</summary>
/// <param name="teleportPads">Positions of the teleport pads. No props are scattered over them.</param>
public sealed class Scenery(Ground ground, MapSymmetry symmetry, ImmutableArray<Vector2> teleportPads)
{
    /// <summary>Grass and pebbles are drawn up to this distance, in metres.</summary>
    public const float NearDistance = 45;

    /// <summary>Bushes and boulders are drawn up to this distance, in metres.</summary>
    public const float MediumDistance = 115;

    /// <summary>Large props are drawn at any distance.</summary>
    public const float UnlimitedDistance = float.PositiveInfinity;

    private readonly Dictionary<string, PropTemplate> _templates = [];
    private readonly List<PropPlacement> _placedProps = [];
    private readonly List<Vector2> _scatteredPositions = [];

    public Ground Ground { get; } = ground;
    internal IReadOnlyDictionary<string, PropTemplate> Templates => _templates;
    internal IReadOnlyList<PropPlacement> PlacedProps => _placedProps;
    internal WheelRuts Ruts { get; } = new(ground, symmetry);

    /// <summary>Places a prop on the ground. Its build function runs only once for each name.</summary>
    /// <param name="sinkDepth">Metres by which the prop is sunk into the ground, so that no edge hangs in the air on slopes.</param>
    /// <param name="shadeRange">Metres up to which the prop's surfaces shade each other.</param>
    /// <param name="buildCollider">Builds the part that stops vehicles, for example the trunk of a tree. By default, it is the convex hull
    /// of all parts that aren't thin.</param>
    /// <param name="followsSlope">Whether the prop follows the slope of the ground instead of standing upright.</param>
    public void PlaceProp(
        string name, Action<MeshBuilder> build, float x, float z, float heading = 0, float scale = 1, float sinkDepth = 0, float tilt = 0,
        float shadeRange = 1.6f, float drawDistance = UnlimitedDistance, Action<MeshBuilder>? buildCollider = null,
        bool followsSlope = false)
    {
        _templates.TryAdd(name, new(build, shadeRange, buildCollider));
        var shape = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationX(tilt) * Matrix4x4.CreateRotationY(heading);
        if (followsSlope) shape = Matrix4x4.Transform(shape, Rotations.FromTo(Vector3.UnitY, Ground.GetNormal(x, z)));
        var transform = shape * Matrix4x4.CreateTranslation(Ground.GetPoint(x, z, -sinkDepth));
        _placedProps.Add(new(name, transform, drawDistance));
    }

    /// <summary>
    /// Places a prop at a position and at the corresponding position in the other half, so that no team has an advantage.
    /// </summary>
    public void PlaceInBothHalves(
        string name, Action<MeshBuilder> build, float x, float z, float heading = 0, float scale = 1, float sinkDepth = 0, float tilt = 0,
        float shadeRange = 1.6f, float drawDistance = UnlimitedDistance, Action<MeshBuilder>? buildCollider = null)
    {
        var counterpart = symmetry.GetCounterpart(x, z);
        PlaceProp(name, build, x, z, heading, scale, sinkDepth, tilt, shadeRange, drawDistance, buildCollider);
        var counterpartHeading = symmetry.GetCounterpart(heading);
        PlaceProp(
            name, build, counterpart.X, counterpart.Y, counterpartHeading, scale, sinkDepth, tilt, shadeRange, drawDistance, buildCollider);
    }

    /// <summary>
    /// Places a prop near each starting point, where players see it when the battle begins. The offsets are explained at <see
    /// cref="BattlePositions.GetPositionsAtStarts"/>.
    /// </summary>
    public void PlaceAtStarts(
        BattlePositions positions, string name, Action<MeshBuilder> build, float rightOffset, float forwardOffset,
        float relativeHeading = 0, float scale = 1, float shadeRange = 1.6f, float drawDistance = UnlimitedDistance,
        Action<MeshBuilder>? buildCollider = null)
    {
        foreach (var (position, heading) in positions.GetPositionsAtStarts(rightOffset, forwardOffset, relativeHeading))
            PlaceProp(name, build, position.X, position.Y, heading, scale, shadeRange: shadeRange, drawDistance: drawDistance,
                buildCollider: buildCollider);
    }

    /// <summary>Adds the ruts of wheels or tracks along a path, in both halves of the map.</summary>
    /// <param name="spacing">Metres between the centres of the two ruts.</param>
    public void AddRuts(float spacing, float width, params Vector2[] path) => Ruts.Add(spacing, width, path);

    /// <summary>
    /// Places a small prop beside some of the large props of one kind, at the same positions in both halves of the map. Vehicles can drive
    /// through it.
    /// </summary>
    /// <param name="namePrefix">The beginning of the large props' names.</param>
    /// <param name="offset">Metres to the right of the large prop, and metres in front of it.</param>
    public void PlaceBeside(string namePrefix, string name, Action<MeshBuilder> build, Vector2 offset, float fraction = 0.4f)
    {
        foreach (var prop in _placedProps.Where(prop => prop.Name.StartsWith(namePrefix, StringComparison.Ordinal)).ToArray())
        {
            var firstHalfPosition = symmetry.ToFirstHalf(prop.Transform.M41, prop.Transform.M43);
            if (Noise.GetValue((int)(firstHalfPosition.X + 0.3f), (int)(firstHalfPosition.Y + 0.3f), 141) > fraction) continue;
            var position = Vector3.Transform(new(offset.X, 0, offset.Y), prop.Transform);
            PlaceProp(name, build, position.X, position.Z, MathF.Atan2(prop.Transform.M31, prop.Transform.M33), shadeRange: 0.4f,
                drawDistance: NearDistance);
        }
    }

    /// <summary>Calls a function for points all around the map, at equal distances from each other.</summary>
    /// <param name="distance">Metres from the centre of the map to each side.</param>
    public static void PlaceAllAround(int countPerSide, float distance, Action<float, float, int> placeProp)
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
            placeProp(MapDesign.Centre.X + x, MapDesign.Centre.Y + z, i);
        }
    }

    /// <summary>Scatters a prop at random.</summary>
    /// <param name="getProbability">Returns how likely the prop is at a position, from 0 to 1.</param>
    /// <param name="minSpacing">Minimum distance in metres between all props scattered with this parameter, so that vehicles fit through.
    /// These props are never placed inside others.</param>
    public void Scatter(
        int seed, int attempts, Func<float, float, float> getProbability, Action<float, float, int> placeProp, float minSpacing = 0)
    {
        const float padDistance = TeleportPad.Radius + 2.4f, propDistance = 3;
        Vector2[] propPositions = minSpacing > 0
            ? [.. _placedProps.Select(static prop => new Vector2(prop.Transform.M41, prop.Transform.M43))]
            : [];
        for (var i = 0; i < attempts; i++)
        {
            var position = new Vector2(Noise.GetValue(i, 1, seed), Noise.GetValue(i, 2, seed)) * Ground.Size;
            if (Noise.GetValue(i, 3, seed) >= getProbability(position.X, position.Y)) continue;
            if (IsNear(teleportPads, padDistance) || minSpacing > 0 && IsNear(_scatteredPositions, minSpacing)) continue;
            if (!IsNear(propPositions, propDistance)) placeProp(position.X, position.Y, i);
            // Remember the position even if another prop blocks it. Otherwise, moving that prop would also move all props that are
            // scattered later.
            if (minSpacing > 0) _scatteredPositions.Add(position);

            bool IsNear(IEnumerable<Vector2> others, float distance) =>
                others.Any(other => Vector2.DistanceSquared(other, position) < distance * distance);
        }
    }

    /// <summary>
    /// Scatters a small prop over the ground right in front of each starting point, so that it doesn't look bare when the battle begins.
    /// </summary>
    public void ScatterAtStarts(
        BattlePositions positions, int seed, int attempts, Func<float, float, float> getProbability, Action<float, float, int> placeProp)
    {
        const float forwardOffset = 10, maxOffset = 34;
        var index = 0;
        foreach (var (start, enemyDirection, _) in positions.StartingPoints)
            for (var end = index + attempts; index < end; index++)
            {
                var offset = new Vector2(2 * Noise.GetValue(index, 1, seed) - 1, 2 * Noise.GetValue(index, 2, seed) - 1);
                var position = start + enemyDirection * forwardOffset + maxOffset * offset;
                if (Noise.GetValue(index, 3, seed) < getProbability(position.X, position.Y)) placeProp(position.X, position.Y, index);
            }
    }

    internal bool IsNearPad(Vector2 position, float maxDistance) =>
        teleportPads.Any(pad => Vector2.DistanceSquared(pad, position) < maxDistance * maxDistance);
}
