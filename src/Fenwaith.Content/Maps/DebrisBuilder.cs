namespace Fenwaith.Content;

/// <summary>
/// Adds drifts of sand, fallen stones and grass at the foot of large props. Vehicles drive through them, so they are lower than 40 cm or
/// within 60 cm of the wall.
/// </summary>
/// <param name="getGroundColor">Returns the colour of the ground.</param>
/// <param name="liquid">Nothing is added below its surface.</param>
internal sealed class DebrisBuilder(
    Scenery scenery, DebrisSettings settings, Func<Vector3, Vector3, Color> getGroundColor, MapLiquid? liquid)
{
    private const int SquareSize = 64;

    /// <summary>Props with at least this circumference, in metres, lose large blocks.</summary>
    private const float LargeCircumference = 40;

    private readonly DriftBuilder _drifts = new(scenery.Ground, settings, getGroundColor);

    /// <summary>Number of stones and tufts so far. Their size and position are derived from it.</summary>
    private int _itemCount;

    /// <summary>
    /// Adds small stones and grass to the scenery. Drifts and large blocks are returned as meshes, because they are visible from farther
    /// away.
    /// </summary>
    public ImmutableArray<Mesh> BuildMeshes()
    {
        PlacedProp[] props = [.. scenery.PlacedProps.Where(prop => prop.IsLarge && settings.HasDebris(prop.Prop.Name))];
        List<WallSection> walls = [];
        foreach (var contacts in new GroundContactFinder(scenery.Ground).FindContacts(props))
        {
            for (var i = 0; i < contacts.Length; i++)
                if (contacts[i] is { } contact && !CanHoldDebris(contact.Position)) contacts[i] = null;
            walls.AddRange(FindWalls(contacts));
            foreach (var contact in contacts)
                if (contact is { IsHidden: false } visibleContact)
                {
                    AddRubble(visibleContact);
                    AddWallGrass(visibleContact);
                }
        }

        var wallsBySquare = walls.GroupBy(static wall => GetSquare(wall.Start.Position)).ToArray();
        var meshes = new MeshBuilder[wallsBySquare.Length];
        Workers.RunParallel(wallsBySquare.Length, i =>
        {
            meshes[i] = new MeshBuilder();
            foreach (var wall in wallsBySquare[i])
            {
                _drifts.AddDrift(meshes[i], wall);
                AddBrokenBlocks(meshes[i], wall.Start);
            }
        });
        return [.. meshes.Where(static mesh => mesh.Vertices.Count > 0).Select(static mesh => mesh.ToMesh())];
    }

    private static (int X, int Z) GetSquare(Vector2 position) => ((int)(position.X / SquareSize), (int)(position.Y / SquareSize));

    /// <summary>
    /// Whether sand and stones can lie at a position: not in water, on steep ground, near the border or beside a teleport pad.
    /// </summary>
    private bool CanHoldDebris(Vector2 position)
    {
        const float maxDistance = 220, minNormalY = 0.85f, minHeightAboveLiquid = 0.2f, padDistance = TeleportPad.Radius + 5;
        var (x, z, ground) = (position.X, position.Y, scenery.Ground);
        return MapBorder.GetDistanceFromCentre(x, z) < maxDistance
            && (liquid == null || ground.GetHeight(x, z) > liquid.SurfaceHeight + minHeightAboveLiquid)
            && ground.GetNormal(x, z).Y > minNormalY
            && !scenery.IsNearPad(position, padDistance);
    }

    /// <summary>Returns the sections of wall between neighbouring points. Drifts get smaller towards gaps in the wall.</summary>
    private IEnumerable<WallSection> FindWalls(GroundContact?[] contacts)
    {
        for (var i = 0; i < contacts.Length; i++)
            if (GetContact(i) is { } start && GetContact(i + 1) is { } end)
                yield return new(start, end, GetDriftSize(i), GetDriftSize(i + 1));

        GroundContact? GetContact(int i) => contacts[(i + contacts.Length) % contacts.Length];

        float GetDriftSize(int i) =>
            GetContact(i) is { } contact && GetContact(i - 1) != null && GetContact(i + 1) != null ? _drifts.GetSize(contact) : 0;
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
        if (contact.Circumference < LargeCircumference || contact.IsHidden || !HasRubble(contact)) return;
        if (settings.FindStoneColors(contact.PropName) is not var (_, stoneColor, topColor)) return;
        var seed = (int)(contact.Position.X * 3 + contact.Position.Y * 7);
        var (random, driftSize) = (Noise.GetValue(seed, 1, 136), _drifts.GetSize(contact));
        var outward = contact.OutwardDirection;
        var sideways = new Vector2(outward.Y, -outward.X);
        // roughly facing away from the wall
        var heading = MathF.Atan2(outward.X, outward.Y) + 2 * Noise.GetValue(seed, 2, 136) - 1;
        AddBlock(new(0.68f, 0.95f + 0.5f * driftSize, 0.64f), contact.Position - 0.25f * outward + sideways * (2 * random - 1), tiltAngle);
        var slabPosition = contact.Position + (1.5f + random + driftSize) * outward + sideways * (1 - 2 * random);
        // in a corner, the other wall would hide nearly all of the slab
        if (!contact.IsInCorner && CanHoldDebris(slabPosition)) AddBlock(new(1.15f, 0.33f, 0.85f), slabPosition, tilt: 0);

        void AddBlock(Vector3 size, Vector2 position, float tilt)
        {
            var (x, z) = (position.X, position.Y);
            var shape = Matrix4x4.CreateScale(size * (0.8f + 0.35f * random)) * Matrix4x4.CreateRotationX(tilt);
            var groundRotation = Matrix4x4.CreateFromQuaternion(Rotations.FromTo(Vector3.UnitY, scenery.Ground.GetNormal(x, z)));
            var transform = Matrix4x4.CreateRotationY(heading) * groundRotation
                * Matrix4x4.CreateTranslation(scenery.Ground.GetPoint(x, z));
            mesh.WithTransform(shape * transform, () => AddStone(mesh, seed % 3, stoneColor, topColor));
        }
    }

    /// <summary>Adds small stones where pieces have broken off.</summary>
    private void AddRubble(GroundContact contact)
    {
        if (!HasRubble(contact) || settings.FindStoneColors(contact.PropName) is not var (namePrefix, stoneColor, topColor)) return;
        var stoneCount = contact.Circumference < LargeCircumference ? 1 : 2;
        for (var i = 0; i < stoneCount; i++)
        {
            _itemCount++;
            var variant = _itemCount % 3;
            var stone = Prop.CreateSmall($"rubble{variant} {namePrefix}", m => AddStone(m, variant, stoneColor, topColor));
            var size = 0.2f + 0.17f * Noise.GetValue(_itemCount, 1, 133);
            var distance = 0.3f + 2.6f * Noise.GetValue(_itemCount, 2, 133);
            var position = GetPointAtWall(contact, sideOffset: 4 * Noise.GetValue(_itemCount, 3, 133) - 2, distance);
            scenery.Place([new(stone, position.X, position.Y, Heading: _itemCount, size)]);
        }
    }

    private static Vector2 GetPointAtWall(GroundContact contact, float sideOffset, float distance) =>
        contact.Position + new Vector2(contact.OutwardDirection.Y, -contact.OutwardDirection.X) * sideOffset
            + contact.OutwardDirection * distance;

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
        if (settings.GrassColors.IsEmpty || settings.FindStainColor(contact.PropName) != null) return;
        var driftSize = _drifts.GetSize(contact);
        var hasDrift = driftSize >= DriftBuilder.MinSize;
        var noise = Noise.GradientNoise(contact.Position.X / 9, contact.Position.Y / 9, 134)
            + 0.2f * Vector2.Dot(contact.OutwardDirection, settings.WindDirection);
        for (var i = 0; i < 4 && noise > 0.7f - settings.GrassAmount + 0.15f * i; i++)
        {
            _itemCount++;
            var isLow = i % 2 == 1 && !hasDrift;
            var position =
                GetPointAtWall(contact, sideOffset: 3.6f * Noise.GetValue(_itemCount, 1, 135) - 1.8f, distance: isLow ? 0.6f : 0.1f);
            var size = 0.8f + 0.4f * Noise.GetValue(_itemCount, 2, 135);
            var tuft = CreateTuft(_itemCount % settings.GrassColors.Length, isLow);
            var sinkDepth = hasDrift ? -raisedFraction * _drifts.GetHeight(driftSize) : 0;
            scenery.Place([new(tuft, position.X, position.Y, Heading: _itemCount, size) { SinkDepth = sinkDepth }]);
        }
    }

    private Prop CreateTuft(int variant, bool isLow)
    {
        var (name, height, spread) = isLow ? ("low grass", 0.3f, 0.8f) : ("wall grass", 0.5f + 0.5f * settings.GrassAmount, 0.4f);
        return Prop.CreateSmall(name + variant, m => SmallPlants.AddTuft(m, variant, settings.GrassColors[variant], 4, height, spread));
    }
}
