namespace Fenwaith.Content;

/// <summary>Adds the vehicles in the background one at a time, so that the menu opens without delay.</summary>
public sealed class BackgroundVehicles : Component
{
    private const float StandRadius = 3;

    // Later scenes can show these vehicles from the start.
    private static readonly LazyCache<(Tank Tank, float X, float Z), (Mesh Vehicle, Mesh Reflection)> _meshes = new();

    public required IReadOnlyList<(Tank Tank, float X, float Z)> Vehicles { get; init; }

    public override void OnStarted() => Begin(AddVehicles());

    private IEnumerator<Wait> AddVehicles()
    {
        foreach (var (tank, x, z) in Vehicles)
        {
            if (!_meshes.HasValue((tank, x, z)))
            {
                do yield return Wait.ForFrames(2);
                while (!Library.IsPrepared(tank.TemplateIconPath));
            }
            var (vehicle, reflection) = _meshes.Get((tank, x, z), () => BuildMeshes(tank, x, z));
            Node.Add(Stands.Build(StandRadius, isLit: false).PlaceAt(x, z));
            Node.Add(new Node(tank.Name) { new Model { Mesh = vehicle, CastsShadow = true } });
            Node.Add(new Node("Image") { new Model { Mesh = reflection } });
        }
    }

    private static (Mesh Vehicle, Mesh Reflection) BuildMeshes(Tank tank, float x, float z)
    {
        var shape = VehicleShape.GetShape(VehicleTemplates.GetDesign(tank));
        var vehicle = new Node("Vehicle", position: new(x, Stands.Height, z), rotation: new(0, 180 - x * 2, 0));
        vehicle.Add(HangarModels.BuildBareModel(shape, tank, shape.Cannon));
        return (StaticModel.MergeMeshes(vehicle, usesLowestDetail: false),
            Reflections.Create(StaticModel.MergeMeshes(vehicle, usesLowestDetail: true)));
    }
}
