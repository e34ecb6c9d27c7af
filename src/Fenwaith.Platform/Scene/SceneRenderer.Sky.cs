using Raylib_cs;

namespace Fenwaith.Platform;

internal sealed partial class SceneRenderer
{
    private const int DomeSides = 32;
    private uint _domeVertexArray;
    private int _domeVertexCount;

    /// <summary>Draws the sky after the solid objects, because it only fills pixels that are still empty.</summary>
    private void DrawSky()
    {
        if (_domeVertexArray == 0) BuildSkyDome();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthMask();
        _shaders.Sky.Use();
        Rlgl.EnableVertexArray(_domeVertexArray);
        Rlgl.DrawVertexArray(0, _domeVertexCount);
    }

    /// <summary>Builds the sky dome from rings, which are closer together at the horizon, where the colour changes most.</summary>
    private unsafe void BuildSkyDome()
    {
        var points = new List<Vector3>();
        float[] heights = [-6, -0.3f, 0, 0.05f, 0.11f, 0.2f, 0.33f, 0.55f, 0.9f, 6];
        for (var ring = 0; ring + 1 < heights.Length; ring++)
            for (var i = 0; i < DomeSides; i++)
            {
                var (lowerHeight, upperHeight) = (heights[ring], heights[ring + 1]);
                var (a, b, c, d) =
                    (GetPoint(i, lowerHeight), GetPoint(i + 1, lowerHeight), GetPoint(i + 1, upperHeight), GetPoint(i, upperHeight));
                points.AddRange([a, b, c, a, c, d]);
            }
        _domeVertexCount = points.Count;
        _domeVertexArray = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_domeVertexArray);
        fixed (Vector3* data = points.ToArray()) Rlgl.LoadVertexBuffer(data, points.Count * sizeof(Vector3), dynamic: false);
        Rlgl.SetVertexAttribute(0, 3, 0x1406, false, sizeof(Vector3), 0);
        Rlgl.EnableVertexAttribute(0);

        static Vector3 GetPoint(int i, float height)
        {
            var angle = i * MathF.Tau / DomeSides;
            return Vector3.Normalize(new(MathF.Sin(angle), height, MathF.Cos(angle)));
        }
    }
}
