namespace Fenwaith.Game;

/// <summary>
/// Locks the player's rockets on to an enemy that stays under the crosshair for long enough, and shows this with a marker and sounds.
/// </summary>
internal sealed class PlayerRocketLock(RocketLocking rocketLock, GameHudController? hud)
{
    private double _lockingStartTime, _lastBlinkTime;

    /// <summary>The marker on the screen that shows the player which enemy is locked.</summary>
    private Node? Marker => hud?.lockImage.OrNull();

    private bool HasNoRockets => hud is { Rockets.IsEmpty: true };

    public void StartLocking(VehicleController vehicle)
    {
        if (HasNoRockets) return;
        if (rocketLock.lockState == LockState.unlock)
        {
            rocketLock.SetLock(LockState.locking, vehicle);
            _lockingStartTime = _lastBlinkTime = Clock.Now; // the marker appears later, in case the crosshair only passes the enemy
        }
        else if (rocketLock.locketVehicle != vehicle) Unlock(); // the next call starts locking on to the new enemy
    }

    public void StopLocking(VehicleController vehicle)
    {
        if (rocketLock.lockState == LockState.locking && rocketLock.locketVehicle == vehicle) Unlock();
    }

    public void Unlock()
    {
        rocketLock.SetLock(LockState.unlock, vehicle: null);
        Marker?.IsOn = false;
    }

    public void Update()
    {
        if (rocketLock.lockState == LockState.unlock) return;
        if (HasNoRockets || rocketLock.locketVehicle.OrNull() is not { IsDestroyed: false, IsCulled: false } target)
        {
            Unlock();
            return;
        }
        if (rocketLock.lockState == LockState.locked) return;
        if (Clock.Now >= _lockingStartTime + rocketLock.timeToLock) Lock(target);
        else if (Clock.Now > _lastBlinkTime + rocketLock.lockBlinkingTime) Blink();
    }

    /// <summary>Moves the marker to the target. The lock ends when the target leaves the screen.</summary>
    public void FollowTarget(Camera camera)
    {
        if (rocketLock.locketVehicle.OrNull() is not { } target) return;
        var screenPoint = camera.ToScreen(target.LockPosition);
        var isOnScreen = screenPoint is { X: >= 0, Y: >= 0, Z: >= 0 } && screenPoint.X <= Screen.Width && screenPoint.Y <= Screen.Height;
        if (isOnScreen) Marker?.Position = screenPoint with { Z = 0 };
        else Unlock();
    }

    private void Lock(VehicleController target)
    {
        rocketLock.SetLock(LockState.locked, target);
        Marker?.IsOn = true;
        rocketLock.lockedAudio?.Play();
    }

    private void Blink()
    {
        _lastBlinkTime = Clock.Now;
        if (Marker is { } marker) marker.IsOn = !marker.IsOn;
        rocketLock.lockingAudio?.Play();
    }
}
