using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Methods used by many scenes: for vehicles, for the objects that a battle needs, and for neutral light.</summary>
internal static class SceneHelpers
{
    /// <summary>Even light without haze, for objects that are shown on their own.</summary>
    public static Atmosphere PlainLight => new()
    {
        FogReach = 4000,
        Horizon = 0xB9C4D2,
        Middle = 0xB9C4D2,
        Zenith = 0xA9B6C8,
        SunGlow = Color.Black,
    };

    public static Node Managers() => new("GameManager") { new GameManager(), new QualityManager(), new BackEndManager() };

    /// <summary>Gives the vehicle its default gun, and the given rockets.</summary>
    public static void Arm(this VehicleController vehicle, WeaponSettings rockets)
    {
        var tanks = TankManager.Instance;
        var gun = tanks.GetDefaultPrimaryWeapon(vehicle.TankId);
        var shells = WeaponManager.Instance.GetCurrentWeaponSettingsById(gun);
        var settings = tanks.GetCurrentTankSettingsById(vehicle.TankId);
        vehicle.SetupSettings(vehicle.TankId, gun, vehicle.isMine, settings, shells, rockets, isAI: false);
    }

    /// <summary>Returns the record that describes a player with this vehicle in a battle room.</summary>
    public static string RecordOf(this Tank model, string name) =>
        GameNetwork.BuildAiPlayerName(name, model.GetTankID(), model.DefaultPrimaryWeapon);

    /// <summary>Creates a model that shows the mesh in its own colours.</summary>
    public static Model Shown(this MeshBuilder mesh, MaterialKind kind = MaterialKind.Solid) =>
        new() { Mesh = mesh.ToMesh(), Materials = { new Material(kind, Color.White) } };

    /// <summary>Turns the camera a little towards a point, like a player who moves the mouse.</summary>
    public static void TurnTowards(this PlayerCamera view, Vector3 point, float degreesBeside = 0)
    {
        var eye = view.Node;
        var now = Rotations.ToAngles(eye.Rotation);
        var wanted = Rotations.ToAngles(Rotations.LookAlong(point - eye.Position, Vector3.UnitY));
        view.UpdateCameraPositionByAutoAim(
            MathUtils.ClampAngleWithin180(wanted.Y + degreesBeside - now.Y) * 0.2f,
            MathUtils.ClampAngleWithin180(now.X - wanted.X) * 0.2f);
    }
}
