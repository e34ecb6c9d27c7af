namespace Fenwaith.Game;

/// <summary>
/// A place for a vehicle in a garage. The vehicle is loaded when the place comes into view, and updated when its cannon changes.
/// </summary>
public sealed class CameraMovementPoint : Component
{
    public required int TankID { get; init; }

    /// <summary>If false, the vehicle is only on display here, and a search for it ignores this place.</summary>
    public bool used { get; init; } = true;

    /// <summary>Metres from the vehicle's centre to its farthest point, or 0 before it is loaded.</summary>
    public float Radius => _vehicle?.Radius ?? 0;

    private DroneIcon? _vehicle;
    private long _profileVersion = -1;

    /// <returns>Whether something was loaded or updated.</returns>
    internal bool SetUp()
    {
        if (_vehicle == null)
        {
            if (!Library.IsPrepared(TankManager.Instance.ResolveTankIconResourcePathById(TankID))) return false;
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
