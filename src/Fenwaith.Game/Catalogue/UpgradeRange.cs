namespace Fenwaith.Game;

/// <summary>A value of a vehicle or weapon: without upgrades, and with all upgrades.</summary>
public readonly record struct UpgradeRange(int Start, int FullyUpgraded);
