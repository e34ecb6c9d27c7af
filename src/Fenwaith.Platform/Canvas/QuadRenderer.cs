/*
 * Uploads quad vertices to one dynamic buffer and draws them with one texture and shader. The
 * constructor records the vertex layout in a vertex array, so Draw only has to bind that array.
 * Each Draw sets its own blending, culling and depth state and overwrites the buffer from its
 * start.
 */
namespace Fenwaith.Platform;

/// <summary>Draws quads on the graphics card.</summary>
internal sealed unsafe class QuadRenderer
{
    private readonly ShaderProgram _shaderProgram = new("quad.vert", "transparent.frag", "TEXTURED");
    private readonly uint _vertexArray, _vertexBuffer;

    public QuadRenderer(int maxVertices)
    {
        _vertexArray = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_vertexArray);
        // The size is fixed here and updates do not enlarge it, so Draw must get at most
        // maxVertices vertices.
        _vertexBuffer = Rlgl.LoadVertexBuffer(null, maxVertices * sizeof(QuadVertex), dynamic: true);
        // Attribute 0 is the position with the texture coordinates, and attribute 1 is the colour.
        OpenGl.DescribeAttribute(0, 4, OpenGl.Float, sizeof(QuadVertex), offset: 0);
        OpenGl.DescribeAttribute(1, 4, OpenGl.UnsignedByte, sizeof(QuadVertex), offset: 2 * sizeof(Vector2));
        Rlgl.DisableVertexArray();
    }

    public void Draw(ReadOnlySpan<QuadVertex> vertices, uint texture, in DrawState drawState)
    {
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableColorBlend();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        _shaderProgram.Use();
        // Clip space is 2 units across, so at a width of 1600 one pixel is 2 / 1600 = 0.00125
        // units.
        _shaderProgram.Set("uScale", new Vector2(2f / Raylib.GetRenderWidth(), 2f / Raylib.GetRenderHeight()));
        _shaderProgram.Set("uState", new Vector4(drawState.Offset, drawState.Zoom, drawState.Opacity));
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(texture);
        fixed (QuadVertex* data = vertices)
            Rlgl.UpdateVertexBuffer(_vertexBuffer, data, vertices.Length * sizeof(QuadVertex), 0);
        Rlgl.EnableVertexArray(_vertexArray);
        // This draws plain triangles without indices, so a quad takes six vertices.
        Rlgl.DrawVertexArray(0, vertices.Length);
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
    }
}
