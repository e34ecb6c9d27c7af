namespace Fenwaith.Game;

/// <summary>Shows what a vehicle can do, a bar for each of its figures.</summary>
public sealed class InfoBarsuUI : Component
{
    public required IReadOnlyList<Label> Values { get; init; }
    public required IReadOnlyList<Plate> Bars { get; init; }

    public void Setup(int tankId)
    {
        var figures = VehicleFigures.Of(tankId);
        for (var i = 0; i < figures.Length; i++) (Values[i].Text, Bars[i].Fill) = figures[i];
    }
}
