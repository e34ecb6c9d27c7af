/*
 * Assembles the mesh of a robot on a trike, in metres with the ground at y = 0. AddParts is the
 * entry point: it builds the chassis outside any joint, then the torso and head, which follow the
 * turret joint. The inherited AddTorso sets the gun's pivot and mount and enters that joint
 * itself, while the head needs an explicit WithJoint call. Parts that exist on both sides are
 * written once for positive x and mirrored. Paint is state of the mesh, so each part takes the
 * colour chosen last.
 */
namespace Fenwaith.Content;

/// <summary>Builds robots that ride on a trike: two large wheels in front, and two small ones at the back.</summary>
internal sealed class RidingRobotBuilder(VehicleDesign design, bool isLowDetail)
    : TorsoRobotBuilder(design, isLowDetail, torsoCentre: new(0, 2.72f, 0.04f), torsoSize: new(1.62f, 1.12f, 1.5f))
{
    /// <summary>
    /// Each hub takes its radius as its height, so the tyres touch the ground; a new radius moves
    /// the hub along.
    /// </summary>
    private const float FrontWheelRadius = 0.95f, RearWheelRadius = 0.46f;

    // the wheels of the right side
    private static readonly Vector3 _frontHub = new(1.22f, FrontWheelRadius, 0.42f), _rearHub = new(0.62f, RearWheelRadius, -1.75f);

    /// <summary>
    /// The torso's underside is at 2.72 - 1.12 / 2 = 2.16, and a ring 0.12 high from here ends at
    /// 2.18, which leaves no gap.
    /// </summary>
    private const float WaistHeight = 2.06f;

    protected override void AddParts()
    {
        Mesh.WithMirroredCopy(AddWheels);
        AddFrame();
        AddTurretRing(new(0, WaistHeight, 0), bottom: WaistHeight, radius: 0.46f, height: 0.12f);
        AddTorso(sharpness: 0.5f);
        Mesh.WithJoint(TurretJoint, AddHead);
    }

    private void AddWheels()
    {
        AddWheel(_frontHub, FrontWheelRadius, width: 0.46f);
        AddWheel(_rearHub, RearWheelRadius, width: 0.34f);
        UseSecondaryPaint();
        AddLimb(new(0.5f, 1.15f, -0.2f), _rearHub with { Y = 0.5f }, width: 0.26f, depth: 0.3f);
        // The points form one closed loop, backwards along the top and forwards again below. The
        // wheel's top is at 2 * 0.95 = 1.9, so the underside at 1.95 clears it by 0.05; a larger
        // wheel needs a higher mudguard.
        UseMainPaint().AddPlate(startX: 0.98f, endX: 1.48f, chamfer: 0.05f,
            new SidePoint(Z: 1.1f, Y: 1.78f), new(0.72f, 2.04f), new(0.1f, 2.04f), new(-0.42f, 1.74f), // the mudguard's upper side
            new(-0.3f, 1.7f), new(0.14f, 1.95f), new(0.68f, 1.95f), new(1.02f, 1.72f)); // its underside
        Mesh.UseTintedGlow().AddLathe(_frontHub with { X = 1.44f }, Vector3.UnitX, sideCount: 6,
            new Ring(Distance: 0, Radius: 0.14f), new(0.04f, 0.14f));
    }

    private void AddFrame()
    {
        // The axle runs from x = -1 to 1 in one piece, so AddFrame must not be mirrored.
        const float halfAxleLength = 1;
        Mesh.UsePaint(VehiclePaints.Gunmetal).AddLathe(_frontHub with { X = -halfAxleLength }, Vector3.UnitX, GetSideCount(8),
            new Ring(0, 0.2f), new(2 * halfAxleLength, 0.2f));
        UseSecondaryPaint().AddHull(
        [
            //  z       half width  bottom  top    corner cut
            new(1.05f,  0.42f,      0.85f,  1.15f, 0.08f),
            new(0.6f,   0.72f,      0.62f,  1.5f,  0.16f),
            new(-0.6f,  0.72f,      0.75f,  1.55f, 0.16f),
            new(-1.15f, 0.45f,      0.95f,  1.4f,  0.12f),
        ]);
        AddLimb(new(0, 1.2f, -0.9f), new(0, 1.6f, -1.9f), width: 0.5f, depth: 0.4f, taper: 1); // from the body to the engine
        AddEngine(new(0, 1.7f, -2.05f), new(0.9f, 0.64f, 0.8f), jetCount: 2);
        UseMainPaint();
        AddLimb(new(0, 1.3f, 0.1f), new(0, 2.1f, 0.02f), width: 0.9f, depth: 0.8f, taper: 0.9f); // seat
    }

    /// <summary>
    /// The torso ends at 2.72 + 0.56 = 3.28 and the head starts at 3.46 - 0.21 = 3.25, so it sinks
    /// in slightly.
    /// </summary>
    private void AddHead()
    {
        AddMainBody(new(0, 3.46f, 0.16f), new(0.62f, 0.42f, 0.72f), sharpness: 0.6f);
        AddEye(new(0, 3.47f, 0.5f), width: 0.34f);
    }
}
