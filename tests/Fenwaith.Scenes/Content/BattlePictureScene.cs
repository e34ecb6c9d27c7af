using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The position and pose of a vehicle in <see cref="BattlePictureScene"/>.</summary>
/// <param name="Heading">The vehicle's heading in degrees. The angle of the turret is relative to it.</param>
internal sealed record PlacedVehicle(
    string Name, VehicleDesign Design, float X, float Z, float Heading, bool IsFriend,
    float TurretAngle = 0, float GunAngle = 2, float HoverHeight = 0, bool IsWreck = false, bool IsMoving = false);

/// <summary>Shows a whole battle at once: the landscape, vehicles of all kinds, effects and the battle screen.</summary>
public sealed class BattlePictureScene : VisualScene
{
    private static readonly Color _friendColor = 0x5FA8FF, _enemyColor = 0xFF5A4A;

    private static readonly PlacedVehicle[] _placedVehicles =
    [
        new("You",     UnlistedDesigns.CreateDesign(VehicleKind.Tracked, 2, 8), 256,    150, 40,  IsFriend: true,  -40, 1, IsMoving: true),
        new("Kestrel", UnlistedDesigns.CreateDesign(VehicleKind.Walking, 1, 7), 244.5f, 161, 18,  IsFriend: true),
        new("Mira",    UnlistedDesigns.CreateDesign(VehicleKind.Flying, 3, 5),  267,    174, -22, IsFriend: true,  0, -4, HoverHeight: 6.5f),
        new("Дозор",   UnlistedDesigns.CreateDesign(VehicleKind.Wheeled, 3, 4), 268.5f, 162, -38, IsFriend: true,  20, IsMoving: true),
        new("Basalt",  UnlistedDesigns.CreateDesign(VehicleKind.Tracked, 1, 9), 256.5f, 186, 214, IsFriend: false, -30),
        new("Orlok",   UnlistedDesigns.CreateDesign(VehicleKind.Rolling, 2, 6), 245,    184, 158, IsFriend: false, 6, IsMoving: true),
        new("Vesna",   UnlistedDesigns.CreateDesign(VehicleKind.Riding, 1, 8),  266.5f, 193, 212, IsFriend: false),
        new("Tarn",    UnlistedDesigns.CreateDesign(VehicleKind.Flying, 2, 9),  249,    204, 190, IsFriend: false, 0, -6, HoverHeight: 10),
        new("Ашот",    UnlistedDesigns.CreateDesign(VehicleKind.Walking, 2, 10), 235,   197, 150, IsFriend: false),
        new("Rook",    UnlistedDesigns.CreateDesign(VehicleKind.Wheeled, 2, 7), 284,    190, 120, IsFriend: false, 40, -8, IsWreck: true),
    ];

    private readonly Desert _map = new();
    private readonly List<Node> _vehicles = [];
    private Camera _camera = null!;

    public override Node Build()
    {
        var battle = new Node("Battle") { _map.BuildMap() };
        foreach (var placement in _placedVehicles) battle.Add(BuildVehicle(placement));
        _camera = new Camera { IsMain = true, FieldOfView = 47 };
        battle.Add(new Node("Camera") { _camera });
        battle.Add(new Node("GameManager") { new GameManager(), new QualityManager() });
        battle.Add(BattleScreen.Build(_map.MinimapImage));
        return battle;
    }

