namespace Fenwaith.Platform;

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
