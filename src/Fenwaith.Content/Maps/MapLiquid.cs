namespace Fenwaith.Content;

public enum LiquidKind
{
    Water,

    /// <summary>Vehicles drive on it.</summary>
    Ice,

    /// <summary>Vehicles burn in it.</summary>
    Lava,
}

/// <summary>Water, ice or lava, which covers all ground below its surface.</summary>
public sealed record MapLiquid(LiquidKind Kind, float SurfaceHeight)
{
    /// <summary>Builds the flat surface. Returns null if no ground is low enough to be covered.</summary>
    internal Mesh? BuildSurface(Ground ground, Func<float, float, (Color Color, float Glow)> getColor)
    {
        // the centres of a cell's two triangles
        const float firstCentre = 0.33f * Ground.CellSize, secondCentre = 0.66f * Ground.CellSize;
        var mesh = new MeshBuilder();
        for (var z = 0; z < Ground.CellsPerSide; z++)
            for (var x = 0; x < Ground.CellsPerSide; x++)
            {
                if (GetLowestCorner(ground, x, z) > SurfaceHeight) continue;
                var (southWest, southEast) = (GetSurfacePoint(x, z), GetSurfacePoint(x + 1, z));
                var (northWest, northEast) = (GetSurfacePoint(x, z + 1), GetSurfacePoint(x + 1, z + 1));
                UsePaintAt(southWest.X + firstCentre, southWest.Z + firstCentre);
                mesh.AddTriangle(southWest, southEast, northWest);
                UsePaintAt(southWest.X + secondCentre, southWest.Z + secondCentre);
                mesh.AddTriangle(southEast, northEast, northWest);
            }
        return mesh.Vertices.Count == 0 ? null : mesh.ToMesh();

        Vector3 GetSurfacePoint(int x, int z) => ground.GetGridPoint(x, z) with { Y = SurfaceHeight };

        void UsePaintAt(float x, float z)
        {
            var (color, glow) = getColor(x, z);
            mesh.UseFlatPaint(color).Glow = glow;
        }
    }

    private static float GetLowestCorner(Ground ground, int x, int z) => MathF.Min(
        MathF.Min(ground.GetGridHeight(x, z), ground.GetGridHeight(x + 1, z)),
        MathF.Min(ground.GetGridHeight(x, z + 1), ground.GetGridHeight(x + 1, z + 1)));
}
