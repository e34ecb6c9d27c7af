/*
 * Overlays table values on the catalogue's weapon settings. The first use of the instance loads
 * the table into rows keyed by weapon ID, and the start of a game drops that instance, so the next
 * use reads the table again. A weapon without a row keeps the settings it already has.
 */
namespace Fenwaith.Game;

/// <summary>Reads values of weapons from comma-separated text, as <see cref="TankCsvConfiger"/> does for vehicles.</summary>
public sealed class WeaponCsvConfiger
{
    /// <summary>
    /// The values are column indexes, so the order has to match the table. Each max column must
    /// directly follow its min column, because the maximum is read at min + 1: shots per minute are
    /// in columns 3 and 4.
    /// </summary>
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
        if (!_rowsById.TryGetValue(weapon.Id, out var row)) return currentSettings;
        // Copies the settings, so values without a column survive. Columns without a min and max
        // pair give the same number at both ends.
        return currentSettings with
        {
            ShotsPerMinute = row[(int)Field.minShotsPerMinute + columnOffset],
            ShellDamageMin = row[(int)Field.minShellDamageMin + columnOffset],
            ShellDamageMax = row[(int)Field.minShellDamageMax + columnOffset],
            weaponDamagePerHit = row[(int)Field.DamagePerHit],
            weaponFireRate = row[(int)Field.FireRate],
            Capacity = row[(int)Field.Capacity],
            ReloadTime = row[(int)Field.ReloadTime],
            Spread = row[(int)Field.Accuracy],
        };
    }
}
