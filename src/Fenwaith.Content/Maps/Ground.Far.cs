using System.Runtime.InteropServices;

namespace Fenwaith.Content;

public sealed partial class Ground
{
    /// <summary>The land's colours at the corners of its cells.</summary>
    private Color[,] Colors(Func<Vector3, Vector3, Color> paint)
    {
        var colors = new Color[Cells + 1, Cells + 1];
        Workers.Each(Cells + 1, z =>
        {
            for (var x = 0; x <= Cells; x++) colors[z, x] = paint(Point(x, z), Normal(x * CellSize, z * CellSize));
        });
        return colors;
    }

    /// <summary>
    /// A chunk for far away, with facets of several cells. They are painted at their corners and split where colours change: with one
    /// colour each, roads would fall apart into a chequered pattern. Rock keeps its hard facets.
    /// </summary>
    private Mesh FarChunk(int fromX, int fromZ, int step, Func<Vector3, Vector3, Color> paint, Color[,] colors)
    {
        const int largest = 4;
        const float steep = 0.93f;
        var mesh = new MeshBuilder();
        for (var z = fromZ; z < fromZ + ChunkCells; z += step)
            for (var x = fromX; x < fromX + ChunkCells; x += step)
            {
                var (a, b, c, d) = (Loose(x, z), Loose(x + step, z), Loose(x + step, z + step), Loose(x, z + step));
                var isSplit = step == largest && IsMotley(x, z, step, colors);
                Face(a, b, c, isSplit);
                Face(a, c, d, isSplit);
            }
        SoftenLight(CollectionsMarshal.AsSpan(mesh.Corners), share: 0.45f);
        var skirt = mesh.Corners.Count;
        Skirt(mesh, fromX, fromZ, step);
        SoftenLight(CollectionsMarshal.AsSpan(mesh.Corners)[skirt..], share: 1); // lit as the land, or it shows as a dark line
        mesh.Repaint(skirt, Blended);
        return mesh.ToMesh();

        void Face(Vector3 a, Vector3 b, Vector3 c, bool isSplit)
        {
            var (normal, start) = (Vector3.Normalize(Vector3.Cross(c - a, b - a)), mesh.Corners.Count);
            if (normal.Y < steep)
            {
                mesh.Paint = paint((a + b + c) / 3, normal);
                mesh.Triangle(a, b, c);
                return;
            }
            if (isSplit)
            {
                // In the same plane, so that no cracks open towards the next facet.
                var (ab, bc, ca) = ((a + b) / 2, (b + c) / 2, (c + a) / 2);
                mesh.Triangle(a, ab, ca);
                mesh.Triangle(ab, b, bc);
                mesh.Triangle(ca, bc, c);
                mesh.Triangle(ab, bc, ca);
            }
            else mesh.Triangle(a, b, c);
            mesh.Repaint(start, Blended);
        }

        Color? Blended(Corner corner)
        {
            var (x, z) = (MathF.Round(corner.Position.X / CellSize), MathF.Round(corner.Position.Z / CellSize));
            return Around((int)x, (int)z, colors);
        }
    }

    /// <summary>Whether the colours inside a square differ much from what its corners alone would show.</summary>
    private static bool IsMotley(int fromX, int fromZ, int step, Color[,] colors)
    {
        const float most = 0.1f;
        for (var z = 0; z <= step; z++)
            for (var x = 0; x <= step; x++)
            {
                var near = colors[fromZ, fromX].Mix(colors[fromZ, fromX + step], (float)x / step);
                var far = colors[fromZ + step, fromX].Mix(colors[fromZ + step, fromX + step], (float)x / step);
                var (shown, real) = (near.Mix(far, (float)z / step), colors[fromZ + z, fromX + x]);
                if (MathF.Abs(shown.R - real.R) + MathF.Abs(shown.G - real.G) + MathF.Abs(shown.B - real.B) > 3 * most) return true;
            }
        return false;
    }

    /// <summary>The mean colour of a corner and its neighbours.</summary>
    private static Color Around(int cellX, int cellZ, Color[,] colors)
    {
        var (mean, count) = (Color.Black, 0);
        for (var z = Math.Max(cellZ - 1, 0); z <= Math.Min(cellZ + 1, Cells); z++)
            for (var x = Math.Max(cellX - 1, 0); x <= Math.Min(cellX + 1, Cells); x++)
                mean = mean.Mix(colors[z, x], 1f / ++count);
        return mean;
    }

    /// <summary>Hides the cracks towards chunks of another detail.</summary>
    private void Skirt(MeshBuilder mesh, int x, int z, int step)
    {
        const int far = ChunkCells;
        for (var i = 0; i < far; i += step)
        {
            Drop(Loose(x + i, z), Loose(x + i + step, z));
            Drop(Loose(x + i + step, z + far), Loose(x + i, z + far));
            Drop(Loose(x + far, z + i), Loose(x + far, z + i + step));
            Drop(Loose(x, z + i + step), Loose(x, z + i));
        }

        void Drop(Vector3 from, Vector3 to)
        {
            var down = new Vector3(0, -2.5f * step, 0); // cliffs leave wide cracks
            mesh.Quad(from + down, to + down, to, from);
        }
    }
}
