namespace Fenwaith.Game;

public class VehicleStatBars : Component
{
    public required IReadOnlyList<Label> ValueLabels { get; init; }
    public required IReadOnlyList<RoundedPanel> Bars { get; init; }

    public void Show(ImmutableArray<VehicleStat> stats)
    {
        for (var i = 0; i < stats.Length; i++)
        {
            ValueLabels[i].Text = stats[i].Text;
            Bars[i].FillFraction = stats[i].Fraction;
        }
    }
}
