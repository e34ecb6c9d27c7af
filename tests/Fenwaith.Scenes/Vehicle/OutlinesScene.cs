using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the outline that every kind of vehicle has in the scope, near and far, from the height of a gun.</summary>
public sealed class OutlinesScene : VisualScene
{
    private const float Spacing = 9;

    private static readonly Tank[] _models =
        [Tanks.Trident, Tanks.Bertha, Tanks.Gecko, Tanks.Seth, Tanks.Shadow, Tanks.Draco, Tanks.Firefly];

    private readonly Camera _camera = new() { IsMain = true };

    public override Node Build()
    {
        Atmosphere.Current = SceneHelpers.PlainLight;
        var floor = new MeshBuilder().Use(0xB8B4AC, 1);
        floor.Quad(new(-60, 0, -60), new(60, 0, -60), new(60, 0, 8), new(-60, 0, 8));
        var yard = new Node("Yard") { new Node("Camera") { _camera }, new Node("Floor") { floor.Shown(MaterialKind.Ground) } };
        for (var i = 0; i < _models.Length; i++)
        {
            var vehicle = VehicleShape.Of(VehicleTemplates.GetDesign(_models[i])).Build(Paints.Enemy);
            var height = _models[i].Kind == VehicleKind.Flying ? 1 : 0;
            vehicle.Place(new((i - _models.Length / 2) * Spacing, height, 0), Rotations.FromAngles(new(0, 150, 0)));
            vehicle.Get<Model>()!.Materials.Add(Library.Find<Material>("Materials/TankEnemyOutlined_Sniper")!);
            yard.Add(vehicle);
        }
        return yard;
    }

    public override IEnumerator<Wait> Play()
    {
        foreach (var (name, away) in new[] { ("near", 25), ("far", 60) })
            for (var part = 0; part < 2; part++)
            {
                _camera.Node.Position = new((part * 4 - 2) * Spacing, 1.2f, -away);
                _camera.FieldOfView = away == 25 ? 34 : 15;
                yield return Photograph($"{name}-{part}");
            }
    }
}
