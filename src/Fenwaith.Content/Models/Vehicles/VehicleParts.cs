namespace Fenwaith.Content;

/// <summary>Adds small parts that several kinds of vehicles have.</summary>
internal static class VehicleParts
{
    /// <summary>Adds the visible part of an axle, which is too small to be seen from far away.</summary>
    public static void AddHalfAxle(this ModelBuilder model, Vector3 position, float length)
    {
        if (!model.IsLowDetail) model.Mesh.UsePaint(VehiclePaints.Gunmetal).AddBox(position, new(length, 0.16f, 0.2f));
    }

    public static void AddHatch(this ModelBuilder model, Vector3 position, float radius)
    {
        if (model.IsLowDetail) return;
        model.UseSecondaryPaint().AddLathe(position, Vector3.UnitY, sideCount: 8,
            new Ring(Distance: 0, Radius: radius), new(0.07f, radius), new(0.11f, radius * 0.78f));
        model.Mesh.UsePaint(VehiclePaints.Glass)
            .AddBox(position + new Vector3(0, 0.1f, radius * 0.8f), new(radius * 0.9f, 0.08f, 0.08f));
    }

    public static void AddAntenna(this ModelBuilder model, Vector3 position, float height)
    {
        if (model.IsLowDetail) return;
        model.Mesh.UsePaint(VehiclePaints.Gunmetal);
        model.Mesh.WithThinParts(() => model.Mesh.AddLathe(position, new(-0.16f, 1, -0.22f), sideCount: 3,
            new Ring(0, 0.045f), new(0.16f, 0.035f), new(0.17f, 0.016f), new(height, 0.012f)));
    }

    /// <summary>Adds a grille: slats over a dark box, which is sunk deep enough to fit on a round hull too.</summary>
    public static void AddGrille(this ModelBuilder model, Vector3 position, Vector3 size, int slatCount)
    {
        const float slatThickness = 0.05f;
        const float slatHeight = 0.03f; // above the box
        model.Mesh.UsePaint(VehiclePaints.GapColor).AddBox(position, size);
        if (model.IsLowDetail) return;
        model.UseSecondaryPaint();
        float left = -size.X / 2, right = size.X / 2;
        float top = size.Y / 2 + slatHeight, bottom = top - slatThickness;
        for (var i = 0; i < slatCount; i++)
        {
            var z = ((i + 0.5f) / slatCount - 0.5f) * size.Z;
            var halfLength = size.Z / slatCount * 0.3f;
            var (front, rear) = (z + halfLength, z - halfLength);
            // the top of a slat
            AddQuad(new(left, top, front), new(left, top, rear), new(right, top, rear), new(right, top, front));
            // its front edge
            AddQuad(new(right, top, front), new(right, bottom, front), new(left, bottom, front), new(left, top, front));
        }

        void AddQuad(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
            model.Mesh.AddQuad(position + a, position + b, position + c, position + d);
    }

    /// <summary>Adds a lamp in the team's colour. Each vehicle shows at least one in every direction.</summary>
    /// <param name="bracketOffset">Offset from the lamp to the other end of its bracket, along one axis.</param>
    public static void AddSideLamp(this ModelBuilder model, Vector3 position, Vector3 size, Vector3 bracketOffset)
    {
        const float margin = 0.05f; // by which the bracket is wider than the lamp
        var bracketAxis = Vector3.Abs(Vector3.Normalize(bracketOffset)); // 1 along the bracket, and 0 across it
        var widthMargin = Vector3.One * margin * (Vector3.One - bracketAxis);
        // ends just behind the lamp's surface
        var bracketSize = size + widthMargin + Vector3.Abs(bracketOffset) - bracketAxis * 0.02f;
        model.Mesh.UsePaint(VehiclePaints.GapColor);
        if (!model.IsLowDetail) model.Mesh.AddBox(position + bracketOffset / 2, bracketSize);
        model.Mesh.UseTintedGlow().AddBox(position, size);
    }
}
