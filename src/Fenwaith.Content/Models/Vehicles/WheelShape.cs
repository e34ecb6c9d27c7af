namespace Fenwaith.Content;

/// <summary>A tyre with a coloured hub. Its outer side faces right.</summary>
internal readonly record struct WheelShape(Vector3 Centre, float Radius, float Width)
{
    public void AddTo(ModelBuilder model)
    {
        if (model.IsLowDetail) AddSimpleWheel(model);
        else AddDetailedWheel(model);
    }

    private void AddSimpleWheel(ModelBuilder model)
    {
        model.Mesh.UsePaint(VehiclePaints.Rubber)
            .AddLathe(Centre, Vector3.UnitX, sideCount: 8, new Ring(Distance: -Width / 2, Radius: Radius), new(Width / 2, Radius));
        model.Mesh.UsePaint(model.Paints.Light)
            .AddDisc(Centre + Vector3.UnitX * (Width / 2 + 0.02f), Vector3.UnitX, Radius * 0.58f, sideCount: 8);
    }

    private void AddDetailedWheel(ModelBuilder model)
    {
        const int holeCount = 5;
        model.Mesh.UsePaint(VehiclePaints.Rubber).AddLathe(Centre, Vector3.UnitX, sideCount: 12,
            new Ring(-Width / 2, Radius),
            new(Width * 0.34f, Radius, VehiclePaints.Gunmetal),
            new(Width / 2, Radius * 0.82f, VehiclePaints.GapColor),
            new(Width * 0.47f, Radius * 0.6f, model.Paints.Light),
            new(Width * 0.36f, Radius * 0.54f, model.Paints.Light),
            new(Width * 0.52f, Radius * 0.2f));
        model.Mesh.UsePaint(VehiclePaints.GapColor);
        for (var i = 0; i < holeCount; i++) // the holes show that the wheel is turning
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / holeCount);
            var hole = Centre + new Vector3(Width * 0.46f, cos * Radius * 0.4f, sin * Radius * 0.4f);
            model.Mesh.AddDisc(hole, Vector3.UnitX, Radius * 0.08f, sideCount: 4);
        }
    }
}
