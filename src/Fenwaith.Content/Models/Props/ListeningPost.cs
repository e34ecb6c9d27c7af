/*
 * Builds a fixed arrangement around the y axis, with parts that reach below y = 0 to meet uneven
 * ground. AddTo passes one mesh builder through three steps that can run in any order, as each
 * sets its own colours. House and mast both take their place from HouseX and so move together,
 * while the dome stays on the axis.
 */
namespace Fenwaith.Content;

/// <summary>A listening post on a mountain: a round dome over an antenna, with a house and a striped mast beside it.</summary>
internal static class ListeningPost
{
    private const float HouseX = 6.4f;

    public static void AddTo(MeshBuilder mesh, Color wallColor, Color accentColor)
    {
        AddDome(mesh, wallColor, accentColor);
        AddHouse(mesh);
        AddMast(mesh, wallColor, accentColor);
    }

    private static void AddDome(MeshBuilder mesh, Color wallColor, Color accentColor)
    {
        const float baseRadius = 4.4f, baseHeight = 1.4f, foundationDepth = 9;
        mesh.UsePaint(PropColors.Steel).AddLathe(default, Vector3.UnitY, sideCount: 8,
            new Ring(Distance: -foundationDepth, Radius: baseRadius),
            new(0.6f, baseRadius, accentColor), new(baseHeight, baseRadius), new(1.5f, 4));
        var darkWall = wallColor.Shade(0.94f);
        // Starts at y = 1.4, just under the foundation's top at 1.5, so that no gap shows between
        // them.
        mesh.UsePaint(wallColor).AddLathe(new(0, baseHeight, 0), Vector3.UnitY, sideCount: 9,
            new Ring(0, 3.4f, darkWall), new(2, 4.3f), new(4.6f, 4.2f, darkWall), new(6.8f, 2.9f), new(7.9f, 0.4f));
    }

    private static void AddHouse(MeshBuilder mesh)
    {
        mesh.UsePaint(PropColors.Steel).AddBox(new(HouseX, -1.6f, 0), new(4.4f, 11.8f, 3.4f), bevel: 0.2f);
        // It is 0.1 wider than the house but 1 shallower, so it shows only on the two sides that
        // face along x.
        mesh.UsePaint(StationColors.Dark).AddBox(new(HouseX, 3, 0), new(4.5f, 0.9f, 2.4f)); // window
    }

    private static void AddMast(MeshBuilder mesh, Color wallColor, Color accentColor)
    {
        // The mast starts inside the house, whose roof is at -1.6 + 11.8 / 2 = 4.3, and ends at y
        // = 17.
        const float bottom = 3, length = 14;
        var x = HouseX + 1;
        mesh.AddLathe(new(x, bottom, 0), Vector3.UnitY, sideCount: 4,
            new Ring(0, 0.6f, accentColor), new(3.5f, 0.52f, wallColor), new(7, 0.44f, accentColor), new(10.5f, 0.36f, wallColor),
            new(length, 0.28f));
        mesh.UseGlow(PropColors.WarningLight).AddBall(new(x, bottom + length + 0.5f, 0), new(0.6f), 0);
    }
}
