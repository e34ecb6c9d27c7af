using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Creates vehicles as they appear in a battle.</summary>
internal static class Vehicles
{
    public static VehicleController Make(this Tank model, Vector3 at, Quaternion turn) =>
        Library.Find<Template>(model.TemplatePath)!.Instantiate(at, turn).Get<VehicleController>()!;

    /// <param name="heading">Degrees clockwise from north.</param>
    public static VehicleController Make(this Tank model, Vector3 at, float heading = 0) =>
        model.Make(at, Rotations.FromAngles(new(0, heading, 0)));
}
