namespace Fenwaith.Tests;

/// <summary>The menu again, with other whims.</summary>
public sealed class OtherMonkeyBench : MonkeyBench
{
    protected override int Seed => 2;
}
