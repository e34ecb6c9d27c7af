namespace Fenwaith.Game;

/// <summary>Shows on a button how far something is charged.</summary>
public sealed class ButtonIndicator : Component
{
    public required Gauge Indicator { get; init; }

    public void Setup(float value) => Indicator.Fill = value;
}
