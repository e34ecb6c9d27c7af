using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// Adds drifts of sand, fallen stones and grass at the foot of large props. They gather on the sheltered side and in corners, never all
/// around. Vehicles drive through them, so they are lower than 40 cm or within 60 cm of the wall.
/// </summary>
/// <param name="getGroundColor">Returns the colour of the ground.</param>
/// <param name="shoreHeight">Height of water, lava or ice. Nothing is added below it.</param>
internal sealed class DebrisBuilder(
    Scenery scenery, DebrisSettings settings, Func<Vector3, Vector3, Color> getGroundColor, float shoreHeight)
{
    /// <summary>A section of a prop's wall, with the size of the sand drift at each end, from 0 to 1.</summary>
    private readonly record struct WallSection(GroundContact Start, GroundContact End, float StartSize, float EndSize);

    private const int SquareSize = 64;

    /// <summary>Props with at least this circumference, in metres, get sand drifts of full size and large fallen blocks.</summary>
    private const float LargeCircumference = 40;

    /// <summary>Sand drifts smaller than this, on a scale from 0 to 1, are left out to save triangles.</summary>
    private const float MinDriftSize = 0.2f;

    /// <summary>Metres by which the edges of sand drifts are sunk into the ground.</summary>
    private const float SinkDepth = 0.06f;

    private int _itemCount;

    /// <summary>
    /// Adds small stones and grass to the scenery. Drifts and large blocks are returned as meshes, because they are visible from farther
    /// away.
    /// </summary>
    public ImmutableArray<Mesh> BuildMeshes()
    {
        List<WallSection> walls = [];
        foreach (var propContacts in new GroundContactFinder(scenery).FindContacts(name => FindPropColors(name) != null))
        {
            var contacts = Array.ConvertAll(
                propContacts, contact => contact is { } point && CanHoldDebris(point.Position) ? contact : null);
            for (var i = 0; i < contacts.Length; i++)
            {
                if (contacts[i] is not { } contact) continue;
                if (GetNeighbour(i, 1) is { } nextContact)
                    walls.Add(new(contact, nextContact, GetEndSize(i), GetEndSize((i + 1) % contacts.Length)));
                if (contact.IsHidden) continue;
                AddRubble(contact);
                AddWallGrass(contact);
            }

            GroundContact? GetNeighbour(int i, int step) => contacts[(i + step + contacts.Length) % contacts.Length];

            // Sand drifts get smaller towards gaps in the wall.
            float GetEndSize(int i) =>
                contacts[i] is { } contact && GetNeighbour(i, -1) != null && GetNeighbour(i, 1) != null ? GetDriftSize(contact) : 0;
        }

        var wallsBySquare =
            walls.GroupBy(static wall => ((int)(wall.Start.Position.X / SquareSize), (int)(wall.Start.Position.Y / SquareSize)))
            .ToArray();
        var meshes = new MeshBuilder[wallsBySquare.Length];
        Workers.RunParallel(wallsBySquare.Length, i =>
        {
            meshes[i] = new MeshBuilder();
            foreach (var wall in wallsBySquare[i])
            {
                AddDrift(meshes[i], wall);
                AddBrokenBlocks(meshes[i], wall.Start);
            }
        });
        return [.. meshes.Where(static mesh => mesh.Vertices.Count > 0).Select(static mesh => mesh.ToMesh())];
    }

    private (string NamePrefix, Color? StoneColor, Color TopColor)? FindPropColors(string name)
    {
        foreach (var entry in settings.Props)
            if (name.StartsWith(entry.NamePrefix, StringComparison.Ordinal)) return entry;
        return null;
    }

    private Color? FindStainColor(string name)
    {
        foreach (var (namePrefix, color) in settings.Stains)
            if (name.StartsWith(namePrefix, StringComparison.Ordinal)) return color;
        return null;
    }

    /// <summary>
    /// Whether sand and stones can lie at a position: not in water, on steep ground, near the border or beside a teleport pad.
    /// </summary>
    private bool CanHoldDebris(Vector2 position)
    {
        const float maxDistance = 220, minNormalY = 0.85f, padDistance = TeleportPad.Radius + 5;
        var (offset, ground) = (Vector2.Abs(position - MapDesign.Centre), scenery.Ground);
        return MathF.Max(offset.X, offset.Y) < maxDistance && ground.GetHeight(position.X, position.Y) > shoreHeight + 0.2f
            && ground.GetNormal(position.X, position.Y).Y > minNormalY
            && !scenery.IsNearPad(position, padDistance);
    }

    /// <summary>
    /// Returns the size of the sand drift at a point of a wall, from 0 to 1. It is 0 if the drift would be too small to draw.
    /// </summary>
    private float GetDriftSize(GroundContact contact)
    {
        const float maxLean = 1.25f;
        // walls that slope this gently blend into the ground without a drift
        if (contact.WallLean > maxLean) return 0;
        var noise = Noise.GradientNoise(contact.Position.X / 13, contact.Position.Y / 13, 131);
        if (FindStainColor(contact.PropName) != null) return 0.35f + 0.25f * noise;
        var cornerBonus = contact.IsInCorner ? 0.5f : 0;
        var maxSize = Math.Clamp(contact.Circumference / LargeCircumference, 0.5f, 1);
        var size = maxSize * Noise.SmoothStep(0, 0.9f,
            0.46f + 0.35f * Vector2.Dot(contact.OutwardDirection, settings.WindDirection) + 0.7f * noise + cornerBonus);
        return size < MinDriftSize ? 0 : size;
    }

    /// <summary>Adds the part of a sand drift between two neighbouring points of a wall.</summary>
    private void AddDrift(MeshBuilder mesh, WallSection wall)
    {
        if (wall.StartSize + wall.EndSize <= 0) return;
        var (startProfile, endProfile, firstVertex) = (GetDriftProfile(wall.Start, wall.StartSize), GetDriftProfile(wall.End, wall.EndSize),
            mesh.Vertices.Count);
        AddQuad(startProfile.Top, startProfile.Bend, endProfile.Bend, endProfile.Top);
        AddQuad(startProfile.Bend, startProfile.Toe, endProfile.Toe, endProfile.Bend);
        var stain = FindStainColor(wall.Start.PropName);
        foreach (ref var vertex in CollectionsMarshal.AsSpan(mesh.Vertices)[firstVertex..]) BlendWithGround(ref vertex, stain);

        void AddQuad(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            if (Vector3.Cross(c - a, b - a).Y < 0) (b, d) = (d, b);
            mesh.AddQuad(a, b, c, d);
        }
    }

    /// <summary>Returns the height of a sand drift at the wall, in metres.</summary>
    private float GetDriftHeight(float size) => 0.9f * settings.DriftHeightFactor * size - SinkDepth;

    /// <summary>
    /// Returns three points of a sand drift's cross-section: inside the wall, at the bend in its slope, and where it ends on the ground.
    /// </summary>
    private (Vector3 Top, Vector3 Bend, Vector3 Toe) GetDriftProfile(GroundContact contact, float size)
    {
        const float bendDistance = 0.6f, maxBendHeight = 0.38f, minWidth = 0.6f, maxWidth = 3.2f, depthInWall = 0.14f;
        var (driftHeight, width) = (GetDriftHeight(size), float.Lerp(minWidth, maxWidth, size));
        var straightHeight = float.Lerp(driftHeight, -SinkDepth, bendDistance / width);
        return (GetPoint(-depthInWall - contact.WallLean * MathF.Max(driftHeight, 0), driftHeight),
            GetPoint(bendDistance, MathF.Min(straightHeight, maxBendHeight)), GetPoint(width, -SinkDepth));

        Vector3 GetPoint(float distance, float heightAboveGround)
        {
            var position = contact.Position + contact.OutwardDirection * distance;
            // The ground under a prop can be much higher or lower than the ground around it, so points inside the prop use the height at
            // its wall.
            var groundPosition = distance < 0 ? contact.Position : position;
            return new(position.X, scenery.Ground.GetHeight(groundPosition.X, groundPosition.Y) + heightAboveGround, position.Y);
        }
    }

    /// <summary>Gives the edge of a sand drift the colour and light of the ground, so that the edge is invisible.</summary>
    private void BlendWithGround(ref Vertex vertex, Color? stain)
    {
        const float fullColorHeight = 0.5f, maxFraction = 0.55f, maxStainFraction = 0.65f;
        var (x, z) = (vertex.Position.X, vertex.Position.Z);
        var groundNormal = scenery.Ground.GetNormal(x, z);
        // This is negative at the buried edge of the sand drift, so that interpolation gives 0 exactly at ground level.
        var relativeHeight = Math.Clamp((vertex.Position.Y - scenery.Ground.GetHeight(x, z)) / fullColorHeight, -1, 1);
        var fraction = stain == null ? maxFraction * relativeHeight : MathF.Min(relativeHeight, maxStainFraction);
        vertex.Color = getGroundColor(scenery.Ground.GetPoint(x, z), groundNormal).Mix(stain ?? settings.DriftColor, fraction);
        vertex.Normal = Vector3.Normalize(Vector3.Lerp(groundNormal, vertex.Normal, 0.8f * relativeHeight));
    }

    /// <summary>Whether pieces have broken off the wall here. This is rare, but more likely in corners.</summary>
    private static bool HasRubble(GroundContact contact)
    {
        const float minNoise = 0.45f, cornerBonus = 0.12f;
        return Noise.GradientNoise(contact.Position.X / 12, contact.Position.Y / 12, 132)
            + (contact.IsInCorner ? cornerBonus : 0) > minNoise;
    }

    /// <summary>Adds a block that leans against a large rock, and a slab in front of it.</summary>
    private void AddBrokenBlocks(MeshBuilder mesh, GroundContact contact)
    {
        const float tiltAngle = 0.2f;
        if (contact.Circumference < LargeCircumference || contact.IsHidden || !HasRubble(contact)
            || FindPropColors(contact.PropName) is not { StoneColor: { } stoneColor } colors) return;
        var (seed, sideDirection) = ((int)(contact.Position.X * 3 + contact.Position.Y * 7),
            new Vector2(contact.OutwardDirection.Y, -contact.OutwardDirection.X));
        var (random, driftSize) = (Noise.GetValue(seed, 1, 136), GetDriftSize(contact));
        // roughly facing away from the wall
        var heading = MathF.Atan2(contact.OutwardDirection.X, contact.OutwardDirection.Y) + 2 * Noise.GetValue(seed, 2, 136) - 1;
        AddBlock(new(0.68f, 0.95f + 0.5f * driftSize, 0.64f),
            contact.Position - 0.25f * contact.OutwardDirection + sideDirection * (2 * random - 1), tiltAngle);
        var slabPosition = contact.Position + (1.5f + random + driftSize) * contact.OutwardDirection + sideDirection * (1 - 2 * random);
        // In a corner, the other wall would hide nearly all of the slab.
        if (!contact.IsInCorner && CanHoldDebris(slabPosition)) AddBlock(new(1.15f, 0.33f, 0.85f), slabPosition, 0);

        void AddBlock(Vector3 size, Vector2 position, float tilt)
        {
            var shape = Matrix4x4.CreateScale(size * (0.8f + 0.35f * random)) * Matrix4x4.CreateRotationX(tilt);
            var groundRotation =
                Matrix4x4.CreateFromQuaternion(Rotations.FromTo(Vector3.UnitY, scenery.Ground.GetNormal(position.X, position.Y)));
            var transform = Matrix4x4.CreateRotationY(heading) * groundRotation
                * Matrix4x4.CreateTranslation(scenery.Ground.GetPoint(position.X, position.Y));
            mesh.WithTransform(shape * transform, () => AddStone(mesh, seed % 3, stoneColor, colors.TopColor));
        }
    }

    /// <summary>Adds small stones where pieces have broken off.</summary>
    private void AddRubble(GroundContact contact)
    {
        if (!HasRubble(contact) || FindPropColors(contact.PropName) is not { StoneColor: { } stoneColor } colors) return;
        for (var i = 0; i < (contact.Circumference < LargeCircumference ? 1 : 2); i++)
        {
            _itemCount++;
            var (random, relativeDistance, sideOffset) =
                (Noise.GetValue(_itemCount, 1, 133), Noise.GetValue(_itemCount, 2, 133), 4 * Noise.GetValue(_itemCount, 3, 133) - 2);
            var position = contact.Position + new Vector2(contact.OutwardDirection.Y, -contact.OutwardDirection.X) * sideOffset
                + contact.OutwardDirection * (0.3f + 2.6f * relativeDistance);
            var (size, variant) = (0.2f + 0.17f * random, _itemCount % 3);
            scenery.PlaceProp($"rubble{variant} {colors.NamePrefix}", m => AddStone(m, variant, stoneColor, colors.TopColor),
                position.X, position.Y, _itemCount, size, shadeRange: 0.4f, drawDistance: Scenery.NearDistance);
        }
    }

    /// <summary>Adds a block with broken corners, one metre high and two metres wide.</summary>
    private static void AddStone(MeshBuilder mesh, int seed, Color color, Color topColor)
    {
        const int sideCount = 4;
        var firstVertex = mesh.Vertices.Count;
        mesh.UsePaint(color);
        mesh.AddLoft([CreateRing(-0.5f, 1, 0), CreateRing(0.9f, 0.74f, 0.25f)], hasFirstCap: false);
        mesh.Repaint(firstVertex, vertex => vertex.Normal.Y > 0.7f ? topColor : null);

        Vector3[] CreateRing(float y, float radius, float unevenness) => [.. Enumerable.Range(0, sideCount).Select(i =>
        {
            var (sin, cos) = MathF.SinCos((i + 0.6f * Noise.GetValue(i, 1, seed)) * MathF.Tau / sideCount);
            var pointRadius = radius * (0.8f + 0.4f * Noise.GetValue(i, 2, seed));
            return new Vector3(sin * pointRadius, y + unevenness * (Noise.GetValue(i, 4, seed) - 0.6f), cos * pointRadius);
        })];
    }

    /// <summary>Adds grass along the wall, where no vehicles drive, and low leaves where there is no sand to bury them.</summary>
    private void AddWallGrass(GroundContact contact)
    {
        const float raisedFraction = 0.7f;
        if (settings.GrassColors.IsEmpty || FindStainColor(contact.PropName) != null) return;
        var driftSize = GetDriftSize(contact);
        var noise = Noise.GradientNoise(contact.Position.X / 9, contact.Position.Y / 9, 134)
            + 0.2f * Vector2.Dot(contact.OutwardDirection, settings.WindDirection);
        for (var i = 0; i < 4 && noise > 0.7f - settings.GrassAmount + 0.15f * i; i++)
        {
            _itemCount++;
            var isLow = i % 2 == 1 && driftSize < MinDriftSize;
            var sideOffset = new Vector2(contact.OutwardDirection.Y, -contact.OutwardDirection.X)
                * (3.6f * Noise.GetValue(_itemCount, 1, 135) - 1.8f);
            var (position, variant) = (contact.Position + sideOffset + (isLow ? 0.6f : 0.1f) * contact.OutwardDirection,
                _itemCount % settings.GrassColors.Length);
            var (height, spread) = isLow ? (0.3f, 0.8f) : (0.5f + 0.5f * settings.GrassAmount, 0.4f);
            var (name, size) = (isLow ? "low grass" : "wall grass", 0.8f + 0.4f * Noise.GetValue(_itemCount, 2, 135));
            var sinkDepth = driftSize < MinDriftSize ? 0 : -raisedFraction * GetDriftHeight(driftSize);
            scenery.PlaceProp(name + variant, m => Plants.AddTuft(m, variant, settings.GrassColors[variant], 4, height, spread),
                position.X, position.Y, _itemCount, size, sinkDepth, shadeRange: 0.4f, drawDistance: Scenery.NearDistance);
        }
    }
}
