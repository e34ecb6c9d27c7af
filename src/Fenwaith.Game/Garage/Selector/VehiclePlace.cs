namespace Fenwaith.Game;

/// <summary>A place for a vehicle in a garage. The vehicle is loaded when its place comes into view.</summary>
public class VehiclePlace : Component
{
    public required int VehicleId { get; init; }

    /// <summary>Distance in metres from the vehicle's centre to its farthest point. Null until the vehicle is loaded.</summary>
    public float? VehicleRadius => _vehicle?.Radius;

    private DroneIcon? _vehicle;
    private long _shownProfileVersion;

    private static long ProfileVersion => UserSettings.Instance.Store.ChangeCount;

    /// <summary>Loads the vehicle as soon as its model is ready. Later calls update its cannon if the profile has changed.</summary>
    /// <returns>Whether anything was loaded or updated.</returns>
    public bool TryUpdate()
    {
        if (_vehicle == null)
        {
            if (!Library.IsPrepared(Tanks.GetIconPath(VehicleId))) return false;
            _vehicle = DroneIcon.Create(VehicleId, Node);
        }
        else
        {
            if (_shownProfileVersion == ProfileVersion) return false;
            _vehicle.UpdateCannon();
        }
        _shownProfileVersion = ProfileVersion;
        return true;
    }

    public void Unload()
    {
        _vehicle?.Node.Destroy();
        _vehicle = null;
    }
}
