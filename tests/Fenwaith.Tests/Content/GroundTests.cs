using Fenwaith.Content;

namespace Fenwaith.Tests;

public sealed class GroundTests
{
    private static readonly Color _grassColor = 0x008000;
    private static readonly Color _rockColor = 0x808080;
    private static readonly Color _sandColor = 0xC0C000;

    [Fact]
    public void Distant_ground_keeps_its_colours_and_has_no_cracks()
    {
        var ground = new Ground(static (x, z) => 6 * Noise.SmoothStep(92, 96, x) + 0.2f * Noise.GradientNoise(x / 20, z / 20, 1));
        foreach (var (nearMesh, farMesh, farthestMesh) in new GroundMeshBuilder(ground).BuildChunks(GetColor))
        {
            Assert.InRange(farMesh.Indices.Length, 0, nearMesh.Indices.Length / 2);
            Assert.InRange(farthestMesh.Indices.Length, 0, farMesh.Indices.Length);
            foreach (var distantMesh in new[] { farMesh, farthestMesh })
            {
                foreach (var color in new[] { _grassColor, _rockColor, _sandColor })
                    Assert.Equal(GetArea(color, nearMesh), GetArea(color, distantMesh), tolerance: 0.2f * GetArea(color, nearMesh) + 20);
                Assert.Equal(FindBorderEdges(nearMesh), FindBorderEdges(distantMesh));
            }
        }

        static Color GetColor(Vector3 position, Vector3 normal) =>
            normal.Y < 0.8f ? _rockColor : MathF.Abs(position.X - position.Z / 2 - 150) < 8 ? _sandColor : _grassColor;
    }

    [Fact]
    public void Rocks_cast_shadows_only_away_from_the_sun()
    {
        const float wallDistance = 21;
        var ground = new Ground(static (_, _) => 5);
        var rockMesh = new MeshBuilder { Transform = Matrix4x4.CreateTranslation(MapDesign.Centre.X, 5, MapDesign.Centre.Y) };
        var rock = new LayeredRock(Seed: 1, Radius: 20, Height: 25, LayerCount: 3)
        {
            Colors = [Color.White], TopColor = Color.White, Roughness = 0,
        };
        rock.AddTo(rockMesh);
        var shadowMap = new ShadowMap(ground, [rockMesh.Vertices], sunDirection: new(-1, 1, 0));
        Assert.Equal(1, shadowMap.GetSunlight(MapDesign.Centre.X - wallDistance, MapDesign.Centre.Y));
        Assert.Equal(0, shadowMap.GetSunlight(MapDesign.Centre.X + wallDistance, MapDesign.Centre.Y));
    }

    private static float GetArea(Color color, Mesh mesh) => GetTriangles(mesh)
        .Where(triangle => triangle[0].Red == (byte)(color.R * 255 + 0.5f))
        .Sum(static triangle =>
            Vector3.Cross(triangle[1].Position - triangle[0].Position, triangle[2].Position - triangle[0].Position).Length() / 2);

    /// <summary>Returns the edges that belong to only one triangle.</summary>
    private static HashSet<(Vector3 From, Vector3 To)> FindBorderEdges(Mesh mesh)
    {
        HashSet<(Vector3 From, Vector3 To)> edges =
        [
            .. GetTriangles(mesh).SelectMany(static triangle =>
                Enumerable.Range(0, 3).Select(i => (triangle[i].Position, triangle[(i + 1) % 3].Position))),
        ];
        return [.. edges.Where(edge => !edges.Contains((edge.To, edge.From)))];
    }

    private static IEnumerable<Vertex[]> GetTriangles(Mesh mesh) => mesh.Indices.Select(i => mesh.Vertices[i]).Chunk(3);
}
