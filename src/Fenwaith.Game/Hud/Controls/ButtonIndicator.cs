namespace Fenwaith.Game;

/// <summary>Fills a button's gauge to show a charge level.</summary>
public sealed class ButtonIndicator : Component
{
    public required Gauge Indicator { get; init; }

    public void Setup(float fill) => Indicator.Fill = fill;
}