    private Node BuildVehicle(PlacedVehicle placement)
    {
        var shape = VehicleShape.GetShape(placement.Design);
        var body = shape.BuildModel(placement.IsFriend ? _friendColor : _enemyColor);
        body.Find("Turret")!.LocalAngles = new(0, placement.TurretAngle, 0);
        body.Find("Gun")!.LocalAngles = new(-placement.GunAngle, 0, 0);
        if (placement.IsWreck) body.Get<Model>()!.OwnMaterial.SetNumber("_Burnt", 1);
        var vehicle = new Node(placement.Name, position: new(placement.X, 0, placement.Z)) { body };
        var dustPosition = new Vector3(0, 0.4f, shape.Bounds.Min.Z * 0.9f);
        if (placement.IsMoving)
            vehicle.Add(new Node("Dust", position: dustPosition, rotation: new(-12, 180, 0)) { VehicleEffects.CreateDustTrail() });
        if (placement.IsWreck) vehicle.Add(new Node("Smoke", position: new(0, 1.4f, 0)) { FireEffects.CreateWreckSmoke(1.15f) });
        _vehicles.Add(vehicle);
        return vehicle;
    }

    /// <summary>Places every vehicle on the ground, whose height is only known once the scene is live.</summary>
    private void PlaceOnGround()
    {
        var terrain = Terrain.Active!;
        for (var i = 0; i < _placedVehicles.Length; i++)
        {
            var placement = _placedVehicles[i];
            var position = _vehicles[i].Position;
            position.Y = terrain.HeightAt(position) + placement.HoverHeight;
            var up = placement.HoverHeight > 0 ? Vector3.UnitY : terrain.NormalAt(position);
            var direction = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(0, placement.Heading, 0)));
            var groundDirection = Vector3.Normalize(direction - up * Vector3.Dot(direction, up));
            _vehicles[i].Place(position, Rotations.LookAlong(groundDirection, up));
        }
        // The camera looks past the right side of the player's vehicle. It is higher for tall vehicles, which would hide the target
        // otherwise.
        var ownPosition = _vehicles[0].Position;
        var vehicleHeight = VehicleShape.GetShape(_placedVehicles[0].Design).Bounds.Max.Y;
        var cameraPosition = ownPosition +
            new Vector3(-0.9f + 0.5f * vehicleHeight, 2.4f + 1.05f * vehicleHeight, -12.5f - 0.4f * vehicleHeight);
        var aimPoint = ownPosition + new Vector3(0.6f + 0.2f * vehicleHeight, 1.4f + 0.45f * vehicleHeight, 10);
        _camera.Node.Place(cameraPosition, Rotations.LookAlong(aimPoint - cameraPosition, Vector3.UnitY));
    }

    /// <summary>An enemy is hit and explodes, and a little later the player's gun fires.</summary>
    public IEnumerator<Wait> ShowAttack()
    {
        AddEffect(Explosions.Create(3.4f), _vehicles[6].Position + new Vector3(1.8f, 1.5f, -1.4f), Quaternion.Identity);
        yield return Wait.ForSeconds(0.2);
        var muzzle = _vehicles[0].Find("Muzzle0")!;
        var target = _vehicles[4].Position + Vector3.UnitY * 1.4f;
        var cameraDirection = Vector3.Normalize(_camera.Node.Position - target);
        AddEffect(MuzzleFlashes.Create(1.1f), muzzle.Position, muzzle.Rotation);
        AddEffect(SurfaceHits.CreateMetalHit(1.1f), target + cameraDirection * 1.6f, Rotations.FromTo(Vector3.UnitY, cameraDirection));
        var tracerPosition = Vector3.Lerp(muzzle.Position, target, 0.5f);
        AddEffect(ProjectileVisuals.CreateTracer(0xFFB35C), tracerPosition, Rotations.LookAlong(target - muzzle.Position, Vector3.UnitY));
    }

    private static void AddEffect(Node effect, Vector3 position, Quaternion rotation)
    {
        effect.Place(position, rotation);
        Scenes.Root.Add(effect);
        effect.Destroy(afterSeconds: 2);
    }

    public override IEnumerator<Wait> Play()
    {
        PlaceOnGround();
        GameGuiManager.Instance!.Score.ShowTeams(4, 5);
        yield return Wait.ForSeconds(4); // waits until smoke and dust are fully visible
        SceneRecorder.Begin(ShowAttack());
        yield return Wait.ForSeconds(0.24);
        yield return TakeScreenshot("desert");
    }
}
