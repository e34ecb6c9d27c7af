/*
 * Sizes the rocket box from the launcher's rows, columns and box count, then mounts one box
 * between two brackets or a pair on either side of a post. The constructor fixes the measurements
 * that AddParts and its helpers read, and RocketBox adds the box itself to this builder's mesh.
 */
namespace Fenwaith.Content;

/// <summary>Builds the vehicle's rocket boxes on a swivel mount. The last stage also has a sight.</summary>
internal sealed class LauncherBuilder : UpgradeBuilder
{
    private readonly Vector3 _boxSize;
    private readonly RocketBox _box;
    private readonly float _axleHeight;

    public LauncherBuilder(VehicleDesign design, int stage) : base(design, stage)
    {
        const float maxCellSize = 0.46f, maxWidth = 1.7f, maxHeight = 1.3f, casingThickness = 0.14f;
        var launcher = design.Armament.Launcher;
        // The tightest limit wins. Two boxes of four columns and two rows give min(0.46, 1.7 / 8,
        // 1.3 / 2) = 0.2125, so each box is 4 * 0.2125 + 0.14 = 0.99 wide.
        var cellSize = MathF.Min(maxCellSize,
            MathF.Min(maxWidth / (launcher.ColumnCount * launcher.BoxCount), maxHeight / launcher.RowCount));
        var length = 1.3f + 0.1f * stage;
        _boxSize = new(launcher.ColumnCount * cellSize + casingThickness, launcher.RowCount * cellSize + casingThickness, length);
        // Before it is tilted, the underside of the box is 0.5 above the ground, whatever its
        // height.
        _axleHeight = _boxSize.Y / 2 + 0.5f;
        _box = new(this, stage, _boxSize, cellSize);
    }

    private bool HasTwoBoxes => Design.Armament.Launcher.BoxCount == 2;

    protected override void AddParts()
    {
        const float pitch = 0.16f, minBaseRadius = 0.74f;
        // A single box has brackets that reach 0.24 beyond its side, so the base grows to 0.3
        // beyond it.
        AddBasePlate(HasTwoBoxes ? minBaseRadius : MathF.Max(minBaseRadius, _boxSize.X / 2 + 0.3f));
        UseSecondaryPaint().AddLathe(default, Vector3.UnitY, sideCount: 12, new Ring(Distance: 0.18f, Radius: 0.5f), new(0.3f, 0.42f));
        if (HasTwoBoxes) AddPost();
        else Mesh.WithMirroredCopy(AddBracket);
        // The box tilts about its own centre, then rises to the axle. The negative angle lifts the
        // front (+Z) end.
        Mesh.WithTransform(Matrix4x4.CreateRotationX(-pitch) * Matrix4x4.CreateTranslation(0, _axleHeight, 0), () =>
        {
            if (!HasTwoBoxes) _box.AddParts();
            else Mesh.WithMirroredCopy(() => Mesh.WithTransform(Matrix4x4.CreateTranslation(_boxSize.X / 2 + 0.2f, 0, 0), _box.AddParts));
        });
    }

    private void AddPost()
    {
        const float bottom = 0.2f;
        // In the last stage the post rises past the box's untilted top, so that the sensor on it
        // can look over the boxes.
        var top = _axleHeight + (IsLastStage ? _boxSize.Y / 2 + 0.14f : 0.4f);
        UseSecondaryPaint().AddBox(new(0, (bottom + top) / 2, 0), new(0.36f, top - bottom, 0.5f), bevel: 0.05f, taper: 0.9f);
        if (IsLastStage) AddRoofSensor(new(0, top, 0), width: 0.3f);
    }

    private void AddBracket()
    {
        var x = _boxSize.X / 2 + 0.08f;
        UseSecondaryPaint().AddPlate(x, endX: x + 0.16f, chamfer: 0.03f,
            new SidePoint(Z: 0.36f, Y: 0.16f), new(0.16f, _axleHeight + 0.12f), new(-0.16f, _axleHeight + 0.12f), new(-0.36f, 0.16f));
        AddKnuckle(new(x + 0.02f, _axleHeight, 0), radius: 0.13f, width: 0.4f, Stage >= 2 ? Paints.Accent : null);
    }
}
