namespace Fenwaith.Content;

/// <summary>
/// Adds debris at the foot of large props: drifts of sand, fallen stones, grass, and blocks that have broken off. Vehicles drive through
/// it, so it is lower than 40 cm or within 60 cm of the wall.
/// </summary>
/// <param name="liquid">Nothing is added below its surface.</param>
internal sealed class DebrisBuilder(Scenery scenery, DebrisSettings settings, GroundColoring getGroundColor, MapLiquid? liquid)
{
    private const int SquareSize = 64; // metres; each square of the map gets a mesh

    private readonly DriftBuilder _drifts = new(scenery.Ground, settings, getGroundColor);

    /// <summary>Adds stones and grass to the scenery, and returns drifts and blocks, which are seen from afar.</summary>
    public ImmutableArray<Mesh> AddDebris()
    {
        PlacedProp[] props = [.. scenery.PlacedProps.Where(placed => placed.Prop.IsLarge && settings.HasDebris(placed.Prop.Name))];
        var smallDebris = new SmallDebris(scenery, settings, _drifts);
        List<WallSection> walls = [];
        foreach (var contactsAroundProp in new GroundContactFinder(scenery.Ground).FindContacts(props))
        {
            GroundContact?[] usableContacts = [.. contactsAroundProp.Select(KeepIfUsable)];
            walls.AddRange(FindWalls(usableContacts));
            smallDebris.Place(usableContacts);
        }
        return BuildMeshes(walls);

        GroundContact? KeepIfUsable(GroundContact? contact) => contact != null && CanHoldDebris(contact.Value.Position) ? contact : null;
    }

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

    /// <summary>Whether sand can lie here: not in water, on steep ground, at the border or beside a pad.</summary>
    private bool CanHoldDebris(Vector2 position)
    {
        const float borderDistance = 220, padDistance = TeleportPad.Radius + 5;
        const float minHeightAboveLiquid = 0.2f;
        const float minNormalY = 0.85f; // 1 on level ground
        var (x, z, ground) = (position.X, position.Z, scenery.Ground);
        if (MapBorder.GetDistanceFromCentre(x, z) >= borderDistance || scenery.IsNearPad(position, padDistance)) return false;
        if (liquid != null && ground.GetHeight(x, z) <= liquid.SurfaceHeight + minHeightAboveLiquid) return false;
        return ground.GetNormal(x, z).Y > minNormalY;
    }

    /// <summary>Returns the sections of wall between points. Drifts get smaller towards gaps in the wall.</summary>
    /// <param name="contacts">Points around a prop, with null for each gap.</param>
    private IEnumerable<WallSection> FindWalls(GroundContact?[] contacts)
    {
        for (var i = 0; i < contacts.Length; i++)
        {
            if (GetContact(i) is not { } start || GetContact(i + 1) is not { } end) continue;
            // beside a gap, the drift ends at the ground
            var startSize = GetContact(i - 1) == null ? 0 : _drifts.GetSize(start);
            var endSize = GetContact(i + 2) == null ? 0 : _drifts.GetSize(end);
            yield return new(start, end, startSize, endSize);
        }

        // the points form a circle: the first one follows the last one
        GroundContact? GetContact(int i) => contacts[(i + contacts.Length) % contacts.Length];
    }
}
