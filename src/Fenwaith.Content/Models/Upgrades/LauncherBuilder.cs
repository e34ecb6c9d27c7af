namespace Fenwaith.Content;

/// <summary>
/// Builds the vehicle's own rocket boxes on a swivel mount. Each stage is longer and adds a large part: plates on the sides, a hood with a
/// magazine behind it, and a golden collar with a sight.
/// </summary>
internal sealed class LauncherBuilder : UpgradeBuilder
{
    private const float MagazineLength = 0.26f;

    /// <summary>Width and height of the space for each rocket tube.</summary>
    private readonly float _cellSize;

    private readonly Vector3 _boxSize;

    /// <summary>Height of the axle about which the boxes are raised and lowered.</summary>
    private readonly float _axleHeight;

    public LauncherBuilder(VehicleDesign design, int stage) : base(design, stage)
    {
        const float maxCellSize = 0.46f, maxWidth = 1.7f, maxHeight = 1.3f, casingThickness = 0.14f;
        var launcher = design.Armament.Launcher;
        _cellSize = MathF.Min(maxCellSize,
            MathF.Min(maxWidth / (launcher.ColumnCount * launcher.BoxCount), maxHeight / launcher.RowCount));
        var length = 1.3f + 0.1f * stage;
        _boxSize = new(launcher.ColumnCount * _cellSize + casingThickness, launcher.RowCount * _cellSize + casingThickness, length);
        _axleHeight = _boxSize.Y / 2 + 0.5f;
    }

    private bool HasTwoBoxes => Design.Armament.Launcher.BoxCount == 2;
    private float FrontZ => _boxSize.Z / 2;
    private float RearZ => -_boxSize.Z / 2;

    protected override void AddParts()
    {
        const float pitch = 0.16f, minBaseRadius = 0.74f;
        AddBasePlate(HasTwoBoxes ? minBaseRadius : MathF.Max(minBaseRadius, _boxSize.X / 2 + 0.3f));
        UseSecondaryPaint().AddLathe(default, Vector3.UnitY, 12, new Vector2(0.18f, 0.5f), new(0.3f, 0.42f));
        if (HasTwoBoxes) AddPost();
        else Mesh.WithMirroredCopy(AddBracket);
        Mesh.WithTransform(Matrix4x4.CreateRotationX(-pitch) * Matrix4x4.CreateTranslation(0, _axleHeight, 0), () =>
        {
            if (!HasTwoBoxes) AddBox();
            else Mesh.WithMirroredCopy(() => Mesh.WithTransform(Matrix4x4.CreateTranslation(_boxSize.X / 2 + 0.2f, 0, 0), AddBox));
        });
    }

    /// <summary>Adds the post between two boxes. In the last stage, it is higher than the boxes and carries a sight.</summary>
    private void AddPost()
    {
        const float bottom = 0.2f;
        var top = _axleHeight + (IsLastStage ? _boxSize.Y / 2 + 0.14f : 0.4f);
        UseSecondaryPaint().AddBox(new(0, (bottom + top) / 2, 0), new(0.36f, top - bottom, 0.5f), 0.05f, 0.9f);
        if (IsLastStage) AddRoofSensor(new(0, top, 0), 0.3f);
    }

    /// <summary>Adds a bracket that holds a single box at its side.</summary>
    private void AddBracket()
    {
        var x = _boxSize.X / 2 + 0.08f;
        UseSecondaryPaint().AddPlate(x, x + 0.16f, 0.03f,
            new(0.36f, 0.16f), new(0.16f, _axleHeight + 0.12f), new(-0.16f, _axleHeight + 0.12f), new(-0.36f, 0.16f));
        AddKnuckle(new(x + 0.02f, _axleHeight, 0), 0.13f, 0.4f, Stage >= 2 ? Paints.Accent : null);
    }

    /// <summary>Adds a rocket box. Its centre is the origin.</summary>
    private void AddBox()
    {
        AddLayers();
        if (Stage >= 2) Mesh.WithMirroredCopy(AddSidePlate);
        if (Stage >= 3)
        {
            AddMagazine();
            AddHood();
        }
        if (IsLastStage) AddCollar();
        for (var i = 0; i < Design.Armament.Launcher.TubesPerBox; i++)
        {
            var position = Design.Armament.Launcher.GetTubeCell(i) * _cellSize;
            AddTube(new(position, FrontZ), _cellSize * 0.42f);
            AddExhaust(position);
        }
    }

