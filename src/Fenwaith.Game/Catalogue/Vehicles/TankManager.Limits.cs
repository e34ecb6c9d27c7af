/*
 * Reduces one stat of the vehicles in Tanks.All to its highest or lowest value, on demand. The
 * plain limits read each vehicle's StartSettings, those ending in MaxSettings read its fully
 * upgraded values, and the league limits go through GetLeagueMax, which narrows the catalogue
 * first. Nothing is kept between calls, so a result follows the settings that the vehicles have at
 * that moment. The player's own upgrades play no part.
 */
namespace Fenwaith.Game;

/// <summary>Highest and lowest values among all vehicles, which the scales in the menus use as limits.</summary>
public sealed partial class TankManager
{
    /// <summary>
    /// Max and Min throw on an empty sequence of int, so the catalogue must contain at least one
    /// vehicle before a limit is read.
    /// </summary>
    public int GetMaxHPInAllTanks() => Tanks.All.Max(static tank => tank.StartSettings.HP);
    public int GetMaxSpeedInAllTanks() => Tanks.All.Max(static tank => tank.StartSettings.MaxSpeed);
    public int GetMaxReverseSpeedInAllTanks() => Tanks.All.Max(static tank => tank.StartSettings.MaxReverseSpeed);
    /// <summary>
    /// The value is a time in seconds, so the highest one belongs to the slowest turret.
    /// </summary>
    public int GetMaxTurretRotationInAllTanks() => Tanks.All.Max(static tank => tank.StartSettings.Turret360RotationInSecs);
    public int GetMaxViewRangeInAllTanks() => Tanks.All.Max(static tank => tank.StartSettings.ViewRange);

    public int GetMinHPInAllTanks() => Tanks.All.Min(static tank => tank.StartSettings.HP);
    public int GetMinSpeedInAllTanks() => Tanks.All.Min(static tank => tank.StartSettings.MaxSpeed);
    public int GetMinReverseSpeedInAllTanks() => Tanks.All.Min(static tank => tank.StartSettings.MaxReverseSpeed);
    public int GetMinTurretRotationInAllTanks() => Tanks.All.Min(static tank => tank.StartSettings.Turret360RotationInSecs);
    public int GetMinViewRangeInAllTanks() => Tanks.All.Min(static tank => tank.StartSettings.ViewRange);

    /// <summary>
    /// The vehicle with the best start value needn't be the one with the best final value, so this
    /// is a separate search and can't be derived from the limit without upgrades.
    /// </summary>
    public int GetMaxHPInAllTanksMaxSettings() => Tanks.All.Max(static tank => tank.MaxSettings.HP);
    public int GetMaxSpeedInAllTanksMaxSettings() => Tanks.All.Max(static tank => tank.MaxSettings.MaxSpeed);
    public int GetMaxReverseSpeedInAllTanksMaxSettings() => Tanks.All.Max(static tank => tank.MaxSettings.MaxReverseSpeed);
    public int GetMaxTurretRotationInAllTanksMaxSettings() => Tanks.All.Max(static tank => tank.MaxSettings.Turret360RotationInSecs);
    public int GetMaxViewRangeInAllTanksMaxSettings() => Tanks.All.Max(static tank => tank.MaxSettings.ViewRange);

    public void LogMaxValue()
    {
        FWDebug.Log("Max ViewRange:", GetMaxViewRangeInAllTanksMaxSettings());
        FWDebug.Log("Max TurretRotation:", GetMaxTurretRotationInAllTanksMaxSettings());
        FWDebug.Log("Max ReverseSpeed:", GetMaxReverseSpeedInAllTanksMaxSettings());
        FWDebug.Log("Max Speed:", GetMaxSpeedInAllTanksMaxSettings());
        FWDebug.Log("Max HP:", GetMaxHPInAllTanksMaxSettings());
    }

    // Highest values of the cannons that come with the vehicles
    public float GetMaxShellDamageInAllTanks() => Tanks.All.Max(static tank => GetDefaultCannon(tank).ShellDamage);
    public float GetMaxShotPerMinuteInAllTanks() => Tanks.All.Max(static tank => GetDefaultCannon(tank).ShotsPerMinute);
    /// <summary>
    /// The cannon's ID follows from the vehicle's, such as 1020601 for 10206. Its StartSettings are
    /// read, so cannon upgrades and cannons bought separately don't raise these limits.
    /// </summary>
    private static WeaponSettings GetDefaultCannon(Tank tank) => WeaponManager.Instance.GetWeapon(tank.DefaultPrimaryWeapon).StartSettings;

    // Highest values of fully upgraded vehicles in the same league
    public int GetMaxCannonTurretRotationInLeague(int tankId) =>
        GetLeagueMax(tankId, static settings => settings.engineCannonTurretRotation);

    public int GetMaxFlammabilityInLeague(int tankId) => GetLeagueMax(tankId, static settings => settings.engineFlammability);
    public int GetMaxSpeedInLeague(int tankId) => GetLeagueMax(tankId, static settings => settings.engineSpeed);
    public int GetMaxHitAbsorptionInLeague(int tankId) => GetLeagueMax(tankId, static settings => settings.shieldHitAbsorption);
    public int GetMaxDurabilityInLeague(int tankId) => GetLeagueMax(tankId, static settings => settings.shieldHP);
    public int GetMaxRicochetInLeague(int tankId) => GetLeagueMax(tankId, static settings => settings.shieldRicochet);
    public int GetMaxRangeInLeague(int tankId) => GetLeagueMax(tankId, static settings => settings.rangeRange);
    public int GetMaxZoomInLeague(int tankId) => GetLeagueMax(tankId, static settings => settings.rangeZoom);

    /// <summary>
    /// Compares across nations, because only the league counts: tier 6 belongs to league 2, so
    /// 10206 is measured against tiers 4 to 6. A vehicle from the catalogue matches at least
    /// itself, but Max throws if no vehicle is in the league.
    /// </summary>
    private int GetLeagueMax(int tankId, Func<TankSettings, int> getValue)
    {
        var league = ResolveLeagueById(tankId);
        return Tanks.All.Where(tank => ResolveLeagueById(tank.GetTankID()) == league).Max(tank => getValue(tank.MaxSettings));
    }
}
