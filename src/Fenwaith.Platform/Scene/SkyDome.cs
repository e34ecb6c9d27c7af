namespace Fenwaith.Platform;

/// <summary>Draws the sky onto a dome. Its rings are closer together at the horizon, where the colour changes most.</summary>
internal sealed unsafe class SkyDome
{
    private const int SideCount = 32;

    private readonly uint _vertexArray;
    private readonly int _vertexCount;

    public SkyDome()
    {
        var points = new List<Vector3>();
        float[] heights = [-6, -0.3f, 0, 0.05f, 0.11f, 0.2f, 0.33f, 0.55f, 0.9f, 6];
        for (var ring = 0; ring + 1 < heights.Length; ring++)
            for (var i = 0; i < SideCount; i++)
            {
                var (lowerHeight, upperHeight) = (heights[ring], heights[ring + 1]);
                var (a, b, c, d) =
                    (GetPoint(i, lowerHeight), GetPoint(i + 1, lowerHeight), GetPoint(i + 1, upperHeight), GetPoint(i, upperHeight));
                points.AddRange([a, b, c, a, c, d]);
            }
        _vertexCount = points.Count;
        _vertexArray = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_vertexArray);
        fixed (Vector3* data = points.ToArray()) Rlgl.LoadVertexBuffer(data, points.Count * sizeof(Vector3), dynamic: false);
        OpenGl.DescribeAttribute(0, 3, OpenGl.Float, sizeof(Vector3), offset: 0);
        Rlgl.DisableVertexArray();

        static Vector3 GetPoint(int i, float height)
        {
            var angle = i * MathF.Tau / SideCount;
            return Vector3.Normalize(new(MathF.Sin(angle), height, MathF.Cos(angle)));
        }
    }

    /// <summary>Draws the sky. Call this after the solid objects, because it only fills pixels that are still empty.</summary>
    public void Draw(ShaderProgram shader)
    {
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthMask();
        shader.Use();
        Rlgl.EnableVertexArray(_vertexArray);
        Rlgl.DrawVertexArray(0, _vertexCount);
    }
}
