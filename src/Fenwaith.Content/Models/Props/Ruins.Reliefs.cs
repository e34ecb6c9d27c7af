namespace Fenwaith.Content;

// This part builds the carvings in the walls of ruins. X runs along the wall and y up, both in metres.
public static partial class Ruins
{
    /// <summary>Adds a frame with a row of round stones in it.</summary>
    private static void AddFrieze(MeshBuilder mesh, float x, float y, float width, float height, int stoneCount)
    {
        const float frameWidth = 0.5f;
        var (innerWidth, innerHeight) = (width - frameWidth, height - frameWidth);
        if (mesh.HasBevels) mesh.UsePaint(_stoneColors[0]).AddPanel(x, y, width, height);
        mesh.UsePaint(_deepStoneColor).AddRectangle(x, y, innerWidth, innerHeight, 0.13f);
        if (!mesh.HasBevels) return;
        var stoneSpacing = innerWidth / stoneCount;
        mesh.UsePaint(_fadedRed);
        for (var i = 0; i < stoneCount; i++)
            mesh.AddDisc(new(x + (i + 0.5f) * stoneSpacing - innerWidth / 2, y, 0.15f), Vector3.UnitZ,
                0.36f * MathF.Min(innerHeight, stoneSpacing), 8);
    }

    /// <summary>Adds a carved mask of the rain god.</summary>
    private static void AddMask(MeshBuilder mesh, float x, float y, float size) =>
        mesh.WithTransform(Matrix4x4.CreateScale(size, size, 1) * Matrix4x4.CreateTranslation(x, y, 0), () =>
        {
            mesh.UsePaint(_deepStoneColor).AddRectangle(0, 0, 1, 0.86f);
            mesh.UsePaint(_fadedRed).AddRectangle(0, 0.32f, 1.12f, 0.16f, 0.1f);
            mesh.UsePaint(_stoneColors[2]);
            mesh.AddRectangle(0, -0.02f, 0.16f, 0.44f, 0.14f); // nose
            mesh.AddRectangle(0, -0.2f, 0.74f, 0.08f, 0.11f);
            foreach (var toothX in new[] { -0.42f, -0.14f, 0.14f, 0.42f }) mesh.AddRectangle(toothX, -0.32f, 0.12f, 0.14f, 0.1f);
            foreach (var eyeX in new[] { -0.26f, 0.26f })
            {
                mesh.UsePaint(_stoneColors[2]).AddRectangle(eyeX, 0.08f, 0.3f, 0.22f, 0.1f);
                mesh.UsePaint(_darkColor).AddRectangle(eyeX * 0.9f, 0.06f, 0.14f, 0.12f, 0.13f);
            }
        });

    /// <summary>Adds two steps of a stepped ornament, which runs along a beam.</summary>
    private static void AddStepPattern(MeshBuilder mesh, float x, float y)
    {
        mesh.AddRectangle(x, y - 0.3f, 2, 0.4f);
        mesh.AddRectangle(x, y + 0.15f, 1, 0.5f);
    }
}
