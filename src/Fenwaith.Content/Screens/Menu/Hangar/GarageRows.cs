namespace Fenwaith.Content;

/// <summary>Builds the garages' rows of vehicles. The selected one stands beside the panel about it.</summary>
internal static class GarageRows
{
    private const float VehicleSpacing = 11; // in metres

    public static int MaxVehicles => GarageScreen.Garages.Max(static garage => GetVehicles(garage).Length);

    /// <summary>The vehicles of a garage, in the order in which players can buy them.</summary>
    private static ImmutableArray<Tank> GetVehicles(GarageId garage) =>
        [.. Tanks.All.Where(tank => tank.Garage == garage).OrderBy(static tank => tank.Tier)];

    public static (Node View, CameraMovementPaths Garages) BuildView(Node cameraNode, CameraAspect lens)
    {
        var garageRows = GarageScreen.Garages.Select(garage => BuildRow(garage, lens)).ToArray();
        var garages = garageRows.Select(static garageRow => garageRow.Get<VehicleRow>()!);
        var view = HangarViews.BuildSidePanelView("GarageView", cameraNode).WithChildren(garageRows);
        return (view, new() { Garages = [.. garages] });
    }

    private static Node BuildRow(GarageId garage, CameraAspect lens)
    {
        var node = new Node(garage.ToString());
        var points = new List<VehiclePlace>();
        var tankIds = new List<TankId>();
        var vehicles = GetVehicles(garage);
        for (var i = 0; i < vehicles.Length; i++)
        {
            var point = new VehiclePlace { VehicleId = vehicles[i].Id };
            var tankId = new TankId { Point = point };
            points.Add(point);
            tankIds.Add(tankId);
            var vehicleNode = Stands.CreateVehiclePlace("Place").With(point, tankId);
            node.Add(Stands.Build(Stands.VehicleStandRadius, isLit: true).PlaceAt(i * VehicleSpacing, 0).WithChildren(vehicleNode));
        }
        var row = new VehicleRow { GarageType = garage, Places = points, Lens = lens, Spacing = VehicleSpacing };
        return node.With(row, new Garage { VehicleRow = row, tankInGarage = tankIds });
    }
}
