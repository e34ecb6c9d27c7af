namespace Fenwaith.Tests;

/// <summary>Creates objects for physics tests.</summary>
internal static class TestObjects
{
    public static Node AddBox(Vector3 position, Vector3 size, string name = "box", int layer = 0, bool isVolume = false, Body? body = null)
    {
        var node = new Node(name, position: position, layer: layer);
        if (body != null) node.Add(body);
        node.Add(new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z), IsVolume = isVolume });
        Scenes.Root.Add(node);
        return node;
    }

    public static Collider GetCollider(Node node) => node.Get<Collider>()!;

    /// <summary>Adds a square terrain, which is one kilometre wide by default.</summary>
    public static Terrain AddTerrain(Func<float, float, float> getHeight, float size = 1000, int cellCount = 250)
    {
        var heights = new float[cellCount + 1, cellCount + 1];
        for (var z = 0; z <= cellCount; z++)
            for (var x = 0; x <= cellCount; x++) heights[z, x] = getHeight(x * size / cellCount, z * size / cellCount);
        var terrain = new Terrain { Heights = heights, Width = size, Length = size };
        Scenes.Root.Add(new Node("Terrain", tag: "Terrain", layer: Layers.GetNumber("Terrain")) { terrain });
        return terrain;
    }

    public static float GetHillHeight(float x, float z) =>
        10 + 6 * MathF.Sin(x / 37) * MathF.Cos(z / 29) + 1.5f * MathF.Sin(x / 7) * MathF.Sin(z / 9);

    /// <summary>Returns the height function of a terrain that is flat up to z = 200 m and then rises for 300 m.</summary>
    public static Func<float, float, float> CreateRampFunction(float degrees) =>
        (_, z) => 5 + MathF.Tan(degrees * MathF.PI / 180) * Math.Clamp(z - 200, 0, 300);
}
