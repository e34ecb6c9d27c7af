namespace Fenwaith.Content;

/// <summary>Builds all vehicles of the catalogue for battles.</summary>
public static class VehicleTemplates
{
    public static VehicleDesign GetDesign(Tank tank) => new(tank.Kind, Armament.GetArmament(tank), tank.IsElite);

    private static Tank? FindTank(string path) => Tanks.All.FirstOrDefault(tank => tank.TemplatePath == path);

    [Preparation("UNITS/0")]
    internal static void PrepareVehicle(string path)
    {
        if (FindTank(path) is { } tank) VehicleShape.GetShape(GetDesign(tank)).Prepare();
    }

    [Resource("UNITS/0")]
    internal static Node? BuildVehicle(string path)
    {
        if (FindTank(path) is not { } tank) return null;
        return tank.Kind switch
        {
            VehicleKind.Tracked => new TrackedVehicleAssembler(tank).BuildVehicle(),
            VehicleKind.Wheeled => new WheeledVehicleAssembler(tank).BuildVehicle(),
            VehicleKind.Walking => new WalkingRobotAssembler(tank).BuildVehicle(),
            VehicleKind.Riding => new RidingRobotAssembler(tank).BuildVehicle(),
            VehicleKind.Rolling => new RollingRobotAssembler(tank).BuildVehicle(),
            _ => new FlyingVehicleAssembler(tank).BuildVehicle(),
        };
    }
}
