namespace Fenwaith.Game;

/// <summary>One value of a vehicle or weapon, such as its hit points: without upgrades, and with all upgrades.</summary>
public readonly record struct UpgradeRange(int Start, int FullyUpgraded)
{
    /// <summary>Allows tables to contain pairs such as (100, 40).</summary>
    public static implicit operator UpgradeRange((int Start, int FullyUpgraded) values) =>
        new(values.Start, values.FullyUpgraded);

    /// <summary>Returns the value at an upgrade level, rounded towards zero.</summary>
    public int At(int level) => MathUtils.Lerp(Start, FullyUpgraded, UpgradePrices.GetProgress(level));
}
