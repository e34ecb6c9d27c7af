namespace Fenwaith.Tests;

/// <summary>The menu again, with other random numbers.</summary>
public sealed class OtherMonkeyBench : MonkeyBench
{
    protected override int Seed => 2;
}
