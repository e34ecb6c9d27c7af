namespace Fenwaith.Game;

/// <summary>A stand in a garage. Its vehicle comes when the stand is first seen, and carries what the player has mounted since.</summary>
public sealed class CameraMovementPoint : Component
{
    public required int TankID { get; init; }

    /// <summary>Off for one that is only shown: its vehicle is not looked for here.</summary>
    public bool used { get; init; } = true;

    /// <summary>0 before the vehicle is there.</summary>
    public float Reach => _vehicle?.Reach ?? 0;

    private DroneIcon? _vehicle;
    private long _seen = -1;

    /// <returns>Whether there was something to do.</returns>
    internal bool SetUp()
    {
        if (_vehicle == null)
        {
            if (!Library.IsPrepared(TankManager.Instance.ResolveTankIconResourcePathById(TankID))) return false;
            _vehicle = DroneIcon.Make(TankID, Node);
        }
        else if (_seen == UserSettings.Instance.daoManager.Changes) return false;
        else _vehicle.TakeCannon();
        _seen = UserSettings.Instance.daoManager.Changes;
        return true;
    }

    internal void Clear()
    {
        _vehicle?.Node.Destroy();
        _vehicle = null;
    }
}
