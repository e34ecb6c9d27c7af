namespace Fenwaith.Content;

/// <summary>Pillars, walls and carved stones of a lost civilisation. Each is centred on the origin and stands at y = 0.</summary>
internal static class CarvedStones
{
    /// <summary>Adds a pillar. With seed 0 it is whole; the higher the seed, the more is broken off.</summary>
    public static void AddPillar(MeshBuilder mesh, int seed)
    {
        const float baseHeight = 1, wholeHeight = 7; // the shaft of a whole pillar ends at this height
        mesh.UsePaint(RuinColors.Stone[seed % 3]);
        mesh.AddBox(new(0, 0.3f, 0), new(2.4f, 1.4f, 2.4f), 0.14f);
        var shaftLength = wholeHeight - baseHeight - seed * 1.5f;
        // The shaft begins on top of the base, because vertices inside the base would be in shadow and darken the shaft. An extra ring
        // below the capital limits the shadow there.
        mesh.AddLathe(new(0, baseHeight, 0), Vector3.UnitY, 8,
            new Ring(0, 0.88f), new(shaftLength - 0.6f, 0.77f), new(shaftLength, 0.76f));
        if (seed == 0) // capital
        {
            mesh.UsePaint(RuinColors.Red).AddBox(new(0, wholeHeight + 0.2f, 0), new(2, 0.4f, 2));
            mesh.UsePaint(RuinColors.Stone[2]).AddBox(new(0, wholeHeight + 0.8f, 0), new(2.6f, 0.9f, 2.6f), 0.16f);
        }
        mesh.AddToWall(0, 0, AddBand, footHeight: 1.9f, isLarge: true);
        mesh.WithTransform(Matrix4x4.CreateTranslation(0.9f, 0.9f, 0.7f),
            () => SmallPlants.AddTuft(mesh, seed, RuinColors.Vine, 5, 0.9f, 0.7f));

        void AddBand() => mesh.UsePaint(RuinColors.FadedRed).AddLathe(default, Vector3.UnitY, 8, new Ring(0, 0.93f), new(0.3f, 0.92f));
    }

    /// <summary>Adds a slim carved stone that leans a little.</summary>
    public static void AddStele(MeshBuilder mesh) => mesh.WithTransform(Matrix4x4.CreateRotationZ(0.05f), () =>
    {
        const float width = 1.1f;
        mesh.UsePaint(RuinColors.Stone[1]).AddBox(new(0, 0.2f, 0), new(1.7f, 0.9f, 1.7f), 0.12f); // base
        mesh.UsePaint(RuinColors.Stone[0]).AddBox(new(0, 2.6f, 0), new(width, 4.2f, width), 0.08f, 0.86f);
        mesh.UsePaint(RuinColors.Red).AddBox(new(0, 3.5f, 0), new(width + 0.02f, 0.3f, width + 0.02f)); // painted band
        mesh.UsePaint(RuinColors.Stone[2]).AddBox(new(0, 5, 0), new(1.2f, 0.7f, 1.2f), 0.1f, 0.5f); // tip
        mesh.UsePaint(RuinColors.Dark).AddBox(new(0, 2.2f, 0.52f), new(0.4f, 0.9f, 0.1f)); // niche
    });

    /// <summary>Adds a column that has fallen and broken into three drums.</summary>
    public static void AddFallenColumn(MeshBuilder mesh)
    {
        const float drumLength = 2.12f, drumSpacing = 2.5f;
        for (var i = 0; i < 3; i++)
            mesh.UsePaint(RuinColors.Stone[i]).AddLathe(new(-3.4f + i * drumSpacing, 0.7f, 0.3f * (i % 2)), new(1, 0, 0.12f * i), 8,
                new Ring(0, 0.01f), new(0.02f, 0.95f), new(2.1f, 0.9f), new(drumLength, 0.01f));
    }

    /// <summary>Adds the lower part of a ruined wall, which is good cover for a vehicle.</summary>
    public static void AddWall(MeshBuilder mesh, int seed, float length)
    {
        const float blockLength = 2.2f, gap = 0.06f, foundationDepth = 1.6f; // the wall reaches into the ground, for slopes
        var count = (int)(length / blockLength);
        for (var i = 0; i < count; i++)
        {
            var height = 1.6f + 1.7f * Noise.GetValue(i, 1, seed);
            var position = new Vector3((i + 0.5f - count / 2f) * blockLength, height / 2 - foundationDepth / 2, 0);
            mesh.UsePaint(RuinColors.Stone[(i + seed) % 3]).AddBox(position, new(blockLength - gap, height + foundationDepth, 1.5f), 0.14f);
        }
        mesh.WithTransform(Matrix4x4.CreateTranslation(length * 0.3f, 0, 1),
            () => SmallPlants.AddTuft(mesh, seed, RuinColors.Vine, 6, 1, 0.8f));
    }

    /// <summary>Adds the stone head of a forgotten king with his helmet, sunk into the ground up to its chin.</summary>
    public static void AddStoneHead(MeshBuilder mesh)
    {
        const float eyeX = 1.3f, faceZ = 2.1f;
        mesh.UsePaint(RuinColors.Stone[0]).AddBox(new(0, 1.9f, 0), new(4.6f, 5.4f, 2 * faceZ), 0.9f, 0.94f);
        mesh.UsePaint(RuinColors.Stone[1]).AddBox(new(0, 4.9f, -0.1f), new(5.2f, 2.2f, 4.9f), 0.9f, 0.86f); // helmet
        mesh.AddToWall(180, faceZ, () => mesh.AddMask(0, 2.9f, 3.2f), footHeight: -0.8f, lean: 0.023f, isLarge: true);
        mesh.UsePaint(RuinColors.Stone[2]);
        mesh.AddBox(new(0, 3.75f, 2.15f), new(4.3f, 0.5f, 0.7f), 0.12f); // brows
        mesh.AddBox(new(0, 2.35f, 2.3f), new(1.5f, 1.5f, 0.9f), 0.2f, 0.5f); // nose
        foreach (var lipHeight in new[] { 0.62f, 1.12f }) mesh.AddBox(new(0, lipHeight, faceZ), new(2.7f, 0.42f, 0.8f), 0.12f);
        foreach (var sideSign in new[] { -1, 1 })
        {
            mesh.UsePaint(RuinColors.Dark).AddBox(new(sideSign * eyeX, 3.1f, 2), new(1.15f, 0.7f, 0.35f));
            mesh.UsePaint(RuinColors.Stone[2]).AddBox(new(sideSign * eyeX, 3.05f, faceZ), new(0.5f, 0.42f, 0.36f));
            mesh.UsePaint(RuinColors.Stone[1]) // ear
                .AddLathe(new(sideSign * 2.1f, 2.5f, 0.3f), new(sideSign, 0, 0), 8, new Ring(0, 1.05f), new(0.6f, 0.8f));
        }
    }
}
