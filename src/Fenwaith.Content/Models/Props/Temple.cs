namespace Fenwaith.Content;

/// <summary>The dimensions of a stepped pyramid in metres, which its model and its stairs share.</summary>
/// <param name="StepInset">Distance from the edge of a step to the edge of the next one.</param>
public readonly record struct TempleShape(int StepCount, float Width, float StepHeight, float StepInset)
{
    public float TopHeight => StepCount * StepHeight;

    /// <summary>Width of the free area on the top: that of another step.</summary>
    public float TopWidth => GetStepWidth(StepCount);

    public float GetStepWidth(int stepIndex) => Width - 2 * StepInset * stepIndex;

    public float GetWallDistance(int stepIndex) => GetStepWidth(stepIndex) / 2;
}

/// <summary>A stepped pyramid with a house on top. Its stairs are props of their own.</summary>
internal sealed class Temple(MeshBuilder mesh, TempleShape shape)
{
    // Metres from the middle of each side that stay free for the stairs.
    private const float StairsClearance = 5.5f;

    private const float FoundationDepth = 2;

    public void AddParts()
    {
        for (var i = 0; i < shape.StepCount; i++) AddStep(i);
        for (var side = 0; side < 4; side++)
            mesh.WithTransform(Matrix4x4.CreateRotationY(side * MathF.PI / 2), () =>
            {
                // in this transform, each side is the front; the walls of lower temples have no room for friezes
                if (shape.StepCount > 2)
                    mesh.AddToWall(new(Facing.Front, shape.Width / 2, FootHeight: -FoundationDepth, Lean: 0.068f), AddFriezes);
                for (var i = 0; i < shape.StepCount - 1; i++) AddCreeper(side, i);
            });
        AddHouse(shape.TopHeight, shape.TopWidth * 0.62f);
    }

    private void AddStep(int stepIndex)
    {
        var foundationDepth = stepIndex == 0 ? FoundationDepth : 0;
        var bottom = stepIndex * shape.StepHeight - foundationDepth;
        var top = (stepIndex + 1) * shape.StepHeight;
        var width = shape.GetStepWidth(stepIndex);
        mesh.UsePaint(RuinColors.ChooseStone(stepIndex).Shade(0.97f))
            .AddBox(new(0, (bottom + top) / 2, 0), new(width, shape.StepHeight + foundationDepth, width), bevel: 0.5f, taper: 0.985f);
    }

    private void AddFriezes()
    {
        const float margin = 2; // on both sides of each frieze
        var freeWidth = shape.Width / 2 - StairsClearance;
        var x = StairsClearance + freeWidth / 2;
        foreach (var friezeX in new[] { -x, x })
            mesh.AddFrieze(friezeX, 4.2f, freeWidth - 2 * margin, height: 2.2f, stoneCount: 6);
    }

    /// <summary>Adds a plant that hangs down from the edge of a step, unless it would hang over the stairs.</summary>
    private void AddCreeper(int side, int stepIndex)
    {
        var x = (Noise.GetValue(stepIndex, side) - 0.5f) * shape.GetStepWidth(stepIndex) * 0.8f;
        if (MathF.Abs(x) < StairsClearance) return;
        mesh.AddCreeper(x, topHeight: (stepIndex + 1) * shape.StepHeight, shape.GetWallDistance(stepIndex),
            width: 2.4f + 2.2f * Noise.GetValue(stepIndex, side, 2), length: shape.StepHeight * 0.85f);
    }

    private void AddHouse(float floorHeight, float width)
    {
        const float wallHeight = 5.2f, doorHeight = 3.8f;
        const float roofCentre = 5.7f, combCentre = 7.4f, sunCentre = 11; // above the floor
        mesh.UsePaint(RuinColors.Stone)
            .AddBox(new(0, floorHeight + wallHeight / 2, 0), new(width, wallHeight, width), bevel: 0.3f, taper: 0.96f);
        mesh.UsePaint(RuinColors.Dark);
        for (var side = 0; side < 4; side++) mesh.WithTransform(Matrix4x4.CreateRotationY(side * MathF.PI / 2), AddDoor);
        mesh.UsePaint(RuinColors.Red)
            .AddBox(new(0, floorHeight + roofCentre, 0), new(width * 1.16f, 1.1f, width * 1.16f), bevel: 0.35f);
        mesh.UsePaint(RuinColors.PaleStone) // the roof comb, an upright wall on the roof
            .AddBox(new(0, floorHeight + combCentre, 0), new(width * 0.3f, 2.6f, width * 0.8f), bevel: 0.2f, taper: 0.9f);
        AddSun(floorHeight + sunCentre);

        void AddDoor() => mesh.AddBox(new(0, floorHeight + doorHeight / 2, width / 2 - 0.1f), new(width * 0.3f, doorHeight, 0.3f));
    }

    private void AddSun(float centreHeight)
    {
        const int rayCount = 8;
        const float radius = 2.9f, thickness = 1, chamfer = 0.05f;
        mesh.UseGlow(RuinColors.Gold, glow: 0.35f).AddLathe(new(-thickness / 2, centreHeight, 0), Vector3.UnitX, sideCount: 12,
            new Ring(Distance: 0, Radius: 0.01f), new(chamfer, radius), new(thickness - chamfer, radius), new(thickness, 0.01f));
        for (var i = 0; i < rayCount; i++)
            mesh.WithTransform(
                Matrix4x4.CreateRotationX(i * MathF.Tau / rayCount) * Matrix4x4.CreateTranslation(0, centreHeight, 0), AddRay);

        void AddRay() => mesh.AddBox(new(0, 3.7f, 0), new(0.5f, 1.3f, 0.9f), taper: 0.2f);
    }
}
