namespace Fenwaith.Game;

public enum LockState { unlock, locking, locked }

/// <summary>
/// Locks the player's rockets on to an enemy that stays under the crosshair for long enough. For bots, the AI sets the lock.
/// </summary>
public sealed class RocketLocking : Component
{
    private GameHudController? _hud;
    private double _lockingStartTime, _lastBlinkTime;
    private bool _belongsToPlayer;

    /// <summary>Seconds that an enemy has to stay under the crosshair until it is locked.</summary>
    public float timeToLock { get; set; } = 3;

    /// <summary>Blink interval of the marker while locking on, in seconds.</summary>
    public float lockBlinkingTime { get; set; } = 0.5f;
    public Speaker? lockingAudio { get; set; }
    public Speaker? lockedAudio { get; set; }

    public LockState lockState { get; private set; }

    /// <summary>The enemy that is being locked or has been locked.</summary>
    public VehicleController? locketVehicle { get; private set; }

    /// <summary>The marker on the screen that shows the player which enemy is locked.</summary>
    private Node? Marker => _hud?.lockImage.OrNull();

    public void Setup(bool isAi, bool isMine)
    {
        _belongsToPlayer = isMine && !isAi;
        if (!_belongsToPlayer) return;
        _hud = GameGuiManager.Instance?.gameHudController;
        Unlock();
    }

    /// <summary>Sets the lock of a bot.</summary>
    /// <param name="vehicle">The enemy, or null without a lock.</param>
    public void SetLock(LockState state, VehicleController? vehicle)
    {
        lockState = state;
        locketVehicle = vehicle;
    }

    /// <summary>Called while the crosshair is on a visible enemy.</summary>
    public void StartLocking(VehicleController vehicle)
    {
        if (!_belongsToPlayer || _hud is { Rockets.IsEmpty: true }) return;
        if (lockState == LockState.unlock)
        {
            SetLock(LockState.locking, vehicle);
            _lockingStartTime = _lastBlinkTime = Clock.Now; // the marker appears later, in case the crosshair only passes the enemy
        }
        else if (locketVehicle != vehicle) Unlock(); // the next call starts locking on to the new enemy
    }

    /// <summary>Called when the crosshair leaves the enemy. A completed lock remains.</summary>
    public void StopLocking(VehicleController vehicle)
    {
        if (_belongsToPlayer && lockState == LockState.locking && locketVehicle == vehicle) Unlock();
    }

    public void Unlock()
    {
        if (!_belongsToPlayer) return;
        SetLock(LockState.unlock, vehicle: null);
        Marker?.IsOn = false;
    }

    public override void OnFrame()
    {
        if (!_belongsToPlayer || lockState == LockState.unlock) return;
        if (locketVehicle.OrNull() is not { IsDestroyed: false, IsCulled: false } || _hud is { Rockets.IsEmpty: true })
        {
            Unlock();
            return;
        }
        if (lockState == LockState.locking && Clock.Now >= _lockingStartTime + timeToLock) Lock();
        if (lockState == LockState.locking) Blink();
    }

    /// <summary>
    /// Moves the marker to its target. This runs after the camera has moved, because the marker would otherwise lag behind while the player
    /// turns the camera.
    /// </summary>
    public override void OnLateFrame()
    {
        if (!_belongsToPlayer || locketVehicle.OrNull() is not { } target || Scenes.MainCamera is not { } camera) return;
        var screenPoint = camera.ToScreen(target.LockPosition);
        var isOnScreen = screenPoint is { X: >= 0, Y: >= 0, Z: >= 0 } && screenPoint.X <= Screen.Width && screenPoint.Y <= Screen.Height;
        if (isOnScreen) Marker?.Position = screenPoint with { Z = 0 };
        else Unlock(); // the lock ends when the target leaves the screen
    }

    private void Lock()
    {
        lockState = LockState.locked;
        Marker?.IsOn = true;
        lockedAudio?.Play();
    }

    private void Blink()
    {
        if (Clock.Now <= _lastBlinkTime + lockBlinkingTime) return;
        _lastBlinkTime = Clock.Now;
        if (Marker is { } marker) marker.IsOn = !marker.IsOn;
        lockingAudio?.Play();
    }
}
