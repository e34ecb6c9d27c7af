namespace Fenwaith.Content;

/// <summary>A lattice tower on four leaning legs, with its load in the middle. It stands on the origin.</summary>
internal sealed class Derrick(MeshBuilder mesh, Color frameColor, Color accentColor, float height)
{
    private const int FloorCount = 4;
    private const float BottomHalfWidth = 5, TopHalfWidth = 1.3f;

    public void AddParts()
    {
        AddFrame();
        AddHeadAndLoad();
    }

    private void AddFrame()
    {
        mesh.UsePaint(frameColor);
        for (var side = 0; side < 4; side++)
        {
            Beam.Add(mesh, GetCorner(side, -0.04f), GetCorner(side, 1), width: 0.5f); // leg
            for (var floor = 0; floor < FloorCount; floor++) AddBraces(side, floor);
        }
    }

    private void AddBraces(int side, int floor)
    {
        var nextSide = (side + 1) % 4;
        var (bottom, top) = (floor / (float)FloorCount, (floor + 1f) / FloorCount);
        var (startSide, endSide) = floor % 2 == 0 ? (side, nextSide) : (nextSide, side);
        Beam.Add(mesh, GetCorner(side, top), GetCorner(nextSide, top), width: 0.3f);
        Beam.Add(mesh, GetCorner(startSide, bottom), GetCorner(endSide, top), width: 0.22f);
    }

    private void AddHeadAndLoad()
    {
        mesh.UsePaint(accentColor).AddBox(new(0, height + 0.7f, 0), new(4, 1.6f, 4), bevel: 0.3f);
        mesh.UsePaint(PropColors.Rubber);
        Beam.Add(mesh, new(0, 1, 0), new(0, height, 0), width: 0.4f); // rope
        mesh.UsePaint(accentColor).AddBox(new(0, height * 0.45f, 0), new(1.6f, 2.4f, 1.6f), bevel: 0.2f);
        mesh.UseGlow(0xFFD05A).AddBall(new(0, height + 2.1f, 0), new(0.5f), 0); // lamp
    }

    /// <param name="fraction">Height as a fraction of the derrick's.</param>
    private Vector3 GetCorner(int side, float fraction)
    {
        var halfWidth = float.Lerp(BottomHalfWidth, TopHalfWidth, fraction);
        return new(side is 0 or 1 ? halfWidth : -halfWidth, fraction * height, side is 1 or 2 ? halfWidth : -halfWidth);
    }
}
