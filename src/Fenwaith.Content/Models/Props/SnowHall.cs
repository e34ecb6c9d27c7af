namespace Fenwaith.Content;

/// <summary>A hall for vehicles with a round roof and closed gates, 20 m long along x. It stands on the origin.</summary>
internal sealed class SnowHall(MeshBuilder mesh)
{
    private const float HalfLength = 10, Radius = 7, FootHeight = -0.8f;
    private const float FootDistance = Radius + 0.12f; // from the middle of the hall to the foot of the roof
    private const float RibHalfWidth = 0.35f;
    private const int SegmentCount = 8;

    public void AddParts()
    {
        AddRoof();
        AddEnd(-1);
        mesh.AddToWall(new(Facing.Back, FootDistance, FootHeight, Lean: 0.2f), AddWindows);
        AddEnd(1);
        mesh.AddToWall(new(Facing.Front, FootDistance, FootHeight, Lean: 0.2f), AddWindows);
        // only this end has a door, because the snow at the other end is too high
        mesh.AddToWall(new(Facing.Left, HalfLength), () => mesh.AddDoor(x: -4.7f, footHeight: 0, PropColors.Steel, StationColors.White));
        const float endRibX = HalfLength - 0.36f; // the outer edges of these ribs touch the end walls
        foreach (var x in new[] { -endRibX, 0, endRibX }) AddRib(x);
    }

    private void AddRoof()
    {
        for (var i = 0; i < SegmentCount; i++)
            mesh.UseFlatPaint(GetRoofColor(i)).AddQuad(GetRoofPoint(-HalfLength, i), GetRoofPoint(HalfLength, i),
                GetRoofPoint(HalfLength, i + 1), GetRoofPoint(-HalfLength, i + 1));
    }

    private static Color GetRoofColor(int segment) => segment switch
    {
        0 or SegmentCount - 1 => PropColors.Steel.Shade(1.2f), // the feet
        SegmentCount / 2 - 1 or SegmentCount / 2 => StationColors.Snow, // the top
        _ => StationColors.White.Shade(0.93f + 0.02f * (segment % 3)),
    };

    /// <summary>Adds the wall and the gate at one end: -1 is the left end, and 1 the right one.</summary>
    private void AddEnd(int end)
    {
        var x = end * HalfLength;
        mesh.UseFlatPaint(StationColors.Orange);
        for (var i = 0; i < SegmentCount; i++)
        {
            // seen from outside, the points run clockwise at one end and counter-clockwise at the other
            var (first, second) = end < 0 ? (i, i + 1) : (i + 1, i);
            mesh.AddTriangle(new(x, FootHeight, 0), GetOuterPoint(x, first), GetOuterPoint(x, second));
        }
        AddGate(end);
    }

    private void AddGate(int end)
    {
        const float thickness = 0.3f;
        mesh.UsePaint(StationColors.Dark).AddBox(new(end * HalfLength, 1.7f, 0), new(thickness, 5, 6.6f));
        mesh.UsePaint(StationColors.White).AddBox(new(end * HalfLength, 5.1f, 0), new(thickness, 0.7f, 5)); // sign
        mesh.AddToWall(new(end * Facing.Right, HalfLength + thickness / 2), AddGateDetails);
    }

    private void AddGateDetails()
    {
        mesh.AddStripes(0, 4.45f, width: 6.4f, height: 0.45f, StationColors.Orange);
        mesh.UsePaint(PropColors.Steel);
        foreach (var x in new[] { -1.65f, 0, 1.65f }) mesh.AddRectangle(x, 1.7f, width: 0.1f, height: 4.8f); // seams between the wings
        foreach (var x in new[] { -2.45f, -0.82f, 0.82f, 2.45f }) mesh.AddRectangle(x, 2.9f, width: 0.9f, height: 0.5f); // windows
    }

    private void AddWindows()
    {
        foreach (var x in new[] { -7, -2.6f, 2.6f, 7 }) mesh.AddWindow(x, 2.7f, width: 1.4f, height: 0.7f, StationColors.White);
    }

    private void AddRib(float x)
    {
        float left = x - RibHalfWidth, right = x + RibHalfWidth;
        mesh.UseFlatPaint(StationColors.Orange).AddLoft([.. Enumerable.Range(0, SegmentCount + 1).Select(i => new[]
        {
            GetRoofPoint(left, i), GetOuterPoint(left, i), GetOuterPoint(right, i), GetRoofPoint(right, i),
        })]);
    }

    /// <summary>Returns a point where two segments of the roof meet. The ribs lie on the roof, so it is also on their inner side.</summary>
    private static Vector3 GetRoofPoint(float x, int i)
    {
        // both ends of the arch are below the ground
        if (i is 0 or SegmentCount) return new(x, FootHeight, (i == 0 ? -1 : 1) * FootDistance);
        var angle = i * MathF.PI / SegmentCount;
        return new(x, MathF.Sin(angle) * Radius - 0.2f, -MathF.Cos(angle) * Radius);
    }

    private static Vector3 GetOuterPoint(float x, int i)
    {
        const float scale = 1.025f;
        return GetRoofPoint(x, i) * new Vector3(1, scale, scale);
    }
}
