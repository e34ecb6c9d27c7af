namespace Fenwaith.Game;

/// <summary>A vehicle's hit points and, in a layer behind them, those that it has just lost, which shrink away.</summary>
public sealed class HitPointBar : Component
{
    private const float LossDelaySeconds = 0.5f, ShrinkSpeed = 0.6f;

    private VehicleController? _vehicle;
    private double _lossTime;

    public required RoundedPanel Left { get; init; }
    public required RoundedPanel LostHitPoints { get; init; }

    public void Show(VehicleController vehicle, Color color)
    {
        var healthFraction = vehicle.Health.Fraction;
        var areLostPointsVisible = LostHitPoints.FillFraction > Left.FillFraction;
        if (vehicle != _vehicle) LostHitPoints.FillFraction = healthFraction;
        else if (!areLostPointsVisible) // otherwise, the lost points of an earlier hit still have to shrink away
        {
            LostHitPoints.FillFraction = Left.FillFraction;
            _lossTime = Clock.Now;
        }
        _vehicle = vehicle;
        Left.FillFraction = healthFraction;
        Left.Color = color.Mix(Color.White, 0.22f);
        Left.BottomColor = color;
        Node.IsOn = true;
    }

    /// <summary>Hides the bar and forgets the vehicle, so that hits in the meantime aren't animated afterwards.</summary>
    public void Hide()
    {
        Node.IsOn = false;
        _vehicle = null;
    }

    public override void OnFrame()
    {
        if (Clock.Now > _lossTime + LossDelaySeconds)
            LostHitPoints.FillFraction = MathF.Max(Left.FillFraction, LostHitPoints.FillFraction - ShrinkSpeed * Clock.Delta);
    }
}
