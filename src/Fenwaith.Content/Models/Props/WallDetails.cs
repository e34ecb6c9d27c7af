namespace Fenwaith.Content;

/// <summary>
/// Adds details to large walls, such as doors, vents and ladders, for players who stand in front of them. They are too thin to affect
/// wheels and shells, which hit the wall itself. X runs along the wall and y up from its foot, both in metres.
/// </summary>
internal static class WallDetails
{
    /// <summary>Adds details to a wall.</summary>
    /// <param name="degrees">Direction that the wall faces, in degrees. 0 is along z.</param>
    /// <param name="distance">Metres from the centre of the building to the foot of the wall.</param>
    /// <param name="lean">Metres by which the wall leans back for each metre of height.</param>
    /// <param name="isLarge">Whether the details are visible from far away too.</param>
    public static void AddToWall(
        this MeshBuilder mesh, float degrees, float distance, Action build, float footHeight = 0, float lean = 0, bool isLarge = false)
    {
        if (!isLarge && !mesh.HasBevels) return;
        var transform = Matrix4x4.CreateTranslation(0, footHeight, distance) * Matrix4x4.CreateRotationY(float.DegreesToRadians(degrees));
        mesh.WithThinParts(() => mesh.WithTransform(Matrix4x4.CreateRotationX(-MathF.Atan(lean)) * transform, build));
    }

    /// <summary>Adds a flat rectangle in the current colour.</summary>
    public static void AddRectangle(this MeshBuilder mesh, float x, float y, float width, float height, float protrusion = 0.06f)
    {
        var (left, right, bottom, top) = (x - width / 2, x + width / 2, y - height / 2, y + height / 2);
        mesh.AddQuad(new(right, bottom, protrusion), new(left, bottom, protrusion), new(left, top, protrusion),
            new(right, top, protrusion));
    }

    /// <summary>Adds a board with a bevelled rim that catches the light.</summary>
    public static void AddPanel(this MeshBuilder mesh, float x, float y, float width, float height)
    {
        const float thickness = 0.1f;
        if (!mesh.HasBevels)
        {
            mesh.AddRectangle(x, y, width, height);
            return;
        }
        mesh.AddLoft([CreateRing(0, 0), CreateRing(thickness, 0.07f)], static (_, _) => true, hasFirstCap: false);

        Vector3[] CreateRing(float z, float inset)
        {
            var (halfWidth, halfHeight) = (width / 2 - inset, height / 2 - inset);
            return [new(x - halfWidth, y - halfHeight, z), new(x + halfWidth, y - halfHeight, z), new(x + halfWidth, y + halfHeight, z),
                new(x - halfWidth, y + halfHeight, z)];
        }
    }

    /// <summary>Adds a vertical bar that stiffens a wall.</summary>
    public static void AddRib(this MeshBuilder mesh, float x, float bottom, float top)
    {
        const float halfWidth = 0.15f, footHalfWidth = 0.21f, protrusion = 0.12f;
        mesh.AddRectangle(x, (bottom + top) / 2, 2 * halfWidth, top - bottom, protrusion);
        AddSide(new(x + footHalfWidth, 0, 0), new(x + halfWidth, 0, protrusion));
        AddSide(new(x - halfWidth, 0, protrusion), new(x - footHalfWidth, 0, 0));

        void AddSide(Vector3 right, Vector3 left)
        {
            var (topOffset, bottomOffset) = (top * Vector3.UnitY, bottom * Vector3.UnitY);
            mesh.AddQuad(right + bottomOffset, left + bottomOffset, left + topOffset, right + topOffset, isEdge: true);
        }
    }

    public static void AddWindow(this MeshBuilder mesh, float x, float y, float width, float height, Color frameColor)
    {
        const float rimWidth = 0.26f;
        if (mesh.HasBevels) mesh.UsePaint(frameColor).AddRectangle(x, y, width + rimWidth, height + rimWidth);
        mesh.UsePaint(PropColors.Glass).AddRectangle(x, y, width, height, 0.1f);
    }

    /// <summary>Adds a door for people.</summary>
    public static void AddDoor(this MeshBuilder mesh, float x, float footHeight, Color frameColor, Color leafColor)
    {
        const float top = 2.3f, width = 1.2f;
        mesh.UsePaint(frameColor).AddPanel(x, footHeight + top / 2, width + 0.4f, top + 0.3f);
        mesh.UsePaint(leafColor).AddRectangle(x, footHeight + top / 2, width, top, 0.12f);
        mesh.UsePaint(PropColors.Glass).AddRectangle(x, footHeight + top * 0.74f, width * 0.6f, 0.5f, 0.14f);
    }

    /// <summary>Adds a vent: slats in front of a dark opening.</summary>
    public static void AddVent(this MeshBuilder mesh, float x, float y, float width, float height, Color slatColor)
    {
        mesh.UsePaint(PropColors.Rubber).AddRectangle(x, y, width, height);
        mesh.UsePaint(slatColor);
        var count = (int)(height / 0.32f);
        var (left, right, slatSpacing) = (x - width / 2, x + width / 2, height / count);
        for (var i = 0; i < count; i++)
        {
            var bottom = y - height / 2 + (i + 0.3f) * slatSpacing;
            var top = bottom + 0.5f * slatSpacing;
            mesh.AddQuad(new(right, bottom, 0.12f), new(left, bottom, 0.12f), new(left, top, 0.08f), new(right, top, 0.08f));
        }
    }

    public static void AddLadder(this MeshBuilder mesh, float x, float bottom, float top, Color color)
    {
        const float halfWidth = 0.3f, rungSpacing = 0.6f;
        mesh.UsePaint(color);
        foreach (var railOffset in new[] { -halfWidth, halfWidth })
            mesh.AddRectangle(x + railOffset, (bottom + top) / 2, 0.1f, top - bottom, 0.09f);
        // The rungs are in front of the rails. Behind them, they would be in shadow and hardly visible.
        for (var y = bottom + rungSpacing / 2; y < top; y += rungSpacing) mesh.AddRectangle(x, y, 2 * halfWidth, 0.08f, 0.12f);
    }

    /// <summary>Adds a band of diagonal warning stripes.</summary>
    public static void AddStripes(this MeshBuilder mesh, float x, float y, float width, float height, Color stripeColor)
    {
        const float protrusion = 0.1f;
        mesh.UsePaint(stripeColor).AddRectangle(x, y, width, height);
        mesh.UsePaint(PropColors.Rubber);
        var (count, bottom, top) = ((int)(width / height / 1.9f), y - height / 2, y + height / 2);
        var step = width / count;
        for (var i = 0; i < count; i++)
        {
            var left = x - width / 2 + i * step;
            var (centre, right) = (left + step / 2, left + step);
            mesh.AddQuad(new(centre, bottom, protrusion), new(left, bottom, protrusion), new(centre, top, protrusion),
                new(right, top, protrusion));
        }
    }
}
