/*
 * Builds one rocket box centred on the origin, with the rockets pointing along +Z, so the caller
 * has to set the transform that puts it on the vehicle. AddParts lays down the casing, adds the
 * extras of the stage, then gives each tube of the launcher a mouth at the front and an exhaust at
 * the back. Everything goes into the mesh of the builder passed in. AddCasing takes whatever paint
 * is selected at that moment, so its callers choose the paint first.
 */
namespace Fenwaith.Content;

/// <summary>Adds a rocket box around the origin. Later stages have more parts, up to a golden collar.</summary>
/// <param name="cellSize">Width and height of the space for each rocket tube.</param>
internal sealed class RocketBox(ModelBuilder builder, int stage, Vector3 size, float cellSize)
{
    private const float MagazineLength = 0.26f;

    private readonly RocketLauncher _launcher = builder.Design.Armament.Launcher;

    private MeshBuilder Mesh => builder.Mesh;
    private VehiclePaints Paints => builder.Paints;
    /// <summary>
    /// The stage checks are cumulative: a later stage keeps the plates and the magazine of the
    /// earlier ones.
    /// </summary>
    private bool HasSidePlates => stage >= 2;
    private bool HasMagazine => stage >= 3;
    private bool IsLastStage => stage == UpgradableItem.StageCount;
    private float FrontZ => size.Z / 2;
    private float RearZ => -size.Z / 2;

    public void AddParts()
    {
        AddLayers();
        if (HasSidePlates) Mesh.WithMirroredCopy(AddSidePlate);
        if (HasMagazine)
        {
            AddMagazine();
            AddHood();
        }
        if (IsLastStage) AddCollar();
        for (var i = 0; i < _launcher.TubesPerBox; i++)
        {
            var position = _launcher.GetTubeCell(i) * cellSize;
            // A tube is 0.84 of its cell wide, which leaves 0.16 of a cell between neighbours.
            AddTube(new(position, FrontZ), radius: cellSize * 0.42f);
            AddExhaust(position);
        }
    }

    private void AddLayers()
    {
        const float frameLength = 0.14f, stripeStart = 0.25f, stripeEnd = 0.4f;
        builder.UseMainPaint();
        AddCasing(size, RearZ, FrontZ - frameLength);
        builder.UseSecondaryPaint();
        AddCasing(size, FrontZ - frameLength, FrontZ, margin: 0.03f);
        Mesh.UsePaint(Paints.Accent);
        // The stripe overlaps the main casing lengthwise, so only its margin of 0.02 lifts it
        // clear of that surface and makes it visible.
        AddCasing(size, FrontZ - stripeEnd, FrontZ - stripeStart, margin: 0.02f);
    }

    private void AddCollar()
    {
        Mesh.UsePaint(VehiclePaints.Gold);
        // The collar lies partly over the front frame, whose margin is 0.03, and needs its larger
        // margin to stand out from it.
        AddCasing(size, FrontZ - 0.16f, FrontZ - 0.06f, margin: 0.07f);
    }

    /// <summary>Adds a section of a box, in the nation's style.</summary>
    /// <param name="margin">Metres by which the section is thicker than the box, on each side.</param>
    private void AddCasing(Vector3 boxSize, float startZ, float endZ, float margin = 0)
    {
        var (halfWidth, halfHeight) = (boxSize.X / 2 + margin, boxSize.Y / 2 + margin);
        // The cuts are fixed lengths that don't scale with the box, so a smaller section such as
        // the magazine looks more strongly chamfered.
        var (topCut, bottomCut) = GetCornerCuts(builder.Design.Nation);
        var start = new HullSection(startZ, halfWidth, Bottom: -halfHeight, Top: halfHeight, topCut, bottomCut);
        Mesh.AddHull(start, start with { Z = endZ });
    }

    /// <summary>Returns how much is cut off at the upper and the lower corners: width and height in metres.</summary>
    private static (Vector2 Top, Vector2 Bottom) GetCornerCuts(TankNation nation) => nation switch
    {
        TankNation.Russia => (new(0.12f), new(0.12f)),
        TankNation.Germany => (new(0.16f, 0.1f), new(0.05f)),
        _ => (new(0.035f), new(0.035f)),
    };

    private void AddSidePlate()
    {
        const float tipLength = 0.16f, bevel = 0.02f;
        // The plate is an arrow that points forwards. Its tip stops 0.5 behind the front, which is
        // 0.1 short of the accent stripe.
        var (plateRearZ, tipZ, halfHeight) = (RearZ + 0.1f, FrontZ - 0.5f, size.Y * 0.3f);
        builder.UseTrimmedPaint(Paints.Light).AddPlate(startX: size.X / 2 - 0.02f, endX: size.X / 2 + 0.07f, bevel,
            new SidePoint(Z: plateRearZ, Y: -halfHeight), new(plateRearZ, halfHeight),
            new(tipZ - tipLength, halfHeight), new(tipZ, 0), new(tipZ - tipLength, -halfHeight));
    }

    private void AddMagazine()
    {
        builder.UseSecondaryPaint();
        // The magazine continues the box backwards from its rear face, so the exhausts have to
        // move back by the same length.
        AddCasing(size with { X = size.X * 0.8f, Y = size.Y * 0.7f }, RearZ - MagazineLength, RearZ);
    }

    /// <summary>
    /// The hood rests on the top of the casing and juts out 0.29 beyond the front, over the tube
    /// mouths.
    /// </summary>
    private void AddHood() => builder.UseTrimmedPaint(Paints.Light)
        .AddBox(new(0, size.Y / 2 + 0.06f, FrontZ - 0.02f), new(size.X * 0.86f, 0.12f, 0.62f), bevel: 0.03f);

    private void AddTube(Vector3 position, float radius)
    {
        const float rimLength = 0.05f;
        var innerRadius = radius * 0.76f;
        var rimColor = VehiclePaints.Gunmetal;
        if (HasSidePlates) rimColor = Paints.Light;
        // This check has to come after the one for the side plates, because the last stage passes
        // both.
        if (IsLastStage) rimColor = VehiclePaints.Gold;
        // The profile runs forwards to the rim, steps inwards and returns almost to the box, which
        // makes the mouth hollow.
        Mesh.UsePaint(VehiclePaints.GapColor).AddLathe(position, Vector3.UnitZ, sideCount: 8,
            new Ring(Distance: 0, Radius: radius, VehiclePaints.Gunmetal),
            new(rimLength, radius, rimColor), new(rimLength, innerRadius), new(0.01f, innerRadius));
        // The nose lengthens with the stage. Its tip is at 0.1 in stage 1 and 0.22 in stage 4,
        // ahead of the rim at 0.05.
        Mesh.UsePaint(HasMagazine ? Paints.Accent : Paints.Light).AddLathe(position, Vector3.UnitZ, sideCount: 6, // the rocket's nose
            new Ring(0.01f, radius * 0.56f), new(0.02f + 0.02f * stage, radius * 0.5f), new(0.06f + 0.04f * stage, 0));
    }

    private void AddExhaust(Vector2 tubePosition)
    {
        // The magazine is narrower and lower than the box, so the exhausts are drawn towards the
        // centre to stay on its rear face.
        var (z, scale) = HasMagazine ? (RearZ - MagazineLength, 0.7f) : (RearZ, 1);
        Mesh.UsePaint(VehiclePaints.GapColor).AddLathe(new(tubePosition * scale, z), -Vector3.UnitZ, sideCount: 6,
            new Ring(0, cellSize * 0.2f, VehiclePaints.Gunmetal.Shade(1.3f)), new(0.1f, cellSize * 0.3f * scale));
    }
}
