namespace Fenwaith.Tests;

/// <summary>Clicks and types at random anywhere in the menu.</summary>
public sealed class MenuMonkeyBench : MonkeyBench;
