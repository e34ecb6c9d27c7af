using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>A level desert map with room for long shots.</summary>
public sealed class ShootingRangeMap : MapDesign
{
    private static readonly Desert _desert = new();
    private static readonly Color _sand = 0xE6BD83, _dark = 0xCB9558, _rock = 0xC9754A;

    public override Atmosphere Air => _desert.Air;
    public override MapSymmetry Symmetry => MapSymmetry.HalfTurn;

    protected override float Height(float x, float z) => 5;

    protected override Color GetGroundColor(Vector3 at, Vector3 normal) =>
        _sand.Mix(_dark, 0.4f * Noise.Smooth(at.X / 40, at.Z / 40, 3));

    protected override void PlaceScenery(Scenery scenery) { }

    protected override void AddBackdrop(MeshBuilder mesh)
    {
        AddClouds(mesh, 12, 250, 0xFFF6EA, 5);
        AddPlain(mesh, 5, _sand.Mix(_dark, 0.3f));
        for (var i = 0; i < 20; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / 20);
            var height = 50 + 40 * Noise.At(i, 3);
            mesh.At(Matrix4x4.CreateTranslation(sine * 620, 4, cosine * 620), () =>
                Rocks.Layers(mesh, i, 60, height, 3, 0.3f, 0.5f, [_rock, _rock.Shade(0.9f)], 0xE6AE74, 8));
        }
    }
}
