using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows all kinds of vehicles from tier 1 to 10, side by side.</summary>
public sealed class VehiclesScene : VisualScene
{
    private static readonly int[] _tiers = [1, 3, 5, 7, 9, 10];
    private Node _camera = null!;

    public override Node Build()
    {
        Atmosphere.Current = SceneHelpers.PlainLight;
        var floor = new MeshBuilder().UseFlatPaint(0xB8B4AC);
        floor.AddQuad(new(-200, 0, -200), new(200, 0, -200), new(200, 0, 400), new(-200, 0, 400));
        _camera = new Node("Camera") { new Camera { IsMain = true, FieldOfView = 30 } };
        var root = new Node("Yard")
        {
            _camera,
            new Node("Floor") { floor.ToModel(MaterialKind.Ground) },
            new Node("Ground", position: new(0, -0.5f, 0)) { new Collider { Shape = ColliderShape.Box(400, 1, 400) } },
        };
        foreach (var kind in Enum.GetValues<VehicleKind>())
            for (var i = 0; i < _tiers.Length; i++)
            {
                var design = UnlistedDesigns.CreateDesign(kind, 1 + (i + (int)kind) % 3, _tiers[i], isElite: i == 4);
                var vehicle = VehicleShape.GetShape(design).BuildModel(i % 2 == 0 ? 0x5FA8FF : 0xFF5A4A);
                vehicle.LocalPosition = new(i * 9.5f - 24, kind == VehicleKind.Flying ? 2.5f : 0, (int)kind * 40);
                vehicle.LocalAngles = new(0, 215, 0);
                root.Add(vehicle);
            }
        return root;
    }

    public override IEnumerator<Wait> Play()
    {
        foreach (var kind in Enum.GetValues<VehicleKind>())
        {
            _camera.Position = new(0, 7, (int)kind * 40 - 32);
            _camera.Angles = new(10, 0, 0);
            yield return TakeScreenshot(kind.ToString());
            _camera.Position = new(0, 7, (int)kind * 40 + 26);
            _camera.Angles = new(10, 180, 0);
            yield return TakeScreenshot($"{kind}-behind");
        }
    }
}
