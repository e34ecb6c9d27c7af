using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Methods used by many scenes: for vehicles, for the objects that a battle needs, and for neutral light.</summary>
internal static class SceneHelpers
{
    /// <summary>Even light without haze, for objects that are shown on their own.</summary>
    public static Atmosphere PlainLight => new()
    {
        FogReach = 4000,
        HorizonColor = 0xB9C4D2,
        LowSkyColor = 0xB9C4D2,
        ZenithColor = 0xA9B6C8,
        SunGlowColor = Color.Black,
    };

    public static Node CreateManagers() => new("GameManager") { new GameManager(), new QualityManager(), new BackEndManager() };

    /// <summary>Gives the vehicle its default gun, and the given rockets.</summary>
    public static void AddWeapons(this VehicleController vehicle, WeaponSettings rockets)
    {
        var gunId = Tanks.Get(vehicle.TankId).DefaultPrimaryWeapon;
        var gunSettings = UserSettings.Instance.OwnedWeapons.GetSettings(gunId);
        var vehicleSettings = UserSettings.Instance.OwnedVehicles.GetSettings(vehicle.TankId);
        new VehicleLoadout(vehicle.TankId, gunId, vehicleSettings, gunSettings, rockets).Equip(vehicle, isBot: false);
    }

    /// <summary>Returns the record that describes a player with this vehicle in a battle room.</summary>
    public static string CreatePlayerRecord(this Tank model, string name) =>
        GameNetwork.BuildAiPlayerName(name, model.GetTankID(), model.DefaultPrimaryWeapon);

    /// <summary>Creates a model that shows the mesh in its own colours.</summary>
    public static Model ToModel(this MeshBuilder mesh, MaterialKind kind = MaterialKind.Solid) =>
        new() { Mesh = mesh.ToMesh(), Materials = { new Material(kind, Color.White) } };

    /// <summary>Turns the camera a little towards a point, like a player who moves the mouse.</summary>
    public static void TurnTowards(this PlayerCamera camera, Vector3 point, float offsetDegrees = 0)
    {
        var cameraNode = camera.Node;
        var currentAngles = Rotations.ToAngles(cameraNode.Rotation);
        var targetAngles = Rotations.ToAngles(Rotations.LookAlong(point - cameraNode.Position, Vector3.UnitY));
        camera.UpdateCameraPositionByAutoAim(
            Angles.ToSigned(targetAngles.Y + offsetDegrees - currentAngles.Y) * 0.2f,
            Angles.ToSigned(currentAngles.X - targetAngles.X) * 0.2f);
    }
}
