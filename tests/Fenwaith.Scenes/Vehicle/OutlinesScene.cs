using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the outline that every kind of vehicle has in the scope, near and far, from the height of a gun.</summary>
public sealed class OutlinesScene : VisualScene
{
    private const float Spacing = 9;

    private static readonly Tank[] _vehicleModels =
        [Tanks.Trident, Tanks.Bertha, Tanks.Gecko, Tanks.Seth, Tanks.Shadow, Tanks.Draco, Tanks.Firefly];

    private readonly Camera _camera = new() { IsMain = true };

    public override Node Build()
    {
        Atmosphere.Current = SceneHelpers.PlainLight;
        var floor = new MeshBuilder().UseFlatPaint(0xB8B4AC);
        floor.AddQuad(new(-60, 0, -60), new(60, 0, -60), new(60, 0, 8), new(-60, 0, 8));
        var root = new Node("Yard") { new Node("Camera") { _camera }, new Node("Floor") { floor.ToModel(MaterialKind.Ground) } };
        for (var i = 0; i < _vehicleModels.Length; i++)
        {
            var vehicle = VehicleShape.GetShape(VehicleTemplates.GetDesign(_vehicleModels[i])).BuildModel(VehiclePaints.EnemyColor);
            var height = _vehicleModels[i].Kind == VehicleKind.Flying ? 1 : 0;
            vehicle.Place(new((i - _vehicleModels.Length / 2) * Spacing, height, 0), Rotations.FromAngles(new(0, 150, 0)));
            vehicle.Get<Model>()!.Materials.Add(Library.Find<Material>("Materials/TankEnemyOutlined_Sniper")!);
            root.Add(vehicle);
        }
        return root;
    }

    public override IEnumerator<Wait> Play()
    {
        foreach (var (name, distance) in new[] { ("near", 25), ("far", 60) })
            for (var groupIndex = 0; groupIndex < 2; groupIndex++)
            {
                _camera.Node.Position = new((groupIndex * 4 - 2) * Spacing, 1.2f, -distance);
                _camera.FieldOfView = distance == 25 ? 34 : 15;
                yield return TakeScreenshot($"{name}-{groupIndex}");
            }
    }
}
