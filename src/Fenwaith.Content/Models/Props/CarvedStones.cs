namespace Fenwaith.Content;

/// <summary>Pillars, walls and carved stones of a lost civilisation. Each stands or lies around the origin.</summary>
internal static class CarvedStones
{
    /// <param name="damage">0 for a whole pillar with its capital. The higher it is, up to 3, the more has broken off.</param>
    public static void AddPillar(MeshBuilder mesh, int damage)
    {
        const float shaftBottom = 1, wholeShaftTop = 7, lengthPerDamage = 1.5f;
        mesh.UsePaint(RuinColors.ChooseStone(damage));
        mesh.AddBox(new(0, 0.3f, 0), new(2.4f, 1.4f, 2.4f), bevel: 0.14f); // base
        var shaftLength = wholeShaftTop - shaftBottom - damage * lengthPerDamage;
        // The shaft begins on top of the base, because vertices inside the base would be in shadow and darken the shaft. An extra ring
        // below the capital limits the shadow there.
        mesh.AddLathe(new(0, shaftBottom, 0), Vector3.UnitY, sideCount: 8,
            new Ring(Distance: 0, Radius: 0.88f), new(shaftLength - 0.6f, 0.77f), new(shaftLength, 0.76f));
        if (damage == 0) AddCapital(mesh, wholeShaftTop);
        mesh.WithThinParts(() => // painted band
            mesh.UsePaint(RuinColors.FadedRed)
                .AddLathe(new(0, 1.9f, 0), Vector3.UnitY, sideCount: 8, new Ring(Distance: 0, Radius: 0.93f), new(0.3f, 0.92f)));
        mesh.WithTransform(Matrix4x4.CreateTranslation(0.9f, 0.9f, 0.7f), // a plant on the base
            () => SmallPlants.AddTuft(mesh, seed: damage, RuinColors.Vine, leafCount: 5, height: 0.9f, spread: 0.7f));
    }

    private static void AddCapital(MeshBuilder mesh, float bottom)
    {
        mesh.UsePaint(RuinColors.Red).AddBox(new(0, bottom + 0.2f, 0), new(2, 0.4f, 2));
        mesh.UsePaint(RuinColors.PaleStone).AddBox(new(0, bottom + 0.8f, 0), new(2.6f, 0.9f, 2.6f), bevel: 0.16f);
    }

    public static void AddStele(MeshBuilder mesh) => mesh.WithTransform(Matrix4x4.CreateRotationZ(0.05f), () =>
    {
        const float width = 1.1f;
        mesh.UsePaint(RuinColors.DarkStone).AddBox(new(0, 0.2f, 0), new(1.7f, 0.9f, 1.7f), bevel: 0.12f); // base
        mesh.UsePaint(RuinColors.Stone).AddBox(new(0, 2.6f, 0), new(width, 4.2f, width), bevel: 0.08f, taper: 0.86f);
        mesh.UsePaint(RuinColors.Red).AddBox(new(0, 3.5f, 0), new(width + 0.02f, 0.3f, width + 0.02f)); // painted band
        mesh.UsePaint(RuinColors.PaleStone).AddBox(new(0, 5, 0), new(1.2f, 0.7f, 1.2f), bevel: 0.1f, taper: 0.5f); // tip
        mesh.UsePaint(RuinColors.Dark).AddBox(new(0, 2.2f, 0.52f), new(0.4f, 0.9f, 0.1f)); // niche
    });

    public static void AddFallenPillar(MeshBuilder mesh)
    {
        const float drumLength = 2.1f, spacing = 2.5f;
        const float bulge = 0.02f; // of the ends of a drum
        for (var i = 0; i < 3; i++)
        {
            var position = new Vector3(-3.4f + i * spacing, 0.7f, 0.3f * (i % 2));
            var axis = new Vector3(1, 0, 0.12f * i);
            mesh.UsePaint(RuinColors.ChooseStone(i)).AddLathe(position, axis, sideCount: 8,
                new Ring(Distance: 0, Radius: 0.01f), new(bulge, 0.95f), new(drumLength, 0.9f), new(drumLength + bulge, 0.01f));
        }
    }

    public static void AddWall(MeshBuilder mesh, int seed, float length)
    {
        const float blockLength = 2.2f, gap = 0.06f, foundationDepth = 1.6f; // the wall reaches into the ground, for slopes
        var count = (int)(length / blockLength);
        for (var i = 0; i < count; i++)
        {
            var height = 1.6f + 1.7f * Noise.GetValue(i, 1, seed);
            var position = new Vector3((i + 0.5f - count / 2f) * blockLength, height / 2 - foundationDepth / 2, 0);
            mesh.UsePaint(RuinColors.ChooseStone(i + seed))
                .AddBox(position, new(blockLength - gap, height + foundationDepth, 1.5f), bevel: 0.14f);
        }
        mesh.WithTransform(Matrix4x4.CreateTranslation(length * 0.3f, 0, 1),
            () => SmallPlants.AddTuft(mesh, seed, RuinColors.Vine, leafCount: 6, height: 1, spread: 0.8f));
    }

    /// <summary>Adds the stone head of a king with his helmet, sunk up to its chin. It faces along z.</summary>
    public static void AddStoneHead(MeshBuilder mesh)
    {
        const float faceZ = 2.1f;
        mesh.UsePaint(RuinColors.Stone).AddBox(new(0, 1.9f, 0), new(4.6f, 5.4f, 2 * faceZ), bevel: 0.9f, taper: 0.94f);
        mesh.UsePaint(RuinColors.DarkStone).AddBox(new(0, 4.9f, -0.1f), new(5.2f, 2.2f, 4.9f), bevel: 0.9f, taper: 0.86f); // helmet
        // a flat mask on the back of the head
        mesh.AddToWall(new(Facing.Back, faceZ, FootHeight: -0.8f, Lean: 0.023f), () => mesh.AddMask(0, 2.9f, size: 3.2f));
        mesh.UsePaint(RuinColors.PaleStone);
        mesh.AddBox(new(0, 3.75f, 2.15f), new(4.3f, 0.5f, 0.7f), bevel: 0.12f); // brows
        mesh.AddBox(new(0, 2.35f, 2.3f), new(1.5f, 1.5f, 0.9f), bevel: 0.2f, taper: 0.5f); // nose
        foreach (var lipHeight in new[] { 0.62f, 1.12f }) mesh.AddBox(new(0, lipHeight, faceZ), new(2.7f, 0.42f, 0.8f), bevel: 0.12f);
        AddEyeAndEar(side: -1);
        AddEyeAndEar(side: 1);

        void AddEyeAndEar(int side)
        {
            const float eyeX = 1.3f, earX = 2.1f;
            mesh.UsePaint(RuinColors.Dark).AddBox(new(side * eyeX, 3.1f, 2), new(1.15f, 0.7f, 0.35f)); // eye socket
            mesh.UsePaint(RuinColors.PaleStone).AddBox(new(side * eyeX, 3.05f, faceZ), new(0.5f, 0.42f, 0.36f));
            mesh.UsePaint(RuinColors.DarkStone)
                .AddLathe(new(side * earX, 2.5f, 0.3f), new(side, 0, 0), sideCount: 8, new Ring(0, 1.05f), new(0.6f, 0.8f));
        }
    }
}
