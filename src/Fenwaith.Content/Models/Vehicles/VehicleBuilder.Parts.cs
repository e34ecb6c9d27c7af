namespace Fenwaith.Content;

/// <summary>Builds hulls in the style of each nation, and small parts that give a sense of scale.</summary>
public sealed partial class VehicleBuilder
{
    /// <summary>
    /// Adds the main body of a hull: cast and round for nation 1, folded from sloped plates for nation 2, and a welded box for nation 3.
    /// </summary>
    /// <param name="nose">How pointed the front is, from 0 (blunt) to 1 (sharp).</param>
    private void Mass(Vector3 centre, Vector3 size, float nose = 0.5f)
    {
        float w = size.X / 2, h = size.Y, l = size.Z;
        _mesh.At(Matrix4x4.CreateTranslation(centre), () =>
        {
            if (_paints.Trim is { } trim && _design.Nation != 3) ShoulderLine(trim, size);
            _mesh.Hull(_design.Nation switch
            {
                1 when _isFar =>
                [
                    S(-0.5f, 0.62f, 0.15f, 0.74f, 0.34f, 0.4f),
                    S(-0.3f, 1, 0, 1, 0.34f, 0.42f),
                    S(0.16f, 1, 0, 1, 0.34f, 0.42f),
                    S(0.5f, 0.74f - 0.2f * nose, 0.12f, 0.68f - 0.22f * nose, 0.36f, 0.4f),
                ],
                1 =>
                [
                    S(-0.5f, 0.55f, 0.22f, 0.66f, 0.34f, 0.4f),
                    S(-0.41f, 0.86f, 0.06f, 0.9f, 0.34f, 0.4f),
                    S(-0.16f, 1, 0, 1, 0.34f, 0.42f),
                    S(0.14f, 1, 0, 1, 0.34f, 0.42f),
                    S(0.37f, 0.94f - 0.1f * nose, 0.03f, 0.92f - 0.16f * nose, 0.36f, 0.42f),
                    S(0.5f, 0.74f - 0.2f * nose, 0.12f, 0.68f - 0.22f * nose, 0.36f, 0.4f),
                ],
                2 =>
                [
                    S(-0.5f, 0.78f, 0.16f, 0.82f, 0.3f, 0.5f, 0.08f),
                    S(-0.4f, 1, 0, 1, 0.3f, 0.6f, 0.08f),
                    S(0.16f - 0.14f * nose, 1, 0, 1, 0.3f, 0.6f, 0.08f),
                    S(0.5f, 0.9f - 0.32f * nose, 0.1f, 0.72f - 0.4f * nose, 0.22f, 0.55f, 0.06f),
                ],
                _ =>
                [
                    S(-0.5f, 0.9f, 0.08f, 0.9f, 0.07f, 0.1f, 0.06f),
                    S(-0.45f, 1, 0, 1, 0.08f, 0.12f, 0.06f),
                    S(0.34f - 0.1f * nose, 1, 0, 1, 0.08f, 0.12f, 0.06f),
                    S(0.47f, 0.98f, 0.02f, 0.8f - 0.28f * nose, 0.08f, 0.14f, 0.06f),
                    S(0.5f, 0.9f, 0.08f, 0.7f - 0.28f * nose, 0.08f, 0.14f, 0.06f),
                ],
            });
        });

        // Creates a cross-section of the body. All values are fractions of the body's size.
        Section S(float along, float width, float low, float high, float cutX, float cutY, float under = 0.12f)
        {
            var (upper, lower) = (new Vector2(cutX * w * width, cutY * h * (high - low)),
                new Vector2(under * w, under * h));
            return new(along * l, w * width, (low - 0.5f) * h, (high - 0.5f) * h, upper, lower);
        }
    }

    /// <summary>
    /// Adds a golden line along the shoulder of an elite vehicle. It replaces the bright edges of other vehicles, so that the wide slopes
    /// stay dark.
    /// </summary>
    private void ShoulderLine(Color trim, Vector3 size)
    {
        _mesh.Edge = _mesh.Paint.Shade(1.3f);
        var dark = _mesh.Paint;
        _mesh.Use(trim);
        var isRound = _design.Nation == 1;
        float height = (isRound ? 0.08f : -0.1f) * size.Y, from = isRound ? -0.16f : -0.4f, to = 0.14f;
        foreach (var side in new[] { -1, 1 })
            _mesh.Box(new(side * (size.X / 2), height, (from + to) / 2 * size.Z), new(0.07f, 0.07f, (to - from) * size.Z));
        _mesh.Use(dark, 1.3f);
    }

