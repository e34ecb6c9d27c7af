namespace Fenwaith.Content;

/// <summary>
/// The front wall of the hangar, which can be seen in the showroom. The lobby's camera is outside and looks through it, so it only has
/// flat parts, which are invisible from behind.
/// </summary>
internal static class HallFrontWall
{
    public static void Add(MeshBuilder hall) => hall.AddToWall(new Wall(Degrees: 0, Distance: HallPlan.FrontZ), () =>
    {
        const float innerPillarX = 7.5f, outerPillarX = 15, windowX = (innerPillarX + outerPillarX) / 2, cornerX = 18.5f;
        AddFrontSurface(hall);
        AddClosedGate(hall);
        foreach (var x in new[] { -outerPillarX, -innerPillarX, innerPillarX, outerPillarX })
        {
            hall.UsePaint(HallPlan.RibColor).AddRectangle(x, HallPlan.CeilingHeight / 2, HallPlan.PillarWidth, HallPlan.CeilingHeight);
            hall.UseGlow(HallPlan.ColdLight, HallPlan.LightStripGlow);
            hall.AddRectangle(x, HallPlan.LightStripY, HallPlan.LightStripWidth, HallPlan.LightStripHeight, protrusion: 0.1f);
        }
        foreach (var x in new[] { -windowX, 0, windowX }) AddAt(x, () => hall.AddWindow());
        AddAt(-windowX, () => hall.AddEntrance());
        AddAt(cornerX, () => hall.AddCupboards());
        AddAt(-cornerX, () => hall.AddCrates(number: 5));

        void AddAt(float x, Action addDetail) => hall.WithTransform(Matrix4x4.CreateTranslation(x, 0, 0), addDetail);
    });

    private static void AddFrontSurface(MeshBuilder hall)
    {
        const float sectionWidth = 12, lowerHeight = HallPlan.LowerWallHeight, height = HallPlan.CeilingHeight;
        foreach (var x in new[] { -18, -6, 6, 18 }) // the centres of the sections
        {
            hall.UsePaint(HallPlan.WallColor.Shade(HallPlan.LowerWallShade));
            hall.AddRectangle(x, lowerHeight / 2, sectionWidth, lowerHeight, protrusion: 0);
            hall.UsePaint(HallPlan.WallColor);
            hall.AddRectangle(x, (height + lowerHeight) / 2, sectionWidth, height - lowerHeight, protrusion: 0);
        }
    }

    /// <summary>A closed gate in the middle of the front wall. It consists of four columns and three rows of panels.</summary>
    private static void AddClosedGate(MeshBuilder hall)
    {
        const float halfWidth = 5.2f, height = 6.2f, panelWidth = halfWidth / 2, panelHeight = height / 3;
        hall.UsePaint(HallPlan.RibColor).AddRectangle(0, height / 2 + 0.2f, 2 * halfWidth + 0.8f, height + 0.4f);
        for (var column = 0; column < 4; column++)
            for (var row = 0; row < 3; row++)
            {
                var (x, y) = ((column - 1.5f) * panelWidth, (row + 0.5f) * height / 3);
                hall.UsePaint(HallPlan.SteelColor);
                hall.AddRectangle(x, y, panelWidth - 0.12f, panelHeight - 0.12f, protrusion: 0.1f);
                hall.UsePaint(HallPlan.SteelColor.Shade(0.9f));
                hall.AddRectangle(x, y - 0.04f, panelWidth - 0.24f, panelHeight - 0.2f, protrusion: 0.14f);
            }
    }
}
