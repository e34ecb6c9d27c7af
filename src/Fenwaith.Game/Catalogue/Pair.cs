namespace Fenwaith.Game;

/// <summary>A value at the first upgrade level and at the last one.</summary>
public readonly record struct Pair(int Start, int Full);
