namespace Fenwaith.Game;

/// <summary>A value without upgrades, and with all upgrades.</summary>
public readonly record struct Pair(int Start, int Full);
