namespace Fenwaith.Game;

public enum LockState { unlock, locking, locked }

/// <summary>
/// The enemy that a vehicle's rockets are locked on to. The player locks on with the crosshair, and the AI sets a bot's lock.
/// </summary>
public sealed class RocketLocking : Component
{
    /// <summary>Locks on for the player. Null for bots and remote vehicles.</summary>
    private PlayerRocketLock? _playerLock;

    /// <summary>Seconds that an enemy has to stay under the crosshair until it is locked.</summary>
    public float timeToLock { get; set; } = 3;

    /// <summary>Blink interval of the marker while locking on, in seconds.</summary>
    public float lockBlinkingTime { get; set; } = 0.5f;
    public Speaker? lockingAudio { get; set; }
    public Speaker? lockedAudio { get; set; }

    public LockState lockState { get; private set; }

    /// <summary>The enemy that is being locked or has been locked.</summary>
    public VehicleController? locketVehicle { get; private set; }

    public void Setup(bool isAi, bool isMine)
    {
        _playerLock = isMine && !isAi ? new(this, GameGuiManager.Instance?.ControlPanel) : null;
        Unlock();
    }

    /// <param name="vehicle">The enemy, or null without a lock.</param>
    public void SetLock(LockState state, VehicleController? vehicle)
    {
        lockState = state;
        locketVehicle = vehicle;
    }

    /// <summary>Called while the player's crosshair is on a visible enemy.</summary>
    public void StartLocking(VehicleController vehicle) => _playerLock?.StartLocking(vehicle);

    /// <summary>Called when the player's crosshair leaves the enemy. A completed lock remains.</summary>
    public void StopLocking(VehicleController vehicle) => _playerLock?.StopLocking(vehicle);

    /// <summary>Ends the player's lock. Bots keep theirs until the AI changes it.</summary>
    public void Unlock() => _playerLock?.Unlock();

    public override void OnFrame() => _playerLock?.Update();

    /// <summary>
    /// Moves the marker after the camera has moved, because it would otherwise lag behind while the player turns the camera.
    /// </summary>
    public override void OnLateFrame()
    {
        if (Scenes.MainCamera is { } camera) _playerLock?.FollowTarget(camera);
    }
}
