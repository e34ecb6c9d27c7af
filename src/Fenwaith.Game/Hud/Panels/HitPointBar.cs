namespace Fenwaith.Game;

/// <summary>
/// A bar with two layers: a vehicle's remaining hit points and, behind them, the hit points that it has just lost. The second layer shrinks
/// away after a moment.
/// </summary>
public sealed class HitPointBar : Component
{
    private const float LossDelaySeconds = 0.5f, SharePerSecond = 0.6f;

    private VehicleController? _vehicle;
    private double _lostAt;

    public required RoundBox Left { get; init; }
    public required RoundBox Lost { get; init; }

    public void Show(VehicleController vehicle, Color color)
    {
        var share = (float)vehicle.CurrentHP / Math.Max(vehicle.MaxHP, 1);
        // Further hits don't restart the delay after which the lost hit points shrink away.
        if (vehicle != _vehicle) Lost.Fill = share;
        else if (Lost.Fill <= Left.Fill) (Lost.Fill, _lostAt) = (Left.Fill, Clock.Now);
        _vehicle = vehicle;
        Left.Fill = share;
        Left.Color = color.Mix(Color.White, 0.22f);
        Left.Bottom = color;
        Node.IsOn = true;
    }

    /// <summary>
    /// Hides the bar and forgets the vehicle. Hit points that the vehicle loses in the meantime aren't animated when the bar is shown
    /// again.
    /// </summary>
    public void Hide()
    {
        Node.IsOn = false;
        _vehicle = null;
    }

    public override void Frame()
    {
        if (Clock.Now > _lostAt + LossDelaySeconds)
            Lost.Fill = MathF.Max(Left.Fill, Lost.Fill - SharePerSecond * Clock.Delta);
    }
}
