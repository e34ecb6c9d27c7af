/*
 * Places six vehicles in two rows and makes them aim at a point close by in four directions, with
 * a screenshot for each. The turrets are driven directly in a loop instead of over real frames,
 * and each direction starts from where the last one left them.
 */
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Vehicles aim down at a close target, in all directions. Their guns must not cut into their own hulls.</summary>
public sealed class GunDepressionScene : SkirmishScene
{
    private const float Spacing = 9;

    private static readonly Tank[] _vehicleModels = [Tanks.Trident, Tanks.Gecko, Tanks.Triton, Tanks.Shadow, Tanks.Draco, Tanks.Firefly];

    public override IEnumerator<Wait> Play()
    {
        VehicleController[] vehicles = [.. _vehicleModels.Select(AddVehicleInRow)];
        yield return Wait.ForFrames(2);
        StartBattle(vehicles);
        PlaceCamera(GetGroundPosition(0, -19) + new Vector3(0, 6.5f, 0), GetGroundPosition(0, 4) + new Vector3(0, 1, 0));
        foreach (var heading in new[] { 0, 60, 120, 180 })
        {
            foreach (var vehicle in vehicles)
                for (var i = 0; i < 200; i++)
                {
                    // The point lies 5 m from the vehicle at the height of its own origin, so the
                    // gun has to point down. The 200 steps of 0.02 seconds give it 4 seconds to
                    // get there.
                    var target = vehicle.Node.ToWorld(Vector3.Transform(new(0, 0, 5), Rotations.FromAngles(new(0, heading, 0))));
                    vehicle.Aiming.Turret.RotateTurret(target, 0.02f);
                    vehicle.Aiming.Turret.ElevateGun(target, 0.02f);
                }
            yield return TakeScreenshot($"{heading}");
        }

        // Three to a row: index 4 stands at x 0, z 13.5.
        static VehicleController AddVehicleInRow(Tank model, int i) =>
            AddVehicle(model, (i % 3 - 1) * Spacing, i / 3 * 1.5f * Spacing, heading: 200, isMine: false);
    }
}
