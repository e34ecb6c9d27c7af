/*
 * Builds a yard with one vehicle for each VehicleKind and lays both sights over it on a screen
 * layer. Build stores the camera and the two sights in fields, which Play needs, so Build has to
 * run first. Play photographs the normal sight, then swaps the sights and narrows the camera's
 * view for the sniper picture.
 */
using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Outlined vehicles near and far under both sights of the player.</summary>
public sealed class SightsScene : VisualScene
{
    private Node _camera = null!, _normal = null!, _sniper = null!;

    public override Node Build()
    {
        var floor = new MeshBuilder().Use(0xD9B483, 1);
        floor.Quad(new(-200, 0, -200), new(200, 0, -200), new(200, 0, 400), new(-200, 0, 400));
        _camera = new Node("Camera", at: new(0, 5, -14), turn: new(7, 0, 0)) { new Camera { IsMain = true, FieldOfView = 50 } };
        (_normal, _sniper) = (Sights.Normal(), Sights.Sniper());
        var border = Sights.SniperBorder();
        border.IsOn = true;
        _sniper.Add(border);
        // Starts hidden, so that the first picture shows the normal sight without the sniper
        // sight.
        _sniper.IsOn = false;
        var yard = new Node("Yard")
        {
            _camera, new Node("Floor") { new Model { Mesh = floor.ToMesh(), Materials = { new Material(MaterialKind.Ground, Color.White) } } },
            new Node("Screen") { new ScreenLayer(), _normal, _sniper, Sights.Reticle() },
        };
        foreach (var kind in Enum.GetValues<VehicleKind>())
        {
            var vehicle = VehicleShape.Of(new(kind, 1, 4, IsElite: false)).Build(0xFF5A4A);
            // Each kind stands 6 m further right and 9 m further back than the one before: value 0
            // at x -15, z 4, value 1 at x -9, z 13. This spreads the outlines over near and far
            // distances.
            vehicle.LocalPosition = new(((int)kind - 2.5f) * 6, kind == VehicleKind.Flying ? 3 : 0, 4 + (int)kind * 9);
            vehicle.LocalAngles = new(0, 215, 0);
            vehicle.Get<Model>()!.Materials.Add(Library.Find<Material>((int)kind % 2 == 0 ? "Materials/TankEnemyOutlined" : "Materials/TankFriendOutlined")!);
            yard.Add(vehicle);
        }
        return yard;
    }

    public override IEnumerator<Wait> Play()
    {
        yield return Photograph("normal");
        (_normal.IsOn, _sniper.IsOn) = (false, true);
        Find<Camera>().FieldOfView = 16;
        _camera.Angles = new(6, -12, 0);
        yield return Photograph("sniper");
    }
}
