namespace Fenwaith.Game;

/// <summary>Shows the stats of a vehicle as numbers and bars.</summary>
public sealed class InfoBarsuUI : Component
{
    public required IReadOnlyList<Label> ValueLabels { get; init; }
    public required IReadOnlyList<RoundedPanel> Bars { get; init; }

    public void Setup(int tankId)
    {
        var stats = new VehicleSummary(UserSettings.Instance, tankId).GetStats();
        for (var i = 0; i < stats.Length; i++)
        {
            ValueLabels[i].Text = stats[i].Text;
            Bars[i].FillFraction = stats[i].Fraction;
        }
    }
}
