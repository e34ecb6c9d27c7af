namespace Fenwaith.Game;

public enum LockState { unlock, locking, locked }

/// <summary>
/// The enemy that a vehicle's rockets are locked on to. The player locks on to an enemy that stays under the crosshair for long enough,
/// which a marker and sounds show. The AI sets a bot's lock with <see cref="SetLock"/>, and remote vehicles have none.
/// </summary>
public sealed partial class RocketLocking : Component
{
    private bool _isPlayer;
    private GameHudController? _hud;
    private double _lockingStartTime, _lastBlinkTime;

    /// <summary>Seconds that an enemy has to stay under the crosshair until it is locked.</summary>
    public float SecondsToLock { get; set; } = 3;

    /// <summary>Seconds between two changes of the blinking marker while locking on.</summary>
    public float BlinkSeconds { get; set; } = 0.5f;
    public Speaker? LockingSound { get; set; }
    public Speaker? LockedSound { get; set; }

    public LockState State { get; private set; }

    /// <summary>The enemy that is being locked or has been locked. Null without a lock.</summary>
    public VehicleController? Target { get; private set; }

    /// <summary>The marker on the screen that shows the player which enemy is locked.</summary>
    private Node? Marker => _hud?.AimMarkers.RocketLock.OrNull();

    private bool IsOutOfRockets => _hud is { Rockets.IsEmpty: true };

    /// <param name="isPlayer">Whether this is the player's own vehicle.</param>
    public void Setup(bool isPlayer)
    {
        _isPlayer = isPlayer;
        _hud = _isPlayer ? GameGuiManager.Instance?.ControlPanel : null;
        Unlock();
    }

    /// <summary>Sets the lock directly, without sounds or a marker.</summary>
    /// <param name="target">The enemy, or null without a lock.</param>
    public void SetLock(LockState state, VehicleController? target)
    {
        State = state;
        Target = target;
    }

    /// <summary>Called in each frame while the player's crosshair is on a visible enemy. Starts to lock on to it.</summary>
    public void OnEnemyUnderCrosshair(VehicleController enemy)
    {
        if (!_isPlayer || IsOutOfRockets) return;
        if (State == LockState.unlock)
        {
            SetLock(LockState.locking, enemy);
            _lockingStartTime = Clock.Now;
            _lastBlinkTime = Clock.Now; // the marker appears later, in case the crosshair only passes the enemy
        }
        else if (Target != enemy) Unlock(); // the next call starts locking on to the new enemy
    }

    /// <summary>Called when the player's crosshair leaves the enemy. A completed lock remains.</summary>
    public void OnCrosshairLeft(VehicleController enemy)
    {
        if (State == LockState.locking && Target == enemy) Unlock();
    }

    /// <summary>Ends the player's lock. Bots keep theirs until the AI changes it.</summary>
    public void Unlock()
    {
        if (!_isPlayer) return;
        SetLock(LockState.unlock, target: null);
        Marker?.IsOn = false;
    }

    public override void OnFrame()
    {
        if (!_isPlayer || State == LockState.unlock) return;
        var canBeLocked = Target.OrNull() is { IsDestroyed: false, IsCulled: false };
        if (IsOutOfRockets || !canBeLocked)
        {
            Unlock();
            return;
        }
        if (State == LockState.locked) return;
        if (Clock.Now >= _lockingStartTime + SecondsToLock) CompleteLock();
        else if (Clock.Now > _lastBlinkTime + BlinkSeconds) Blink();
    }

    private void CompleteLock()
    {
        State = LockState.locked;
        Marker?.IsOn = true;
        LockedSound?.Play();
    }

    private void Blink()
    {
        _lastBlinkTime = Clock.Now;
        if (Marker is { } marker) marker.IsOn = !marker.IsOn;
        LockingSound?.Play();
    }

    /// <summary>Moves the marker after the camera, or it would lag behind. The lock ends when the enemy leaves the screen.</summary>
    public override void OnLateFrame()
    {
        if (!_isPlayer || Scenes.MainCamera is not { } camera || Target.OrNull() is not { } target) return;
        var screenPoint = camera.ToScreen(target.LockPosition);
        var isInFrontOfCamera = screenPoint.Z >= 0;
        var isWithinWidth = screenPoint.X >= 0 && screenPoint.X <= Screen.Width;
        var isWithinHeight = screenPoint.Y >= 0 && screenPoint.Y <= Screen.Height;
        if (isInFrontOfCamera && isWithinWidth && isWithinHeight) Marker?.Position = screenPoint with { Z = 0 };
        else Unlock();
    }
}
