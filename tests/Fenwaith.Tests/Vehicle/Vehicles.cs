using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Creates vehicles as they appear in a battle.</summary>
internal static class Vehicles
{
    public static VehicleController CreateVehicle(this Tank model, Vector3 position, Quaternion rotation) =>
        Library.Find<Template>(model.TemplatePath)!.Instantiate(position, rotation).Get<VehicleController>()!;

    /// <param name="heading">Degrees clockwise from north.</param>
    public static VehicleController CreateVehicle(this Tank model, Vector3 position, float heading = 0) =>
        model.CreateVehicle(position, Rotations.FromAngles(new(0, heading, 0)));
}
