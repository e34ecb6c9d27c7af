namespace Fenwaith.Content;

/// <summary>A steel bridge along z from one wall of a trench to the other, high enough to drive below.</summary>
internal static class Gangway
{
    private const float DeckHeight = 8.4f, Width = 4, Thickness = 0.7f;

    public static void AddTo(MeshBuilder mesh, Color frameColor, Color accentColor, float length)
    {
        const float railX = 1.9f, railHeight = DeckHeight + 2, panelLength = 4.5f;
        mesh.UsePaint(frameColor).AddBox(new(0, DeckHeight, 0), new(Width, Thickness, length), bevel: 0.1f);
        mesh.WithMirroredCopy(() =>
        {
            mesh.UsePaint(accentColor).AddBox(new(railX, railHeight, 0), new(0.3f, 0.3f, length));
            mesh.UsePaint(frameColor);
            for (var z = -length / 2; z < length / 2 - 1; z += panelLength)
                Beam.Add(mesh, new(railX, DeckHeight, z), new(railX, railHeight, z + panelLength), width: 0.2f);
        });
    }

    /// <summary>Adds the part that stops shells, and vehicles that fall onto it.</summary>
    public static void AddCollider(MeshBuilder mesh, float length) => mesh.AddBox(new(0, DeckHeight, 0), new(Width, Thickness, length));
}
