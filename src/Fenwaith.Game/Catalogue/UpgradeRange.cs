namespace Fenwaith.Game;

/// <summary>One value of a vehicle or weapon, such as its hit points: without upgrades, and with all upgrades.</summary>
public readonly record struct UpgradeRange(int Start, int FullyUpgraded);
