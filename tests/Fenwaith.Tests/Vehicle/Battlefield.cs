using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A battle without a server, on level ground by default. The test places the vehicles.</summary>
internal sealed class Battlefield : IDisposable
{
    public const double StepSeconds = 0.02;

    private readonly GameHost _game;

    /// <param name="hasPlayerCamera">Whether there is a player camera, which <see cref="FollowWithCamera"/> assigns to a vehicle.</param>
    /// <param name="hasScreen">Whether there is a battle screen with crosshairs.</param>
    public Battlefield(
        Func<float, float, float>? getHeight = null, bool hasPlayerCamera = false, bool hasScreen = false, bool isTouch = false)
    {
        _game = GameHost.Start(new() { Assemblies = GameAssemblies.Content, Seed = 1, UsesTouch = isTouch });
        Scenes.Root.Add(new Node("BackEndManager") { new BackEndManager() });
        Ground = TestObjects.AddTerrain(getHeight ?? (static (_, _) => 5));
        Scenes.Root.Add(BattleEffects.BuildManagers());
        if (hasPlayerCamera) Scenes.Root.Add(new Node("Camera") { new Camera { IsMain = true }, PlayerCamera, new OcclusionFader() });
        if (hasScreen) Scenes.Root.Add(BattleScreen.Build(new Picture("map", 1, 1, new byte[4])));
        Scenes.Root.Add(new Node("GameManager") { new GameManager(), new QualityManager() });
    }

    public Terrain Ground { get; }
    public PlayerCamera PlayerCamera { get; } = new();
    public GameManager Battle => GameManager.Instance!;

    /// <param name="isFacingSouth">Whether the vehicle faces the others, so that they hit its thick front armour.</param>
    public VehicleController AddVehicle(
        Tank model, float x = 500, float z = 150, bool isMine = true, bool isTeamA = true, bool isFacingSouth = false)
    {
        var position = new Vector3(x, Ground.HeightAt(new(x, 0, z)), z);
        var vehicle = model.CreateVehicle(position, heading: isFacingSouth ? 180 : 0);
        vehicle.isMine = isMine;
        vehicle.isTeamA = isTeamA;
        return vehicle;
    }

    /// <summary>Adds the vehicles to the battle, starts it, and lets the vehicles settle on the ground.</summary>
    public void BeginBattle(params ReadOnlySpan<VehicleController> vehicles)
    {
        Advance(0.1);
        foreach (var vehicle in vehicles) Battle.Vehicles.Add(vehicle);
        Battle.StartTheGame();
        Advance(1);
    }

    /// <summary>Gives the vehicle the weapons and stats that it has in a real battle.</summary>
    public static void EquipWeapons(VehicleController vehicle, bool isAI = false, float? shotsPerMinute = null)
    {
        var (vehicles, weapons) = (UserSettings.Instance.OwnedVehicles, UserSettings.Instance.OwnedWeapons);
        var cannonId = Tanks.Get(vehicle.TankId).DefaultPrimaryWeapon;
        var launcherId = Tanks.Get(vehicle.TankId).DefaultSecondaryWeapon;
        var cannonSettings = weapons.GetSettings(cannonId);
        var launcherSettings = weapons.GetSettings(launcherId);
        cannonSettings = cannonSettings with { ShotsPerMinute = shotsPerMinute ?? cannonSettings.ShotsPerMinute };
        var vehicleSettings = vehicles.GetSettings(vehicle.TankId);
        new VehicleLoadout(vehicle.TankId, cannonId, vehicleSettings, cannonSettings, launcherSettings).Equip(vehicle, isAI);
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
    public void AimAt(VehicleController vehicle, Vector3 aimPoint)
    {
        var cameraPosition = vehicle.Node.Position + new Vector3(0, 6, -8);
        var camera = new Node("Camera") { new Camera { IsMain = true } };
        camera.Place(cameraPosition, Rotations.LookAlong(aimPoint - cameraPosition, Vector3.UnitY));
        Scenes.Root.Add(camera);
        Advance(2);
    }

    public void FollowWithCamera(VehicleController vehicle) => PlayerCamera.Follow(vehicle.CameraTarget);
    public void MovePointer(Vector2 delta) => _game.MoveCapturedPointer(delta);
    public void ScrollWheel(float wheelClicks) => _game.Scroll(wheelClicks);
    public void Advance(double seconds, double frameSeconds = StepSeconds) => _game.Advance(seconds, frameSeconds);
    public void Dispose() => _game.Dispose();
}
