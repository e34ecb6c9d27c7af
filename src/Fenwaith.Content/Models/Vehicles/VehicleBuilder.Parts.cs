namespace Fenwaith.Content;

/// <summary>Builds hulls in the style of each nation, and small parts that give a sense of scale.</summary>
public sealed partial class VehicleBuilder
{
    /// <summary>
    /// Adds the main body of a hull: cast and round for nation 1, folded from sloped plates for nation 2, and a welded box for nation 3.
    /// </summary>
    /// <param name="sharpness">How pointed the front is, from 0 (blunt) to 1 (sharp).</param>
    private void AddMainBody(Vector3 centre, Vector3 size, float sharpness = 0.5f)
    {
        float halfWidth = size.X / 2, height = size.Y, length = size.Z;
        _mesh.WithTransform(Matrix4x4.CreateTranslation(centre), () =>
        {
            if (_paints.Trim is { } trim && _design.Nation != 3) AddShoulderLine(trim, size);
            _mesh.AddHull(_design.Nation switch
            {
                1 when _isLowDetail =>
                [
                    CreateSection(-0.5f, 0.62f, 0.15f, 0.74f, 0.34f, 0.4f),
                    CreateSection(-0.3f, 1, 0, 1, 0.34f, 0.42f),
                    CreateSection(0.16f, 1, 0, 1, 0.34f, 0.42f),
                    CreateSection(0.5f, 0.74f - 0.2f * sharpness, 0.12f, 0.68f - 0.22f * sharpness, 0.36f, 0.4f),
                ],
                1 =>
                [
                    CreateSection(-0.5f, 0.55f, 0.22f, 0.66f, 0.34f, 0.4f),
                    CreateSection(-0.41f, 0.86f, 0.06f, 0.9f, 0.34f, 0.4f),
                    CreateSection(-0.16f, 1, 0, 1, 0.34f, 0.42f),
                    CreateSection(0.14f, 1, 0, 1, 0.34f, 0.42f),
                    CreateSection(0.37f, 0.94f - 0.1f * sharpness, 0.03f, 0.92f - 0.16f * sharpness, 0.36f, 0.42f),
                    CreateSection(0.5f, 0.74f - 0.2f * sharpness, 0.12f, 0.68f - 0.22f * sharpness, 0.36f, 0.4f),
                ],
                2 =>
                [
                    CreateSection(-0.5f, 0.78f, 0.16f, 0.82f, 0.3f, 0.5f, 0.08f),
                    CreateSection(-0.4f, 1, 0, 1, 0.3f, 0.6f, 0.08f),
                    CreateSection(0.16f - 0.14f * sharpness, 1, 0, 1, 0.3f, 0.6f, 0.08f),
                    CreateSection(0.5f, 0.9f - 0.32f * sharpness, 0.1f, 0.72f - 0.4f * sharpness, 0.22f, 0.55f, 0.06f),
                ],
                _ =>
                [
                    CreateSection(-0.5f, 0.9f, 0.08f, 0.9f, 0.07f, 0.1f, 0.06f),
                    CreateSection(-0.45f, 1, 0, 1, 0.08f, 0.12f, 0.06f),
                    CreateSection(0.34f - 0.1f * sharpness, 1, 0, 1, 0.08f, 0.12f, 0.06f),
                    CreateSection(0.47f, 0.98f, 0.02f, 0.8f - 0.28f * sharpness, 0.08f, 0.14f, 0.06f),
                    CreateSection(0.5f, 0.9f, 0.08f, 0.7f - 0.28f * sharpness, 0.08f, 0.14f, 0.06f),
                ],
            });
        });

        // Creates a cross-section of the body. All values are fractions of the body's size.
        HullSection CreateSection(float relativeZ, float width, float bottom, float top, float cornerCutX, float cornerCutY,
            float bottomCut = 0.12f)
        {
            var (topCut, lowerCut) = (new Vector2(cornerCutX * halfWidth * width, cornerCutY * height * (top - bottom)),
                new Vector2(bottomCut * halfWidth, bottomCut * height));
            return new(relativeZ * length, halfWidth * width, (bottom - 0.5f) * height, (top - 0.5f) * height, topCut, lowerCut);
        }
    }

    /// <summary>
    /// Adds a golden line along the shoulder of an elite vehicle. It replaces the bright edges of other vehicles, so that the wide slopes
    /// stay dark.
    /// </summary>
    private void AddShoulderLine(Color trimColor, Vector3 size)
    {
        _mesh.EdgeColor = _mesh.Paint.Shade(1.3f);
        var bodyColor = _mesh.Paint;
        _mesh.UsePaint(trimColor);
        var isRound = _design.Nation == 1;
        float height = (isRound ? 0.08f : -0.1f) * size.Y, startZ = isRound ? -0.16f : -0.4f, endZ = 0.14f;
        foreach (var side in new[] { -1, 1 })
            _mesh.AddBox(new(side * (size.X / 2), height, (startZ + endZ) / 2 * size.Z), new(0.07f, 0.07f, (endZ - startZ) * size.Z));
        _mesh.UsePaint(bodyColor, 1.3f);
    }