    private void Hatch(Vector3 at, float r)
    {
        if (_isFar) return;
        Second();
        _mesh.Lathe(at, Vector3.UnitY, 8, new Vector2(0, r), new(0.07f, r), new(0.11f, r * 0.78f));
        _mesh.Use(Paints.Glass);
        _mesh.Box(at + new Vector3(0, 0.1f, r * 0.8f), new(r * 0.9f, 0.08f, 0.08f));
    }

    private void Antenna(Vector3 at, float height)
    {
        if (_isFar) return;
        _mesh.Use(Paints.Gunmetal);
        _mesh.WithThinParts(() => _mesh.Lathe(at, new(-0.16f, 1, -0.22f), 3,
            new Vector2(0, 0.045f), new(0.16f, 0.035f), new(0.17f, 0.016f), new(height, 0.012f)));
    }

    /// <summary>Adds a grille: slats over a dark box, which is sunk deep enough to fit on a round hull too.</summary>
    private void Grille(Vector3 at, Vector3 size, int slats)
    {
        _mesh.Use(Paints.Gap);
        _mesh.Box(at, size);
        if (_isFar) return;
        Second();
        for (var i = 0; i < slats; i++)
        {
            float z = ((i + 0.5f) / slats - 0.5f) * size.Z, half = size.Z / slats * 0.3f;
            float w = size.X / 2, y = size.Y / 2 + 0.03f;
            _mesh.Quad(P(-w, y, half), P(-w, y, -half), P(w, y, -half),
                P(w, y, half));
            _mesh.Quad(P(w, y, half), P(w, y - 0.05f, half),
                P(-w, y - 0.05f, half), P(-w, y, half));

            Vector3 P(float x, float up, float dz) => at + new Vector3(x, up, z + dz);
        }
    }

    /// <summary>
    /// Adds the end of the engine with its glowing jets. It sticks out at the back of the hull, so shots hit it from behind but hardly from
    /// other directions.
    /// </summary>
    private void Engine(Vector3 centre, Vector3 size, int jets)
    {
        _engineBox = (centre, size);
        _mesh.Use(Paints.Gunmetal);
        _mesh.Box(centre, size, 0.05f);
        var radius = Math.Min(size.X / jets, size.Y) * 0.42f;
        for (var i = 0; i < jets; i++)
        {
            var at = centre + new Vector3(((i + 0.5f) / jets - 0.5f) * size.X, 0, -size.Z / 2);
            if (!_isFar) Disc(_mesh.Use(Paints.Gap), 0.004f, radius);
            Disc(_mesh.UseGlow(Paints.Ember), 0.008f, radius * 0.8f);
            if (!_isFar) Disc(_mesh.UseGlow(Paints.Headlight), 0.012f, radius * 0.4f);

            void Disc(MeshBuilder mesh, float behind, float r) =>
                mesh.Dot(at - Vector3.UnitZ * behind, -Vector3.UnitZ, r, Sides(10));
        }
    }

    /// <summary>Adds the vehicle's eye: a slot in a dark frame, lit in the team's colour.</summary>
    private void Eye(Vector3 at, float width, float height = 0.1f)
    {
        _mesh.Use(Paints.Gap);
        _mesh.Box(at, new(width + 0.12f, height + 0.12f, 0.08f), 0.02f);
        _mesh.UseTintedGlow();
        _mesh.Box(at + Vector3.UnitZ * 0.03f, new(width, height, 0.06f));
    }

    /// <summary>Adds a sensor to the roof: a small head with an eye.</summary>
    private void Sight(Vector3 at, float width)
    {
        Second();
        _mesh.Box(at + new Vector3(0, 0.08f, 0), new(width + 0.16f, 0.24f, 0.36f), 0.04f);
        _mesh.UseTintedGlow();
        _mesh.Box(at + new Vector3(0, 0.08f, 0.19f), new(width, 0.1f, 0.04f));
    }

    /// <summary>
    /// Adds a light strip in the team's colour on a dark bracket. Each vehicle shows at least one light strip in every direction.
    /// </summary>
    /// <param name="inwards">Offset from the light strip to the other end of its bracket.</param>
    private void SideLamp(Vector3 at, Vector3 size, Vector3 inwards)
    {
        var grow = Vector3.One * 0.05f;
        var step = Vector3.Abs(Vector3.Normalize(inwards));
        _mesh.Use(Paints.Gap);
        if (!_isFar)
            _mesh.Box(at + inwards / 2, size + grow * (Vector3.One - step) + Vector3.Abs(inwards) - step * 0.02f);
        _mesh.UseTintedGlow();
        _mesh.Box(at, size);
    }
}

