namespace Fenwaith.Content;

/// <summary>Builds structures on mountains, which are seen from far away. Each is centred on the origin and stands at y = 0.</summary>
public static class MountainBuildings
{
    private static readonly Color _windowColor = 0x28303C;

    /// <summary>Adds a listening post: a round dome over an antenna, with a striped mast beside it.</summary>
    public static void AddListeningPost(MeshBuilder mesh, Color wallColor, Color accentColor)
    {
        const float mastHeight = 17;
        mesh.UsePaint(PropColors.Steel);
        mesh.AddLathe(default, Vector3.UnitY, 8, ring => ring == 1 ? accentColor : null,
            new(-9, 4.4f), new(0.6f, 4.4f), new(1.4f, 4.4f), new(1.5f, 4));
        mesh.UsePaint(wallColor);
        mesh.AddLathe(new(0, 1.4f, 0), Vector3.UnitY, 9, ring => ring % 2 == 0 ? wallColor.Shade(0.94f) : null,
            new(0, 3.4f), new(2, 4.3f), new(4.6f, 4.2f), new(6.8f, 2.9f), new(7.9f, 0.4f));
        mesh.UsePaint(PropColors.Steel);
        mesh.AddBox(new(6.4f, -1.6f, 0), new(4.4f, 11.8f, 3.4f), 0.2f);
        mesh.UsePaint(_windowColor).AddBox(new(6.4f, 3, 0), new(4.5f, 0.9f, 2.4f));
        mesh.AddLathe(new(7.4f, 3, 0), Vector3.UnitY, 4, ring => ring % 2 == 0 ? accentColor : wallColor,
            new(0, 0.6f), new(3.5f, 0.52f), new(7, 0.44f), new(10.5f, 0.36f), new(mastHeight - 3, 0.28f));
        mesh.UseGlow(PropColors.WarningLight);
        mesh.AddBall(new(7.4f, mastHeight + 0.5f, 0), new(0.6f), 0);
    }
}
