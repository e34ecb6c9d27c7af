namespace Fenwaith.Content;

/// <summary>A point where the wall of a large prop meets the ground. Vectors consist of x and z.</summary>
/// <param name="WallLean">Metres by which the wall leans back for each metre of height.</param>
/// <param name="IsInCorner">Whether another prop stands a few metres in front of this point.</param>
/// <param name="IsHidden">Whether another prop touches the wall here and hides it.</param>
internal readonly record struct GroundContact(
    string PropName, Vector2 Position, Vector2 OutwardDirection, float Circumference, float WallLean, bool IsInCorner, bool IsHidden)
{
    private const float LargeCircumference = 40;

    /// <summary>Whether the prop is as large as a house.</summary>
    public bool IsOnLargeProp => Circumference >= LargeCircumference;

    public Vector2 SidewaysDirection => new(OutwardDirection.Z, -OutwardDirection.X);

    /// <param name="distance">Metres from the wall.</param>
    /// <param name="sideOffset">Metres along the wall.</param>
    public Vector2 GetPointInFront(float distance, float sideOffset) =>
        Position + SidewaysDirection * sideOffset + OutwardDirection * distance;
}

/// <summary>
/// Finds the points where large props meet the ground, so that sand and stones can lie there. It cuts the props' meshes at ground level,
/// and walks around the outline of each cut.
/// </summary>
internal sealed class GroundContactFinder(Ground ground)
{
    private const float MaxSpacing = 6; // maximum distance in metres between two neighbouring points
    private const float MinSpacing = 0.5f;
    private const float TouchingDistance = 0.4f; // metres up to which two things count as touching
    private const float CornerDistance = 3.4f; // metres up to which two walls form a corner

    /// <summary>Returns the points around each prop, in order. Null is a gap, where it doesn't touch the ground.</summary>
    public GroundContact?[][] FindContacts(PlacedProp[] props)
    {
        var outlines = FindOutlines(props);
        var contacts = new GroundContact?[props.Length][];
        Workers.RunParallel(props.Length, i => contacts[i] = FindContactsAround(outlines[i], outlines));
        return contacts;
    }

    private PropOutline[] FindOutlines(PlacedProp[] placedProps)
    {
        var meshesByName = BuildMeshes(placedProps);
        var outlines = new PropOutline[placedProps.Length];
        Workers.RunParallel(placedProps.Length, i =>
        {
            var (prop, transform) = placedProps[i];
            outlines[i] = new(prop.Name, GroundCut.FindCuts(meshesByName[prop.Name].Vertices, transform, ground));
        });
        return outlines;
    }

    private static Dictionary<string, MeshBuilder> BuildMeshes(PlacedProp[] placedProps)
    {
        Prop[] props = [.. placedProps.Select(static placedProp => placedProp.Prop).DistinctBy(static prop => prop.Name)];
        // outlines need no details
        var meshesByName = props.ToDictionary(static prop => prop.Name, static _ => new MeshBuilder { IsDetailed = false });
        Workers.RunParallel(props.Length, i => props[i].Build(meshesByName[props[i].Name]));
        return meshesByName;
    }

    /// <summary>Returns the points around one prop, at most <see cref="MaxSpacing"/> apart.</summary>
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
        // the outline is closed, so the last point may be too close to the first one
        if (contacts.Count > 1 && AreTooClose(contacts[0], contacts[^1])) contacts.RemoveAt(contacts.Count - 1);
        return [.. contacts];

        static bool AreTooClose(GroundContact? a, GroundContact? b) =>
            a != null && b != null && Vector2.Distance(a.Value.Position, b.Value.Position) < MinSpacing;
    }

    /// <summary>Returns where the wall meets the ground, or null if there is no wall, as in a recess.</summary>
    private static GroundContact? FindContact(OutlinePoint point, PropOutline outline, PropOutline[] allOutlines)
    {
        if (outline.FindWallPoint(point.Position, TouchingDistance) is not { } wall) return null;
        var direction = point.OutwardDirection;
        // The edge where two walls meet leans back farther than the walls. The directions are less than 90 degrees apart, so this isn't 0.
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
