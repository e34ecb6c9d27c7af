namespace Fenwaith.Content;

/// <summary>The desert behind the results of a battle. All lengths are in metres.</summary>
internal static class DesertBackdrop
{
    private const float GroundRadius = 600;
    private const int GroundSteps = 24; // ground squares from the centre to each edge
    // With 1, all squares would be equally large. Higher values make those far away larger.
    private const float GroundExponent = 2.2f;

    // Mesas stand in a row on the horizon, at random distances.
    private const int MesaCount = 9;
    private const float FirstMesaX = -170, MesaSpacing = 42, NearestMesaZ = 95;

    private static readonly Color _lightSand = 0xDDAF74, _darkSand = 0xD2A166, _rockTopColor = 0xE6AE74;
    private static readonly Color[] _rockColors = [0xC9754A, 0xB5603D, 0xD88C5A];

    private static readonly (float X, float Z, int Shape)[] _stones = [(-19, 21, 1), (15.5f, 17, 2), (27, 38, 3), (-4, 30, 4)];
    private static readonly (float X, float Z, int Shape)[] _cacti = [(-13, 27, 0), (21, 24, 1), (5, 44, 2), (-34, 46, 1)];

    /// <summary>Flat ground that ends in the haze. It consists of patches in slightly different colours.</summary>
    public static readonly Lazy<Mesh> Ground = new(CreateGround);

    /// <summary>Mesas on the horizon, and a few stones and plants nearby.</summary>
    public static readonly Lazy<Mesh> Scenery = new(CreateScenery);

    private static Mesh CreateGround()
    {
        var mesh = new MeshBuilder();
        for (var x = -GroundSteps; x < GroundSteps; x++)
            for (var z = -GroundSteps; z < GroundSteps; z++)
            {
                var (nearLeft, farLeft) = (GetGroundPoint(x, z), GetGroundPoint(x, z + 1));
                var (farRight, nearRight) = (GetGroundPoint(x + 1, z + 1), GetGroundPoint(x + 1, z));
                mesh.UseFlatPaint(GetSandColor(x, z, seed: 1));
                mesh.AddTriangle(nearLeft, farRight, farLeft);
                mesh.UseFlatPaint(GetSandColor(x, z, seed: 2));
                mesh.AddTriangle(nearLeft, nearRight, farRight);
            }
        return mesh.ToMesh();
    }

    private static Color GetSandColor(int x, int z, int seed)
    {
        var squareNumber = x * 97 + z; // neighbours have different ones
        return _lightSand.Mix(_darkSand, Noise.GetValue(squareNumber, seed));
    }

    /// <summary>Returns a corner of the squares, moved a little at random so that they are uneven.</summary>
    private static Vector3 GetGroundPoint(int x, int z)
    {
        var cornerNumber = x * 31 + z;
        return new(GetCoordinate(x + Noise.GetValue(cornerNumber, 3)), 0, GetCoordinate(z + Noise.GetValue(cornerNumber, 4)));
    }

    /// <summary>Returns how many metres from the centre a point is. Squares far away are larger.</summary>
    /// <param name="step">The point's distance from the centre in squares.</param>
    private static float GetCoordinate(float step) =>
        GroundRadius * MathF.CopySign(MathF.Pow(MathF.Abs(step) / GroundSteps, GroundExponent), step);

    private static Mesh CreateScenery()
    {
        var mesh = new MeshBuilder();
        for (var i = 0; i < MesaCount; i++)
        {
            var mesa = new LayeredRock(i, Radius: 19 + 9 * Noise.GetValue(i, 7), Height: 17 + 20 * Noise.GetValue(i, 8), LayerCount: 4)
            {
                Colors = _rockColors, TopColor = _rockTopColor, SideCount = 11,
            };
            var x = FirstMesaX + MesaSpacing * i + 14 * Noise.GetValue(i, 5);
            var z = NearestMesaZ + 70 * Noise.GetValue(i, 6);
            AddAt(mesh, x, z, () => mesa.AddTo(mesh));
        }
        foreach (var (x, z, shape) in _stones) AddAt(mesh, x, z, () => Rocks.AddCoverRock(mesh, shape, _rockColors, _rockTopColor));
        foreach (var (x, z, shape) in _cacti) AddAt(mesh, x, z, () => Cactus.AddTo(mesh, shape));
        return mesh.ToMesh();
    }

    private static void AddAt(MeshBuilder mesh, float x, float z, Action addObject) =>
        mesh.WithTransform(Matrix4x4.CreateTranslation(x, 0, z), addObject);
}
