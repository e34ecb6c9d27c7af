namespace Fenwaith.Game;

/// <summary>Other names for a weapon's values, and values that are the same for all weapons.</summary>
public sealed partial class WeaponParameters
{
    public string name => Name;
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
}
