namespace Fenwaith.Content;

/// <summary>Builds all vehicles of the catalogue for battles.</summary>
public static class VehicleTemplates
{
    /// <summary>Returns the design of a vehicle in the catalogue.</summary>
    public static VehicleDesign GetDesign(Tank tank) => new(tank.Kind, Armament.GetArmament(tank), tank.IsElite);

    private static Tank? FindTank(string path) => Tanks.All.FirstOrDefault(tank => tank.TemplatePath == path);

    [Preparation("UNITS/0")]
    internal static void PrepareVehicle(string path)
    {
        if (FindTank(path) is { } tank) VehicleShape.GetShape(GetDesign(tank)).PrepareData();
    }

    [Resource("UNITS/0")]
    internal static Node? BuildVehicle(string path) => FindTank(path) is { } tank ? CreateAssembler(tank).BuildVehicle() : null;

    private static VehicleAssembler CreateAssembler(Tank tank) => tank.Kind switch
    {
        VehicleKind.Tracked => new TrackedVehicleAssembler(tank),
        VehicleKind.Wheeled => new WheeledVehicleAssembler(tank),
        VehicleKind.Walking => new WalkingRobotAssembler(tank, new()),
        VehicleKind.Riding => new RidingRobotAssembler(tank),
        VehicleKind.Rolling => new RollingRobotAssembler(tank),
        _ => new FlyingVehicleAssembler(tank),
    };
}
