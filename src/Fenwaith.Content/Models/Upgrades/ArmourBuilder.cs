namespace Fenwaith.Content;

/// <summary>Builds a shield on a rack. Later stages add a second plate, shields at the sides, and a golden frame.</summary>
internal sealed class ArmourBuilder(VehicleDesign design, int stage) : UpgradeBuilder(design, stage)
{
    // The shield is a stack of plates. These are their positions from the back to the front, in metres.
    private const float GoldenFrameBack = -0.12f, GoldenFrame = -0.08f, MainPlateRim = -0.05f, MainPlate = 0;
    private const float SecondPlateBase = 0.04f, SecondPlate = 0.1f;

    private readonly ShieldShape _shape = ShieldShape.GetShape(design.Nation);

    private bool HasSecondPlate => Stage >= 2;
    private bool HasSideShields => Stage >= 3;

    protected override void AddParts()
    {
        var size = 0.8f + 0.03f * Stage + 0.1f * Design.TierFraction;
        Mesh.WithTransform(Matrix4x4.CreateScale(size), () =>
        {
            AddRack();
            Mesh.WithTransform(Matrix4x4.CreateRotationX(-0.14f) * Matrix4x4.CreateTranslation(0, 0.2f, 0), AddShields);
        });
    }

    private void AddRack()
    {
        const float postX = 0.44f, postWidth = 0.14f, footHeight = 0.12f;
        Mesh.WithMirroredCopy(() =>
        {
            Mesh.UsePaint(VehiclePaints.Gunmetal).AddBox(new(postX, 0.08f, -0.2f), new(0.2f, 0.16f, 1.4f), bevel: 0.03f);
            AddLimb(new(postX, footHeight, -0.78f), new(postX, 1.5f, -0.24f), postWidth, postWidth, taper: 1);
            AddLimb(new(postX, footHeight, 0.2f), new(postX, 0.8f, 0), postWidth, postWidth, taper: 1);
        });
        UseSecondaryPaint().AddBox(new(0, 0.16f, 0.16f), new(1.1f, 0.2f, 0.3f), bevel: 0.03f);
    }

    private void AddShields()
    {
        if (HasSideShields) AddSideShields();
        if (IsLastStage) AddGoldenFrame();
        AddCrossPieces();
        AddMainPlates();
        if (HasSecondPlate) AddSecondPlate();
        AddBoss();
    }

    /// <summary>Adds two plates behind the others. Of the golden one, only the rim is visible.</summary>
    private void AddGoldenFrame()
    {
        AddPlate(VehiclePaints.Gold, relativeSize: 1.1f, GoldenFrame, hasTrim: false);
        AddPlate(Paints.Secondary, relativeSize: 1.05f, GoldenFrameBack);
    }

    private void AddCrossPieces()
    {
        const float lowerHeight = 0.7f, upperHeight = 1.35f;
        UseSecondaryPaint();
        foreach (var height in new[] { lowerHeight, upperHeight })
            Mesh.AddBox(new(0, height, -0.05f), new(1.3f, 0.16f, 0.12f), bevel: 0.03f);
    }

    private void AddMainPlates()
    {
        AddPlate(Paints.Secondary, relativeSize: 1, MainPlateRim);
        AddPlate(Paints.Main, relativeSize: 0.9f, MainPlate);
        AddRivets(relativeSize: 0.72f);
    }

    private void AddSecondPlate()
    {
        AddPlate(Paints.Accent, relativeSize: 0.7f, SecondPlateBase, hasTrim: false);
        AddPlate(Paints.Light, relativeSize: 0.56f, SecondPlate);
    }

    private void AddSideShields()
    {
        var transform = Matrix4x4.CreateScale(0.56f, 0.72f, 0.8f) * Matrix4x4.CreateRotationY(0.75f)
            * Matrix4x4.CreateTranslation(0.86f, 0.36f, -0.3f);
        Mesh.WithMirroredCopy(() => Mesh.WithTransform(transform, () => AddPlate(Paints.Secondary, relativeSize: 1, MainPlate)));
    }

    /// <summary>Adds the boss, the round knob in the middle of the shield.</summary>
    private void AddBoss()
    {
        var position = new Vector3(_shape.CrownPosition, _shape.Bulge + (HasSecondPlate ? 0.16f : 0.06f));
        Mesh.UsePaint(IsLastStage ? VehiclePaints.Gold : Paints.Accent)
            .AddLathe(position, Vector3.UnitZ, sideCount: 8, new Ring(Distance: 0, Radius: 0.24f), new(0.14f, 0.2f), new(0.2f, 0.12f));
    }

    /// <summary>Adds large rivets along the rim of the main plate, one on each edge.</summary>
    /// <param name="relativeSize">Size of the outline on which the rivets lie, relative to the shield's.</param>
    private void AddRivets(float relativeSize)
    {
        var z = 0.12f + _shape.GetBulge(relativeSize);
        Mesh.UsePaint(IsLastStage ? VehiclePaints.Gold : Paints.Light);
        Mesh.WithMirroredCopy(() =>
        {
            for (var i = 0; i + 1 < _shape.HalfOutline.Length; i++)
            {
                var edgeCentre = (_shape.HalfOutline[i] + _shape.HalfOutline[i + 1]) / 2;
                Mesh.AddLathe(new(_shape.MoveToCrown(edgeCentre, relativeSize), z), Vector3.UnitZ, sideCount: 6,
                    new Ring(0, 0.06f), new(0.07f, 0.05f));
            }
        });
    }

    /// <summary>Adds one of several stacked plates. Its shape depends on the nation.</summary>
    /// <param name="relativeSize">Size of the plate relative to the shield's. Plates behind the shield are larger than 1.</param>
    /// <param name="offset">Position in the stack.</param>
    /// <param name="hasTrim">Whether the edges have the colour of the vehicle's trim.</param>
    private void AddPlate(Color color, float relativeSize, float offset, bool hasTrim = true)
    {
        if (hasTrim) UseTrimmedPaint(color);
        else Mesh.UsePaint(color);
        Mesh.AddLoft(_shape.CreatePlate(relativeSize, offset), isEdge: static (band, _) => band == ShieldShape.PlateEdgeBand);
    }
}
