namespace Fenwaith.Content;

/// <summary>The stairs on two opposite sides of a temple.</summary>
internal sealed class TempleStairs(MeshBuilder mesh, TempleShape shape)
{
    private const int TreadCount = 12;
    private const float Width = 8, RailHalfWidth = 0.8f, RailHeight = 0.9f;
    // Treads end at the rails, because vertices inside the rails would be in shadow.
    private const float TreadHalfWidth = Width / 2 - RailHalfWidth;

    private readonly float _startDistance = shape.Width / 2 + 3;
    private readonly float _topDistance = shape.GetWallDistance(shape.StepCount - 1);
    private readonly float _topHeight = shape.TopHeight;

    public void AddParts()
    {
        foreach (var angle in new[] { 0, MathF.PI }) mesh.WithTransform(Matrix4x4.CreateRotationY(angle), AddStaircase);
    }

    private void AddStaircase()
    {
        for (var i = 0; i < TreadCount; i++)
            mesh.UseFlatPaint(RuinColors.PaleStone.Shade(i % 2 == 0 ? 1.04f : 0.9f)).AddQuad(
                GetPoint(-TreadHalfWidth, i), GetPoint(-TreadHalfWidth, i + 1),
                GetPoint(TreadHalfWidth, i + 1), GetPoint(TreadHalfWidth, i));
        AddRails();
    }

    private void AddRails()
    {
        float footDistance = _startDistance + 0.4f, headDistance = _topDistance - shape.StepInset * 0.4f;
        mesh.UsePaint(RuinColors.DarkStone);
        foreach (var x in new[] { -Width / 2, Width / 2 })
            mesh.AddPlate(startX: x - RailHalfWidth, endX: x + RailHalfWidth, chamfer: 0.15f,
                new SidePoint(Z: footDistance, Y: -1), new(footDistance, RailHeight),
                new(headDistance, _topHeight + RailHeight), new(headDistance, -1));
    }

    private Vector3 GetPoint(float x, int treadIndex)
    {
        const float bevel = 0.65f; // of the top
        var progress = (float)treadIndex / TreadCount;
        // the first step begins below the ground, so that no gap shows on slopes
        var y = treadIndex == 0 ? -1 : float.Lerp(0.3f, _topHeight + 0.05f, progress);
        return new(x, y, float.Lerp(_startDistance, _topDistance - bevel, progress));
    }
}
