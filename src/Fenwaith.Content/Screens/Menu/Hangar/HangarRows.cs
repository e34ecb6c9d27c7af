namespace Fenwaith.Content;

/// <summary>Brings the vehicles in the background one by one, so that the menu is there at once.</summary>
public sealed class HangarRows : Component
{
    private const int FramesApart = 4;

    public required IReadOnlyList<(Tank Tank, float X, float Z)> Rows { get; init; }

    public override void Started() => Begin(Fill());

    private IEnumerator<Wait> Fill()
    {
        foreach (var (tank, x, z) in Rows)
        {
            yield return Wait.Frames(FramesApart);
            Node.Add(new Node("Stand", at: new(x, 0, z)) { new VehicleStand { Tank = () => tank, Turn = 180 - x * 2, Radius = 3 } });
        }
    }
}
