namespace Fenwaith.Content;

/// <summary>The tiled floor of the hangar, which becomes darker towards the walls.</summary>
internal static class HallFloor
{
    private const int TilesPerSide = 8;
    private const float TileSize = 7, LeftX = -TilesPerSide * TileSize / 2, NearZ = -18;
    // The brightest tile, on which the selected vehicle stands.
    private static readonly Vector2 _centreTile = new(3.5f, 2.5f);

    private static readonly Color _centreColor = 0x3A4560, _edgeColor = 0x222B40, _lineColor = 0x9C7A34;

    public static Mesh BuildMesh()
    {
        var floor = new MeshBuilder();
        for (var column = 0; column < TilesPerSide; column++)
            for (var row = 0; row < TilesPerSide; row++) AddTile(floor, column, row);
        floor.WithMirroredCopy(() => AddPathLine(floor));
        return floor.ToMesh();
    }

    private static void AddTile(MeshBuilder floor, int column, int row)
    {
        var centreDistance = (new Vector2(column, row) - _centreTile).Length(); // in tiles
        floor.UseGlow(_centreColor.Mix(_edgeColor, Math.Clamp((centreDistance - 0.5f) / 4, 0, 1)), glow: 1);
        var (x, z) = (column * TileSize + LeftX, row * TileSize + NearZ);
        AddRectangle(floor, new(x, 0, z), new(x + TileSize, 0, z + TileSize));
    }

    private static void AddPathLine(MeshBuilder floor)
    {
        const float innerX = 6.2f, outerX = 6.4f, height = 0.01f;
        floor.UseGlow(_lineColor, glow: 1);
        AddRectangle(floor, new(innerX, height, HallPlan.FrontZ), new(outerX, height, HallPlan.BackZ - 1));
    }

    private static void AddRectangle(MeshBuilder floor, Vector3 nearLeft, Vector3 farRight) =>
        floor.AddQuad(nearLeft, nearLeft with { X = farRight.X }, farRight, nearLeft with { Z = farRight.Z });
}