    private void AddHatch(Vector3 position, float radius)
    {
        if (_isLowDetail) return;
        UseSecondaryPaint();
        _mesh.AddLathe(position, Vector3.UnitY, 8, new Vector2(0, radius), new(0.07f, radius), new(0.11f, radius * 0.78f));
        _mesh.UsePaint(VehiclePaints.Glass);
        _mesh.AddBox(position + new Vector3(0, 0.1f, radius * 0.8f), new(radius * 0.9f, 0.08f, 0.08f));
    }

    private void AddAntenna(Vector3 position, float height)
    {
        if (_isLowDetail) return;
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.WithThinParts(() => _mesh.AddLathe(position, new(-0.16f, 1, -0.22f), 3,
            new Vector2(0, 0.045f), new(0.16f, 0.035f), new(0.17f, 0.016f), new(height, 0.012f)));
    }

    /// <summary>Adds a grille: slats over a dark box, which is sunk deep enough to fit on a round hull too.</summary>
    private void AddGrille(Vector3 position, Vector3 size, int slatCount)
    {
        _mesh.UsePaint(VehiclePaints.GapColor);
        _mesh.AddBox(position, size);
        if (_isLowDetail) return;
        UseSecondaryPaint();
        for (var i = 0; i < slatCount; i++)
        {
            float z = ((i + 0.5f) / slatCount - 0.5f) * size.Z, halfSlat = size.Z / slatCount * 0.3f;
            float halfWidth = size.X / 2, y = size.Y / 2 + 0.03f;
            _mesh.AddQuad(GetPoint(-halfWidth, y, halfSlat), GetPoint(-halfWidth, y, -halfSlat), GetPoint(halfWidth, y, -halfSlat),
                GetPoint(halfWidth, y, halfSlat));
            _mesh.AddQuad(GetPoint(halfWidth, y, halfSlat), GetPoint(halfWidth, y - 0.05f, halfSlat),
                GetPoint(-halfWidth, y - 0.05f, halfSlat), GetPoint(-halfWidth, y, halfSlat));

            Vector3 GetPoint(float x, float pointY, float offsetZ) => position + new Vector3(x, pointY, z + offsetZ);
        }
    }

    /// <summary>
    /// Adds the rear end of the engine with its glowing jets. It sticks out of the back of the hull, so most shots that hit it come from
    /// behind.
    /// </summary>
    private void AddEngine(Vector3 centre, Vector3 size, int jetCount)
    {
        _engineBox = (centre, size);
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.AddBox(centre, size, 0.05f);
        var radius = Math.Min(size.X / jetCount, size.Y) * 0.42f;
        for (var i = 0; i < jetCount; i++)
        {
            var jetPosition = centre + new Vector3(((i + 0.5f) / jetCount - 0.5f) * size.X, 0, -size.Z / 2);
            if (!_isLowDetail) AddDisc(_mesh.UsePaint(VehiclePaints.GapColor), 0.004f, radius);
            AddDisc(_mesh.UseGlow(VehiclePaints.Ember), 0.008f, radius * 0.8f);
            if (!_isLowDetail) AddDisc(_mesh.UseGlow(VehiclePaints.Headlight), 0.012f, radius * 0.4f);

            void AddDisc(MeshBuilder mesh, float distance, float discRadius) =>
                mesh.AddDisc(jetPosition - Vector3.UnitZ * distance, -Vector3.UnitZ, discRadius, GetSideCount(10));
        }
    }

    /// <summary>Adds the vehicle's eye: a slot in a dark frame, lit in the team's colour.</summary>
    private void AddEye(Vector3 position, float width, float height = 0.1f)
    {
        _mesh.UsePaint(VehiclePaints.GapColor);
        _mesh.AddBox(position, new(width + 0.12f, height + 0.12f, 0.08f), 0.02f);
        _mesh.UseTintedGlow();
        _mesh.AddBox(position + Vector3.UnitZ * 0.03f, new(width, height, 0.06f));
    }

    /// <summary>Adds a sensor to the roof: a small head with an eye.</summary>
    private void AddRoofSensor(Vector3 position, float width)
    {
        UseSecondaryPaint();
        _mesh.AddBox(position + new Vector3(0, 0.08f, 0), new(width + 0.16f, 0.24f, 0.36f), 0.04f);
        _mesh.UseTintedGlow();
        _mesh.AddBox(position + new Vector3(0, 0.08f, 0.19f), new(width, 0.1f, 0.04f));
    }

    /// <summary>
    /// Adds a light strip in the team's colour on a dark bracket. Each vehicle shows at least one light strip in every direction.
    /// </summary>
    /// <param name="bracketOffset">Offset from the light strip to the other end of its bracket.</param>
    private void AddSideLamp(Vector3 position, Vector3 size, Vector3 bracketOffset)
    {
        var margin = Vector3.One * 0.05f;
        var axis = Vector3.Abs(Vector3.Normalize(bracketOffset));
        _mesh.UsePaint(VehiclePaints.GapColor);
        if (!_isLowDetail)
            _mesh.AddBox(position + bracketOffset / 2, size + margin * (Vector3.One - axis) + Vector3.Abs(bracketOffset) - axis * 0.02f);
        _mesh.UseTintedGlow();
        _mesh.AddBox(position, size);
    }
}

