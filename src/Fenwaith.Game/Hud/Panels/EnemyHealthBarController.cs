namespace Fenwaith.Game;

/// <summary>A bar of two layers: the hit points, and behind them those that have just been lost.</summary>
public sealed class EnemyHealthBarController : Component
{
    private const float animationDelay = 0.5f;

    private double startAnimationTime = double.NegativeInfinity;
    private int actualDroneID;

    public required Plate progressbar { get; init; }
    public required Plate partProgressbar { get; init; }

    /// <param name="hp">Before the damage.</param>
    public void SetProgress(float hp, float maxHP, float damage, Color color, int actual_drone_ID)
    {
        var (before, after) = maxHP > 0 ? (hp / maxHP, (hp - damage) / maxHP) : (0, 0);
        progressbar.Fill = after;
        progressbar.Color = color.Mix(Color.White, 0.22f);
        progressbar.Bottom = color;
        if (actual_drone_ID != actualDroneID) startAnimationTime = double.NegativeInfinity;
        if (Clock.Now >= startAnimationTime + animationDelay)
        {
            if (after > 0)
            {
                startAnimationTime = Clock.Now;
                partProgressbar.Fill = before;
                partProgressbar.Node.Get<Motions>()?.Play("PartHPBar");
            }
            else partProgressbar.Fill = 0;
        }
        actualDroneID = actual_drone_ID;
    }
}
