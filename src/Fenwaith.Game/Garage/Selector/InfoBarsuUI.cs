namespace Fenwaith.Game;

/// <summary>Shows the stats of a vehicle as numbers and bars.</summary>
public sealed class InfoBarsuUI : Component
{
    public required IReadOnlyList<Label> Values { get; init; }
    public required IReadOnlyList<RoundBox> Bars { get; init; }

    public void Setup(int tankId)
    {
        var figures = VehicleSummary.Of(tankId);
        for (var i = 0; i < figures.Length; i++) (Values[i].Text, Bars[i].Fill) = figures[i];
    }
}
