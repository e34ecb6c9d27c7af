/*
 * Adds two unrelated silhouettes to a mesh from boxes, lathes, balls and thin beams. Both depend
 * on the builder's current paint, which applies to whatever is added next, so the order of the
 * calls decides the colours. Parts overlap slightly or start inside one another, which hides the
 * joints.
 */
namespace Fenwaith.Content;

/// <summary>Buildings at the edge of an open pit, far away. Each stands at y = 0 around the origin.</summary>
internal static class MiningBuildings
{
    public static void AddWindingTower(MeshBuilder mesh, Color frameColor, Color accentColor)
    {
        const float platformHeight = 30, wheelHeight = platformHeight + 4.2f, houseZ = -25;
        mesh.UsePaint(frameColor);
        mesh.WithMirroredCopy(AddLegs);
        mesh.AddBox(new(0, 4, houseZ), new(13, 12, 11));
        mesh.UsePaint(accentColor);
        mesh.AddBox(new(0, 10.6f, houseZ), new(14, 1.4f, 12)); // the roof of the winding house
        mesh.AddBox(new(0, platformHeight, 0), new(6.4f, 1.4f, 6));
        // Doubling the rings at distances 0 and 1 gives the wheel flat sides from radius 2.6 to 4.
        // It is 1 thick and centred on x = 0.
        mesh.AddLathe(new(-0.5f, wheelHeight, 0), Vector3.UnitX, sideCount: 10,
            new Ring(Distance: 0, Radius: 2.6f), new(0, 4), new(1, 4), new(1, 2.6f));
        mesh.UsePaint(PropColors.Cable);
        // Runs from just inside the wheel's rim down into the roof of the winding house, so both
        // ends are hidden.
        Beam.AddThin(mesh, new(0, platformHeight + 7, -2.6f), new(0, 10, -22), width: 0.4f);

        // adds two upright legs, one that leans back towards the house, and the struts between them
        void AddLegs()
        {
            const float topX = 2.2f, topZ = 1.5f, strutSpacing = 9;
            Beam.AddThin(mesh, new(4, -2, 3), new(topX, platformHeight, topZ), width: 1.1f);
            Beam.AddThin(mesh, new(4, -2, -3), new(topX, platformHeight, -topZ), width: 1.1f);
            Beam.AddThin(mesh, new(5, -2, -20), new(topX, platformHeight, -topZ), width: 1.3f);
            // The struts start at y = 2, 11 and 20 and each rises by 8, so the last one ends at
            // 28, below the platform.
            for (var i = 0; i < 3; i++)
                Beam.AddThin(mesh, new(3.6f, 2 + i * strutSpacing, 2.6f), new(3, 10 + i * strutSpacing, -2.2f), width: 0.7f);
        }
    }

    public static void AddSmelter(MeshBuilder mesh, Color wallColor, Color accentColor)
    {
        const float chimneyZ = -2;
        mesh.UsePaint(PropColors.Steel).AddBox(new(0, 4, 0), new(22, 12, 12), bevel: 0.5f);
        AddChimney(x: -5, height: 30);
        AddChimney(x: 4, height: 36);
        // Has to follow the chimneys, which switch the builder back to the wall colour. The balls
        // are smoke that starts above the taller chimney, then grows and drifts towards +x.
        mesh.UseGlow(0xCFC8C0, glow: 0.3f);
        foreach (var (x, y, size) in new[] { (4.6f, 38.5f, 3f), (9.5f, 42.4f, 4.8f), (18.5f, 46.5f, 5) })
            mesh.AddBall(new(x, y, chimneyZ), new(size, size * 0.75f, size), 1);

        // Starts at y = 8, inside the hall that ends at 10. The height must exceed 16, or the
        // accent band would begin below the first ring.
        void AddChimney(float x, float height) => mesh.UsePaint(wallColor).AddLathe(new(x, 0, chimneyZ), Vector3.UnitY, sideCount: 7,
            new Ring(8, 2), new(height - 8, 1.5f, accentColor), new(height - 4, 1.4f), new(height, 1.3f));
    }
}
