namespace Fenwaith.Content;

/// <summary>Builds armoured cars with two to four axles.</summary>
internal sealed class WheeledVehicleBuilder(VehicleDesign design, bool isLowDetail) : TurretVehicleBuilder(design, isLowDetail)
{
    // Metres from the centre of the vehicle to its first and last axle.
    private const float OuterAxleZ = 1.95f;

    private const float WheelX = 1.32f, WheelWidth = 0.5f;
    // The turret turns on the roof. The parts below the roof are sunk into the hull, so that no gap shows.
    private const float RoofHeight = 2.13f;

    private int AxleCount => Design.Tier switch { <= 3 => 2, <= 7 => 3, _ => 4 };
    private float WheelRadius => AxleCount switch { 2 => 0.78f, 3 => 0.66f, _ => 0.58f };
    private float WheelArchLength => WheelRadius * 1.7f;

    protected override void AddParts()
    {
        Mesh.WithMirroredCopy(AddWheels);
        AddHull();
        this.AddGrille(new(0, 1.97f, -2.1f), new(1.2f, 0.2f, 0.8f), slatCount: 4);
        AddEngine(new(0, 1.24f, -2.9f), new(1.1f, 0.46f, 0.7f), jetCount: 2);
        AddBonnetPlate();
        if (Design.Tier >= 6) AddRamBar();
        AddTurretRing(new(0, RoofHeight, 0.1f), bottom: 1.98f, radius: 0.62f, height: 0.16f);
        AddTurret(new(0, RoofHeight, 0f), size: new Vector3(1.46f, 0.52f, 1.8f) * (0.9f + 0.14f * Design.TierFraction),
            barrelRadius: 0.085f + 0.015f * Design.TierFraction, gunLength: 1.9f + 0.5f * Design.TierFraction);
    }

    protected override void AddDetails(VehicleSurface surface, SurfaceDetails details)
    {
        var hull = Design.Style.CarHull;
        if (hull.HasSpareTyre) surface.AttachToBack(x: 0, y: 1.76f, () => details.AddSpareTyre(radius: 0.3f));
        else surface.AttachToBack(x: 0, y: 1.93f, () => Design.Style.AddBackLuggage(details, width: 1));
        var lastArch = GetWheelArchPosition(AxleCount - 1);
        var flapPosition = new Vector3(1.42f, lastArch.Y - 0.17f, lastArch.Z - WheelArchLength / 2 - 0.01f);
        foreach (var side in SurfaceDetails.SideSigns)
        {
            surface.BuildOnSurface(flapPosition with { X = side * flapPosition.X }, normal: -Vector3.UnitZ, details.AddMudFlap);
            // small cars have an emblem on the left instead of luggage
            if (Design.IsLarge || side > 0)
                surface.AttachToSide(side, hull.LuggageHeight, z: 0.95f, () => Design.Style.AddSideLuggage(details, length: 0.75f));
            else surface.AttachToSide(side, hull.EmblemHeight, z: 0, () => details.AddEmblem(size: 0.42f));
        }
    }

    private float GetAxleZ(int axleIndex) => float.Lerp(OuterAxleZ, -OuterAxleZ, axleIndex / (AxleCount - 1f));

    private Vector3 GetWheelArchPosition(int axleIndex) => new(1.13f, WheelRadius * 2 + 0.08f, GetAxleZ(axleIndex));

    private void AddWheels()
    {
        for (var i = 0; i < AxleCount; i++) AddWheel(new(WheelX, WheelRadius, GetAxleZ(i)), WheelRadius, WheelWidth);
    }

    private void AddHull()
    {
        UseSecondaryPaint().AddHull(
        [
            //  z       half width  bottom  top   corner cut
            new(2.5f,   0.5f,       0.95f,  1.2f, 0.08f),
            new(1.8f,   0.86f,      0.6f,   1.4f, 0.2f),
            new(-2.2f,  0.86f,      0.6f,   1.4f, 0.2f),
            new(-2.75f, 0.7f,       0.9f,   1.3f, 0.1f),
        ]);
        AddMainBody(new(0, 1.62f, -0.1f), new(2.5f, 0.82f, 6.0f), sharpness: 1);
        Mesh.WithMirroredCopy(() =>
        {
            for (var i = 0; i < AxleCount; i++)
            {
                AddWheelArch(GetWheelArchPosition(i));
                this.AddHalfAxle(new(0.85f, WheelRadius, GetAxleZ(i)), length: 0.6f);
            }
            AddHeadlight();
            this.AddSideLamp(new(0.56f, 1.66f, -3.1f), new(0.34f, 0.12f, 0.06f), bracketOffset: new(0, 0, 0.5f));
        });
    }

    private void AddHeadlight() => Mesh.UseGlow(VehiclePaints.Headlight, glow: 0.85f).AddLathe(
        new(0.78f, 1.5f, Design.Style.CarHull.HeadlightZ), Vector3.UnitZ, GetSideCount(8),
        new Ring(Distance: -0.12f, Radius: 0, VehiclePaints.GapColor), new(0, 0.13f), new(0.1f, 0.13f));

    private void AddWheelArch(Vector3 position)
    {
        UseSecondaryPaint();
        if (!IsLowDetail)
        {
            Mesh.AddBox(position, new(0.96f, 0.09f, WheelArchLength), bevel: 0.03f, taper: 0.86f);
            return;
        }
        // from far away, only a thin sheet without sides
        Mesh.AddQuad(GetCorner(-1, 1, 1), GetCorner(-1, 1, -1), GetCorner(1, 1, -1), GetCorner(1, 1, 1)); // top
        Mesh.AddQuad(GetCorner(1, -1, 1), GetCorner(1, -1, -1), GetCorner(-1, -1, -1), GetCorner(-1, -1, 1)); // underside

        // 1 stands for the right, upper or front side, and -1 for the other one
        Vector3 GetCorner(int x, int y, int z) => position + new Vector3(0.45f * x, 0.01f * y, 0.45f * WheelArchLength * z);
    }

    /// <summary>Adds a plate in the accent colour. It lies flat on the bonnet, so that the gun can aim down over it.</summary>
    private void AddBonnetPlate()
    {
        const float centreZ = 1.7f;
        const float bonnetStartHeight = 2.03f; // from here, the bonnet falls towards the nose
        var hull = Design.Style.CarHull;
        var height = bonnetStartHeight - hull.BonnetSlope * (centreZ - hull.BonnetStartZ);
        var transform = Matrix4x4.CreateRotationX(MathF.Atan(hull.BonnetSlope)) * Matrix4x4.CreateTranslation(0, height, centreZ);
        Mesh.UsePaint(Paints.Accent);
        Mesh.WithTransform(transform, () => Mesh.AddBox(default, new(0.5f, 0.06f, 0.74f)));
    }

    private void AddRamBar()
    {
        const float height = 1.05f;
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        Mesh.WithMirroredCopy(() => Mesh.AddBox(new(0.34f, height, 2.66f), new(0.16f, 0.14f, 0.6f)));
        UseSecondaryPaint().AddBox(new(0, height, 3.0f), new(1.9f, 0.3f, 0.22f), bevel: 0.06f);
    }
}
