using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>Collects shadows, soft spots of dust and light, and sparks, and draws them in one call.</summary>
internal sealed unsafe class BlendedTriangles
{
    private const int MaxVertices = 48000;

    public struct BlendVertex
    {
        public Vector3 Position;
        public uint Color;
    }

    private readonly BlendVertex[] _vertices = new BlendVertex[MaxVertices];
    private readonly uint _array, _buffer;
    private int _count;

    public BlendedTriangles()
    {
        _array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_array);
        _buffer = Rlgl.LoadVertexBuffer(null, MaxVertices * sizeof(BlendVertex), dynamic: true);
        Rlgl.SetVertexAttribute(0, 3, 0x1406, false, sizeof(BlendVertex), 0);
        Rlgl.EnableVertexAttribute(0);
        Rlgl.SetVertexAttribute(1, 4, 0x1401, true, sizeof(BlendVertex), 12);
        Rlgl.EnableVertexAttribute(1);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Packs a colour into four bytes, with the given opacity instead of its own.</summary>
    public static uint Pack(Color color, float opacity) =>
        ToByte(color.R) | ToByte(color.G) << 8 | ToByte(color.B) << 16 | ToByte(opacity) << 24;

    private static uint ToByte(float share) => (uint)(Math.Clamp(share, 0, 1) * 255);

    public void Add(Vector3 a, uint colorA, Vector3 b, uint colorB, Vector3 c, uint colorC)
    {
        if (_count + 3 > MaxVertices) return;
        _vertices[_count++] = new() { Position = a, Color = colorA };
        _vertices[_count++] = new() { Position = b, Color = colorB };
        _vertices[_count++] = new() { Position = c, Color = colorC };
    }

    /// <summary>Adds a soft round spot, which is strongest in the centre and fades to nothing at the edge.</summary>
    /// <param name="across">Half of one axis of the spot.</param>
    /// <param name="along">Half of the other axis of the spot.</param>
    /// <param name="body">Strength about halfway to the edge, as a fraction of the strength in the centre.</param>
    public void AddSpot(
        Vector3 centre, Vector3 across, Vector3 along, Color color, float strength, int sides, float body)
    {
        var (hot, half, none) =
            (Pack(color, strength), Pack(color, strength * body), Pack(color, 0));
        var last = across;
        for (var i = 1; i <= sides; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / sides);
            var next = across * cosine + along * sine;
            var (a, b) = (centre + last * 0.45f, centre + next * 0.45f);
            Add(centre, hot, a, half, b, half);
            Add(a, half, centre + last, none, b, half);
            Add(b, half, centre + last, none, centre + next, none);
            last = next;
        }
    }

    /// <summary>
    /// Adds a spot that fades evenly to its edge. It has fewer triangles, because smoke trails consist of hundreds of spots.
    /// </summary>
    public void AddDisc(Vector3 centre, Vector3 across, Vector3 along, Color color, float strength, int sides)
    {
        var (hot, none, last) = (Pack(color, strength), Pack(color, 0), centre + across);
        for (var i = 1; i <= sides; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / sides);
            var next = centre + across * cosine + along * sine;
            Add(centre, hot, last, none, next, none);
            last = next;
        }
    }

    public int Count => _count;

    /// <summary>Returns all vertices except the first ones, so that spots can be adjusted after they were added.</summary>
    /// <param name="count">Number of vertices to skip.</param>
    public Span<BlendVertex> GetVerticesFrom(int count) => _vertices.AsSpan(count.._count);

    /// <summary>
    /// Draws everything that was collected, and starts a new collection. Set the blend mode and the shader's uniforms first.
    /// </summary>
    public void Draw()
    {
        if (_count == 0) return;
        fixed (BlendVertex* data = _vertices) Rlgl.UpdateVertexBuffer(_buffer, data, _count * sizeof(BlendVertex), 0);
        Rlgl.EnableVertexArray(_array);
        Rlgl.DrawVertexArray(0, _count);
        _count = 0;
    }

    public bool IsEmpty => _count == 0;
}
