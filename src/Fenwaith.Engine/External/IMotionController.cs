namespace Fenwaith.Engine;

/// <summary>A controller with motion sensors, which the player moves to aim.</summary>
public interface IMotionController
{
    /// <summary>The permission that the player has to grant before the controller can be found.</summary>
    const string Permission = "android.permission.ACCESS_COARSE_LOCATION";

    bool IsConnected { get; }
    float Pitch { get; }
    float Yaw { get; }
    void Start();
    bool IsDown(int key);
}

/// <summary>Asks the player for permissions that the system requires.</summary>
public interface IPermissions
{
    bool IsGranted(string name);
    void RequestPermission(string name, Action<bool> callback);
}
