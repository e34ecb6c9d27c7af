namespace Fenwaith.Game;

/// <summary>The trigger of a weapon. While it is held, the weapon fires whenever it is loaded.</summary>
public sealed class Trigger(Weapon weapon)
{
    private const float EarlyPressSeconds = 0.2f; // a press that comes this much too early still fires a shot

    private bool _isPressedEarly;

    public bool IsHeld { get; private set; }

    /// <summary>How many times the weapon fires when the trigger is pulled, even if it is released at once.</summary>
    public int ShotsPerPress { get; set; } = 1;
    public float SecondsBetweenShots { get; set; } = 0.5f;

    /// <summary>Does nothing if the trigger is already held.</summary>
    public void Pull()
    {
        if (IsHeld || !weapon.MayFire || !weapon.CanStartBurst) return;
        IsHeld = true;
        _isPressedEarly = Clock.Now < weapon.ReadyTime && Clock.Now > weapon.ReadyTime - EarlyPressSeconds;
        weapon.AdaptReticle();
        weapon.TryFire();
        for (var shot = 1; shot < ShotsPerPress; shot++) weapon.RunAfter(shot * SecondsBetweenShots, () => weapon.TryFire());
    }

    public void Release()
    {
        if (IsHeld) weapon.BurstReticle?.Spread.StopBurst();
        IsHeld = false;
        weapon.Sounds.Stop();
    }

    /// <summary>Called in each frame for weapons that are fired on this machine.</summary>
    internal void Update()
    {
        if (IsHeld && !weapon.MayFire) Release();
        if (_isPressedEarly && Clock.Now >= weapon.ReadyTime) FireEarlyPress();
        if (IsHeld)
        {
            weapon.Effects.RepeatMuzzleFlash();
            weapon.TryFire();
        }
        else if (weapon.Burst.CanEnd) weapon.Burst.End(weapon.Reload.NextShotTime);
    }

    /// <summary>Fires the shot for an early press, unless the trigger is still held and fires anyway.</summary>
    private void FireEarlyPress()
    {
        _isPressedEarly = false;
        var isPlayerInControl = weapon.Vehicle is { IsMine: true, Battle.PlayerControls.AreEnabled: true };
        if (IsHeld || !isPlayerInControl) return;
        Pull();
        Release();
    }
}
