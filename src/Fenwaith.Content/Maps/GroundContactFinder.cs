namespace Fenwaith.Content;

/// <summary>A point where a large prop meets the ground.</summary>
/// <param name="PropName">Name of the prop.</param>
/// <param name="Position">The point on the wall of the prop.</param>
/// <param name="OutwardDirection">Direction away from the wall.</param>
/// <param name="Circumference">Circumference of the prop in metres.</param>
/// <param name="WallLean">Metres by which the wall leans back for each metre of height.</param>
/// <param name="IsInCorner">Whether another prop stands a few metres in front of this point.</param>
/// <param name="IsHidden">Whether another prop touches the wall here.</param>
internal readonly record struct GroundContact(
    string PropName, Vector2 Position, Vector2 OutwardDirection, float Circumference, float WallLean, bool IsInCorner, bool IsHidden);

/// <summary>Finds the points where large props meet the ground.</summary>
internal sealed class GroundContactFinder(Scenery scenery)
{
    /// <summary>The line along which a triangle cuts through the ground.</summary>
    private readonly record struct GroundCut(Vector2 Start, Vector2 End, float WallLean);

    /// <summary>The outline of a prop at ground level, seen from above. It is convex.</summary>
    private sealed class PropOutline
    {
        private readonly Vector2 _centre;
        private readonly float _radius;

        public PropOutline(List<GroundCut> cuts)
        {
            Cuts = cuts;
            Vector2[] points = [.. cuts.SelectMany(static cut => new[] { cut.Start, cut.End })];
            var hull = new Vector2[2 * points.Length + 2];
            Points = hull[..Geometry2D.FindConvexHull(points, hull)];
            foreach (var point in Points) _centre += point / Points.Length;
            foreach (var point in Points) _radius = MathF.Max(_radius, Vector2.Distance(_centre, point));
        }

        public List<GroundCut> Cuts { get; }
        public Vector2[] Points { get; }

        public bool Contains(Vector2 point)
        {
            if (Vector2.DistanceSquared(point, _centre) >= _radius * _radius) return false;
            for (var (i, previousIndex) = (0, Points.Length - 1); i < Points.Length; previousIndex = i++)
                if (Geometry2D.Cross(Points[i] - Points[previousIndex], point - Points[previousIndex]) < 0) return false;
            return true;
        }
    }

    /// <summary>Returns the points at ground level around each chosen prop, with null where the prop doesn't touch the ground.</summary>
    public GroundContact?[][] FindContacts(Func<string, bool> isChosen)
    {
        PropPlacement[] chosenProps =
            [.. scenery.PlacedProps.Where(prop => prop.DrawDistance == Scenery.UnlimitedDistance && isChosen(prop.Name))];
        string[] names = [.. chosenProps.Select(static prop => prop.Name).Distinct()];
        var propVertices = new List<Vertex>[names.Length];
        Workers.RunParallel(names.Length, i =>
        {
            var mesh = new MeshBuilder { HasBevels = false };
            scenery.Templates[names[i]].Build(mesh);
            propVertices[i] = mesh.Vertices;
        });
        var outlines = new PropOutline[chosenProps.Length];
        Workers.RunParallel(chosenProps.Length, i =>
            outlines[i] = new(FindGroundCuts(propVertices[Array.IndexOf(names, chosenProps[i].Name)], chosenProps[i].Transform)));
        var contacts = new GroundContact?[chosenProps.Length][];
        Workers.RunParallel(chosenProps.Length, i => contacts[i] = FindContactsAround(chosenProps[i].Name, outlines[i], outlines));
        return contacts;
    }

    private List<GroundCut> FindGroundCuts(List<Vertex> propVertices, Matrix4x4 transform)
    {
        var cuts = new List<GroundCut>();
        for (var i = 0; i + 2 < propVertices.Count; i += 3)
        {
            if (propVertices[i].ThinFlag != 0) continue;
            var (a, b, c) = (ToWorld(propVertices[i]), ToWorld(propVertices[i + 1]), ToWorld(propVertices[i + 2]));
            float heightA = GetHeightAboveGround(a), heightB = GetHeightAboveGround(b), heightC = GetHeightAboveGround(c);
            if (heightA > 0 == heightB > 0) (a, b, c, heightA, heightB, heightC) = (c, a, b, heightC, heightA, heightB);
            else if (heightA > 0 == heightC > 0) (a, b, c, heightA, heightB, heightC) = (b, c, a, heightB, heightC, heightA);
            // If the triangle cuts through the ground, corner a is now the one that is alone above or below it.
            if (heightA > 0 == heightB > 0) continue;
            var normal = Vector3.TransformNormal(propVertices[i].Normal, transform);
            var lean = normal.Y / MathF.Max(new Vector2(normal.X, normal.Z).Length(), 0.01f);
            cuts.Add(new(GetCrossing(a, b, heightA, heightB), GetCrossing(a, c, heightA, heightC), lean));
        }
        return cuts;

        Vector3 ToWorld(in Vertex vertex) => Vector3.Transform(vertex.Position, transform);
        float GetHeightAboveGround(Vector3 point) => point.Y - scenery.Ground.GetHeight(point.X, point.Z);

        static Vector2 GetCrossing(Vector3 start, Vector3 end, float startHeight, float endHeight)
        {
            var crossing = Vector3.Lerp(start, end, startHeight / (startHeight - endHeight));
            return new(crossing.X, crossing.Z);
        }
    }

