namespace Fenwaith.Tests;

/// <summary>Clicks and types at random in the menu, with another random seed.</summary>
public sealed class OtherMonkeyBench : MonkeyBench
{
    protected override int Seed => 2;
}
