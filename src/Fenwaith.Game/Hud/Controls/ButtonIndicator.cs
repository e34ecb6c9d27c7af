namespace Fenwaith.Game;

/// <summary>Shows a charge level on a button.</summary>
public sealed class ButtonIndicator : Component
{
    public required Gauge Indicator { get; init; }

    public void Setup(float value) => Indicator.Fill = value;
}
