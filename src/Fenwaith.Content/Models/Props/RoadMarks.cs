namespace Fenwaith.Content;

/// <summary>Lamps, barriers and marks that show drivers the way. Each stands on the origin.</summary>
internal static class RoadMarks
{
    public static void AddLampPost(MeshBuilder mesh, Color lightColor)
    {
        const float lampTop = 4.25f, lampHeight = 0.7f, lampWidth = 0.5f;
        mesh.UsePaint(PropColors.Rubber).AddBox(new(0, 0.2f, 0), new(0.9f, 1, 0.9f), bevel: 0.1f);
        Beam.Add(mesh, new(0, 0.5f, 0), new(0, lampTop - 0.65f, 0), width: 0.16f);
        mesh.UseGlow(lightColor, glow: 0.95f).AddBox(new(0, lampTop - lampHeight / 2, 0), new(lampWidth, lampHeight, lampWidth));
        mesh.UsePaint(PropColors.Rubber).AddBox(new(0, lampTop + 0.1f, 0), new(0.8f, 0.2f, 0.8f)); // the roof of the lamp
    }

    public static void AddPad(MeshBuilder mesh, Color plateColor, Color accentColor)
    {
        const float radius = 9, height = 0.09f, rimWidth = 0.8f;
        const int sideCount = 20;
        mesh.UseFlatPaint(plateColor).AddLathe(default, Vector3.UnitY, sideCount,
            new Ring(Distance: -0.4f, Radius: radius), new(height, radius), new(height, radius - rimWidth, accentColor),
            new(height, radius - 2 * rimWidth));
    }

    public static void AddBarrier(MeshBuilder mesh, Color accentColor)
    {
        const int stripeCount = 5;
        const float stripeWidth = 1.4f;
        mesh.UsePaint(PropColors.Rubber);
        foreach (var x in new[] { -2.6f, 2.6f }) mesh.AddBox(new(x, 0.5f, 0), new(0.5f, 1.6f, 1.1f)); // feet
        mesh.WithUndersides(() =>
        {
            for (var i = 0; i < stripeCount; i++)
                mesh.UsePaint(i % 2 == 0 ? accentColor : PropColors.WhiteMarking)
                    .AddBox(new((i - stripeCount / 2) * stripeWidth, 1.3f, 0), new(stripeWidth, 0.7f, 0.3f));
        });
    }

    public static void AddEdgePole(MeshBuilder mesh, Color accentColor)
    {
        const float tipBottom = 1.9f;
        mesh.UsePaint(PropColors.WhiteMarking);
        Beam.Add(mesh, new(0, -0.4f, 0), new(0, tipBottom, 0), width: 0.13f);
        mesh.UsePaint(accentColor);
        Beam.Add(mesh, new(0, tipBottom, 0), new(0, tipBottom + 0.8f, 0), width: 0.16f);
    }
}
