namespace Fenwaith.Content;

/// <summary>The dimensions of a stepped pyramid in metres, which its model and its stairs share.</summary>
/// <param name="Width">Width of the lowest step.</param>
/// <param name="StepInset">Distance from the edge of a step to the edge of the next one.</param>
public readonly record struct TempleShape(int StepCount, float Width, float StepHeight, float StepInset)
{
    public float TopHeight => StepCount * StepHeight;
    public float TopWidth => GetStepWidth(StepCount);

    public float GetStepWidth(int stepIndex) => Width - 2 * StepInset * stepIndex;

    /// <summary>Returns the distance from the centre of the temple to the wall of a step.</summary>
    public float GetWallDistance(int stepIndex) => Width / 2 - StepInset * stepIndex;
}

// This part builds temples: stepped pyramids with a house on top.
public static partial class Ruins
{
    private const float StairsWidth = 8;

    /// <summary>
    /// Adds a stepped pyramid with a house on top and a golden sun on its roof. The stairs are separate props with their own colliders, so
    /// that vehicles can drive into the corners between the stairs and the pyramid.
    /// </summary>
    public static void AddTemple(MeshBuilder mesh, TempleShape shape)
    {
        const float stairsClearance = 5.5f; // metres from the middle of each side that stay free for the stairs
        const float foundationDepth = 2;
        for (var i = 0; i < shape.StepCount; i++) AddStep(i);
        for (var side = 0; side < 4; side++)
            mesh.WithTransform(Matrix4x4.CreateRotationY(side * MathF.PI / 2), () =>
            {
                if (shape.StepCount > 2)
                    mesh.AddToWall(0, shape.Width / 2, AddFriezes, footHeight: -foundationDepth, lean: 0.068f, isLarge: true);
                for (var i = 0; i < shape.StepCount - 1; i++) AddPlants(side, i);
            });
        AddHouse(mesh, shape.TopHeight, shape.TopWidth * 0.62f);

        void AddStep(int i)
        {
            var (width, bottomOffset) = (shape.GetStepWidth(i), i == 0 ? -foundationDepth : 0);
            mesh.UsePaint(_stoneColors[i % 3].Shade(0.97f)).AddBox(
                new(0, (i * shape.StepHeight + bottomOffset + (i + 1) * shape.StepHeight) / 2, 0),
                new(width, shape.StepHeight - bottomOffset, width), 0.5f, 0.985f);
        }

        void AddFriezes()
        {
            var freeWidth = shape.Width / 2 - stairsClearance;
            foreach (var sideSign in new[] { -1, 1 })
                AddFrieze(mesh, sideSign * (stairsClearance + freeWidth / 2), 4.2f, freeWidth - 4, 2.2f, 6);
        }

        // adds plants that hang over the edge of a step
        void AddPlants(int side, int i)
        {
            var x = (Noise.GetValue(i, side) - 0.5f) * shape.GetStepWidth(i) * 0.8f;
            if (MathF.Abs(x) < stairsClearance) return;
            AddCreeper(mesh, x, (i + 1) * shape.StepHeight, shape.GetWallDistance(i),
                width: 2.4f + 2.2f * Noise.GetValue(i, side, 2), length: shape.StepHeight * 0.85f);
        }
    }

    /// <summary>Adds the stairs on two opposite sides of a temple.</summary>
    public static void AddStairs(MeshBuilder mesh, TempleShape shape)
    {
        foreach (var angle in new[] { 0, MathF.PI })
            mesh.WithTransform(Matrix4x4.CreateRotationY(angle), () => AddStaircase(mesh, shape));
    }

    private static void AddStaircase(MeshBuilder mesh, TempleShape shape)
    {
        const int treadCount = 12;
        const float railWidth = 0.8f, railHeight = 0.9f, bevel = 0.65f;
        // the steps end at the rails: vertices inside the rails would be in shadow, and would darken the steps
        const float halfWidth = StairsWidth / 2 - railWidth;
        var (startDistance, edgeDistance) = (shape.Width / 2 + 3, shape.GetWallDistance(shape.StepCount - 1));
        for (var i = 0; i < treadCount; i++)
            mesh.UsePaint(_stoneColors[2].Shade(i % 2 == 0 ? 1.04f : 0.9f), 1)
                .AddQuad(GetPoint(-halfWidth, i), GetPoint(-halfWidth, i + 1), GetPoint(halfWidth, i + 1), GetPoint(halfWidth, i));
        AddRails();

        void AddRails()
        {
            float footDistance = startDistance + 0.4f, headDistance = edgeDistance - shape.StepInset * 0.4f;
            mesh.UsePaint(_stoneColors[1]);
            foreach (var sideSign in new[] { -1, 1 })
                mesh.AddPlate(sideSign * StairsWidth / 2 - railWidth, sideSign * StairsWidth / 2 + railWidth, 0.15f,
                    new(footDistance, -1), new(footDistance, railHeight),
                    new(headDistance, shape.TopHeight + railHeight), new(headDistance, -1));
        }

        Vector3 GetPoint(float x, int treadIndex)
        {
            var progress = (float)treadIndex / treadCount;
            // the first step begins below the ground, so that no gap shows on slopes
            var y = treadIndex == 0 ? -1 : float.Lerp(0.3f, shape.TopHeight + 0.05f, progress);
            return new(x, y, float.Lerp(startDistance, edgeDistance - bevel, progress));
        }
    }

    private static void AddHouse(MeshBuilder mesh, float floorHeight, float width)
    {
        mesh.UsePaint(_stoneColors[0]).AddBox(new(0, floorHeight + 2.6f, 0), new(width, 5.2f, width), 0.3f, 0.96f);
        mesh.UsePaint(_darkColor);
        for (var side = 0; side < 4; side++) mesh.WithTransform(Matrix4x4.CreateRotationY(side * MathF.PI / 2), AddDoor);
        mesh.UsePaint(_redColor).AddBox(new(0, floorHeight + 5.7f, 0), new(width * 1.16f, 1.1f, width * 1.16f), 0.35f);
        mesh.UsePaint(_stoneColors[2]).AddBox(new(0, floorHeight + 7.4f, 0), new(width * 0.3f, 2.6f, width * 0.8f), 0.2f, 0.9f);
        AddSun(mesh, floorHeight + 11);

        void AddDoor() => mesh.AddBox(new(0, floorHeight + 1.9f, width / 2 - 0.1f), new(width * 0.3f, 3.8f, 0.3f));
    }

    /// <summary>Adds a golden sun that looks along x.</summary>
    private static void AddSun(MeshBuilder mesh, float centreHeight)
    {
        const int rayCount = 8;
        const float radius = 2.9f, thickness = 1, chamfer = 0.05f;
        mesh.UseGlow(_goldColor, 0.35f).AddLathe(new(-thickness / 2, centreHeight, 0), Vector3.UnitX, 12,
            new Vector2(0, 0.01f), new(chamfer, radius), new(thickness - chamfer, radius), new(thickness, 0.01f));
        for (var i = 0; i < rayCount; i++)
            mesh.WithTransform(
                Matrix4x4.CreateRotationX(i * MathF.Tau / rayCount) * Matrix4x4.CreateTranslation(0, centreHeight, 0), AddRay);

        void AddRay() => mesh.AddBox(new(0, 3.7f, 0), new(0.5f, 1.3f, 0.9f), taper: 0.2f);
    }
}
