namespace Fenwaith.Content;

/// <summary>The remains of a station whose ground broke away towards -z: decks, a cracked dome and a leaning mast.</summary>
internal sealed class LostStation(MeshBuilder mesh)
{
    private const float DeckHeight = 2, ModuleHeight = DeckHeight + 3;

    public void AddParts()
    {
        AddDeck();
        AddModule(new(-11, ModuleHeight, 1), angles: new(0, 0.04f, 0));
        AddModule(new(2, ModuleHeight, 1), angles: new(0, -0.03f, 0.02f));
        AddModule(new(13.4f, 2.4f, -6.4f), angles: new(0.1f, 0.9f, -0.42f)); // this module has broken off and hangs over the edge
        AddDome();
        AddMast();
        mesh.WithTransform(Matrix4x4.CreateScale(1.5f) * Matrix4x4.CreateTranslation(15, DeckHeight, 7), () =>
        {
            StationProps.AddDishPost(mesh);
            StationProps.AddDish(mesh);
        });
    }

    private void AddDeck()
    {
        mesh.UsePaint(PropColors.Steel);
        // the deck juts out over a cliff, so its underside is visible
        mesh.WithUndersides(() => mesh.AddBox(new(0, DeckHeight - 0.4f, 3), new(34, 1, 15), bevel: 0.1f));
        foreach (var x in new[] { -15f, -5, 5, 15 })
            foreach (var z in new[] { -3f, 9 }) mesh.AddBox(new(x, 0, z), new(0.9f, 4, 0.9f)); // supports
    }

    /// <param name="angles">Pitch, yaw and roll in radians.</param>
    private void AddModule(Vector3 position, Vector3 angles) => mesh.WithTransform(
        Matrix4x4.CreateFromYawPitchRoll(angles.Y, angles.X, angles.Z) * Matrix4x4.CreateTranslation(position),
        () => StationModule.AddTo(mesh));

    private void AddDome()
    {
        mesh.UsePaint(StationColors.White).AddLathe(new(-6, DeckHeight, 8), Vector3.UnitY, sideCount: 11,
            new Ring(Distance: 0, Radius: 6.4f), new(4, 6.4f, StationColors.Orange), new(5, 6.3f),
            new(8.4f, 5, StationColors.White.Shade(0.94f)), new(11, 2.8f), new(11.8f, 0));
        mesh.UseFlatPaint(StationColors.Dark).AddBall(new(-8.6f, 9.6f, 4.6f), new(2.6f, 2.2f, 2.2f), 0); // the hole in the dome
    }

    private void AddMast()
    {
        var (white, orange) = (StationColors.White, StationColors.Orange);
        mesh.UsePaint(PropColors.Steel).AddLathe(new(8, DeckHeight, 8), new(0.16f, 1, -0.1f), sideCount: 4,
            new Ring(0, 0.95f, orange), new(5, 0.85f, white), new(10, 0.7f, orange),
            new(15, 0.55f, white), new(20, 0.4f, orange), new(25, 0.2f));
        mesh.UseGlow(StationColors.Orange, glow: 0.8f).AddBall(new(12.1f, 27, 5.5f), new(0.7f), 0);
    }
}
