namespace Fenwaith.Content;

/// <summary>The back wall of the hangar, with the gate, a door and a vent. The crane runs in front of it.</summary>
internal static class HallBackWall
{
    public static void Add(MeshBuilder hall)
    {
        const float halfWidth = HallPlan.HalfWidth, height = HallPlan.CeilingHeight, z = HallPlan.BackZ;
        hall.UsePaint(HallPlan.WallColor);
        hall.AddQuad(new(-halfWidth, 0, z), new(halfWidth, 0, z), new(halfWidth, height, z), new(-halfWidth, height, z));
        HallGate.Add(hall);
        hall.UsePaint(HallPlan.RibColor);
        // pillars that hide the ends of the crane's rails and of the pipes
        hall.WithMirroredCopy(() => hall.AddBox(new(halfWidth - 1.1f, height / 2, z), new(2.2f, height, 0.8f)));
        hall.AddCrane();
        hall.AddToWall(new Wall(Degrees: 180, Distance: -z), () =>
        {
            const float besideGateX = 19.9f; // the middle of the wall between the gate and the corner
            const float doorX = 19.5f, ventX = -19.8f, ventY = 3.7f;
            hall.UsePaint(HallPlan.WallColor.Shade(HallPlan.LowerWallShade));
            foreach (var x in new[] { -besideGateX, besideGateX })
                hall.AddRectangle(x, HallPlan.LowerWallHeight / 2, width: 8.2f, HallPlan.LowerWallHeight);
            hall.AddDoor(doorX);
            hall.AddVent(ventX, ventY, width: 2.4f, height: 1.6f, HallPlan.SteelColor);
        });
    }
}
