namespace Fenwaith.Content;

/// <summary>
/// Adds thin details to large walls, such as doors. On each wall, x runs along it from 0 in the middle, and y up from its foot, both in
/// metres. On walls that face right, positive x points to the back of the building.
/// </summary>
internal static class WallDetails
{
    /// <summary>Adds details to a wall. The build steps use the coordinates of the wall.</summary>
    public static void AddToWall(this MeshBuilder mesh, Wall wall, Action build)
    {
        var lean = Matrix4x4.CreateRotationX(-MathF.Atan(wall.Lean));
        var position = Matrix4x4.CreateTranslation(0, wall.FootHeight, wall.Distance);
        var direction = Matrix4x4.CreateRotationY(float.DegreesToRadians(wall.Degrees));
        var transform = lean * (position * direction);
        mesh.WithThinParts(() => mesh.WithTransform(transform, build));
    }

    /// <summary>Adds details that are too small to be visible from far away.</summary>
    public static void AddSmallPartsToWall(this MeshBuilder mesh, Wall wall, Action build)
    {
        if (mesh.IsDetailed) mesh.AddToWall(wall, build);
    }

    /// <summary>Adds a flat rectangle in the current colour.</summary>
    /// <param name="protrusion">Distance from the wall. Of several layers, the front one needs the largest.</param>
    public static void AddRectangle(this MeshBuilder mesh, float x, float y, float width, float height, float protrusion = 0.06f)
    {
        var (left, right, bottom, top) = (x - width / 2, x + width / 2, y - height / 2, y + height / 2);
        mesh.AddQuad(new(right, bottom, protrusion), new(left, bottom, protrusion), new(left, top, protrusion),
            new(right, top, protrusion));
    }

    /// <summary>Adds a raised rectangle with sloping edges. From far away, it is flat.</summary>
    public static void AddPanel(this MeshBuilder mesh, float x, float y, float width, float height)
    {
        const float thickness = 0.1f;
        if (!mesh.IsDetailed)
        {
            mesh.AddRectangle(x, y, width, height);
            return;
        }
        mesh.AddLoft([CreateRing(z: 0, inset: 0), CreateRing(thickness, 0.07f)], isEdge: static (_, _) => true, hasFirstCap: false);

        Vector3[] CreateRing(float z, float inset)
        {
            var (halfWidth, halfHeight) = (width / 2 - inset, height / 2 - inset);
            return [new(x - halfWidth, y - halfHeight, z), new(x + halfWidth, y - halfHeight, z), new(x + halfWidth, y + halfHeight, z),
                new(x - halfWidth, y + halfHeight, z)];
        }
    }

    /// <summary>Adds a vertical bar with sloping sides.</summary>
    public static void AddRib(this MeshBuilder mesh, float x, float bottom, float top)
    {
        const float halfWidth = 0.15f, footHalfWidth = 0.21f, protrusion = 0.12f;
        mesh.AddRectangle(x, (bottom + top) / 2, 2 * halfWidth, height: top - bottom, protrusion);
        AddSlope(new(x + footHalfWidth, 0, 0), new(x + halfWidth, 0, protrusion));
        AddSlope(new(x - halfWidth, 0, protrusion), new(x - footHalfWidth, 0, 0));

        // connects the front of the bar with the wall
        void AddSlope(Vector3 right, Vector3 left)
        {
            var (topOffset, bottomOffset) = (top * Vector3.UnitY, bottom * Vector3.UnitY);
            mesh.AddQuad(right + bottomOffset, left + bottomOffset, left + topOffset, right + topOffset, isEdge: true);
        }
    }

    public static void AddWindow(this MeshBuilder mesh, float x, float y, float width, float height, Color frameColor)
    {
        const float rimWidth = 0.26f;
        if (mesh.IsDetailed) mesh.UsePaint(frameColor).AddRectangle(x, y, width + rimWidth, height + rimWidth);
        mesh.UsePaint(PropColors.Glass).AddRectangle(x, y, width, height, protrusion: 0.1f);
    }

    public static void AddDoor(this MeshBuilder mesh, float x, float footHeight, Color frameColor, Color leafColor)
    {
        const float width = 1.2f, height = 2.3f;
        mesh.UsePaint(frameColor).AddPanel(x, footHeight + height / 2, width + 0.4f, height + 0.3f);
        mesh.UsePaint(leafColor).AddRectangle(x, footHeight + height / 2, width, height, protrusion: 0.12f);
        mesh.UsePaint(PropColors.Glass).AddRectangle(x, footHeight + height * 0.74f, width * 0.6f, height: 0.5f, protrusion: 0.14f);
    }

    public static void AddVent(this MeshBuilder mesh, float x, float y, float width, float height, Color slatColor)
    {
        const float minSpacing = 0.32f;
        const float bottomProtrusion = 0.12f, topProtrusion = 0.08f; // the slats are tilted
        mesh.UsePaint(PropColors.Rubber).AddRectangle(x, y, width, height);
        mesh.UsePaint(slatColor);
        var count = (int)(height / minSpacing);
        var spacing = height / count;
        var (left, right) = (x - width / 2, x + width / 2);
        for (var i = 0; i < count; i++)
        {
            var bottom = y - height / 2 + (i + 0.3f) * spacing;
            var top = bottom + 0.5f * spacing;
            mesh.AddQuad(new(right, bottom, bottomProtrusion), new(left, bottom, bottomProtrusion),
                new(left, top, topProtrusion), new(right, top, topProtrusion));
        }
    }

    public static void AddLadder(this MeshBuilder mesh, float x, float bottom, float top, Color color)
    {
        const float halfWidth = 0.3f, rungSpacing = 0.6f;
        mesh.UsePaint(color);
        foreach (var railOffset in new[] { -halfWidth, halfWidth })
            mesh.AddRectangle(x + railOffset, (bottom + top) / 2, width: 0.1f, height: top - bottom, protrusion: 0.09f);
        // The rungs are in front of the rails. Behind them, they would be in shadow and hardly visible.
        for (var y = bottom + rungSpacing / 2; y < top; y += rungSpacing)
            mesh.AddRectangle(x, y, 2 * halfWidth, height: 0.08f, protrusion: 0.12f);
    }

    /// <summary>Adds a horizontal band of slanted warning stripes.</summary>
    public static void AddStripes(this MeshBuilder mesh, float x, float y, float width, float height, Color stripeColor)
    {
        const float protrusion = 0.1f;
        const float minRelativeSpacing = 1.9f; // times the height of the band
        mesh.UsePaint(stripeColor).AddRectangle(x, y, width, height);
        mesh.UsePaint(PropColors.Rubber);
        var count = (int)(width / height / minRelativeSpacing);
        var spacing = width / count;
        var (bottom, top) = (y - height / 2, y + height / 2);
        for (var i = 0; i < count; i++)
        {
            var left = x - width / 2 + i * spacing;
            var (centre, right) = (left + spacing / 2, left + spacing);
            // at the top, the dark stripe is half a spacing further to the right than at the bottom
            mesh.AddQuad(new(centre, bottom, protrusion), new(left, bottom, protrusion), new(centre, top, protrusion),
                new(right, top, protrusion));
        }
    }
}
