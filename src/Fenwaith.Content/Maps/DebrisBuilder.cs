namespace Fenwaith.Content;

/// <summary>
/// Adds debris at the foot of large props: drifts of sand, fallen stones, grass, and blocks that have broken off. Vehicles drive through
/// it, so it is lower than 40 cm or within 60 cm of the wall.
/// </summary>
/// <param name="liquid">Nothing is added below its surface.</param>
internal sealed class DebrisBuilder(Scenery scenery, DebrisSettings settings, GroundColoring getGroundColor, MapLiquid? liquid)
{
    private const int SquareSize = 64;

    private readonly DriftBuilder _drifts = new(scenery.Ground, settings, getGroundColor);

    /// <summary>Adds stones and grass to the scenery. Drifts and blocks, which are visible from farther away, are returned.</summary>
    public ImmutableArray<Mesh> AddDebris()
    {
        PlacedProp[] props = [.. scenery.PlacedProps.Where(placed => placed.Prop.IsLarge && settings.HasDebris(placed.Prop.Name))];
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
        var brokenBlocks = new BrokenBlockBuilder(scenery.Ground, settings, _drifts, CanHoldDebris);
        var wallsBySquare = walls.GroupBy(static wall => GetSquare(wall.Start.Position)).ToArray();
        var meshes = new MeshBuilder[wallsBySquare.Length];
        Workers.RunParallel(wallsBySquare.Length, i =>
        {
            meshes[i] = new MeshBuilder();
            foreach (var wall in wallsBySquare[i])
            {
                _drifts.AddDrift(meshes[i], wall);
                brokenBlocks.AddBlocks(meshes[i], wall.Start);
            }
        });
        return [.. meshes.Where(static mesh => mesh.Vertices.Count > 0).Select(static mesh => mesh.ToMesh())];
    }

    private static (int X, int Z) GetSquare(Vector2 position) => ((int)(position.X / SquareSize), (int)(position.Z / SquareSize));

    /// <summary>Whether sand and stones can lie here: not in water, on steep ground, near the border or beside a teleport pad.</summary>
    private bool CanHoldDebris(Vector2 position)
    {
        const float borderDistance = 220, minNormalY = 0.85f, minHeightAboveLiquid = 0.2f, padDistance = TeleportPad.Radius + 5;
        var (x, z, ground) = (position.X, position.Z, scenery.Ground);
        if (MapBorder.GetDistanceFromCentre(x, z) >= borderDistance || scenery.IsNearPad(position, padDistance)) return false;
        if (liquid != null && ground.GetHeight(x, z) <= liquid.SurfaceHeight + minHeightAboveLiquid) return false;
        return ground.GetNormal(x, z).Y > minNormalY;
    }

    /// <summary>Returns the sections of wall between neighbouring points. Drifts get smaller towards gaps in the wall.</summary>
    /// <param name="contacts">Points around a prop, with null for each gap.</param>
    private IEnumerable<WallSection> FindWalls(GroundContact?[] contacts)
    {
        for (var i = 0; i < contacts.Length; i++)
            if (GetContact(i) is { } start && GetContact(i + 1) is { } end)
                yield return new(start, end, GetDriftSize(i, start), GetDriftSize(i + 1, end));

        GroundContact? GetContact(int i) => contacts[(i + contacts.Length) % contacts.Length];

        float GetDriftSize(int i, GroundContact contact)
        {
            var isBesideGap = GetContact(i - 1) == null || GetContact(i + 1) == null;
            return isBesideGap ? 0 : _drifts.GetSize(contact);
        }
    }
}

/// <summary>Builds the blocks that have broken off large rocks and buildings.</summary>
internal sealed class BrokenBlockBuilder(
    Ground ground, DebrisSettings settings, DriftBuilder drifts, Func<Vector2, bool> canHoldDebris)
{
    /// <summary>Adds a block that leans against the wall, and a slab in front of it, if the wall is broken at this point.</summary>
    public void AddBlocks(MeshBuilder mesh, GroundContact contact)
    {
        if (!contact.IsOnLargeProp || contact.IsHidden || !contact.HasBrokenWall) return;
        if (settings.FindStoneColors(contact.PropName) is not { } colors) return;
        var seed = (int)(contact.Position.X * 3 + contact.Position.Z * 7); // any number that follows from the position
        var random = Noise.GetValue(seed, 1, 136);
        var driftSize = drifts.GetSize(contact);
        var outward = contact.OutwardDirection;
        var sideOffset = contact.SidewaysDirection * (2 * random - 1);
        var heading = MathF.Atan2(outward.X, outward.Z) + 2 * Noise.GetValue(seed, 2, 136) - 1; // roughly facing away from the wall

        var blockSize = new Vector3(0.68f, 0.95f + 0.5f * driftSize, 0.64f);
        AddBlock(blockSize, contact.Position - 0.25f * outward + sideOffset, tilt: 0.2f);
        var slabSize = new Vector3(1.15f, 0.33f, 0.85f);
        var slabPosition = contact.Position + (1.5f + random + driftSize) * outward - sideOffset;
        // in a corner, the other wall would hide nearly all of the slab
        if (!contact.IsInCorner && canHoldDebris(slabPosition)) AddBlock(slabSize, slabPosition, tilt: 0);

        void AddBlock(Vector3 size, Vector2 position, float tilt)
        {
            var (x, z) = (position.X, position.Z);
            var shape = Matrix4x4.CreateScale(size * (0.8f + 0.35f * random)) * Matrix4x4.CreateRotationX(tilt);
            var slope = Matrix4x4.CreateFromQuaternion(Rotations.FromTo(Vector3.UnitY, ground.GetNormal(x, z)));
            var place = Matrix4x4.CreateRotationY(heading) * slope * Matrix4x4.CreateTranslation(ground.GetPoint(x, z));
            mesh.WithTransform(shape * place, () => Rocks.AddBrokenBlock(mesh, seed % 3, colors.Stone, colors.Top));
        }
    }
}
