namespace Fenwaith.Game;

/// <summary>All stats of a vehicle: without upgrades, and with all upgrades.</summary>
internal readonly record struct TankSettingsRange(TankSettings Start, TankSettings FullyUpgraded)
{
    /// <summary>Returns the stats with the given levels of the three upgrades, without boosters.</summary>
    public TankSettings At(int protectionLevel, int mobilityLevel, int viewRangeLevel)
    {
        var viewRange = GetValue(viewRangeLevel, static stats => stats.UnboostedViewRange);
        var zoom = GetValue(viewRangeLevel, static stats => stats.Zoom);
        return new()
        {
            HitPoints = GetValue(protectionLevel, static stats => stats.HitPoints),
            Armour = GetValue(protectionLevel, static stats => stats.Armour),
            RicochetChance = GetValue(protectionLevel, static stats => stats.RicochetChance),
            FireChance = GetValue(mobilityLevel, static stats => stats.FireChance),
            MaxSpeed = GetValue(mobilityLevel, static stats => stats.MaxSpeed),
            MaxReverseSpeed = GetValue(mobilityLevel, static stats => stats.MaxReverseSpeed),
            TurretTurnSeconds = GetValue(mobilityLevel, static stats => stats.TurretTurnSeconds),
            ViewRange = viewRange,
            UnboostedViewRange = viewRange,
            Zoom = zoom,
            SniperFieldOfView = zoom,
        };
    }

    private int GetValue(int level, Func<TankSettings, int> selectValue) =>
        new UpgradeRange(selectValue(Start), selectValue(FullyUpgraded)).At(level);
}
