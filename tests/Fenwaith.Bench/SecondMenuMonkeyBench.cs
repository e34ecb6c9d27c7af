namespace Fenwaith.Tests;

/// <summary>Clicks and types at random in the menu, with a different random seed than <see cref="MenuMonkeyBench"/>.</summary>
public sealed class SecondMenuMonkeyBench : MonkeyBench
{
    protected override int Seed => 2;
}
