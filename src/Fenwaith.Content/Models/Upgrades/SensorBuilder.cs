/*
 * Stacks a base plate, a mast, a head and a tilted dish, and adds sensors to the head in later
 * stages. The dish radius grows with the stage and sets the height of the dish as well as the
 * place of its horn. AddDish and AddFlatAntennaPair build their parts around the origin inside a
 * transform, so the measurements in AddBowl, AddHorn and AddFlatAntenna are relative to the part
 * and not to the vehicle.
 */
namespace Fenwaith.Content;

/// <summary>Builds a dish antenna on a mast. Later stages add an optical sensor, and flat antennas on each side.</summary>
internal sealed class SensorBuilder(VehicleDesign design, int stage) : UpgradeBuilder(design, stage)
{
    private const float MastHeight = 0.72f;
    private readonly float _dishRadius = 0.44f + 0.1f * stage;

    private bool HasOpticalSensor => Stage >= 2;

    /// <summary>The third stage has one pair of flat antennas, and the fourth one two.</summary>
    private int FlatAntennaPairCount => Stage - 2;

    protected override void AddParts()
    {
        AddMast();
        AddMainBody(new(0, MastHeight + 0.08f, 0), new(0.6f, 0.36f, 0.76f), sharpness: 0.5f); // the head
        // A larger dish is mounted higher, to make room for its lower half: a radius of 0.54 gives
        // 1.344, and 0.84 gives 1.524.
        var dishHeight = MastHeight + 0.3f + _dishRadius * 0.6f;
        Mesh.UsePaint(Paints.Accent);
        // the post of the dish
        AddLimb(new(0, MastHeight + 0.1f, -0.1f), new(0, dishHeight, -0.1f), width: 0.24f, depth: 0.24f, taper: 1);
        AddDish(new(0, dishHeight, 0.12f), pitch: 0.3f);
        if (HasOpticalSensor) AddEye(new(0, MastHeight + 0.1f, 0.4f), width: 0.3f);
        // The count is -1 in stage 1 and 0 in stage 2, and the loop doesn't run for either.
        for (var i = 0; i < FlatAntennaPairCount; i++) AddFlatAntennaPair(i);
    }

    private void AddMast()
    {
        AddBasePlate(radius: 0.66f);
        UseSecondaryPaint().AddLathe(default, Vector3.UnitY, sideCount: 10,
            new Ring(Distance: 0.18f, Radius: 0.4f), new(0.34f, 0.2f), new(MastHeight, 0.16f));
        Mesh.UsePaint(Paints.Accent);
        // Stripes are 0.05 high and 0.09 apart. The fourth ends at 0.7, just below the mast's top
        // at 0.72, so a fifth wouldn't fit. Their radius is slightly larger than the mast's, which
        // keeps them visible.
        for (var i = 0; i < StripeCount; i++)
            Mesh.AddLathe(new(0, 0.38f + 0.09f * i, 0), Vector3.UnitY, sideCount: 10, new Ring(0, 0.215f), new(0.05f, 0.21f));
    }

    private void AddFlatAntennaPair(int index)
    {
        // The second pair sits 0.36 further out than the first, at x = 1.08.
        var position = new Vector3(0.72f + 0.36f * index, MastHeight + 0.06f, 0);
        Mesh.WithMirroredCopy(() =>
        {
            // the bracket between the antenna and the mast
            UseSecondaryPaint().AddBox(position + new Vector3(-0.3f, 0, -0.04f), new(0.6f, 0.12f, 0.12f), bevel: 0.02f);
            // Each antenna turns outwards about its own centre before it is moved into place. The
            // outer pair turns further, by 0.55 instead of 0.25 radians, and sits 0.08 further
            // back.
            var transform = Matrix4x4.CreateRotationY(0.25f + 0.3f * index)
                * Matrix4x4.CreateTranslation(position + new Vector3(0.02f, 0, -0.08f * index));
            Mesh.WithTransform(transform, () => AddFlatAntenna(width: 0.32f, height: 0.78f));
        });
    }

    private void AddFlatAntenna(float width, float height)
    {
        UseMainPaint().AddBox(default, new(width, height, 0.1f), bevel: 0.03f);
        Mesh.UsePaint(Paints.Accent);
        // The three panels are 0.3 of the height apart and 0.22 high, so strips of the main paint
        // show between them. They stand 0.03 proud of the body's front.
        for (var i = 0; i < 3; i++) Mesh.AddBox(new(0, (i - 1) * height * 0.3f, 0.06f), new(width * 0.74f, height * 0.22f, 0.04f));
    }

    /// <summary>Adds a dish antenna with its feed horn. Its shape depends on the nation.</summary>
    private void AddDish(Vector3 position, float pitch)
    {
        // The fewer sides the dish has, the larger its rim: a dish radius of 0.54 becomes about
        // 0.57 with six sides and 0.67 with four.
        var (sideCount, rimRadius) = Design.Nation switch
        {
            TankNation.Russia => (14, _dishRadius),
            TankNation.Germany => (6, _dishRadius * 1.06f),
            _ => (4, _dishRadius * 1.24f),
        };
        var rimColor = IsLastStage ? VehiclePaints.Gold : Paints.Accent;
        // The dish tilts upwards about its own centre and is then moved to the top of the post.
        Mesh.WithTransform(Matrix4x4.CreateRotationX(-pitch) * Matrix4x4.CreateTranslation(position), () =>
        {
            AddBowl(sideCount, rimRadius, rimColor);
            AddHorn(rimColor);
        });
    }

    private void AddBowl(int sideCount, float rimRadius, Color rimColor)
    {
        // One profile makes both faces of the bowl: the distance grows along the outside up to the
        // rim at 0.35, then falls again along the inside to 0.
        UseMainPaint().AddLathe(default, Vector3.UnitZ, sideCount,
            new Ring(-0.1f, 0.1f, Paints.Secondary),
            new(0.08f, rimRadius * 0.66f, Paints.Secondary),
            new(0.26f, rimRadius, rimColor),
            new(0.35f, rimRadius, rimColor),
            new(0.32f, rimRadius * 0.9f, Paints.Light),
            new(0.14f, rimRadius * 0.62f),
            new(0, 0.08f));
    }

    private void AddHorn(Color color)
    {
        const int strutCount = 3;
        const float strutRadius = 0.03f;
        // The horn moves out with the dish's size, from about 0.39 in stage 1 to 0.6 in stage 4.
        // It ignores the rim's widening for the nation.
        var hornPosition = new Vector3(0, 0, _dishRadius * 0.72f);
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        for (var i = 0; i < strutCount; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / strutCount);
            // The struts start at 0.84 of the dish radius, near the bowl's inner surface, and meet
            // at the horn.
            var strutBase = new Vector3(sin * _dishRadius * 0.84f, cos * _dishRadius * 0.84f, 0.24f);
            var strut = hornPosition - strutBase;
            Mesh.AddLathe(strutBase, strut, sideCount: 4, new Ring(0, strutRadius), new(strut.Length(), strutRadius));
        }
        Mesh.UsePaint(color)
            .AddLathe(hornPosition, -Vector3.UnitZ, sideCount: 8, new Ring(-0.08f, 0.07f), new(0.02f, 0.12f), new(0.14f, 0.07f));
    }
}
