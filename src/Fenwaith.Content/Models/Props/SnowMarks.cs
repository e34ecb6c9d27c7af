namespace Fenwaith.Content;

/// <summary>Marks of the station in the snow. Each stands on the origin.</summary>
internal static class SnowMarks
{
    /// <summary>Adds a landing pad that is level with the snow.</summary>
    public static void AddLandingPad(MeshBuilder mesh)
    {
        AddDisc(PropColors.Steel.Shade(1.1f), radius: 13, height: 0.14f);
        AddDisc(StationColors.Orange, radius: 10.6f, height: 0.16f);
        AddDisc(PropColors.Steel.Shade(1.16f), radius: 9.6f, height: 0.18f);
        AddLetterH();

        void AddDisc(Color color, float radius, float height) =>
            mesh.UseFlatPaint(color).AddLathe(default, Vector3.UnitY, sideCount: 16, new Ring(-0.6f, radius), new(height, radius));

        void AddLetterH()
        {
            const float strokeX = 2.4f, strokeWidth = 1.2f, height = 0.2f;
            mesh.UseFlatPaint(StationColors.White);
            foreach (var x in new[] { -strokeX, strokeX }) mesh.AddBox(new(x, height / 2, 0), new(strokeWidth, height, 7.6f));
            mesh.AddBox(new(0, height / 2, 0), new(3.8f, height, strokeWidth));
        }
    }

    /// <summary>Adds a lamp on a post, which marks a spot in the snow.</summary>
    public static void AddBeacon(MeshBuilder mesh)
    {
        const float postHeight = 2.2f;
        mesh.UsePaint(PropColors.Steel).AddLathe(default, Vector3.UnitY, sideCount: 5, new Ring(-0.4f, 0.3f), new(postHeight, 0.2f));
        mesh.UseGlow(0xFFB04A, glow: 0.9f).AddLathe(new(0, postHeight, 0), Vector3.UnitY, sideCount: 5,
            new Ring(0, 0.34f), new(0.7f, 0.34f), new(0.9f, 0));
    }
}
