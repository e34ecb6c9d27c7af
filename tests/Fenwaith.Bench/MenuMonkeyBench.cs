namespace Fenwaith.Tests;

/// <summary>Random clicks and keys anywhere in the menu.</summary>
public sealed class MenuMonkeyBench : MonkeyBench;
