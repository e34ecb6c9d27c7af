namespace Fenwaith.Game;

/// <summary>Adds up hits in quick succession.</summary>
internal sealed class DamageSum
{
    private const float MaxPauseSeconds = 0.9f; // after this many seconds without a hit, the next one starts a new sum

    public int Total { get; private set; }
    public double FirstHitTime { get; private set; }
    public double LastHitTime { get; private set; } = double.NegativeInfinity;

    public void Add(int damage, double time)
    {
        if (time >= LastHitTime + MaxPauseSeconds)
        {
            Total = 0;
            FirstHitTime = time;
        }
        Total += damage;
        LastHitTime = time;
    }
}
