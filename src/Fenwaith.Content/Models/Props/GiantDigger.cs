/*
 * Puts together the digger's turning part from fixed coordinates, into the one mesh builder that
 * the instance holds. AddSuperstructure adds everything but the bucket wheel, which callers get
 * from AddBucketWheel; the static collider method needs no paint. The paint chosen last stays in
 * force on the builder, so each step picks its own before it adds shapes. Details on walls and the
 * collider reuse the house's dimensions, but mast feet, cable ends and cabin have literal
 * positions that must be moved by hand.
 */
namespace Fenwaith.Content;

/// <summary>
/// The upper part of a giant digger: a house that turns on the <see cref="DiggerUndercarriage"/>, a mast, and two arms, of which one
/// carries the bucket wheel. It faces along z, and the ground is at y = 0.
/// </summary>
internal sealed class GiantDigger(MeshBuilder mesh, Color paint)
{
    // the house with the engines and the driver's cabin
    private static readonly Vector3 _houseCentre = new(0, 11.8f, -4), _houseSize = new(13, 7.2f, 15);
    /// <summary>
    /// Static fields are initialised in textual order, so these must stay below the centre and
    /// size: 11.8 + 3.6 = 15.4 for the roof, -4 - 7.5 = -11.5 for the rear.
    /// </summary>
    private static readonly float _houseTop = _houseCentre.Y + _houseSize.Y / 2, _houseRearZ = _houseCentre.Z - _houseSize.Z / 2;
    private const float WheelArmEnd = 46; // Z coordinate at which the arm ends that carries the bucket wheel
    private static readonly Vector3 _mastTop = new(0, 41, -7), _wheelCentre = new(0, 10, 50), _counterweight = new(0, 16, -41);

    private static readonly DiggerArm _wheelArm = new(new(2.6f, 10, 2), new(1.8f, 9.6f, WheelArmEnd), RootHeight: 3.6f, TipHeight: 1.8f);
    /// <summary>
    /// The tip at z = -40 is hidden in the counterweight, which spans z = -45 to -37.
    /// </summary>
    private static readonly DiggerArm _counterweightArm = new(new(3, 14, -10), new(2.8f, 15.5f, -40), RootHeight: 2.6f, TipHeight: 2.2f);

    public void AddSuperstructure()
    {
        AddHouse();
        _wheelArm.AddTo(mesh, paint);
        _counterweightArm.AddTo(mesh, paint);
        AddCounterweight();
        AddMast();
    }

    /// <summary>
    /// A single convex outline: it slopes from the roof at z = 2 down to the end of the wheel's
    /// arm. Mast, counterweight and bucket wheel are left out.
    /// </summary>
    public static void AddSuperstructureCollider(MeshBuilder mesh) => mesh.AddPlate(startX: -3, endX: 3, chamfer: 0.1f,
        new SidePoint(Z: -11, Y: 8.4f), new(WheelArmEnd, 9.2f), new(WheelArmEnd, 12), new(2, _houseTop), new(-11, _houseTop));

    public void AddBucketWheel()
    {
        const int bucketCount = 10;
        const float width = 3, radius = 7.8f, hubRadius = 4;
        mesh.UsePaint(PropColors.Steel).AddLathe(_wheelCentre - Vector3.UnitX * (width / 2), Vector3.UnitX, sideCount: bucketCount * 2,
            new Ring(Distance: 0, Radius: 0.1f), new(0, hubRadius, paint), new(0, radius), // one side, painted outside the hub
            new(width, radius, paint), new(width, hubRadius), new(width, 0.1f)); // the other side
        for (var i = 0; i < bucketCount; i++)
        {
            mesh.UsePaint(i % 2 == 0 ? PropColors.Steel.Shade(0.8f) : PropColors.Steel);
            var rotation = Matrix4x4.CreateRotationX(i * MathF.Tau / bucketCount);
            // Rotates first, about the origin, and then moves to the hub; the reverse order would
            // swing buckets around the digger's origin. Outer corners are about 9.98 from the
            // axis, which is 10 above the ground, so they just clear it.
            mesh.WithTransform(rotation * Matrix4x4.CreateTranslation(_wheelCentre), AddBucket);
        }

        void AddBucket() => mesh.AddPlate(startX: -2, endX: 2, chamfer: 0.15f,
            new SidePoint(-1.4f, 7.2f), new(1.5f, 7.2f), new(1.9f, 9.8f), new(-0.4f, 9.3f));
    }

