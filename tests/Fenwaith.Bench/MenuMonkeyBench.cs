namespace Fenwaith.Tests;

/// <summary>Wild clicks and keys anywhere in the menu.</summary>
public sealed class MenuMonkeyBench : MonkeyBench;
