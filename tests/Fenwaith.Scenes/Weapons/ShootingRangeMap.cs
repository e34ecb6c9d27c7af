/*
 * Supplies flat ground for shooting, with the sky of the desert map and a ring of distant rocks.
 * Heights and colours are worked out from the position, and the backdrop is added to a mesh as
 * clouds, a plain and rocks.
 */
using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>A level desert map with room for long shots.</summary>
public sealed class ShootingRangeMap : MapDesign
{
    private static readonly Desert _desert = new();
    private static readonly Color _sandColor = 0xE6BD83, _darkSandColor = 0xCB9558, _rockColor = 0xC9754A;

    public override Atmosphere Atmosphere => _desert.Atmosphere;
    public override MapSymmetry Symmetry => MapSymmetry.HalfTurn;

    /// <summary>
    /// Has to equal GroundHeight in GunneryScene, which places vehicles and targets at that height.
    /// </summary>
    public override float GetHeight(float x, float z) => 5;

    public override Color GetGroundColor(Vector3 position, Vector3 normal) =>
        _sandColor.Mix(_darkSandColor, 0.4f * Noise.GradientNoise(position.X / 40, position.Z / 40, 3));

    /// <summary>
    /// Left empty so that nothing stands in the lines of fire.
    /// </summary>
    public override void PlaceScenery(Scenery scenery) { }

    public override void AddBackdrop(MeshBuilder mesh)
    {
        mesh.AddClouds(12, 250, 0xFFF6EA, 5);
        mesh.AddPlain(5, _sandColor.Mix(_darkSandColor, 0.3f));
        for (var i = 0; i < 20; i++)
        {
            // Spaces 20 rocks 18 degrees apart on a circle of 620 m. The index also feeds their
            // shape and height, so they differ from each other.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 20);
            var rock = new LayeredRock(i, Radius: 60, Height: 50 + 40 * Noise.GetValue(i, 3), LayerCount: 3)
            {
                Colors = [_rockColor, _rockColor.Shade(0.9f)], TopColor = 0xE6AE74, Taper = 0.3f, Roughness = 0.5f, SideCount = 8,
            };
            mesh.WithTransform(Matrix4x4.CreateTranslation(sin * 620, 4, cos * 620), () => rock.AddTo(mesh));
        }
    }
}