    private void AddHouse()
    {
        mesh.UsePaint(paint).AddBox(_houseCentre, _houseSize, bevel: 0.5f);
        // Wider than the house by 0.05 on either side, but shorter, so the glass shows only on the
        // side walls.
        mesh.UsePaint(PropColors.Glass).AddBox(_houseCentre with { Y = 13 }, new(_houseSize.X + 0.1f, 1.7f, 11)); // windows
        mesh.WithMirroredCopy(() => mesh.AddToWall(new(Facing.Right, _houseSize.X / 2), AddHouseSide));
        mesh.AddToWall(new(Facing.Back, -_houseRearZ), () => mesh.AddVent(0, 11, width: 8, height: 1.8f, PropColors.Steel));
        AddCabin();
    }

    /// <summary>
    /// On the right wall, x is -z: the door at 8.6 is at z = -8.6, near the rear.
    /// </summary>
    private void AddHouseSide()
    {
        mesh.AddVent(2.4f, 10.2f, width: 5, height: 1.5f, PropColors.Steel);
        mesh.AddDoor(x: 8.6f, footHeight: 8.4f, PropColors.Steel, PropColors.Cabin);
    }

    private void AddCabin()
    {
        const float x = 5.6f;
        mesh.UsePaint(PropColors.Cabin).AddBox(new(x, 12, 7.5f), new(3.6f, 3.6f, 4.4f), bevel: 0.3f);
        mesh.UsePaint(PropColors.Glass).AddBox(new(x, 12.4f, 9.75f), new(3, 1.8f, 0.1f));
    }

    private void AddCounterweight()
    {
        mesh.UsePaint(PropColors.Steel).AddBox(_counterweight, new(10, 8, 8), bevel: 0.5f);
        mesh.UsePaint(paint).AddBox(_counterweight - Vector3.UnitY, new(10.2f, 1.4f, 8.2f)); // a stripe around it
    }

    /// <summary>
    /// The feet at y = 15 are sunk 0.4 into the roof.
    /// </summary>
    private void AddMast()
    {
        const float footX = 4.8f, footHeight = 15;
        // two on the wheel's arm, and one on the other arm
        Vector3[] cableEnds = [new(1.8f, 12, 44), new(2.3f, 13.6f, 22), new(3, 18, -39)];
        mesh.WithMirroredCopy(() =>
        {
            mesh.UsePaint(paint);
            Beam.Add(mesh, new(footX, footHeight, -2), _mastTop + Vector3.UnitX * 1.4f, width: 0.9f);
            Beam.Add(mesh, new(footX, footHeight, -10), _mastTop + Vector3.UnitX * 1.4f, width: 0.6f);
            mesh.UsePaint(PropColors.Cable);
            foreach (var cableEnd in cableEnds) Beam.Add(mesh, _mastTop + Vector3.UnitX, cableEnd, width: 0.24f);
        });
        mesh.UsePaint(paint);
        // Widths follow the front legs, which converge: at y = 22 these are about 3.9 from the
        // middle, hence 7.6.
        AddCrossPiece(y: 22, width: 7.6f);
        AddCrossPiece(y: 30, width: 5.4f);
        mesh.UsePaint(PropColors.Cabin).AddBox(_mastTop, new(4.4f, 1.6f, 2.4f), bevel: 0.3f);

        void AddCrossPiece(float y, float width) => mesh.AddBox(new(0, y, -4.6f), new(width, 0.7f, 0.7f));
    }
}
