/*
 * Models the truck around its origin from boxes, lathes and one extruded outline for the tipper.
 * AddParts is the only entry point and runs the private steps, which all write to the same mesh
 * builder and choose their own paint. Wheels, tanks and ribs are described for the right side and
 * mirrored, whereas the cabin exists on one side only. The constants tie details to the surfaces
 * that carry them, yet several box sizes are literals that have to be kept in step.
 */
namespace Fenwaith.Content;

/// <summary>A truck as big as a house, which hauls rock. It stands on the origin and faces along z.</summary>
internal sealed class HaulTruck(MeshBuilder mesh, Color paint)
{
    private const float WheelRadius = 1.8f, HubHeight = 1.7f; // the wheels are sunk into the ground a little

    private const float FrontZ = 5.9f;

    // the tipper, which carries the rock
    private const float TipperHalfWidth = 3.5f, TipperRearZ = -6.4f, TipperRearHeight = 4.2f;

    // the driver's cabin, which is on the right
    private const float CabinLeft = 0.1f, CabinRight = 2.7f, CabinZ = 4, WindowHeight = 4.3f;

    public void AddParts()
    {
        AddWheels(x: 2.7f, z: 3.6f, width: 1.3f);
        // The wider rear wheels are set further in, so both pairs end at the same outer face: 2.7
        // + 0.65 = 2.3 + 1.05 = 3.35.
        AddWheels(x: 2.3f, z: -2.9f, width: 2.1f);
        AddFrame();
        AddCabin();
        AddTipper();
        mesh.AddToWall(new(Facing.Front, FrontZ), AddFront);
        AddSideWindows();
    }

    private void AddWheels(float x, float z, float width)
    {
        var (innerX, outerX) = (x - width / 2, x + width / 2);
        mesh.WithMirroredCopy(() =>
        {
            mesh.UsePaint(PropColors.Rubber).AddLathe(new(innerX, HubHeight, z), Vector3.UnitX, sideCount: 10,
                new Ring(Distance: 0, Radius: 0.1f), new(0, WheelRadius), new(width, WheelRadius));
            mesh.UsePaint(paint).AddDisc(new(outerX + 0.02f, HubHeight, z), Vector3.UnitX, WheelRadius / 2, sideCount: 8);
            // On this wall, x is -z and the third coordinate is the distance from the wall; 0.08
            // puts the steel hub in front of the painted disc at 0.02.
            mesh.AddSmallPartsToWall(new(Facing.Right, outerX),
                () => mesh.UsePaint(PropColors.Steel).AddDisc(new(-z, HubHeight, 0.08f), Vector3.UnitZ, radius: 0.42f, sideCount: 6));
        });
    }

    private void AddFrame()
    {
        mesh.UsePaint(PropColors.Steel);
        // fuel tanks, which fill the gaps between the wheels, the frame and the bumper
        mesh.WithMirroredCopy(() => mesh.AddBox(new(2.4f, 1.7f, 0.35f), new(1.7f, 2, 2.6f), bevel: 0.15f));
        // Ends at z = 5.5, inside the bumper, whose front face lies exactly at FrontZ.
        mesh.AddBox(new(0, 2.2f, 0), new(3.2f, 1.2f, 11), bevel: 0.1f);
        mesh.AddBox(new(0, 2.4f, FrontZ - 0.6f), new(6.4f, 1.5f, 1.2f), bevel: 0.15f); // bumper
    }

    private void AddCabin()
    {
        const float centreX = (CabinLeft + CabinRight) / 2;
        // The width 2.6 must equal CabinRight - CabinLeft, or the side windows no longer lie on
        // the walls.
        mesh.UsePaint(PropColors.Cabin).AddBox(new(centreX, 4, CabinZ), new(2.6f, 2, 2.2f), bevel: 0.15f);
        mesh.UsePaint(PropColors.Glass).AddBox(new(centreX, WindowHeight, 5.12f), new(2.2f, 1, 0.06f));
    }

    private void AddSideWindows()
    {
        mesh.UsePaint(PropColors.Glass);
        mesh.AddToWall(new(Facing.Right, CabinRight), () => mesh.AddRectangle(-CabinZ, WindowHeight, width: 1.5f, height: 0.9f));
        // The left wall is at x = 0.1, right of the middle, so its distance towards the left is
        // negative. Here x is +z, the opposite of the right wall.
        mesh.AddToWall(new(Facing.Left, -CabinLeft), () => mesh.AddRectangle(CabinZ, WindowHeight, width: 1.5f, height: 0.9f));
    }

    private void AddTipper()
    {
        // The outline steps up at the front to roof the cabin: its underside is at 5.1 where the
        // cabin begins, and the cabin's top is at 5.
        mesh.UsePaint(paint).AddPlate(startX: -TipperHalfWidth, endX: TipperHalfWidth, chamfer: 0.2f,
            new SidePoint(Z: TipperRearZ, Y: TipperRearHeight), new(-5, 2.9f), new(2.2f, 2.9f), new(2.9f, 5.1f),
            new(5.6f, 5.5f), new(5.6f, 6), new(2.2f, 6.2f), new(-6.2f, 6.4f));
        mesh.WithMirroredCopy(() => mesh.AddToWall(new(Facing.Right, TipperHalfWidth), AddRibs));
        // The lean matches the outline's rear edge, which moves 0.2 forward over a rise of 2.2.
        // The stripes' height counts from the foot of that edge.
        mesh.AddToWall(new(Facing.Back, -TipperRearZ, TipperRearHeight, Lean: 0.09f),
            () => mesh.AddStripes(0, 0.75f, width: 6.2f, height: 0.7f, PropColors.Cabin));
    }

    private void AddRibs()
    {
        mesh.UsePaint(paint.Shade(0.9f));
        // Ribs stand at z = -4.2 to 1.35, within the level part of the floor.
        for (var i = 0; i < 4; i++) mesh.AddRib(4.2f - i * 1.85f, bottom: 3.15f, top: 6.1f);
    }

    private void AddFront()
    {
        const float headlightX = 2.4f, height = 2.4f;
        mesh.AddVent(0, 2.35f, width: 2.6f, height: 1, PropColors.Steel);
        mesh.UsePaint(PropColors.Headlight);
        foreach (var x in new[] { -headlightX, headlightX }) mesh.AddRectangle(x, height, width: 0.8f, height: 0.5f);
    }
}
