namespace Fenwaith.Platform;

/// <summary>Collects copies of a shape, each with its own position and colour, and draws them in one call.</summary>
/// <remarks>The mesh contains <see cref="MaxCopies"/> copies. Each follows a joint, as the parts of a vehicle do.</remarks>
internal sealed class InstanceBatch(ShaderProgram shader, MeshDrawer meshDrawer)
{
    public const int MaxCopies = Shaders.MaxJoints;

    private readonly Matrix4x4[] _matrices = new Matrix4x4[MaxCopies];
    private readonly Vector4[] _tints = new Vector4[MaxCopies];
    private Mesh? _mesh;
    private int _count;

    /// <summary>Sets the mesh for the next copies. Those with another mesh are drawn first.</summary>
    public void UseMesh(Mesh mesh)
    {
        if (mesh != _mesh) Draw();
        _mesh = mesh;
    }

    public void Add(in Matrix4x4 matrix, Color color)
    {
        _matrices[_count] = matrix;
        _tints[_count++] = new(color.R, color.G, color.B, 1);
        if (_count == MaxCopies) Draw();
    }

    public void Draw()
    {
        if (_mesh == null || _count == 0) return;
        shader.Set("uJoints", _matrices.AsSpan(0, _count));
        shader.Set("uTints", _tints.AsSpan(0, _count));
        meshDrawer.Draw(_mesh, _count / (float)MaxCopies);
        _count = 0;
    }
}
