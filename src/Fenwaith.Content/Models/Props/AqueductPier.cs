namespace Fenwaith.Content;

/// <summary>One pier of an aqueduct, with half an arch to each side along z. It stands on the origin.</summary>
/// <param name="Height">Height in metres at which the channel begins.</param>
/// <param name="Span">Metres from one pier to the next.</param>
/// <param name="IsWhole">Whether the pier still carries the channel.</param>
internal sealed record AqueductPier(float Height, float Span, bool IsWhole)
{
    private const float BaseHeight = 1.4f;

    public void AddTo(MeshBuilder mesh)
    {
        AddPillar(mesh);
        for (var degrees = 0; degrees < 360; degrees += 90)
            mesh.AddSmallPartsToWall(new(degrees, 1.28f, BaseHeight, Lean: 0.007f), () => AddJoints(mesh));
        if (!IsWhole) return;
        AddArches(mesh);
        mesh.UsePaint(RuinColors.PaleStone).AddBox(new(0, Height + 1, 0), new(2.9f, 0.9f, Span), bevel: 0.15f); // channel
        mesh.WithTransform(Matrix4x4.CreateRotationY(MathF.PI / 2),
            () => mesh.AddCreeper(x: 1.5f, topHeight: Height + 1.4f, wallZ: 1.45f, width: 3, length: 3));
    }

    public void AddPillar(MeshBuilder mesh)
    {
        const float foundationDepth = 0.8f, baseWidth = 3.6f, width = 2.6f;
        const float totalBaseHeight = BaseHeight + foundationDepth;
        mesh.UsePaint(RuinColors.DarkStone)
            .AddBox(new(0, totalBaseHeight / 2 - foundationDepth, 0), new(baseWidth, totalBaseHeight, baseWidth), bevel: 0.2f);
        // The pier starts on top of its base. If it started inside, its lower end would be in shadow and darken the whole pier.
        mesh.UsePaint(RuinColors.Stone).AddBox(new(0, Height / 2 + 0.95f, 0), new(width, Height - 0.9f, width), bevel: 0.1f, taper: 0.94f);
    }

    private void AddJoints(MeshBuilder mesh)
    {
        mesh.UsePaint(RuinColors.DarkStone.Shade(0.6f));
        for (var y = 1.9f; y < Height - 3; y += 2.1f) mesh.AddRectangle(0, y, width: 2.3f, height: 0.1f);
    }

    private void AddArches(MeshBuilder mesh)
    {
        const float halfWidth = 1.1f, startZ = 1.2f;
        var top = Height + 0.6f;
        mesh.UsePaint(RuinColors.Stone);
        foreach (var side in new[] { -1, 1 })
            mesh.AddPlate(startX: -halfWidth, endX: halfWidth, chamfer: 0.1f,
                new SidePoint(Z: side * startZ, Y: top), new(side * startZ, Height - 3.4f), new(side * 1.9f, Height - 1.5f),
                new(side * Span / 2, Height - 0.4f), new(side * Span / 2, top));
    }
}
