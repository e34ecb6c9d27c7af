namespace Fenwaith.Game;

// Shortcuts to the parts of a weapon, and to rocket launchers. New code uses these directly.
public partial class Weapon
{
    public int shellDamageMin { get => Damage.Min; set => Damage = Damage with { Min = value }; }
    public int shellDamageMax { get => Damage.Max; set => Damage = Damage with { Max = value }; }

    public float shellReloadTime { get => Reload.ReloadSeconds; set => Reload.ReloadSeconds = value; }
    public bool IsReloadingShell() => Reload.IsReloading;
    public float GetReloadTime() => Reload.ReloadSeconds;
    public float GetReloadTimeRemaining() => Reload.RemainingReloadSeconds;

    /// <summary>Seconds for which a burst weapon can still fire before it reloads. -1 for other weapons.</summary>
    public float GetRemainingTimeToContinuousFire() => Burst.IsContinuous ? Burst.SecondsLeft : -1;

    public bool EnableBurstFire => numberOfShotsInBurst > 1;
    public bool IsBurstFire { get => Burst.IsContinuous; set => Burst.IsContinuous = value; }
    public float BurstFireDuration { get => Burst.MaxSeconds; set => Burst.MaxSeconds = value; }
    public float MinimumBurstFireDuration { get => Burst.MinSeconds; set => Burst.MinSeconds = value; }

    public bool isRotating { get => Effects.HasRotatingBarrels; set => Effects.HasRotatingBarrels = value; }
    public float rotationStopDelay { get => Effects.RotationStopSeconds; set => Effects.RotationStopSeconds = value; }
    public float EffectDelay { get => Effects.FlashIntervalSeconds; set => Effects.FlashIntervalSeconds = value; }

    public Speaker? GunshotSound { get => Sounds.ShotSpeaker; set => Sounds.ShotSpeaker = value; }
    public Speaker? GunReloading { get => Sounds.ReloadSpeaker; set => Sounds.ReloadSpeaker = value; }
    public bool AudioPerShot { get => Sounds.IsPerShot; set => Sounds.IsPerShot = value; }
    public bool RotateWithLoopAudio { get => Sounds.LoopsWhileRotating; set => Sounds.LoopsWhileRotating = value; }

    public void FireRocketShell(Vector3 target) => (this as RocketWeapon)?.FireRocketAt(target);
    public void AiFireShell(Vector3 target) => (this as RocketWeapon)?.FireSalvoAt(target);
}
