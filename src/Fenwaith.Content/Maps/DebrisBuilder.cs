namespace Fenwaith.Content;

/// <summary>
/// Adds drifts of sand, fallen stones and grass at the foot of large props. Vehicles drive through them, so they are lower than 40 cm or
/// within 60 cm of the wall.
/// </summary>
/// <param name="getGroundColor">Returns the colour of the ground, given a position and the normal there.</param>
/// <param name="liquid">Nothing is added below its surface.</param>
internal sealed class DebrisBuilder(
    Scenery scenery, DebrisSettings settings, Func<Vector3, Vector3, Color> getGroundColor, MapLiquid? liquid)
{
    private const int SquareSize = 64;

    private readonly DriftBuilder _drifts = new(scenery.Ground, settings, getGroundColor);

    /// <summary>
    /// Adds small stones and grass to the scenery. Drifts and large blocks are returned as meshes, because they are visible from farther
    /// away.
    /// </summary>
    public ImmutableArray<Mesh> AddDebris()
    {
        PlacedProp[] props = [.. scenery.PlacedProps.Where(prop => prop.IsLarge && settings.HasDebris(prop.Prop.Name))];
        var smallDebris = new SmallDebris(scenery, settings, _drifts);
        List<WallSection> walls = [];
        foreach (var contactsAroundProp in new GroundContactFinder(scenery.Ground).FindContacts(props))
        {
            GroundContact?[] contacts =
                [.. contactsAroundProp.Select(contact => contact is { } found && CanHoldDebris(found.Position) ? contact : null)];
            walls.AddRange(FindWalls(contacts));
            smallDebris.Place(contacts);
        }
        return BuildMeshes(walls);
    }

    /// <summary>Builds the drifts and large blocks, in one mesh for each square of the map.</summary>
    private ImmutableArray<Mesh> BuildMeshes(List<WallSection> walls)
    {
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

    private static (int X, int Z) GetSquare(Vector2 position) => ((int)(position.X / SquareSize), (int)(position.Z / SquareSize));

    /// <summary>
    /// Whether sand and stones can lie at a position: not in water, on steep ground, near the border or beside a teleport pad.
    /// </summary>
    private bool CanHoldDebris(Vector2 position)
    {
        const float maxDistance = 220, minNormalY = 0.85f, minHeightAboveLiquid = 0.2f, padDistance = TeleportPad.Radius + 5;
        var (x, z, ground) = (position.X, position.Z, scenery.Ground);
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

    /// <summary>Adds a block that leans against a large rock, and a slab in front of it.</summary>
    private void AddBrokenBlocks(MeshBuilder mesh, GroundContact contact)
    {
        if (!contact.IsOnLargeProp || contact.IsHidden || !SmallDebris.HasBrokenWall(contact)) return;
        if (settings.FindStoneColors(contact.PropName) is not { } colors) return;
        var seed = (int)(contact.Position.X * 3 + contact.Position.Z * 7);
        float random = Noise.GetValue(seed, 1, 136), driftSize = _drifts.GetSize(contact);
        var outward = contact.OutwardDirection;
        var sideOffset = contact.SidewaysDirection * (2 * random - 1);
        var heading = MathF.Atan2(outward.X, outward.Z) + 2 * Noise.GetValue(seed, 2, 136) - 1; // roughly facing away from the wall

        AddBlock(new(0.68f, 0.95f + 0.5f * driftSize, 0.64f), contact.Position - 0.25f * outward + sideOffset, tilt: 0.2f);
        var slabPosition = contact.Position + (1.5f + random + driftSize) * outward - sideOffset;
        // in a corner, the other wall would hide nearly all of the slab
        if (!contact.IsInCorner && CanHoldDebris(slabPosition)) AddBlock(new(1.15f, 0.33f, 0.85f), slabPosition, tilt: 0);

        void AddBlock(Vector3 size, Vector2 position, float tilt)
        {
            var (x, z) = (position.X, position.Z);
            var shape = Matrix4x4.CreateScale(size * (0.8f + 0.35f * random)) * Matrix4x4.CreateRotationX(tilt);
            var groundRotation = Matrix4x4.CreateFromQuaternion(Rotations.FromTo(Vector3.UnitY, scenery.Ground.GetNormal(x, z)));
            var transform = Matrix4x4.CreateRotationY(heading) * groundRotation
                * Matrix4x4.CreateTranslation(scenery.Ground.GetPoint(x, z));
            mesh.WithTransform(shape * transform, () => Rocks.AddBrokenBlock(mesh, seed % 3, colors.Stone, colors.Top));
        }
    }
}
