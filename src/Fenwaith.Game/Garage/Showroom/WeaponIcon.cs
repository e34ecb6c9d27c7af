namespace Fenwaith.Game;

/// <summary>A cannon in the hangar. The player can fire it there, but the shots don't hit anything.</summary>
public sealed class WeaponIcon : Component
{
    public required int WeaponID { get; init; }
    public required Weapon Weapon { get; init; }
    public required Speaker GunReloading { get; init; }

    /// <summary>Reload progress from 0 to 1. For a weapon that's firing a burst, this is the fraction of the burst that's left.</summary>
    public float Progress
    {
        get
        {
            if (Weapon.IsReloadingShell()) return 1 - Weapon.GetReloadTimeRemaining() / Weapon.GetReloadTime();
            return Weapon.Burst.IsContinuous ? Weapon.GetRemainingTimeToContinuousFire() / Weapon.Burst.MaxSeconds : 1;
        }
    }

    public static WeaponIcon? Create(int weaponId, Node parent) =>
        Library.Find<Template>(Weapons.GetIconPath(weaponId))?.Instantiate(parent).Get<WeaponIcon>();

    public override void OnCreated()
    {
        Weapon.WeaponId = WeaponID;
        Weapon.Sounds.ReloadSpeaker = GunReloading;
        Setup();
    }

    private float Rate => UserSettings.Instance.OwnedWeapons.GetShownSettings(WeaponID).ShotsPerMinute;

    private void Setup()
    {
        Weapon.ShotsPerMinute = Rate;
        Weapon.AdaptDelays();
        Weapon.SetupInGarage();
    }

    public override void OnFrame() => Weapon.Update();

    public void StartFire()
    {
        if (Weapon.ShotsPerMinute != Rate) Setup(); // the cannon has been upgraded since it was last fired
        Weapon.Trigger.Pull();
    }

    public void StopFire() => Weapon.Trigger.Release();
}
