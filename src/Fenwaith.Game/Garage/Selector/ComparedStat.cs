namespace Fenwaith.Game;

/// <summary>Compares one stat of two vehicles, with bars that grow outwards from the centre. The better value is highlighted.</summary>
public sealed class ComparedStat : Component
{
    public required Label OwnValue { get; init; }
    public required Label Other { get; init; }
    public required GrowingBar OwnBar { get; init; }
    public required GrowingBar OtherBar { get; init; }
    public required Color DefaultColor { get; init; }
    public required Color BetterValueColor { get; init; }

    public void Show(VehicleStat own, VehicleStat other)
    {
        OwnValue.Text = own.Text;
        OwnValue.Color = own.Fraction > other.Fraction ? BetterValueColor : DefaultColor;
        OwnBar.Show(own.Fraction, OwnValue.Color);
        Other.Text = other.Text;
        Other.Color = other.Fraction > own.Fraction ? BetterValueColor : DefaultColor;
        OtherBar.Show(other.Fraction, Other.Color);
    }
}

/// <summary>A bar that fills a fraction of its row and leaves the rest empty.</summary>
public sealed class GrowingBar
{
    public Node Value { get; } = new("Value", size: new(0.01f, 9));
    public Node Empty { get; } = new("Empty", size: new(0.01f, 9));

    public void Show(float fraction, Color color)
    {
        Value.Area.GrowWeight = fraction;
        Empty.Area.GrowWeight = 1 - fraction;
        Value.Get<RoundedPanel>()!.Color = color;
    }
}