    private static GroundContact?[] FindContactsAround(string propName, PropOutline outline, PropOutline[] outlines)
    {
        const float maxSpacing = 6, minSpacing = 0.5f, contactDistance = 0.4f, cornerDistance = 3.4f;
        List<GroundContact?> contacts = [];
        var outlinePoints = outline.Points;
        var circumference = outlinePoints.Select((position, i) => Vector2.Distance(position, outlinePoints[(i + 1) % outlinePoints.Length]))
            .Sum();
        var previousPosition = new Vector2(float.MaxValue);
        for (var i = 0; i < outlinePoints.Length; i++)
        {
            var (edgeStart, edgeEnd) = (outlinePoints[i], outlinePoints[(i + 1) % outlinePoints.Length]);
            var previousDirection = GetOutwardDirection(outlinePoints[(i + outlinePoints.Length - 1) % outlinePoints.Length], edgeStart);
            var direction = GetOutwardDirection(edgeStart, edgeEnd);
            var pieceCount = (int)MathF.Ceiling(Vector2.Distance(edgeStart, edgeEnd) / maxSpacing);
            for (var k = 0; k < pieceCount; k++)
            {
                var position = Vector2.Lerp(edgeStart, edgeEnd, (float)k / pieceCount);
                if (Vector2.Distance(position, previousPosition) < minSpacing) continue;
                previousPosition = position;
                contacts.Add(FindContact(position, k == 0 ? Vector2.Normalize(previousDirection + direction) : direction, direction));
                // a gap in the wall, such as a recess or a passage
                if (FindWallPoint(Vector2.Lerp(edgeStart, edgeEnd, (k + 0.5f) / pieceCount)) == null) contacts.Add(null);
            }
        }
        // The outline is closed, so the last point may be too close to the first one.
        if (contacts is [{ } firstContact, .., { } lastContact]
            && Vector2.Distance(firstContact.Position, lastContact.Position) < minSpacing)
            contacts.RemoveAt(contacts.Count - 1);
        return [.. contacts];

        static Vector2 GetOutwardDirection(Vector2 edgeStart, Vector2 edgeEnd) =>
            Vector2.Normalize(new(edgeEnd.Y - edgeStart.Y, edgeStart.X - edgeEnd.X));

        // At a corner between two walls, the edge leans back farther than the walls themselves.
        GroundContact? FindContact(Vector2 position, Vector2 direction, Vector2 wallDirection) =>
            FindWallPoint(position) is var (wallPoint, lean)
                ? new(propName, wallPoint, direction, circumference, MathF.Max(lean, 0) / Vector2.Dot(direction, wallDirection),
                    IsInsideOtherProp(wallPoint + direction * cornerDistance), IsInsideOtherProp(wallPoint + direction * contactDistance))
                : null;

        (Vector2 Position, float Lean)? FindWallPoint(Vector2 position)
        {
            var (minDistance, wallPoint) = (contactDistance, default((Vector2, float)?));
            foreach (var cut in outline.Cuts)
            {
                var edge = cut.End - cut.Start;
                var fraction = Math.Clamp(Vector2.Dot(position - cut.Start, edge) / MathF.Max(edge.LengthSquared(), 1e-6f), 0, 1);
                var point = cut.Start + edge * fraction;
                if (Vector2.Distance(point, position) < minDistance)
                    (minDistance, wallPoint) = (Vector2.Distance(point, position), (point, cut.WallLean));
            }
            return wallPoint;
        }

        bool IsInsideOtherProp(Vector2 position)
        {
            foreach (var other in outlines)
                if (other != outline && other.Contains(position)) return true;
            return false;
        }
    }
}
