namespace Fenwaith.Content;

/// <summary>Chooses the builder for each kind of vehicle.</summary>
internal static class VehicleBuilders
{
    /// <summary>Builds a vehicle with many and with few details. Both share the joints of the first.</summary>
    public static VehicleShape BuildShape(VehicleDesign design)
    {
        var detailedBuilder = CreateBuilder(design, isLowDetail: false);
        var mesh = detailedBuilder.BuildMesh();
        var lowDetailMesh = CreateBuilder(design, isLowDetail: true).BuildMesh();
        return detailedBuilder.CreateShape(mesh, lowDetailMesh);
    }

    private static VehicleBuilder CreateBuilder(VehicleDesign design, bool isLowDetail) => design.Kind switch
    {
        VehicleKind.Tracked => new TrackedVehicleBuilder(design, isLowDetail),
        VehicleKind.Wheeled => new WheeledVehicleBuilder(design, isLowDetail),
        VehicleKind.Walking => new WalkingRobotBuilder(design, isLowDetail),
        VehicleKind.Riding => new RidingRobotBuilder(design, isLowDetail),
        VehicleKind.Rolling => new RollingRobotBuilder(design, isLowDetail),
        _ => new FlyingVehicleBuilder(design, isLowDetail),
    };
}
