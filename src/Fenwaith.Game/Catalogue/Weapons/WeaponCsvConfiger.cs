namespace Fenwaith.Game;

/// <summary>Reads values of weapons from comma-separated text, as <see cref="TankCsvConfiger"/> does for vehicles.</summary>
public sealed class WeaponCsvConfiger
{
    public enum Field
    {
        WeaponName, WeaponId, MinVR, minShotsPerMinute, maxShotsPerMinute,
        minShellDamageMin, maxShellDamageMin, minShellDamageMax, maxShellDamageMax,
        Capacity, DamagePerHit, FireRate, ReloadTime, Accuracy, Length,
    }

    private const int DefaultMinVR = 10;

    private static WeaponCsvConfiger? _instance;
    private readonly Dictionary<int, int[]> _rowsById = CatalogueTable.Read("WeaponSettings", (int)Field.Length);

    static WeaponCsvConfiger() => GameHost.GameStarting += static () => _instance = null;

    public static WeaponCsvConfiger Instance => _instance ??= new();

    public float GetMinVR(int weaponId) => _rowsById.GetValueOrDefault(weaponId)?[(int)Field.MinVR] ?? DefaultMinVR;
    public WeaponSettings CreateMinWeaponSettings(WeaponParameters weapon) => Create(weapon, weapon.StartSettings, columnOffset: 0);
    public WeaponSettings CreateMaxWeaponSettings(WeaponParameters weapon) => Create(weapon, weapon.MaxSettings, columnOffset: 1);

    private WeaponSettings Create(WeaponParameters weapon, WeaponSettings currentSettings, int columnOffset)
    {
        var settings = currentSettings.ShallowCopy();
        if (!_rowsById.TryGetValue(weapon.GetWeaponID(), out var row)) return settings;
        settings.ShotsPerMinute = row[(int)Field.minShotsPerMinute + columnOffset];
        settings.ShellDamageMin = row[(int)Field.minShellDamageMin + columnOffset];
        settings.ShellDamageMax = row[(int)Field.minShellDamageMax + columnOffset];
        settings.weaponDamagePerHit = row[(int)Field.DamagePerHit];
        settings.weaponFireRate = row[(int)Field.FireRate];
        settings.Capacity = row[(int)Field.Capacity];
        settings.ReloadTime = row[(int)Field.ReloadTime];
        settings.weaponAccuracy = row[(int)Field.Accuracy];
        return settings;
    }
}
