namespace Fenwaith.Content;

/// <summary>The base class of builders for robots with an upper body that turns: a cabin with a gun on each side.</summary>
internal abstract class TorsoRobotBuilder(VehicleDesign design, bool isLowDetail, Vector3 torsoCentre, Vector3 torsoSize)
    : VehicleBuilder(design, isLowDetail)
{
    private const float ShoulderRadius = 0.3f;

    /// <summary>Size of the box that each arm consists of. The cannon sticks out in front.</summary>
    private static readonly Vector3 _armSize = new(0.58f, 0.6f, 1.35f);

    /// <summary>The point about which the right arm is raised and lowered with the gun.</summary>
    private readonly Vector3 _shoulder = new(torsoSize.X / 2 + 0.34f, torsoCentre.Y - torsoSize.Y * 0.14f, torsoCentre.Z);

    /// <summary>Returns a point of the cabin. The coordinates are fractions of its size, measured from its centre.</summary>
    private Vector3 GetPoint(float x, float y, float z) => torsoCentre + new Vector3(torsoSize.X * x, torsoSize.Y * y, torsoSize.Z * z);

    /// <summary>Adds the cabin with its eye, the arms, and rocket boxes on the shoulders.</summary>
    protected void AddTorso(float sharpness)
    {
        Mesh.Joint = TurretJoint;
        AddMainBody(torsoCentre, torsoSize, sharpness);
        AddEye(GetPoint(0, 0.06f, 0.5f) - Vector3.UnitZ * (torsoSize.Z * 0.03f), torsoSize.X * 0.42f, 0.13f);
        AddRoof();
        SetPivot(GunJoint, _shoulder with { X = 0 });
        SetMount(new(0, _shoulder.Y, torsoCentre.Z + 0.78f), length: 1.15f + 0.5f * Design.TierFraction,
            calibre: 0.085f + 0.02f * Design.TierFraction, armOffset: _shoulder.X);
        Mesh.WithMirroredCopy(() =>
        {
            AddArm();
            AddShoulderBox();
        });
    }

    /// <summary>Attaches luggage below and above the lamp on the robot's back, like a rucksack.</summary>
    protected override void AddLuggage(VehicleSurface surface, LuggageBuilder luggage)
    {
        Mesh.Joint = TurretJoint;
        surface.AttachToBack(0, torsoCentre.Y - torsoSize.Y * 0.27f, () => luggage.AddBackLuggage(0.9f));
        surface.AttachToBack(0, torsoCentre.Y + torsoSize.Y * 0.25f, () => luggage.AddSideLuggage(0.8f));
        if (Design.IsLarge) return;
        Mesh.Joint = GunJoint;
        foreach (var side in LuggageBuilder.SideSigns) // emblems on the backs of the arms
            surface.AttachToBack(side * _shoulder.X, _shoulder.Y, () => luggage.AddEmblem(0.4f));
    }

    /// <summary>Adds stripes, a lamp, a grille and an antenna to the roof and the back of the cabin.</summary>
    private void AddRoof()
    {
        Mesh.UsePaint(Paints.Accent);
        for (var i = 0; i < StripeCount; i++)
            Mesh.AddBox(GetPoint(0, 0.48f, -(0.12f + i * 0.075f)),
                new(torsoSize.X * 0.6f, 0.05f + torsoSize.Y * 0.04f, torsoSize.Z * 0.04f));
        AddSideLamp(torsoCentre + new Vector3(0, torsoSize.Y * 0.02f, -torsoSize.Z / 2 - 0.02f), new(torsoSize.X * 0.46f, 0.13f, 0.06f),
            bracketOffset: new(0, 0, 0.3f));
        AddGrille(GetPoint(0, 0.46f - Design.Style.CabinRoofDrop, -0.36f),
            new(torsoSize.X * 0.5f, 0.05f + torsoSize.Y * 0.06f, torsoSize.Z * 0.12f), slatCount: 3);
        if (Design.Tier >= 3) AddAntenna(GetPoint(-0.3f, 0.42f, -0.4f), 0.7f + 0.4f * Design.TierFraction);
    }

    /// <summary>Adds an arm with its shoulder joint.</summary>
    private void AddArm()
    {
        Mesh.Joint = TurretJoint;
        UseSecondaryPaint().AddLathe(_shoulder with { X = torsoSize.X / 2 - 0.12f }, Vector3.UnitX, GetSideCount(10),
            new Ring(0, ShoulderRadius), new(0.3f, ShoulderRadius));
        Mesh.Joint = GunJoint;
        if (Design.Tier >= 7) // shoulder plate
            UsePaint(Paints.Light).AddBox(_shoulder + new Vector3(0.04f, 0.33f, -0.05f), new(0.66f, 0.16f, 1.0f), 0.06f, 0.8f);
        UseMainPaint().AddBox(_shoulder + new Vector3(0, 0, 0.12f), _armSize, 0.1f);
        AddSideLamp(_shoulder + new Vector3(0.3f, 0.04f, 0.05f), new(0.04f, 0.1f, 0.7f), bracketOffset: new(-0.1f, 0, 0));
    }

    /// <summary>Adds a rocket box on a bracket above the shoulder.</summary>
    private void AddShoulderBox()
    {
        Mesh.Joint = TurretJoint;
        RocketBoxes.AddBox(this, GetPoint(0.34f, 0.5f, -0.1f) + new Vector3(0, 0.3f, 0), 0.5f + 0.16f * Design.TierFraction,
            bracketOffset: new(0, -0.45f, 0));
    }
}
