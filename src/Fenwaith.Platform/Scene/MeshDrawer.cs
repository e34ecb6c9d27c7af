namespace Fenwaith.Platform;

/// <summary>Draws the meshes of the scene with the current shader, and counts them.</summary>
internal sealed class MeshDrawer(GpuCache gpuCache, bool hasGraphicsCard)
{
    /// <summary>Triangles after which a driver without a graphics card is told to start. Otherwise, it would wait for the rest.</summary>
    private const int TrianglesPerFlush = 4000;

    public int DrawnTriangles { get; private set; } // number of triangles in the last frame, for measurements
    public int DrawCalls { get; private set; }

    public void BeginFrame() => (DrawnTriangles, DrawCalls) = (0, 0);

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

/// <summary>Collects the positions of a model's joints for a shader. The result is only valid until the next model.</summary>
internal sealed class JointMatrices
{
    private readonly Matrix4x4[] _matrices = new Matrix4x4[Shaders.MaxJoints];

    /// <summary>Returns the matrices of a model's joints. A model without joints counts as a single one.</summary>
    public ReadOnlySpan<Matrix4x4> Get(Model model)
    {
        if (model.Joints is not { Count: > 0 } joints)
        {
            _matrices[0] = model.Node.Matrix;
            return _matrices.AsSpan(0, 1);
        }
        var count = Math.Min(joints.Count, Shaders.MaxJoints);
        for (var i = 0; i < count; i++) _matrices[i] = joints[i].Matrix;
        return _matrices.AsSpan(0, count);
    }
}
