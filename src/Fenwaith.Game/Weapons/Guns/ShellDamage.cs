namespace Fenwaith.Game;

/// <summary>The damage of a weapon's shells. Each shell does a random amount between the two limits.</summary>
/// <param name="Factor">Factor for the damage. Boosters can increase it.</param>
public readonly record struct ShellDamage(int Min, int Max, float Factor = 1);
