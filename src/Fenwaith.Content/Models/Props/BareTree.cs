namespace Fenwaith.Content;

/// <summary>A tree without leaves. It stands on the origin.</summary>
internal sealed class BareTree(MeshBuilder mesh, int seed, Color barkColor)
{
    private const float TrunkLength = 2.3f, TrunkRadius = 0.26f;

    private static readonly Vector3 _foot = new(0, -0.3f, 0), _trunkDirection = Vector3.Normalize(new(0.1f, 1, 0.05f));

    public static void AddTo(MeshBuilder mesh, int seed, Color barkColor) =>
        new BareTree(mesh, seed, barkColor).AddBranch(_foot, _trunkDirection, TrunkLength, TrunkRadius, depth: 2);

    /// <summary>Adds the trunk, which stops vehicles and shells. Firs have the same.</summary>
    public static void AddCollider(MeshBuilder mesh) =>
        mesh.AddLathe(_foot, _trunkDirection, sideCount: 5, new Ring(Distance: 0, Radius: TrunkRadius), new(TrunkLength, TrunkRadius / 2));

    /// <param name="depth">2 for the trunk, 1 for a branch, and 0 for a twig.</param>
    private void AddBranch(Vector3 origin, Vector3 direction, float length, float radius, int depth)
    {
        mesh.AddWood(barkColor.Shade(0.9f + 0.2f * Noise.GetValue(depth, seed)), origin, direction, sideCount: 3 + depth, depth switch
        {
            0 => [new(0, radius), new(length, 0)],
            1 => [new(0, radius), new(length, radius * 0.42f)],
            _ => [new(0, radius * 1.7f), new(0.7f, radius * 0.85f), new(length, radius * 0.46f)],
        });
        if (depth == 0) return;
        for (var i = 0; i < 2; i++)
            AddBranch(origin + direction * length * (0.72f + 0.24f * i), GetDirection(i), length * 0.62f, radius * 0.5f, depth - 1);
        AddBranch(origin + direction * length * 0.56f, GetDirection(2), length * 0.5f, radius * 0.32f, depth: 0);

        Vector3 GetDirection(int i)
        {
            var angle = Noise.GetValue(i, depth, seed) * 6.3f;
            return Vector3.Normalize(direction + new Vector3(MathF.Sin(angle), 0.25f, MathF.Cos(angle)) * 0.85f);
        }
    }
}
