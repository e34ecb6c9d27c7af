namespace Fenwaith.Content;

/// <summary>The reflection of a vehicle in the floor. It is rebuilt when the vehicle gets another cannon.</summary>
internal sealed class VehicleReflection : Component
{
    private const int InitialWeaponId = int.MinValue;

    public required HangarVehicle Vehicle { get; init; }
    public required Tank Tank { get; init; }
    public required VehicleShape Shape { get; init; }

    private int _weaponId = InitialWeaponId;
    private Node? _reflection;

    public override void OnFrame()
    {
        if (_weaponId == Vehicle.WeaponId) return;
        _weaponId = Vehicle.WeaponId;
        _reflection?.Destroy();
        var weapon = _weaponId > 0 ? Weapons.Get(_weaponId) : null;
        var cannon = weapon == null ? null : CannonModels.GetShape(weapon, Shape.Mount);
        // The vehicle stands above the floor, and its reflection lies just as far below the floor.
        _reflection = new Node("Image", position: new(0, -2 * Stands.Height, 0))
        {
            Reflections.Create(HangarModels.BuildBareModel(Shape, Tank, cannon)),
        };
        Node.Add(_reflection);
    }
}
