namespace Fenwaith.Platform;

/// <summary>Draws the meshes of the scene with the current shader, and counts them.</summary>
internal sealed class MeshDrawer(GpuCache gpuCache, bool hasGraphicsCard)
{
    /// <summary>Triangles after which a driver without a graphics card is told to start. Otherwise, it would wait for the rest.</summary>
    private const int TrianglesPerFlush = 4000;

    /// <summary>Number of triangles in the last frame, for measurements.</summary>
    public int DrawnTriangles { get; private set; }

    /// <summary>Number of draw calls in the last frame, for measurements.</summary>
    public int DrawCalls { get; private set; }

    public void BeginFrame() => (DrawnTriangles, DrawCalls) = (0, 0);

    /// <param name="fraction">How much of the mesh to draw, from its beginning.</param>
    public void Draw(Mesh mesh, float fraction = 1)
    {
        var gpuMesh = gpuCache.Get(mesh);
        gpuMesh.Draw(fraction);
        var flushCount = DrawnTriangles / TrianglesPerFlush;
        DrawnTriangles += (int)(gpuMesh.TriangleCount * fraction);
        DrawCalls++;
        if (!hasGraphicsCard && DrawnTriangles / TrianglesPerFlush > flushCount) OpenGl.Flush();
    }
}
