using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// All vehicles on a firing line, five at a time: each fires its cannon at targets 50, 150 and 400 metres away, then its rockets. The
/// last one shows what becomes of shells that miss, bounce off or meet a shield, and of a rocket that follows a moving enemy.
/// </summary>
public sealed class ShootingRangeScene : VisualScene
{
    private const int Together = 5;
    private const float Lane = 7, FirstLane = 160, Ground = 5;

    private static readonly Color _white = 0xF3F1EC, _red = 0xD8543A;

    private readonly Node _camera = new("Camera") { new Camera { IsMain = true, FieldOfView = 42 }, new Speaker() };
    private readonly List<VehicleController> _line = [];

    public override Node Build()
    {
        var land = new RangeLand();
        return new("Range") { land.Build(), BattleEffects.Managers(land.Dust), new Node("GameManager") { new GameManager() }, _camera };
    }

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.Frames(1);
        foreach (var model in Tanks.All.Where(static tank => tank.GetTankID() < 10400).OrderBy(static tank => (tank.IsAceTank, Tank.ResolveNation(tank.GetTankID()), tank.Tier))) Bring(model);
        foreach (var distance in RangeLand.Distances)
            for (var lane = 0; lane < _line.Count; lane++) Scenes.Root.Add(Target(TargetOf(lane, distance)));
        yield return Wait.Seconds(0.2);
        foreach (var vehicle in _line)
        {
            GameManager.Instance!.AddTankToPools(vehicle);
            Arm(vehicle);
        }
        GameManager.Instance!.StartTheGame();
        Aim(RangeLand.Distances[0]);
        yield return Wait.Seconds(3);
        for (var first = 0; first < _line.Count; first += Together)
            foreach (var wait in Show(first, Math.Min(Together, _line.Count - first))) yield return wait;
    }

    private IEnumerable<Wait> Show(int first, int count)
    {
        var (group, name) = (_line.GetRange(first, count), $"{first / Together + 1}");
        var middle = new Vector3(FirstLane + (first + (count - 1) / 2f) * Lane, Ground, RangeLand.FiringLine);
        foreach (var distance in RangeLand.Distances)
        {
            Aim(distance);
            if (distance == RangeLand.Distances[0]) Look(middle + new Vector3(-9, 5, 20), middle + new Vector3(0.5f, 1.2f, 0));
            else Look(middle + new Vector3(-7, 8, -17), middle + new Vector3(1, 0, 45));
            yield return Wait.Seconds(1);
            foreach (var vehicle in group) vehicle.Fire();
            yield return Wait.Seconds(0.04);
            yield return Photograph($"{name}-{distance:000}-a");
            yield return Wait.Seconds(distance / 320 + 0.3);
            yield return Photograph($"{name}-{distance:000}-b");
            foreach (var vehicle in group) vehicle.StopFire();
        }
        Look(middle + new Vector3(-9, 5, 20), middle + new Vector3(0.5f, 1.2f, 0));
        yield return Wait.Seconds(1);
        for (var i = 0; i < count; i++) group[i].AiFire(TargetOf(first + i, RangeLand.Distances[1]));
        yield return Wait.Seconds(0.06);
        yield return Photograph($"{name}-rockets-a");
        yield return Wait.Seconds(0.5);
        yield return Photograph($"{name}-rockets-b");
        Look(middle + new Vector3(-60, 26, 60), middle + new Vector3(0, 18, 75));
        yield return Wait.Seconds(1);
        yield return Photograph($"{name}-rockets-c");
    }

    private void Bring(Tank model)
    {
        var place = new Vector3(FirstLane + _line.Count * Lane, Ground, RangeLand.FiringLine);
        var vehicle = Library.Find<Template>(model.TemplatePath)!.Make(place, Quaternion.Identity).Get<VehicleController>()!;
        (vehicle.TankId, vehicle.isMine, vehicle.isTeamA, vehicle.ExternalTurretControl, vehicle.EnableExternalTurretRotation) = (model.GetTankID(), true, true, true, true);
        _line.Add(vehicle);
    }

    private static void Arm(VehicleController vehicle)
    {
        var (tanks, weapons) = (TankManager.Instance, WeaponManager.Instance);
        var (cannon, launcher) = (tanks.GetDefaultPrimaryWeapon(vehicle.TankId), tanks.GetDefaultSecondaryWeapon(vehicle.TankId));
        vehicle.SetupSettings(vehicle.TankId, cannon, isMine: true, tanks.GetCurrentTankSettingsById(vehicle.TankId),
            weapons.GetCurrentWeaponSettingsById(cannon, is_rocket: false), weapons.GetCurrentWeaponSettingsById(launcher, is_rocket: true), isAI: false);
    }

    /// <summary>Points all guns at the targets of a distance.</summary>
    private void Aim(float distance)
    {
        for (var lane = 0; lane < _line.Count; lane++) _line[lane].ExternalTargetPoint = TargetOf(lane, distance);
    }

    /// <summary>Nearer targets stand beside the way to farther ones.</summary>
    private static Vector3 TargetOf(int lane, float distance)
    {
        var aside = distance switch { 50 => -2.2f, 150 => 2.2f, _ => 0 };
        return new(FirstLane + lane * Lane + aside, Ground + 1.6f, RangeLand.FiringLine + distance);
    }

    private static Node Target(Vector3 at)
    {
        var board = new MeshBuilder().Use(_white);
        board.Box(default, new(2.6f, 2.6f, 0.15f), bevel: 0.05f);
        foreach (var (radius, color) in new[] { (1.1f, _red), (0.75f, _white), (0.4f, _red) }) board.Use(color).Dot(new(0, 0, -0.08f - (1.1f - radius) * 0.02f), -Vector3.UnitZ, radius, 12);
        return new("Target", at: at) { new Model { Mesh = board.ToMesh(), CastsShadow = true, Materials = { new Material(MaterialKind.Solid, Color.White) } }, new Collider { Form = Form.Box(2.6f, 2.6f, 0.15f) } };
    }

    private void Look(Vector3 from, Vector3 to) => _camera.Place(from, Turns.Looking(to - from, Vector3.UnitY));
}
