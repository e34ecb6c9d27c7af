using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The position and pose of a vehicle in <see cref="BattlePictureScene"/>.</summary>
/// <param name="Heading">The vehicle's heading in degrees. The angle of the turret is relative to it.</param>
internal sealed record PlacedVehicle(
    string Name, VehicleDesign Design, float X, float Z, float Heading, bool IsFriend,
    float Turret = 0, float Gun = 2, float Hover = 0, bool IsWreck = false, bool IsMoving = false);

/// <summary>Shows a whole battle at once: the landscape, vehicles of all kinds, effects and the battle screen.</summary>
public sealed class BattlePictureScene : VisualScene
{
    private static readonly Color _friend = 0x5FA8FF, _enemy = 0xFF5A4A;

    private static readonly PlacedVehicle[] _actors =
    [
        new("You",     UnlistedDesigns.Of(VehicleKind.Tracked, 2, 8), 256,    150, 40,  IsFriend: true,  -40, 1, IsMoving: true),
        new("Kestrel", UnlistedDesigns.Of(VehicleKind.Walking, 1, 7), 244.5f, 161, 18,  IsFriend: true),
        new("Mira",    UnlistedDesigns.Of(VehicleKind.Flying, 3, 5),  267,    174, -22, IsFriend: true,  0, -4, Hover: 6.5f),
        new("Дозор",   UnlistedDesigns.Of(VehicleKind.Wheeled, 3, 4), 268.5f, 162, -38, IsFriend: true,  20, IsMoving: true),
        new("Basalt",  UnlistedDesigns.Of(VehicleKind.Tracked, 1, 9), 256.5f, 186, 214, IsFriend: false, -30),
        new("Orlok",   UnlistedDesigns.Of(VehicleKind.Rolling, 2, 6), 245,    184, 158, IsFriend: false, 6, IsMoving: true),
        new("Vesna",   UnlistedDesigns.Of(VehicleKind.Riding, 1, 8),  266.5f, 193, 212, IsFriend: false),
        new("Tarn",    UnlistedDesigns.Of(VehicleKind.Flying, 2, 9),  249,    204, 190, IsFriend: false, 0, -6, Hover: 10),
        new("Ашот",    UnlistedDesigns.Of(VehicleKind.Walking, 2, 10), 235,   197, 150, IsFriend: false),
        new("Rook",    UnlistedDesigns.Of(VehicleKind.Wheeled, 2, 7), 284,    190, 120, IsFriend: false, 40, -8, IsWreck: true),
    ];

    private readonly Desert _land = new();
    private readonly List<Node> _vehicles = [];
    private Camera _camera = null!;

    public override Node Build()
    {
        var battle = new Node("Battle") { _land.Build() };
        foreach (var actor in _actors) battle.Add(Place(actor));
        _camera = new Camera { IsMain = true, FieldOfView = 47 };
        battle.Add(new Node("Camera") { _camera });
        battle.Add(new Node("GameManager") { new GameManager(), new QualityManager() });
        battle.Add(BattleScreen.Build(_land.Minimap));
        return battle;
    }

    private Node Place(PlacedVehicle actor)
    {
        var shape = VehicleShape.Of(actor.Design);
        var body = shape.Build(actor.IsFriend ? _friend : _enemy);
        body.Find("Turret")!.LocalAngles = new(0, actor.Turret, 0);
        body.Find("Gun")!.LocalAngles = new(-actor.Gun, 0, 0);
        if (actor.IsWreck) body.Get<Model>()!.OwnMaterial.SetNumber("_Burnt", 1);
        var vehicle = new Node(actor.Name, at: new(actor.X, 0, actor.Z)) { body };
        var back = new Vector3(0, 0.4f, shape.Bounds.Low.Z * 0.9f);
        if (actor.IsMoving)
            vehicle.Add(new Node("Dust", at: back, turn: new(-12, 180, 0)) { Effects.DustTrail() });
        if (actor.IsWreck) vehicle.Add(new Node("Smoke", at: new(0, 1.4f, 0)) { Effects.WreckSmoke(1.15f) });
        _vehicles.Add(vehicle);
        return vehicle;
    }

    /// <summary>Places every vehicle on the ground, whose height is only known once the scene is live.</summary>
    private void PlaceOnGround()
    {
        var terrain = Terrain.Active!;
        for (var i = 0; i < _actors.Length; i++)
        {
            var actor = _actors[i];
            var at = _vehicles[i].Position;
            at.Y = terrain.HeightAt(at) + actor.Hover;
            var up = actor.Hover > 0 ? Vector3.UnitY : terrain.NormalAt(at);
            var ahead = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(0, actor.Heading, 0)));
            var alongGround = Vector3.Normalize(ahead - up * Vector3.Dot(ahead, up));
            _vehicles[i].Place(at, Rotations.LookAlong(alongGround, up));
        }
        // The camera looks past the right side of the player's vehicle. It is higher for tall vehicles, which would hide the target
        // otherwise.
        var me = _vehicles[0].Position;
        var tall = VehicleShape.Of(_actors[0].Design).Bounds.High.Y;
        var eye = me +
            new Vector3(-0.9f + 0.5f * tall, 2.4f + 1.05f * tall, -12.5f - 0.4f * tall);
        var aim = me + new Vector3(0.6f + 0.2f * tall, 1.4f + 0.45f * tall, 10);
        _camera.Node.Place(eye, Rotations.LookAlong(aim - eye, Vector3.UnitY));
    }

    /// <summary>An enemy is hit and explodes, and a little later the player's gun fires.</summary>
    public IEnumerator<Wait> Fight()
    {
        Stand(Effects.Explosion(3.4f), _vehicles[6].Position + new Vector3(1.8f, 1.5f, -1.4f), Quaternion.Identity);
        yield return Wait.Seconds(0.2);
        var muzzle = _vehicles[0].Find("Muzzle0")!;
        var target = _vehicles[4].Position + Vector3.UnitY * 1.4f;
        var towardsEye = Vector3.Normalize(_camera.Node.Position - target);
        Stand(Effects.MuzzleFlash(1.1f), muzzle.Position, muzzle.Rotation);
        Stand(Effects.Hit(1.1f), target + towardsEye * 1.6f, Rotations.Between(Vector3.UnitY, towardsEye));
        var halfWay = Vector3.Lerp(muzzle.Position, target, 0.5f);
        Stand(Effects.Tracer(0xFFB35C), halfWay, Rotations.LookAlong(target - muzzle.Position, Vector3.UnitY));
    }

    private static void Stand(Node effect, Vector3 at, Quaternion turn)
    {
        effect.Place(at, turn);
        Scenes.Root.Add(effect);
        effect.Destroy(afterSeconds: 2);
    }

    public override IEnumerator<Wait> Play()
    {
        PlaceOnGround();
        GameGuiManager.Instance!.UpdateScore(4, 5);
        yield return Wait.Seconds(4); // until smoke and dust are fully visible
        Photographer.Begin(Fight());
        yield return Wait.Seconds(0.24);
        yield return Photograph("desert");
    }
}
