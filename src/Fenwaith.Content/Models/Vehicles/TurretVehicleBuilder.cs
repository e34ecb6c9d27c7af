namespace Fenwaith.Content;

/// <summary>The base class of builders for vehicles with a turret on top.</summary>
internal abstract class TurretVehicleBuilder(VehicleDesign design, bool isLowDetail) : VehicleBuilder(design, isLowDetail)
{
    protected void AddTurret(Vector3 bottomCentre, Vector3 size, float barrelRadius, float gunLength)
    {
        Mesh.WithJoint(TurretJoint, () => AddTurretBody(bottomCentre, size));
        var gunPosition = new Vector3(0, bottomCentre.Y + size.Y * 0.46f, bottomCentre.Z + size.Z / 2);
        Mesh.WithJoint(GunJoint, () => AddGunMantlet(gunPosition, barrelRadius, gunLength));
        var sensorPosition = new Vector3(-size.X * 0.2f, bottomCentre.Y + size.Y, bottomCentre.Z + size.Z / 2 - size.Z * 0.44f);
        Mesh.WithJoint(TurretJoint, () => AddRoofSensor(sensorPosition, width: 0.26f));
    }

    private void AddTurretBody(Vector3 bottomCentre, Vector3 size)
    {
        AddMainBody(bottomCentre + new Vector3(0, size.Y / 2, 0), size, sharpness: 0.7f);
        Mesh.UsePaint(Paints.Accent); // the stripes are sunk into the turret, so that there is no gap below them on a round roof
        for (var i = 0; i < (IsLowDetail ? 1 : StripeCount); i++)
            Mesh.AddBox(GetPoint(0, 0.93f, -(0.30f + i * 0.07f)), new(size.X * 0.62f, 0.05f + size.Y * 0.12f, size.Z * 0.035f));
        this.AddSideLamp(bottomCentre + new Vector3(0, size.Y * 0.5f, -size.Z / 2 - 0.02f), new(size.X * 0.56f, 0.1f, 0.06f),
            bracketOffset: new(0, 0, 0.3f));
        Mesh.WithMirroredCopy(() =>
            this.AddSideLamp(GetPoint(0.505f, 0.24f, -0.1f), new(0.04f, 0.09f, size.Z * 0.3f), bracketOffset: new(-0.2f, 0, 0)));
        this.AddHatch(GetPoint(0.2f, 1, -0.08f), radius: 0.3f);
        if (Design.Tier >= 3) this.AddAntenna(GetPoint(-0.36f, 0.8f, -0.42f), height: 0.8f + 0.4f * Design.TierFraction);
        var rocketBoxPosition = bottomCentre + new Vector3(size.X / 2 + 0.24f, size.Y * 0.66f, -size.Z * 0.06f);
        Mesh.WithMirroredCopy(() =>
            RocketBoxes.AddBox(this, rocketBoxPosition, size: 0.5f + 0.16f * Design.TierFraction, bracketOffset: new(-0.5f, 0, 0)));

        // The coordinates are fractions of the turret's size.
        Vector3 GetPoint(float x, float y, float z) => bottomCentre + new Vector3(size.X * x, size.Y * y, size.Z * z);
    }

    /// <summary>Adds the block that carries the cannon and is raised and lowered with it.</summary>
    /// <param name="front">The point at which the cannon leaves the turret.</param>
    private void AddGunMantlet(Vector3 front, float barrelRadius, float gunLength)
    {
        SetPivot(GunJoint, front with { Z = front.Z - 0.35f });
        UseSecondaryPaint().AddBox(front with { Z = front.Z - 0.12f }, new(barrelRadius * 6, barrelRadius * 4.6f, 0.62f), bevel: 0.06f);
        SetMount(front with { Z = front.Z + 0.1f }, gunLength, barrelRadius);
    }
}
