namespace Fenwaith.Game;

/// <summary>Reads values of vehicles from comma-separated text, so that developers can experiment with them.</summary>
public sealed class TankCsvConfiger
{
    /// <summary>Columns of the comma-separated text. The members after <see cref="Length"/> aren't columns.</summary>
    public enum Field
    {
        TankName, TankId, MinVR, minHP, maxHP, minViewRange, maxViewRange,
        minTurret360RotationInSecs, maxTurret360RotationInSecs,
        minMaxSpeed, maxMaxSpeed, minMaxReverseSpeed, maxMaxReverseSpeed,
        Length,
        shielHP, HitAbsorption, Ricochet, Flamability, Speed, TurretRotation, Range, Zoom,
    }

    private const int DefaultMinVR = 10;

    private static TankCsvConfiger? _instance;
    private readonly Dictionary<int, int[]> _rowsById = CatalogueTable.Read("TankSettings", (int)Field.Length);

    static TankCsvConfiger() => GameHost.GameStarting += static () => _instance = null;

    public static TankCsvConfiger Instance => _instance ??= new();

    public float GetMinVR(int tankId) => _rowsById.GetValueOrDefault(tankId)?[(int)Field.MinVR] ?? DefaultMinVR;
    public TankSettings CreateMinTankSettings(Tank tank) => Create(tank, tank.StartSettings, columnOffset: 0);
    public TankSettings CreateMaxTankSettings(Tank tank) => Create(tank, tank.MaxSettings, columnOffset: 1);

    /// <param name="currentSettings">The vehicle's current values. They are kept if the text doesn't contain the vehicle.</param>
    /// <param name="columnOffset">0 to read the values without upgrades, 1 to read those with all upgrades from the next column.</param>
    private TankSettings Create(Tank tank, TankSettings currentSettings, int columnOffset)
    {
        if (!_rowsById.TryGetValue(tank.Id, out var row)) return currentSettings;
        var viewRange = row[(int)Field.minViewRange + columnOffset];
        return currentSettings with
        {
            HitPoints = row[(int)Field.minHP + columnOffset],
            ViewRange = viewRange,
            UnboostedViewRange = viewRange,
            TurretTurnSeconds = row[(int)Field.minTurret360RotationInSecs + columnOffset],
            MaxSpeed = row[(int)Field.minMaxSpeed + columnOffset],
            MaxReverseSpeed = row[(int)Field.minMaxReverseSpeed + columnOffset],
        };
    }
}
