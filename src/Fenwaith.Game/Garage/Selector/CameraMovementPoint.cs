namespace Fenwaith.Game;

/// <summary>
/// A place for a vehicle in a garage. The vehicle is loaded when its place comes into view, and updated when the player changes its cannon.
/// </summary>
public sealed class CameraMovementPoint : Component
{
    public required int TankID { get; init; }

    /// <summary>If this is false, the vehicle is only on display, and a search for the vehicle ignores this place.</summary>
    public bool used { get; init; } = true;

    /// <summary>Distance in metres from the vehicle's centre to its farthest point. 0 until the vehicle is loaded.</summary>
    public float Radius => _vehicle?.Radius ?? 0;

    private DroneIcon? _vehicle;
    private long _profileVersion = -1;

    /// <summary>Loads the vehicle if necessary, or updates its cannon.</summary>
    /// <returns>Whether the vehicle was loaded or updated.</returns>
    internal bool SetUp()
    {
        if (_vehicle == null)
        {
            if (!Library.IsPrepared(Tanks.GetIconPath(TankID))) return false;
            _vehicle = DroneIcon.Create(TankID, Node);
        }
        else if (_profileVersion == UserSettings.Instance.daoManager.ChangeCount) return false;
        else _vehicle.UpdateCannon();
        _profileVersion = UserSettings.Instance.daoManager.ChangeCount;
        return true;
    }

    internal void Clear()
    {
        _vehicle?.Node.Destroy();
        _vehicle = null;
    }
}
