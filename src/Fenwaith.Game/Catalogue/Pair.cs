namespace Fenwaith.Game;

/// <summary>A value without upgrades, and the same value with all upgrades.</summary>
public readonly record struct Pair(int Start, int Full);
