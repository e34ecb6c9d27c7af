using Fenwaith.Content;

namespace Fenwaith.Tests;

public sealed class GroundTests
{
    private static readonly Color _grass = 0x008000;
    private static readonly Color _rock = 0x808080;
    private static readonly Color _sand = 0xC0C000;

    [Fact]
    public void Distant_ground_keeps_its_colours_and_has_no_cracks()
    {
        var ground = new Ground(static (x, z) => 6 * Noise.SmoothStep(92, 96, x) + 0.2f * Noise.Smooth(x / 20, z / 20, 1));
        foreach (var (fine, plain, plainest) in ground.BuildChunks(Paint))
        {
            Assert.InRange(plain.Indices.Length, 0, fine.Indices.Length / 2);
            Assert.InRange(plainest.Indices.Length, 0, plain.Indices.Length);
            foreach (var far in new[] { plain, plainest })
            {
                foreach (var color in new[] { _grass, _rock, _sand })
                    Assert.Equal(AreaOf(color, fine), AreaOf(color, far), tolerance: 0.2f * AreaOf(color, fine) + 20);
                Assert.Equal(FindBorderEdges(fine), FindBorderEdges(far));
            }
        }

        static Color Paint(Vector3 at, Vector3 normal) =>
            normal.Y < 0.8f ? _rock : MathF.Abs(at.X - at.Z / 2 - 150) < 8 ? _sand : _grass;
    }

    [Fact]
    public void Rocks_cast_shadows_only_away_from_the_sun()
    {
        const float besideWall = 21;
        var ground = new Ground(static (_, _) => 5);
        var rock = new MeshBuilder { Transform = Matrix4x4.CreateTranslation(MapDesign.Middle.X, 5, MapDesign.Middle.Y) };
        Rocks.Layers(rock, seed: 1, radius: 20, height: 25, layers: 3, taper: 0.34f, rough: 0,
            [Color.White], top: Color.White);
        var shade = new ShadowMap(ground, [rock.Vertices], toSun: new(-1, 1, 0));
        Assert.Equal(1, shade.GetSunlight(MapDesign.Middle.X - besideWall, MapDesign.Middle.Y));
        Assert.Equal(0, shade.GetSunlight(MapDesign.Middle.X + besideWall, MapDesign.Middle.Y));
    }

    private static float AreaOf(Color color, Mesh mesh) => Triangles(mesh)
        .Where(triangle => triangle[0].Red == (byte)(color.R * 255 + 0.5f))
        .Sum(static triangle =>
            Vector3.Cross(triangle[1].Position - triangle[0].Position, triangle[2].Position - triangle[0].Position).Length() / 2);

    /// <summary>Returns the edges that belong to only one triangle.</summary>
    private static HashSet<(Vector3 From, Vector3 To)> FindBorderEdges(Mesh mesh)
    {
        HashSet<(Vector3 From, Vector3 To)> edges =
        [
            .. Triangles(mesh).SelectMany(static triangle =>
                Enumerable.Range(0, 3).Select(i => (triangle[i].Position, triangle[(i + 1) % 3].Position))),
        ];
        return [.. edges.Where(edge => !edges.Contains((edge.To, edge.From)))];
    }

    private static IEnumerable<Vertex[]> Triangles(Mesh mesh) => mesh.Indices.Select(i => mesh.Vertices[i]).Chunk(3);
}
