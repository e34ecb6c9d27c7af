namespace Fenwaith.Content;

/// <summary>The roof of the hangar, and the crane below it.</summary>
internal static class HallRoof
{
    private const float CraneZ = 27.5f, HookX = 15.8f;
    private const float RailX = HallPlan.HalfWidth - 1.3f, GirderBottomY = HallPlan.CeilingHeight - 0.7f;

    /// <summary>Adds the girders below the roof with their braces. Every other girder carries lamps.</summary>
    public static void Add(MeshBuilder hall)
    {
        for (var i = 0; i < HallPlan.PillarsPerSide; i++)
        {
            var z = HallPlan.LastPillarZ - i * HallPlan.PillarSpacing;
            hall.UsePaint(HallPlan.RibColor.Shade(0.8f));
            hall.AddBox(new(0, HallPlan.CeilingHeight - 0.4f, z), new(2 * HallPlan.HalfWidth, 0.7f, 0.6f));
            hall.WithMirroredCopy(() =>
            {
                AddBrace(hall, z);
                if (i % 2 == 0) AddCeilingLamp(hall, new(5, GirderBottomY, z));
            });
        }
    }

    private static void AddBrace(MeshBuilder hall, float z)
    {
        hall.UsePaint(HallPlan.RibColor.Shade(0.8f));
        hall.AddLoft([GetOutline(z - 0.25f), GetOutline(z + 0.25f)]);

        static Vector3[] GetOutline(float z) =>
        [
            new(HallPlan.HalfWidth - 1, HallPlan.CeilingHeight - 2.2f, z),
            new(HallPlan.HalfWidth - 1, GirderBottomY, z),
            new(HallPlan.HalfWidth - 4.5f, GirderBottomY, z),
        ];
    }

    private static void AddCeilingLamp(MeshBuilder hall, Vector3 top)
    {
        hall.UsePaint(HallPlan.SteelColor);
        hall.AddLathe(top, -Vector3.UnitY, sideCount: 6, new Ring(0, 0.1f), new(0.6f, 0.1f), new(1, 0.75f));
        hall.UseGlow(HallPlan.WarmLight, glow: 0.6f);
        hall.AddDisc(top - new Vector3(0, 1.02f, 0), -Vector3.UnitY, radius: 0.6f, sideCount: 6);
    }

    /// <summary>A rail for the crane at the right wall, and a pipe below it.</summary>
    public static void AddRail(this MeshBuilder hall, float farZ, float nearZ)
    {
        const float pipeX = HallPlan.HalfWidth - 1.35f, pipeY = 7.5f, pipeRadius = 0.28f;
        var length = farZ - nearZ;
        hall.UsePaint(HallPlan.DarkGrey).AddBox(new(RailX, HallPlan.RailHeight, (farZ + nearZ) / 2), new(0.5f, 0.6f, length));
        hall.UsePaint(HallPlan.RibColor);
        hall.AddLathe(new(pipeX, pipeY, nearZ), Vector3.UnitZ, sideCount: 6, new Ring(0, pipeRadius), new(length, pipeRadius));
    }

    /// <summary>A crane that runs on the rails along the walls. Its hook hangs beside the gate.</summary>
    public static void AddCrane(this MeshBuilder hall) => hall.WithUndersides(() =>
    {
        const float bridgeLength = 2 * HallPlan.HalfWidth - 2.2f;
        hall.UsePaint(HallPlan.SteelColor.Shade(0.9f));
        hall.AddBox(new(0, HallPlan.RailHeight + 0.9f, CraneZ), new(bridgeLength, 0.9f, 0.7f));
        // the trolley that carries the hook
        hall.AddBox(new(HookX, HallPlan.RailHeight + 0.6f, CraneZ - 0.7f), new(2, 1.1f, 1.2f));
        hall.UsePaint(HallPlan.Yellow); // for the carriages on the rails and the block above the hook
        hall.WithMirroredCopy(() => hall.AddBox(new(RailX, HallPlan.RailHeight + 0.6f, CraneZ), new(0.8f, 0.7f, 3)));
        hall.WithTransform(Matrix4x4.CreateTranslation(HookX, HallPlan.RailHeight - 3.3f, CraneZ - 0.7f), () => AddHook(hall));
    });

    private static void AddHook(MeshBuilder hall)
    {
        hall.AddBox(default, new(0.7f, 0.8f, 0.4f), bevel: 0.08f); // the block above the hook
        hall.UsePaint(HallPlan.LightGrey).AddBox(new(0, 1.9f, 0), new(0.12f, 3.4f, 0.12f)); // the cable
        hall.AddBox(new(0, -0.7f, 0), new(0.16f, 0.7f, 0.16f)); // the shank and the tip of the hook
        hall.AddBox(new(0.2f, -1, 0), new(0.5f, 0.16f, 0.16f));
    }
}