    /// <summary>Adds the box itself, a frame around the openings of the tubes, and a stripe behind the frame.</summary>
    private void AddLayers()
    {
        const float frameLength = 0.14f, stripeStart = 0.25f, stripeEnd = 0.4f;
        UseMainPaint();
        AddCasing(_boxSize, RearZ, FrontZ - frameLength);
        UseSecondaryPaint();
        AddCasing(_boxSize, FrontZ - frameLength, FrontZ, margin: 0.03f);
        Mesh.UsePaint(Paints.Accent);
        AddCasing(_boxSize, FrontZ - stripeEnd, FrontZ - stripeStart, margin: 0.02f);
    }

    /// <summary>Adds a golden collar near the front of the box.</summary>
    private void AddCollar()
    {
        Mesh.UsePaint(VehiclePaints.Gold);
        AddCasing(_boxSize, FrontZ - 0.16f, FrontZ - 0.06f, margin: 0.07f);
    }

    /// <summary>Adds a section of a box, in the nation's style.</summary>
    /// <param name="margin">Metres by which the section is thicker than the box, on each side.</param>
    private void AddCasing(Vector3 boxSize, float startZ, float endZ, float margin = 0)
    {
        var (width, height) = (boxSize.X / 2 + margin, boxSize.Y / 2 + margin);
        var (topCut, bottomCut) = Design.Nation switch
        {
            TankNation.Russia => (new Vector2(0.12f), new Vector2(0.12f)),
            TankNation.Germany => (new Vector2(0.16f, 0.1f), new Vector2(0.05f)),
            _ => (new Vector2(0.035f), new Vector2(0.035f)),
        };
        Mesh.AddHull(new(startZ, width, -height, height, topCut, bottomCut), new(endZ, width, -height, height, topCut, bottomCut));
    }

    /// <summary>Adds an armour plate that points forwards.</summary>
    private void AddSidePlate()
    {
        const float tipLength = 0.16f, bevel = 0.02f;
        var (plateRearZ, tipZ, halfHeight) = (RearZ + 0.1f, FrontZ - 0.5f, _boxSize.Y * 0.3f);
        UsePaint(Paints.Light).AddPlate(_boxSize.X / 2 - 0.02f, _boxSize.X / 2 + 0.07f, bevel,
            new(plateRearZ, -halfHeight), new(plateRearZ, halfHeight),
            new(tipZ - tipLength, halfHeight), new(tipZ, 0), new(tipZ - tipLength, -halfHeight));
    }

    private void AddMagazine()
    {
        UseSecondaryPaint();
        AddCasing(_boxSize with { X = _boxSize.X * 0.8f, Y = _boxSize.Y * 0.7f }, RearZ - MagazineLength, RearZ);
    }

    /// <summary>Adds a hood above the openings of the tubes.</summary>
    private void AddHood() => UsePaint(Paints.Light)
        .AddBox(new(0, _boxSize.Y / 2 + 0.06f, FrontZ - 0.02f), new(_boxSize.X * 0.86f, 0.12f, 0.62f), 0.03f);

    /// <summary>Adds the opening of a tube with a rocket in it.</summary>
    private void AddTube(Vector3 position, float radius)
    {
        const float rimLength = 0.05f;
        var innerRadius = radius * 0.76f;
        var rimColor = Stage switch { 1 => VehiclePaints.Gunmetal, UpgradableItem.StageCount => VehiclePaints.Gold, _ => Paints.Light };
        Mesh.UsePaint(VehiclePaints.GapColor).AddLathe(position, Vector3.UnitZ, 8,
            ring => ring switch { 0 => VehiclePaints.Gunmetal, 1 => rimColor, _ => null },
            new(0, radius), new(rimLength, radius), new(rimLength, innerRadius), new(0.01f, innerRadius));
        Mesh.UsePaint(Stage >= 3 ? Paints.Accent : Paints.Light).AddLathe(position, Vector3.UnitZ, 6, // the rocket's nose
            new Vector2(0.01f, radius * 0.56f), new(0.02f + 0.02f * Stage, radius * 0.5f), new(0.06f + 0.04f * Stage, 0));
    }

    /// <summary>Adds the exhaust of a tube at the back of the box, or of the magazine, which is smaller.</summary>
    private void AddExhaust(Vector2 tubePosition)
    {
        var (z, scale) = Stage >= 3 ? (RearZ - MagazineLength, 0.7f) : (RearZ, 1);
        Mesh.UsePaint(VehiclePaints.GapColor).AddLathe(new(tubePosition * scale, z), -Vector3.UnitZ, 6,
            static _ => VehiclePaints.Gunmetal.Shade(1.3f),
            new(0, _cellSize * 0.2f), new(0.1f, _cellSize * 0.3f * scale));
    }
}
