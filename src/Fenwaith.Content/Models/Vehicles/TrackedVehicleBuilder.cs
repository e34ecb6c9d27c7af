namespace Fenwaith.Content;

/// <summary>Builds tanks, and half-tracks, which have two steered wheels in front of their tracks.</summary>
internal sealed class TrackedVehicleBuilder(VehicleDesign design, bool isLowDetail) : TurretVehicleBuilder(design, isLowDetail)
{
    private const float DeckHeight = 1.74f;
    private const float HalfTrackFrontZ = 1.7f;

    // the boxes on both sides of the engine, which tanks from a middle tier on have; large tanks, of higher tiers, have straps around them
    private const int RearBoxTier = 5;
    private const float RearBoxLength = 0.95f;
    private static readonly Vector3 _rightRearBoxCentre = new(1.14f, 1.62f, -2.15f);

    protected override void AddParts()
    {
        Mesh.WithMirroredCopy(AddRunningGear);
        AddHullAndSkirts();
        this.AddGrille(new(0, 1.62f, -2.1f), new(1.7f, 0.16f, 0.9f), slatCount: 5);
        AddEngine(new(0, 1.12f, -2.9f), new(1.1f, 0.46f, 0.7f), jetCount: 2);
        if (Design.Tier >= RearBoxTier) Mesh.WithMirroredCopy(AddRearBox);
        AddTurretRing(new(0, DeckHeight, -0.2f), bottom: 1.6f, radius: 0.86f, height: 0.14f, sideCount: 12);
        AddTurret(new(0, DeckHeight, -0.3f), size: new Vector3(2.06f, 0.7f, 2.7f) * (0.86f + 0.14f * Design.TierFraction),
            barrelRadius: 0.11f + 0.02f * Design.TierFraction, gunLength: 3.0f + 0.5f * Design.TierFraction);
    }

    protected override void AddDetails(VehicleSurface surface, SurfaceDetails details)
    {
        surface.AttachToBack(x: 0, y: 1.5f, () => Design.Style.AddBackLuggage(details, width: 1.4f));
        // on large tanks, luggage hangs on the armour skirts
        var (sideHeight, sideZ) = Design.IsLarge ? (1, -0.55f) : (Design.Style.TankLuggageHeight, -0.15f);
        foreach (var side in SurfaceDetails.SideSigns)
        {
            surface.AttachToSide(side, sideHeight, sideZ, () => Design.Style.AddSideLuggage(details, length: 1.6f));
            surface.AttachToBack(x: side * 1.3f, y: 0.98f, () => details.AddMark(size: 0.44f)); // on the mudguards
            if (Design.IsLarge)
                surface.AttachFromAbove(side * _rightRearBoxCentre.X, _rightRearBoxCentre.Z, () => details.AddStrap(RearBoxLength));
        }
    }

    private void AddRunningGear()
    {
        const float wholeTrackFrontZ = -TrackShape.RearZ; // as far from the centre as the rear end
        new TrackBuilder(this, frontZ: Design.IsHalfTrack ? HalfTrackFrontZ : wholeTrackFrontZ).AddTrack();
        if (Design.IsHalfTrack) AddFrontWheel();
        AddMudguard();
    }

    private void AddFrontWheel()
    {
        const float radius = 0.54f, z = 2.4f;
        Mesh.WithUndersides(() => AddWheel(new(1.27f, radius, z), radius, width: 0.46f, JointKind.Front));
        this.AddHalfAxle(new(0.8f, radius, z), length: 0.7f);
    }

    private void AddMudguard()
    {
        UseSecondaryPaint();
        if (IsLowDetail) Mesh.AddBox(new(1.3f, 0.98f, 0), new(0.7f, 0.5f, 5.9f), taper: 0.96f);
        else
            Mesh.AddPlate(startX: 0.96f, endX: 1.64f, chamfer: 0.03f,
                new SidePoint(Z: 3.1f, Y: 0.86f), new(3.12f, 0.92f), new(2.72f, 1.22f), new(-2.72f, 1.22f),
                new(-3.16f, 0.8f), new(-3.12f, 0.74f), new(-2.7f, 1.14f), new(2.7f, 1.14f));
    }

    private void AddHullAndSkirts()
    {
        UseSecondaryPaint().AddHull( // the lower hull between the tracks
        [
            //  z       half width  bottom  top   corner cut
            new(2.7f,   0.98f,      0.62f,  1.1f, 0.1f),
            new(2.1f,   1,          0.42f,  1.2f, 0.1f),
            new(-2.4f,  1,          0.42f,  1.2f, 0.1f),
            new(-2.85f, 0.98f,      0.7f,   1.1f, 0.1f),
        ]);
        AddMainBody(new(0, 1.38f, -0.1f), new(3.24f, 0.56f, 5.7f), sharpness: 0.9f);
        Mesh.WithMirroredCopy(() =>
        {
            if (Design.Tier >= 4 && !Design.IsHalfTrack) AddSkirt();
            if (Design.Tier >= 8) Mesh.UsePaint(Paints.Accent).AddBox(new(1.74f, 1.12f, 1.75f), new(0.05f, 0.12f, 0.9f)); // stripe
            // the headlight sticks out a little in front of blunt hulls
            Mesh.UseGlow(VehiclePaints.Headlight, glow: 0.85f).AddBox(new(1.16f, 1.26f, 2.72f), new(0.26f, 0.12f, 0.14f));
            this.AddSideLamp(new(1.24f, 1.34f, -2.98f), new(0.4f, 0.1f, 0.06f), bracketOffset: new(0, 0, 0.3f));
        });
    }

    /// <summary>Adds armour plates that cover the outer side of a track. Seen from far away, they are a single plate.</summary>
    private void AddSkirt()
    {
        const int plateCount = 4;
        const float x = 1.68f, y = 0.98f, thickness = 0.1f, height = 0.56f, firstPlateZ = 1.75f, plateSpacing = 1.15f, gap = 0.06f;
        if (IsLowDetail)
        {
            UseTrimmedPaint(Paints.Main.Shade(0.95f)).AddBox(new(x, y, 0.02f), new(thickness, height, 4.5f));
            return;
        }
        for (var i = 0; i < plateCount; i++)
            UseTrimmedPaint(i % 2 == 0 ? Paints.Main : Paints.Main.Shade(0.9f))
                .AddBox(new(x, y, firstPlateZ - i * plateSpacing), new(thickness, height, plateSpacing - gap), bevel: 0.05f);
    }

    private void AddRearBox() => UseSecondaryPaint().AddBox(_rightRearBoxCentre, new(0.4f, 0.34f, RearBoxLength), bevel: 0.05f);
}
