namespace Fenwaith.Content;

/// <summary>The glowing markers that show where the player has to drive or fire in the tutorial.</summary>
internal static class TargetLights
{
    private static readonly Lazy<Mesh> _ringMesh = new(static () =>
    {
        var ring = new MeshBuilder().UseGlow(Theme.PrimaryColor, glow: 0.9f);
        // the corners of the ring's cross-section, each with its height and its distance from the centre
        const float bottom = 0.1f, top = 0.5f, innerRadius = 5.2f, outerRadius = 6;
        ring.AddLathe(default, Vector3.UnitY, sideCount: 24,
            new Ring(bottom, innerRadius), new(bottom, outerRadius), new(top, outerRadius), new(top, innerRadius),
            new(bottom, innerRadius));
        return ring.ToMesh();
    });

    private static readonly Lazy<Mesh> _arrowMesh = new(static () =>
    {
        var arrow = new MeshBuilder().UseGlow(Theme.PrimaryColor, glow: 0.9f);
        // the outline of the arrow, from its tip at the bottom to the end of its shaft: heights and distances from the axis
        const float headHeight = 1.6f, headRadius = 1.2f, shaftRadius = 0.5f, length = 3.6f;
        arrow.AddLathe(default, Vector3.UnitY, sideCount: 4,
            new Ring(0, 0), new(headHeight, headRadius), new(headHeight, shaftRadius), new(length, shaftRadius), new(length, 0));
        return arrow.ToMesh();
    });

    /// <summary>A ring on the ground, with an arrow above it.</summary>
    public static Node BuildDestination() => BuildArrow(height: 6).With(CreateGlowingModel(_ringMesh.Value));

    /// <summary>An arrow that bobs above the target of a lesson.</summary>
    public static Node BuildArrow(float height, float nameHeight = 0)
    {
        var arrow = new Node("Arrow", position: new(0, height, 0)) { CreateGlowingModel(_arrowMesh.Value) };
        var control = new TargetControl { Arrow = arrow, MinHeight = height, MaxHeight = height + 2, NameHeight = nameHeight };
        return new("Light") { arrow, control };
    }

    private static Model CreateGlowingModel(Mesh mesh) =>
        new() { Mesh = mesh, Materials = { new Material(MaterialKind.Solid, Color.White) } };
}
