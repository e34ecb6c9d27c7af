namespace Fenwaith.Content;

/// <summary>Trees of the jungle, with flat crowns that are lit from above. Each stands on the origin.</summary>
internal static class JungleTrees
{
    private static readonly Color _bark = 0x86694B;

    private static readonly Vector3 _foot = new(0, -0.6f, 0), _giantDirection = new(0.04f, 1, 0.02f);

    /// <summary>The trunk of a giant tree, as it is drawn far away. It is also the collider.</summary>
    private static readonly Ring[] _simpleGiantTrunk = [new(0, 1.5f), new(2.2f, 0.62f), new(11.8f, 0.35f)];

    public static void AddGiantCollider(MeshBuilder mesh) => mesh.AddLathe(_foot, _giantDirection, sideCount: 5, _simpleGiantTrunk);

    /// <summary>Adds a tall tree with buttress roots, and crowns in three layers.</summary>
    /// <param name="youngLeafColor">Colour of the leaves at the top, which the sun reaches.</param>
    public static void AddGiant(MeshBuilder mesh, int seed, Color leafColor, Color youngLeafColor)
    {
        const int crownCount = 3;
        var litColor = youngLeafColor.Mix(0xB4C650, 0.25f * (seed % 2)); // every second tree is yellower
        AddTrunk(mesh, _giantDirection, sideCount: 5, [new(0, 1.5f), new(2.2f, 0.62f), new(7.4f, 0.47f), new(12, 0)], _simpleGiantTrunk);
        for (var i = 0; i < crownCount; i++) // from the lowest crown to the topmost one, which sits on the trunk itself
        {
            var isTopmost = i == crownCount - 1;
            var angle = seed * 2.1f + i * 2.3f; // the crowns point in different directions
            var trunkDistance = isTopmost ? 0.5f : 2.3f;
            var radius = 4.9f - 0.7f * i + 0.8f * Noise.GetValue(i, seed);
            var crownBase = new Vector3(MathF.Sin(angle) * trunkDistance, 7.6f + 1.75f * i, MathF.Cos(angle) * trunkDistance);
            if (!isTopmost) AddBough(mesh, new(0.2f, 5.2f + 1.6f * i, 0.1f), crownBase + new Vector3(0, 0.9f, 0), radius: 0.34f);
            var (crownColor, topColor) = (leafColor.Mix(litColor, 0.3f * i), litColor.Shade(0.9f + 0.08f * i));
            new Crown(crownBase, radius, Height: 2.5f, seed + i, crownColor, topColor).AddTo(mesh);
        }
    }

    public static void AddSlimCollider(MeshBuilder mesh) =>
        mesh.AddLathe(_foot, Vector3.UnitY, sideCount: 4, new Ring(Distance: 0, Radius: 0.7f), new(9, 0.3f));

    /// <summary>Adds a slim tree with a crown on each side, for the rows of trees at the border of a map.</summary>
    /// <param name="seed">From 0 to 2.</param>
    public static void AddSlim(MeshBuilder mesh, int seed, Color leafColor, Color litColor)
    {
        AddTrunk(mesh, Vector3.UnitY, sideCount: 4, [new(0, 0.9f), new(1.7f, 0.6f), new(7.2f, 0.38f), new(11, 0)],
            simpleRings: [new(0, 0.75f), new(12.4f, 0)]);
        for (var i = 0; i < 2; i++)
        {
            var crownBase = new Vector3(i == 0 ? 0.9f : -0.9f, 7.4f + 2.2f * i, 0.6f * (seed - 1));
            var boughEnd = new Vector3(2 * crownBase.X, crownBase.Y + 1, 2 * crownBase.Z); // inside the outer half of the crown
            AddBough(mesh, new(0, 5.4f + 2 * i, 0), boughEnd, radius: 0.26f);
            var (crownColor, topColor) = (leafColor.Mix(litColor, 0.2f * i), litColor.Shade(0.86f + 0.1f * i));
            new Crown(crownBase, Radius: 4.6f - 1.1f * i, Height: 2.8f, seed + 3 * i, crownColor, topColor).AddTo(mesh);
        }
    }

    private static void AddTrunk(MeshBuilder mesh, Vector3 direction, int sideCount, Ring[] rings, Ring[] simpleRings)
    {
        if (mesh.IsDetailed) mesh.AddWood(_bark, _foot, direction, sideCount, rings);
        else mesh.AddWood(_bark, _foot, direction, sideCount: 3, simpleRings);
    }

    private static void AddBough(MeshBuilder mesh, Vector3 origin, Vector3 end, float radius)
    {
        if (!mesh.IsDetailed) return;
        mesh.AddWood(_bark, origin, end - origin, sideCount: 3,
            new Ring(0, radius), new(0.8f, radius * 0.8f), new(Vector3.Distance(origin, end), 0));
    }
}
