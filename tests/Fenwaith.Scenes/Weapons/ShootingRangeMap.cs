using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>A level desert map with room for long shots.</summary>
public sealed class ShootingRangeMap : MapDesign
{
    private static readonly Desert _desert = new();
    private static readonly Color _sandColor = 0xE6BD83, _darkSandColor = 0xCB9558, _rockColor = 0xC9754A;

    public override Atmosphere Atmosphere => _desert.Atmosphere;
    public override MapSymmetry Symmetry => MapSymmetry.HalfTurn;

    protected override float GetHeight(float x, float z) => 5;

    protected override Color GetGroundColor(Vector3 position, Vector3 normal) =>
        _sandColor.Mix(_darkSandColor, 0.4f * Noise.GradientNoise(position.X / 40, position.Z / 40, 3));

    protected override void PlaceScenery(Scenery scenery) { }

    protected override void AddBackdrop(MeshBuilder mesh)
    {
        AddClouds(mesh, 12, 250, 0xFFF6EA, 5);
        AddPlain(mesh, 5, _sandColor.Mix(_darkSandColor, 0.3f));
        for (var i = 0; i < 20; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 20);
            var height = 50 + 40 * Noise.GetValue(i, 3);
            mesh.WithTransform(Matrix4x4.CreateTranslation(sin * 620, 4, cos * 620), () =>
                Rocks.AddLayeredRock(mesh, i, 60, height, 3, 0.3f, 0.5f, [_rockColor, _rockColor.Shade(0.9f)], 0xE6AE74, 8));
        }
    }
}
