namespace Fenwaith.Content;

/// <summary>A point where a large prop meets the ground.</summary>
/// <param name="PropName">Name of the prop.</param>
/// <param name="Position">The point on the wall of the prop.</param>
/// <param name="OutwardDirection">Direction away from the wall.</param>
/// <param name="Circumference">Circumference of the prop in metres.</param>
/// <param name="WallLean">Metres by which the wall leans back for each metre of height.</param>
/// <param name="IsInCorner">Whether another prop stands a few metres in front of this point.</param>
/// <param name="IsHidden">Whether another prop touches the wall here and hides it.</param>
internal readonly record struct GroundContact(
    string PropName, Vector2 Position, Vector2 OutwardDirection, float Circumference, float WallLean, bool IsInCorner, bool IsHidden)
{
    private const float LargeCircumference = 40;

    /// <summary>Whether the prop is as large as a house. Large blocks break off such props.</summary>
    public bool IsOnLargeProp => Circumference >= LargeCircumference;

    /// <summary>Whether pieces have broken off the wall here. This is rare, but more likely in corners.</summary>
    public bool HasBrokenWall
    {
        get
        {
            const float minNoise = 0.45f, cornerBonus = 0.12f;
            var noise = MapNoise.GetPatches(Position.X, Position.Z, width: 12, seed: 132);
            return noise + (IsInCorner ? cornerBonus : 0) > minNoise;
        }
    }

    public Vector2 SidewaysDirection => new(OutwardDirection.Z, -OutwardDirection.X);

    /// <param name="distance">Metres from the wall.</param>
    /// <param name="sideOffset">Metres along the wall.</param>
    public Vector2 GetPointInFront(float distance, float sideOffset) =>
        Position + SidewaysDirection * sideOffset + OutwardDirection * distance;
}

/// <summary>Finds the points where large props meet the ground, by cutting their meshes there and walking around the cuts.</summary>
internal sealed class GroundContactFinder(Ground ground)
{
    /// <summary>Maximum distance in metres between two neighbouring points.</summary>
    private const float MaxSpacing = 6;

    /// <summary>Minimum distance in metres between two neighbouring points.</summary>
    private const float MinSpacing = 0.5f;

    /// <summary>Two things that are this close to each other, in metres, count as touching.</summary>
    private const float TouchingDistance = 0.4f;

    /// <summary>A wall that is this close to another one, in metres, forms a corner with it.</summary>
    private const float CornerDistance = 3.4f;

    /// <summary>Returns the points at ground level around each prop, with null where the prop doesn't touch the ground.</summary>
    public GroundContact?[][] FindContacts(PlacedProp[] props)
    {
        var outlines = FindOutlines(props);
        var contacts = new GroundContact?[props.Length][];
        Workers.RunParallel(props.Length, i => contacts[i] = FindContactsAround(outlines[i], outlines));
        return contacts;
    }

    private PropOutline[] FindOutlines(PlacedProp[] placedProps)
    {
        Prop[] props = [.. placedProps.Select(static placedProp => placedProp.Prop).DistinctBy(static prop => prop.Name)];
        var meshes = new MeshBuilder[props.Length];
        Workers.RunParallel(props.Length, i => props[i].Build(meshes[i] = new MeshBuilder { IsDetailed = false }));
        var meshesByName = props.Zip(meshes).ToDictionary(static pair => pair.First.Name, static pair => pair.Second);
        var outlines = new PropOutline[placedProps.Length];
        Workers.RunParallel(placedProps.Length, i =>
        {
            var (prop, transform) = placedProps[i];
            outlines[i] = new(prop.Name, FindGroundCuts(meshesByName[prop.Name].Vertices, transform));
        });
        return outlines;
    }

    private List<GroundCut> FindGroundCuts(List<Vertex> propVertices, Matrix4x4 transform)
    {
        var cuts = new List<GroundCut>();
        for (var i = 0; i + 2 < propVertices.Count; i += 3)
        {
            if (propVertices[i].IsThin) continue; // cables and grilles hold nothing back
            var (a, b, c) = (GetCorner(i), GetCorner(i + 1), GetCorner(i + 2));
            if (a.IsAbove == b.IsAbove && b.IsAbove == c.IsAbove) continue;
            var normal = Vector3.TransformNormal(propVertices[i].Normal, transform);
            var wallLean = normal.Y / MathF.Max(new Vector2(normal.X, normal.Z).Length(), 0.01f);
            // One corner is on the other side of the ground than the two others. The cut crosses both edges that meet there.
            if (a.IsAbove == b.IsAbove) AddCut(c, a, b);
            else if (a.IsAbove == c.IsAbove) AddCut(b, c, a);
            else AddCut(a, b, c);

            void AddCut(Corner alone, Corner next, Corner last) =>
                cuts.Add(new(alone.GetCrossing(next), alone.GetCrossing(last), wallLean));
        }
        return cuts;

        Corner GetCorner(int vertexIndex)
        {
            var position = Vector3.Transform(propVertices[vertexIndex].Position, transform);
            return new(position, position.Y - ground.GetHeight(position.X, position.Z));
        }
    }

    /// <summary>A corner of a triangle, with its height in metres above the ground.</summary>
    private readonly record struct Corner(Vector3 Position, float Height)
    {
        public bool IsAbove => Height > 0;

        /// <summary>Returns the point where the line to another corner crosses the ground.</summary>
        public Vector2 GetCrossing(Corner other)
        {
            var crossing = Vector3.Lerp(Position, other.Position, Height / (Height - other.Height));
            return new(crossing.X, crossing.Z);
        }
    }

    private static GroundContact?[] FindContactsAround(PropOutline outline, PropOutline[] allOutlines)
    {
        List<GroundContact?> contacts = [];
        Vector2? previousPosition = null;
        foreach (var point in outline.Divide(MaxSpacing))
        {
            if (previousPosition is { } previous && Vector2.Distance(point.Position, previous) < MinSpacing) continue;
            previousPosition = point.Position;
            contacts.Add(FindContact(point, outline, allOutlines));
            var hasGap = outline.FindWallPoint(point.HalfwayToNext, TouchingDistance) == null;
            if (hasGap) contacts.Add(null);
        }
        // The outline is closed, so the last point may be too close to the first one.
        if (contacts is [{ } firstContact, .., { } lastContact]
            && Vector2.Distance(firstContact.Position, lastContact.Position) < MinSpacing)
            contacts.RemoveAt(contacts.Count - 1);
        return [.. contacts];
    }

    private static GroundContact? FindContact(OutlinePoint point, PropOutline outline, PropOutline[] allOutlines)
    {
        if (outline.FindWallPoint(point.Position, TouchingDistance) is not { } wall) return null;
        var direction = point.OutwardDirection;
        // At a corner, the edge leans back farther than the walls. Both directions are less than 90 degrees apart.
        var lean = MathF.Max(wall.Lean, 0) / Vector2.Dot(direction, point.EdgeNormal);
        return new(outline.PropName, wall.Position, direction, outline.Circumference, lean,
            IsInCorner: IsInsideOtherProp(wall.Position + direction * CornerDistance),
            IsHidden: IsInsideOtherProp(wall.Position + direction * TouchingDistance));

        bool IsInsideOtherProp(Vector2 position)
        {
            foreach (var other in allOutlines)
                if (other != outline && other.Contains(position)) return true;
            return false;
        }
    }
}
