using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// First a duel that shows what becomes of shells that miss, hit, bounce off or meet a shield, and of a rocket that follows a moving
/// enemy. Then all vehicles on a firing line, five at a time: each fires its cannon at targets 50, 150 and 400 metres away, and rockets.
/// </summary>
public sealed class ShootingRangeScene : VisualScene
{
    private const int Together = 5;
    private const float Lane = 7, FirstLane = 160, FiringLine = 50, DuelLane = 420, Ground = 5;

    private static readonly ImmutableArray<float> _distances = [50, 150, 400];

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
        foreach (var model in Tanks.All.Where(static tank => tank.GetTankID() < 10400).OrderBy(static tank => (tank.IsAceTank, Tank.ResolveNation(tank.GetTankID()), tank.Tier)))
            _line.Add(Bring(model, FirstLane + _line.Count * Lane, FiringLine));
        foreach (var distance in _distances)
            for (var lane = 0; lane < _line.Count; lane++) Scenes.Root.Add(Target(TargetOf(lane, distance)));
        var (last, enemy, laser) = (Bring(Tanks.Trident, DuelLane, FiringLine), Bring(Tanks.Bertha, DuelLane + 3, FiringLine + 45, isEnemy: true), Bring(Tanks.Draco, DuelLane - 9, FiringLine + 45, isEnemy: true));
        yield return Wait.Seconds(0.2);
        foreach (var vehicle in _line.Append(last).Append(enemy).Append(laser))
        {
            GameManager.Instance!.AddTankToPools(vehicle);
            Arm(vehicle);
        }
        GameManager.Instance!.StartTheGame();
        Aim(_distances[0]);
        last.ExternalTargetPoint = enemy.Node.Position;
        (enemy.ExternalTargetPoint, laser.ExternalTargetPoint) = (last.Node.Position, last.Node.Position);
        yield return Wait.Seconds(2);
        foreach (var wait in Duel(last, enemy, laser)) yield return wait;
        for (var first = 0; first < _line.Count; first += Together)
            foreach (var wait in Show(first, Math.Min(Together, _line.Count - first))) yield return wait;
    }

    private IEnumerable<Wait> Show(int first, int count)
    {
        var (group, name) = (_line.GetRange(first, count), $"{first / Together + 1}");
        var middle = new Vector3(FirstLane + (first + (count - 1) / 2f) * Lane, Ground, FiringLine);
        var (before, behind) = ((middle + new Vector3(-5, 6, 25), middle + new Vector3(0, 1.2f, 0)), (middle + new Vector3(-3, 9, -21), middle + new Vector3(0, 0, 45)));
        foreach (var distance in _distances)
        {
            Aim(distance);
            Look(distance == _distances[0] ? before : behind);
            yield return Wait.Seconds(0.6);
            foreach (var vehicle in group) vehicle.Fire();
            yield return Wait.Seconds(0.04);
            yield return Photograph($"{name}-{distance:000}-a");
            yield return Wait.Seconds(distance / 320 + 0.2);
            yield return Photograph($"{name}-{distance:000}-b");
            foreach (var vehicle in group) vehicle.StopFire();
        }
        Look(before);
        yield return Wait.Seconds(0.5);
        for (var i = 0; i < count; i++) group[i].AiFire(TargetOf(first + i, _distances[1]));
        yield return Wait.Seconds(0.06);
        yield return Photograph($"{name}-rockets-a");
        Look(behind);
        yield return Wait.Seconds(0.6);
        yield return Photograph($"{name}-rockets-b");
    }

    private IEnumerable<Wait> Duel(VehicleController own, VehicleController enemy, VehicleController laser)
    {
        var place = enemy.Node.Position + new Vector3(0, 0.9f, 0);
        (enemy.MaxHP, enemy.ShieldTimeInSec, enemy.ShieldReloadTimeInSec) = (100000, 3, 0);
        Look((place + new Vector3(-9, 4, -14), place));
        foreach (var (name, aim, ricochet) in new[] { ("miss", place + new Vector3(-4, -0.9f, 0), 0), ("hit", place, 0), ("ricochet", place, 100), ("shield", place, 0) })
        {
            (own.ExternalTargetPoint, enemy.Ricochet) = (aim, ricochet);
            if (name == "shield") enemy.ActivateShield();
            yield return Wait.Seconds(1);
            own.Fire();
            yield return Wait.Seconds(0.24);
            yield return Photograph($"duel-{name}-a");
            yield return Wait.Seconds(0.3);
            yield return Photograph($"duel-{name}-b");
            own.StopFire();
        }
        Look((place + new Vector3(-17, 5, -24), place + new Vector3(-7, 0, 0)));
        for (var barrel = 0; barrel < 2; barrel++)
        {
            laser.Fire(own.Node.Position + Vector3.UnitY, barrel, with_new_action: true);
            yield return Wait.Seconds(0.02);
            yield return Photograph($"duel-laser-{barrel}");
        }

        var eye = own.Node.Position;
        Look((eye + new Vector3(0.5f, 6, -13), eye + new Vector3(1, 2.5f, 10)));
        var health = enemy.CurrentHP;
        (own.rocketLocking!.lockState, own.rocketLocking.locketVehicle) = (LockState.locked, enemy);
        own.Fire(WeaponType.rocket);
        for (var frame = 1; frame <= 270; frame++)
        {
            enemy.Node.Position += new Vector3(12 * Clock.Delta, 0, 0);
            if (frame is 4 or 40 or 90 or 130 or 150 or 165 or 180 or 200 or 240) yield return Photograph($"duel-rocket-{frame:000}");
            else yield return Wait.Frames(1);
        }
        Log.Info($"Three rockets have cost the moving enemy {health - enemy.CurrentHP} hit points.");
    }

    private static VehicleController Bring(Tank model, float x, float z, bool isEnemy = false)
    {
        var vehicle = Library.Find<Template>(model.TemplatePath)!.Make(new(x, Ground, z), Turns.FromAngles(new(0, isEnemy ? 200 : 0, 0))).Get<VehicleController>()!;
        (vehicle.TankId, vehicle.isMine, vehicle.isTeamA, vehicle.ExternalTurretControl, vehicle.EnableExternalTurretRotation) = (model.GetTankID(), !isEnemy, !isEnemy, true, true);
        return vehicle;
    }

    private static void Arm(VehicleController vehicle)
    {
        var (tanks, weapons) = (TankManager.Instance, WeaponManager.Instance);
        var (cannon, launcher) = (tanks.GetDefaultPrimaryWeapon(vehicle.TankId), tanks.GetDefaultSecondaryWeapon(vehicle.TankId));
        vehicle.SetupSettings(vehicle.TankId, cannon, vehicle.isMine, tanks.GetCurrentTankSettingsById(vehicle.TankId),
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
        return new(FirstLane + lane * Lane + aside, Ground + 1.6f, FiringLine + distance);
    }

    private static readonly Lazy<Mesh> _board = new(static () =>
    {
        var board = new MeshBuilder().Use(_white);
        board.Box(default, new(2.6f, 2.6f, 0.15f), bevel: 0.05f);
        foreach (var (radius, color) in new[] { (1.1f, _red), (0.75f, _white), (0.4f, _red) }) board.Use(color).Dot(new(0, 0, -0.08f - (1.1f - radius) * 0.02f), -Vector3.UnitZ, radius, 12);
        return board.ToMesh();
    });

    private static Node Target(Vector3 at) => new("Target", at: at)
    {
        new Model { Mesh = _board.Value, CastsShadow = true, Materials = { new Material(MaterialKind.Solid, Color.White) } },
        new Collider { Form = Form.Box(2.6f, 2.6f, 0.15f) },
    };

    private void Look((Vector3 From, Vector3 To) way) => _camera.Place(way.From, Turns.Looking(way.To - way.From, Vector3.UnitY));
}
