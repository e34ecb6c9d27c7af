/*
 * Builds one rotor from only a hub position and a radius, so that its parts keep their proportions
 * at any size. AddTo adds the arm, ring and lamp as fixed geometry and passes the blades to
 * AddMovingPart with the hub as pivot, which lets them turn while the ring stands still. At low
 * detail, both ring and blades are replaced by simpler shapes that hide the missing inside.
 */
namespace Fenwaith.Content;

/// <summary>A rotor on the right side of a flying vehicle, with its ring and the arm that carries it.</summary>
internal sealed record RotorShape(Vector3 Hub, float Radius)
{
    private const int BladeCount = 3;

    public void AddTo(VehicleBuilder vehicle)
    {
        vehicle.UseSecondaryPaint();
        // The arm starts at 80% of the hub's z, so it slants outwards: a hub at z = 2 has its arm
        // begin at 1.6.
        vehicle.AddLimb(new(0.4f, 0.95f, Hub.Z * 0.8f), Hub, width: 0.5f, depth: 0.2f, taper: 0.7f);
        AddRing(vehicle);
        vehicle.AddSideLamp(Hub + new Vector3(Radius * 1.03f, -0.03f, 0), new(0.05f, 0.12f, 0.5f), bracketOffset: new(-0.08f, 0, 0));
        vehicle.AddMovingPart(JointKind.Rotor, Hub, () => AddBlades(vehicle));
    }

    /// <summary>Adds the ring. From far away, it is a bowl with a dark bottom.</summary>
    private void AddRing(VehicleBuilder vehicle)
    {
        const float height = 0.33f, bandHeight = 0.2f;
        // The blades reach 0.44 + 0.82 / 2 = 0.85 of the radius, so the inner wall at 0.87 leaves
        // them a narrow gap. Change these factors together.
        float bandRadius = Radius * 1.04f, innerRadius = Radius * 0.87f, bottomRadius = Radius * 0.98f;
        var centre = Hub - Vector3.UnitY * 0.16f;
        var bandColor = vehicle.Paints.Accent;
        vehicle.UseMainPaint();
        // The simple profile starts at radius 0, which closes the bottom. The full one climbs the
        // outside, crosses the rim, descends the inside and ends at its first point, which gives a
        // hollow ring.
        if (vehicle.IsLowDetail)
            vehicle.Mesh.AddLathe(centre, Vector3.UnitY, sideCount: 7,
                new Ring(0, 0, VehiclePaints.GapColor), new(0, Radius), new(bandHeight, bandRadius, bandColor), new(height, Radius));
        else
            vehicle.Mesh.AddLathe(centre, Vector3.UnitY, sideCount: 14,
                new Ring(0, bottomRadius), new(bandHeight, bandRadius, bandColor), new(height, Radius, vehicle.Paints.Light),
                new(height, innerRadius, VehiclePaints.GapColor), new(0, innerRadius), new(0, bottomRadius));
    }

    /// <summary>Adds the blades. From far away, they look like a dark disc.</summary>
    private void AddBlades(VehicleBuilder vehicle)
    {
        var mesh = vehicle.Mesh;
        if (vehicle.IsLowDetail)
        {
            // The ring's rim is 0.33 - 0.16 = 0.17 above the hub, so a disc at 0.2 lies just over
            // it and covers the bowl.
            mesh.UsePaint(VehiclePaints.GapColor).AddDisc(Hub + Vector3.UnitY * 0.2f, Vector3.UnitY, Radius * 0.88f, sideCount: 6);
            return;
        }
        mesh.UsePaint(VehiclePaints.Gunmetal);
        mesh.AddLathe(Hub - Vector3.UnitY * 0.14f, Vector3.UnitY, sideCount: 6, new Ring(0, 0.14f), new(0.3f, 0.11f));
        var (centre, size) = (new Vector3(0, 0, Radius * 0.44f), new Vector3(0.2f, 0.035f, Radius * 0.82f));
        // Order matters, as the leftmost matrix applies first: the blade tilts about its own
        // length by 0.24 radians, about 14 degrees, then turns to its place around the hub's axis,
        // and only then moves to the hub. Moving it earlier would swing it around the model's
        // origin.
        var (pitch, translation) = (Matrix4x4.CreateRotationZ(0.24f), Matrix4x4.CreateTranslation(Hub + Vector3.UnitY * 0.06f));
        for (var i = 0; i < BladeCount; i++)
        {
            var rotation = Matrix4x4.CreateRotationY(i * MathF.Tau / BladeCount + 0.4f);
            mesh.WithTransform(pitch * rotation * translation, () => mesh.AddBox(centre, size));
        }
    }
}
