using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A battle without a server, on level ground by default. The test places the vehicles.</summary>
internal sealed class Battlefield : IDisposable
{
    public const double Step = 0.02;

    private readonly GameHost _game;

    /// <param name="hasView">Whether there is a player camera, which <see cref="FollowWithCamera"/> assigns to a vehicle.</param>
    /// <param name="hasScreen">Whether there is a battle screen with crosshairs.</param>
    public Battlefield(
        Func<float, float, float>? height = null, bool hasView = false, bool hasScreen = false, bool isTouch = false)
    {
        _game = GameHost.Start(new() { Content = WholeGame.Content, Seed = 1, UsesTouch = isTouch });
        Scenes.Root.Add(new Node("BackEndManager") { new BackEndManager() });
        Ground = TestObjects.Ground(height ?? (static (_, _) => 5));
        Scenes.Root.Add(BattleEffects.Managers());
        if (hasView) Scenes.Root.Add(new Node("Camera") { new Camera { IsMain = true }, PlayerView, new OcclusionFader() });
        if (hasScreen) Scenes.Root.Add(BattleScreen.Build(new Picture("map", 1, 1, new byte[4])));
        Scenes.Root.Add(new Node("GameManager") { new GameManager(), new QualityManager() });
    }

    public Terrain Ground { get; }
    public PlayerCamera PlayerView { get; } = new();
    public GameManager Battle => GameManager.Instance!;

    /// <param name="isFacing">Whether the vehicle faces the others, so that they hit its thick front armour.</param>
    public VehicleController AddVehicle(
        Tank model, float x = 500, float z = 150, bool isMine = true, bool isTeamA = true, bool isFacing = false)
    {
        var place = new Vector3(x, Ground.HeightAt(new(x, 0, z)), z);
        var vehicle = model.Make(place, heading: isFacing ? 180 : 0);
        vehicle.isMine = isMine;
        vehicle.isTeamA = isTeamA;
        return vehicle;
    }

    /// <summary>Adds the vehicles to the battle, starts it, and lets the vehicles settle on the ground.</summary>
    public void Begin(params ReadOnlySpan<VehicleController> vehicles)
    {
        Advance(0.1);
        foreach (var vehicle in vehicles) Battle.AddTankToPools(vehicle);
        Battle.StartTheGame();
        Advance(1);
    }

    /// <summary>Gives the vehicle the weapons and stats that it has in a real battle.</summary>
    public static void Arm(VehicleController vehicle, bool isAI = false, float? shotsPerMinute = null)
    {
        var (tanks, weapons) = (TankManager.Instance, WeaponManager.Instance);
        var gun = tanks.GetDefaultPrimaryWeapon(vehicle.TankId);
        var launcher = tanks.GetDefaultSecondaryWeapon(vehicle.TankId);
        var shells = weapons.GetCurrentWeaponSettingsById(gun);
        var rockets = weapons.GetCurrentWeaponSettingsById(launcher);
        shells.ShotsPerMinute = shotsPerMinute ?? shells.ShotsPerMinute;
        var hull = tanks.GetCurrentTankSettingsById(vehicle.TankId);
        vehicle.SetupSettings(vehicle.TankId, gun, vehicle.isMine, hull, shells, rockets, isAI);
    }

    public void Drive(double seconds, float accel, float steer = 0)
    {
        SetKey(Key.W, accel > 0);
        SetKey(Key.S, accel < 0);
        SetKey(Key.D, steer > 0);
        SetKey(Key.A, steer < 0);
        Advance(seconds);
    }

    public void SetKey(Key key, bool isDown)
    {
        if (isDown) _game.Press(key);
        else _game.Release(key);
    }

    /// <summary>Places the main camera behind a vehicle, looks at a point, and waits until the gun points there too.</summary>
    public void Aim(VehicleController vehicle, Vector3 point)
    {
        var eye = vehicle.Node.Position + new Vector3(0, 6, -8);
        var camera = new Node("Camera") { new Camera { IsMain = true } };
        camera.Place(eye, Rotations.LookAlong(point - eye, Vector3.UnitY));
        Scenes.Root.Add(camera);
        Advance(2);
    }

    public void FollowWithCamera(VehicleController vehicle) => PlayerView.SetTarget(vehicle.CameraTarget);
    public void TurnPointer(Vector2 by) => _game.MoveCapturedPointer(by);
    public void TurnWheel(float turns) => _game.Scroll(turns);
    public void Advance(double seconds, double frame = Step) => _game.Advance(seconds, frame);
    public void Dispose() => _game.Dispose();
}
