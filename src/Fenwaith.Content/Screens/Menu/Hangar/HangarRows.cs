namespace Fenwaith.Content;

/// <summary>Brings the vehicles in the background one by one, as their shapes are ready, so that the menu is there at once.</summary>
public sealed class HangarRows : Component
{
    private const float Radius = 3;

    public required IReadOnlyList<(Tank Tank, float X, float Z)> Rows { get; init; }

    public override void Started() => Begin(Fill());

    private IEnumerator<Wait> Fill()
    {
        foreach (var (tank, x, z) in Rows)
        {
            do yield return Wait.Frames(2);
            while (!Library.IsPrepared(tank.TemplateIconPath));
            var shape = VehicleShape.Of(VehicleTemplates.DesignOf(tank));
            Node.Add(Stands.Build(Radius, isLit: false).Placed(x, z).And(
                new Node("Vehicle", at: new(0, Stands.Height, 0), turn: new(0, 180 - x * 2, 0)) { HangarModels.Build(shape, tank, shape.Cannon) },
                new Node("Image", at: new(0, -Stands.Height, 0), turn: new(0, 180 - x * 2, 0)) { Stands.Mirror(HangarModels.Build(shape, tank, shape.Cannon)) }));
        }
    }
}
