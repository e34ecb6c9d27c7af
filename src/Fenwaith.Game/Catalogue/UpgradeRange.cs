namespace Fenwaith.Game;

/// <summary>One value of a vehicle or weapon, such as its hit points: without upgrades, and with all upgrades.</summary>
public readonly record struct UpgradeRange(int Start, int FullyUpgraded)
{
    /// <summary>Returns the value at an upgrade level, rounded towards zero.</summary>
    public int At(int level) => (int)Smoothing.Lerp((float)Start, FullyUpgraded, UpgradePrices.GetProgress(level));
}
