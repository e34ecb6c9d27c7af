namespace Fenwaith.Game;

/// <summary>Other names for a weapon's properties, and properties that no weapon uses yet.</summary>
public sealed partial class WeaponParameters
{
    public int GetWeaponID() => Id;
    public string name => Name;
    public bool IsAceTank => IsElite;
    public WeaponSettings Info => MaxSettings;
    public int ResolveTier() => Tier;
    public EnumEra Era => EnumEra.none;
    public bool EnableBurstFire => false;
    public int NumberOfShotsInBurst => 1;
    public float TimeBetweenShots => 0.5f;
    public int Price => 0;
    public bool IsPriceSet => false;
    public static bool IsExperimental(int weaponId) => false;
    public static TankNation ResolveNation(int tankId) => Tank.ResolveNation(tankId);

    /// <summary>Replaces the weapon's stats with those from <see cref="WeaponCsvConfiger"/>, until the program exits.</summary>
    public void SetupByCSV() => SetSettings(
        WeaponCsvConfiger.Instance.CreateMinWeaponSettings(this), WeaponCsvConfiger.Instance.CreateMaxWeaponSettings(this));
}
