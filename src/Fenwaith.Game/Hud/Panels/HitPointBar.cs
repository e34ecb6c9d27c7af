namespace Fenwaith.Game;

/// <summary>
/// A vehicle's hit points in two layers: the remaining ones and, behind them, those just lost, which shrink away after a moment.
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
        if (vehicle != _vehicle) Lost.Fill = share;
        else if (Lost.Fill <= Left.Fill) (Lost.Fill, _lostAt) = (Left.Fill, Clock.Now); // further hits don't restart the delay
        _vehicle = vehicle;
        Left.Fill = share;
        Left.Color = color.Mix(Color.White, 0.22f);
        Left.Bottom = color;
        Node.IsOn = true;
    }

    /// <summary>Hides the bar and forgets the vehicle, so that hit points lost in the meantime aren't animated the next time.</summary>
    public void Hide()
    {
        Node.IsOn = false;
        _vehicle = null;
    }

    public override void Frame()
    {
        if (Clock.Now > _lostAt + LossDelaySeconds) Lost.Fill = MathF.Max(Left.Fill, Lost.Fill - SharePerSecond * Clock.Delta);
    }
}
