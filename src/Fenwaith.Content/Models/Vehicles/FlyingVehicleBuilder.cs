namespace Fenwaith.Content;

/// <summary>Builds flying vehicles with two to six rotors.</summary>
internal sealed class FlyingVehicleBuilder(VehicleDesign design, bool isLowDetail) : VehicleBuilder(design, isLowDetail)
{
    /// <summary>The point below the nose about which the gun turns.</summary>
    private static readonly Vector3 _gunPivot = new(0, 0.3f, 1.2f);

    protected override void AddParts()
    {
        AddFuselage();
        Mesh.WithMirroredCopy(() =>
        {
            AddRotors();
            RocketBoxes.AddBox(this, new(0.72f, 0.42f, 0.25f), 0.46f + 0.14f * Design.TierFraction);
            AddTailFin();
        });
        AddEngine(new(0, 0.68f, -2.2f), new(0.66f, 0.56f, 0.8f), jetCount: 1);
        AddGun();
    }

    protected override void AddLuggage(VehicleSurface surface, LuggageBuilder luggage)
    {
        surface.AttachFromAbove(0, -1.7f, () => luggage.AddBackLuggage(0.7f));
        surface.AttachToBack(0, 1.09f, () => luggage.AddEmblem(0.26f));
        // emblems on the tail fins
        foreach (var side in LuggageBuilder.SideSigns)
            surface.AttachPart(new(side * 0.7f, 1.5f, -2), new(-side, 0, 0), () => luggage.AddEmblem(0.38f));
    }

    private void AddFuselage()
    {
        AddMainBody(new(0, 0.9f, 0), new(1.3f, 0.86f, 4.1f), sharpness: 0.9f);
        UseSecondaryPaint().AddHull(
            new(0.9f, 0.34f, 0.3f, 0.6f, 0.06f),
            new(0.5f, 0.5f, 0.2f, 0.6f, 0.08f),
            new(-0.9f, 0.5f, 0.22f, 0.6f, 0.08f),
            new(-1.3f, 0.34f, 0.36f, 0.6f, 0.06f));
        Mesh.UsePaint(VehiclePaints.Glass, edgeBrightness: 1.5f).AddHull( // canopy
            new(1.52f, 0.16f, 1.04f, 1.12f, 0.02f),
            new(0.95f, 0.36f, 1.1f, 1.42f, 0.12f),
            new(0.2f, 0.34f, 1.2f, 1.46f, 0.12f),
            new(-0.2f, 0.2f, 1.2f, 1.36f, 0.06f));
        Mesh.UsePaint(Paints.Accent);
        for (var i = 0; i < StripeCount; i++) Mesh.AddBox(new(0, 1.33f, -0.62f - i * 0.2f), new(0.8f, 0.05f, 0.11f));
    }

    private void AddTailFin()
    {
        UseMainPaint().AddPlate(0.4f, 0.5f, 0.02f, new(-1.5f, 1.0f), new(-1.9f, 1.9f), new(-2.35f, 1.95f), new(-2.2f, 1.0f));
        AddSideLamp(new(0.45f, 1.5f, -2.33f), new(0.07f, 0.5f, 0.05f), new(0, 0, 0.1f));
    }

    /// <summary>Adds the gun's turret, which hangs below the nose.</summary>
    private void AddGun()
    {
        SetPivot(TurretJoint, _gunPivot);
        SetPivot(GunJoint, _gunPivot);
        Mesh.Joint = TurretJoint;
        Mesh.UsePaint(VehiclePaints.Gunmetal).AddLathe(_gunPivot with { Y = 0.2f }, Vector3.UnitY, GetSideCount(10),
            new Ring(0, 0.24f), new(0.16f, 0.34f), new(0.34f, 0.34f));
        Mesh.Joint = GunJoint;
        UseSecondaryPaint().AddBox(new(0, 0.18f, 1.32f), new(0.46f, 0.34f, 0.66f), 0.06f);
        SetMount(new(0, 0.18f, 1.55f), length: 1.2f + 0.4f * Design.TierFraction, calibre: 0.07f + 0.02f * Design.TierFraction);
    }

    /// <summary>Adds the rotors of one side. The more rotors there are, the smaller they are.</summary>
    private void AddRotors()
    {
        var (radius, positionsZ) = Design.Tier switch
        {
            <= 3 => (1.02f, new[] { -0.05f }),
            <= 8 => (0.86f, [1.1f, -1.2f]),
            _ => (0.74f, [1.7f, 0, -1.7f]),
        };
        foreach (var z in positionsZ) AddRotor(new(0.95f + radius, 1.0f, z), radius);
    }

    /// <summary>Adds a rotor: an arm with a ring around the spinning blades.</summary>
    private void AddRotor(Vector3 hub, float radius)
    {
        Mesh.Joint = BodyJoint;
        UseSecondaryPaint();
        AddLimb(new(0.4f, 0.95f, hub.Z * 0.8f), hub, 0.5f, 0.2f, 0.7f);
        AddRotorRing(hub - Vector3.UnitY * 0.16f, radius);
        AddSideLamp(hub + new Vector3(radius * 1.03f, -0.03f, 0), new(0.05f, 0.12f, 0.5f), new(-0.08f, 0, 0));
        Mesh.Joint = AddJoint(JointKind.Rotor, BodyJoint, hub);
        if (IsLowDetail) // from far away, the blades look like a dark disc
            Mesh.UsePaint(VehiclePaints.GapColor).AddDisc(hub + Vector3.UnitY * 0.2f, Vector3.UnitY, radius * 0.88f, 6);
        else AddRotorBlades(hub, radius);
        Mesh.Joint = BodyJoint;
    }

    private void AddRotorRing(Vector3 centre, float radius)
    {
        const float height = 0.33f;
        UseMainPaint();
        if (IsLowDetail)
            Mesh.AddLathe(centre, Vector3.UnitY, 7, i => i switch { 0 => VehiclePaints.GapColor, 2 => Paints.Accent, _ => null },
                new(0, 0), new(0, radius), new(0.2f, radius * 1.04f), new(height, radius));
        else
            Mesh.AddLathe(centre, Vector3.UnitY, 14,
                i => i switch { 1 => Paints.Accent, 2 => Paints.Light, 3 => VehiclePaints.GapColor, _ => null },
                new(0, radius * 0.98f),
                new(0.2f, radius * 1.04f),
                new(height, radius),
                new(height, radius * 0.87f),
                new(0, radius * 0.87f),
                new(0, radius * 0.98f));
    }

    private void AddRotorBlades(Vector3 hub, float radius)
    {
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        Mesh.AddLathe(hub - Vector3.UnitY * 0.14f, Vector3.UnitY, 6, new Ring(0, 0.14f), new(0.3f, 0.11f));
        var (pitch, translation) = (Matrix4x4.CreateRotationZ(0.24f), Matrix4x4.CreateTranslation(hub + Vector3.UnitY * 0.06f));
        for (var i = 0; i < 3; i++)
        {
            var rotation = Matrix4x4.CreateRotationY(i * MathF.Tau / 3 + 0.4f);
            Mesh.WithTransform(pitch * rotation * translation,
                () => Mesh.AddBox(new(0, 0, radius * 0.44f), new(0.2f, 0.035f, radius * 0.82f)));
        }
    }
}
