using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// Adds drifts of sand, fallen stones and grass at the foot of large props. They gather on the sheltered side and in corners, never all
/// around. Vehicles drive through them, so they are lower than 40 cm or within 60 cm of the wall.
/// </summary>
/// <param name="paint">Returns the colour of the ground.</param>
/// <param name="shore">Height of water, lava or ice. Nothing is added below it.</param>
internal sealed class DepositBuilder(
    Scenery scenery, Deposits weather, Func<Vector3, Vector3, Color> paint, float shore)
{
    /// <summary>A section of a prop's wall, with the size of the drift at each end, from 0 to 1.</summary>
    private readonly record struct WallSection(GroundContact From, GroundContact To, float Here, float There);

    private const int Square = 64;

    /// <summary>
    /// Props with at least this circumference, in metres, have drifts of full size and large blocks that have broken off.
    /// </summary>
    private const float LargeSize = 40;

    /// <summary>Drifts smaller than this, on a scale from 0 to 1, are left out, because they aren't worth their triangles.</summary>
    private const float MinAmount = 0.2f;

    /// <summary>Metres by which the edges of drifts are sunk into the ground.</summary>
    private const float SunkMetres = 0.06f;

    private int _number;

    /// <summary>
    /// Adds small stones and grass to the scenery. Drifts and large blocks are returned as meshes, because they are visible from farther
    /// away.
    /// </summary>
    public ImmutableArray<Mesh> Build()
    {
        List<WallSection> walls = [];
        foreach (var around in scenery.FindGroundContacts(name => Find(name) != null))
        {
            var feet = Array.ConvertAll(around, foot => foot is { } place && IsFree(place.At) ? foot : null);
            for (var i = 0; i < feet.Length; i++)
            {
                if (feet[i] is not { } foot) continue;
                if (Next(i, 1) is { } next)
                    walls.Add(new(foot, next, Gathered(i), Gathered((i + 1) % feet.Length)));
                if (foot.IsHidden) continue;
                AddRubble(foot);
                AddWallGrass(foot);
            }

            GroundContact? Next(int i, int way) => feet[(i + way + feet.Length) % feet.Length];

            // Drifts taper off towards gaps.
            float Gathered(int i) =>
                feet[i] is { } foot && Next(i, -1) != null && Next(i, 1) != null ? GetAmount(foot) : 0;
        }

        var squares = walls.GroupBy(static wall => ((int)(wall.From.At.X / Square), (int)(wall.From.At.Y / Square)))
            .ToArray();
        var meshes = new MeshBuilder[squares.Length];
        Workers.Each(squares.Length, i =>
        {
            meshes[i] = new MeshBuilder();
            foreach (var wall in squares[i])
            {
                AddDrift(meshes[i], wall);
                AddBrokenBlocks(meshes[i], wall.From);
            }
        });
        return [.. meshes.Where(static mesh => mesh.Vertices.Count > 0).Select(static mesh => mesh.ToMesh())];
    }

    private (string Thing, Color? Stone, Color Top)? Find(string name)
    {
        foreach (var thing in weather.Things)
            if (name.StartsWith(thing.Thing, StringComparison.Ordinal)) return thing;
        return null;
    }

    private Color? StainOf(string name)
    {
        foreach (var (thing, color) in weather.Stains)
            if (name.StartsWith(thing, StringComparison.Ordinal)) return color;
        return null;
    }

    /// <summary>
    /// Whether sand and stones can lie at a position: not in water, on steep ground, near the border or beside a teleport pad.
    /// </summary>
    private bool IsFree(Vector2 at)
    {
        const float border = 220, steep = 0.85f, aroundPad = TeleportPad.Radius + 5;
        var (off, ground) = (Vector2.Abs(at - MapDesign.Middle), scenery.Ground);
        return MathF.Max(off.X, off.Y) < border && ground.Height(at.X, at.Y) > shore + 0.2f
            && ground.Normal(at.X, at.Y).Y > steep
            && !scenery.IsNearPad(at, aroundPad);
    }

    /// <summary>
    /// Returns the size of the drift at a point, from 0 to 1. Small drifts count as 0, so that their neighbours taper off towards them.
    /// </summary>
    private float GetAmount(GroundContact foot)
    {
        const float heapLean = 1.25f;
        if (foot.Lean > heapLean) return 0; // a wall that leans back this far blends into the ground anyway
        var patch = Noise.Smooth(foot.At.X / 13, foot.At.Y / 13, 131);
        if (StainOf(foot.Thing) != null) return 0.35f + 0.25f * patch;
        var corner = foot.IsInCorner ? 0.5f : 0;
        var most = Math.Clamp(foot.Size / LargeSize, 0.5f, 1);
        var settled = most * Noise.SmoothStep(0, 0.9f,
            0.46f + 0.35f * Vector2.Dot(foot.Away, weather.Wind) + 0.7f * patch + corner);
        return settled < MinAmount ? 0 : settled;
    }

    /// <summary>Adds the part of a drift between two neighbouring points of a wall.</summary>
    private void AddDrift(MeshBuilder mesh, WallSection wall)
    {
        if (wall.Here + wall.There <= 0) return;
        var (near, far, start) = (Slope(wall.From, wall.Here), Slope(wall.To, wall.There),
            mesh.Vertices.Count);
        Quad(near.Top, near.Bend, far.Bend, far.Top);
        Quad(near.Bend, near.Toe, far.Toe, far.Bend);
        var stain = StainOf(wall.From.Thing);
        foreach (ref var corner in CollectionsMarshal.AsSpan(mesh.Vertices)[start..]) Blend(ref corner, stain);

        void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            if (Vector3.Cross(c - a, b - a).Y < 0) (b, d) = (d, b);
            mesh.Quad(a, b, c, d);
        }
    }

    /// <summary>Returns the height of a drift at the wall, in metres.</summary>
    private float GetDriftHeight(float settled) => 0.9f * weather.Depth * settled - SunkMetres;

    /// <summary>
    /// Returns three points of a drift's cross-section: inside the wall, at the bend in its slope, and where it ends on the ground.
    /// </summary>
    private (Vector3 Top, Vector3 Bend, Vector3 Toe) Slope(GroundContact foot, float settled)
    {
        const float bend = 0.6f, atBend = 0.38f, narrowest = 0.6f, widest = 3.2f, within = 0.14f;
        var (rise, far) = (GetDriftHeight(settled), float.Lerp(narrowest, widest, settled));
        var straight = float.Lerp(rise, -SunkMetres, bend / far);
        return (On(-within - foot.Lean * MathF.Max(rise, 0), rise),
            On(bend, MathF.Min(straight, atBend)), On(far, -SunkMetres));

        Vector3 On(float away, float above)
        {
            var at = foot.At + foot.Away * away;
            var ground = away < 0 ? foot.At : at; // inside a prop, the ground can have any height
            return new(at.X, scenery.Ground.Height(ground.X, ground.Y) + above, at.Y);
        }
    }

    /// <summary>Gives the edge of a drift the colour and light of the ground, so that the edge is invisible.</summary>
    private void Blend(ref Vertex corner, Color? stain)
    {
        const float high = 0.5f, most = 0.55f, soaked = 0.65f;
        var (x, z) = (corner.Position.X, corner.Position.Z);
        var up = scenery.Ground.Normal(x, z);
        // The height above the ground is negative at the sunken edge, so that it is 0 exactly where the drift meets the ground.
        var above = Math.Clamp((corner.Position.Y - scenery.Ground.Height(x, z)) / high, -1, 1);
        var share = stain == null ? most * above : MathF.Min(above, soaked);
        corner.Color = paint(scenery.Ground.GetPoint(x, z), up).Mix(stain ?? weather.Dust, share);
        corner.Normal = Vector3.Normalize(Vector3.Lerp(up, corner.Normal, 0.8f * above));
    }

    /// <summary>Whether pieces have broken off the wall here. This is rare, but more likely in corners.</summary>
    private static bool HasRubble(GroundContact foot)
    {
        const float rare = 0.45f, corner = 0.12f;
        return Noise.Smooth(foot.At.X / 12, foot.At.Y / 12, 132) + (foot.IsInCorner ? corner : 0) > rare;
    }

    /// <summary>Adds a block that leans against a large rock, and a slab in front of it.</summary>
    private void AddBrokenBlocks(MeshBuilder mesh, GroundContact foot)
    {
        const float lean = 0.2f;
        if (foot.Size < LargeSize || foot.IsHidden || !HasRubble(foot)
            || Find(foot.Thing) is not { Stone: { } stone } thing) return;
        var (seed, aside) = ((int)(foot.At.X * 3 + foot.At.Y * 7),
            new Vector2(foot.Away.Y, -foot.Away.X));
        var (chance, settled) = (Noise.At(seed, 1, 136), GetAmount(foot));
        // roughly facing away from the wall
        var turn = MathF.Atan2(foot.Away.X, foot.Away.Y) + 2 * Noise.At(seed, 2, 136) - 1;
        Put(new(0.68f, 0.95f + 0.5f * settled, 0.64f),
            foot.At - 0.25f * foot.Away + aside * (2 * chance - 1), lean);
        var before = foot.At + (1.5f + chance + settled) * foot.Away + aside * (1 - 2 * chance);
        // In a corner, the slab would be inside the other wall, with only a splinter visible.
        if (!foot.IsInCorner && IsFree(before)) Put(new(1.15f, 0.33f, 0.85f), before, 0);

        void Put(Vector3 size, Vector2 at, float tilt)
        {
            var shape = Matrix4x4.CreateScale(size * (0.8f + 0.35f * chance)) * Matrix4x4.CreateRotationX(tilt);
            var lying =
                Matrix4x4.CreateFromQuaternion(Rotations.Between(Vector3.UnitY, scenery.Ground.Normal(at.X, at.Y)));
            var place = Matrix4x4.CreateRotationY(turn) * lying
                * Matrix4x4.CreateTranslation(scenery.Ground.GetPoint(at.X, at.Y));
            mesh.At(shape * place, () => Stone(mesh, seed % 3, stone, thing.Top));
        }
    }

    /// <summary>Adds small stones where pieces have broken off.</summary>
    private void AddRubble(GroundContact foot)
    {
        if (!HasRubble(foot) || Find(foot.Thing) is not { Stone: { } stone } thing) return;
        for (var i = 0; i < (foot.Size < LargeSize ? 1 : 2); i++)
        {
            _number++;
            var (chance, far, along) =
                (Noise.At(_number, 1, 133), Noise.At(_number, 2, 133), 4 * Noise.At(_number, 3, 133) - 2);
            var at = foot.At + new Vector2(foot.Away.Y, -foot.Away.X) * along
                + foot.Away * (0.3f + 2.6f * far);
            var (size, kind) = (0.2f + 0.17f * chance, _number % 3);
            scenery.Place($"rubble{kind} {thing.Thing}", m => Stone(m, kind, stone, thing.Top),
                at.X, at.Y, _number, size, reach: 0.4f, sight: Scenery.Tiny);
        }
    }

    /// <summary>Adds a block with broken corners, one metre high and two metres wide.</summary>
    private static void Stone(MeshBuilder m, int seed, Color color, Color top)
    {
        const int sides = 4;
        var start = m.Vertices.Count;
        m.Use(color);
        m.Loft([Ring(-0.5f, 1, 0), Ring(0.9f, 0.74f, 0.25f)], hasFirstCap: false);
        m.Repaint(start, corner => corner.Normal.Y > 0.7f ? top : null);

        Vector3[] Ring(float y, float radius, float uneven) => [.. Enumerable.Range(0, sides).Select(i =>
        {
            var (sine, cosine) = MathF.SinCos((i + 0.6f * Noise.At(i, 1, seed)) * MathF.Tau / sides);
            var far = radius * (0.8f + 0.4f * Noise.At(i, 2, seed));
            return new Vector3(sine * far, y + uneven * (Noise.At(i, 4, seed) - 0.6f), cosine * far);
        })];
    }

    /// <summary>Adds grass along the wall, where no vehicles drive, and low leaves where there is no sand to bury them.</summary>
    private void AddWallGrass(GroundContact foot)
    {
        const float rooted = 0.7f;
        if (weather.Grass.IsEmpty || StainOf(foot.Thing) != null) return;
        var settled = GetAmount(foot);
        var patch = Noise.Smooth(foot.At.X / 9, foot.At.Y / 9, 134)
            + 0.2f * Vector2.Dot(foot.Away, weather.Wind);
        for (var i = 0; i < 4 && patch > 0.7f - weather.GrassAmount + 0.15f * i; i++)
        {
            _number++;
            var isLow = i % 2 == 1 && settled < MinAmount;
            var along = new Vector2(foot.Away.Y, -foot.Away.X)
                * (3.6f * Noise.At(_number, 1, 135) - 1.8f);
            var (at, kind) = (foot.At + along + (isLow ? 0.6f : 0.1f) * foot.Away,
                _number % weather.Grass.Length);
            var (height, spread) = isLow ? (0.3f, 0.8f) : (0.5f + 0.5f * weather.GrassAmount, 0.4f);
            var (name, size) = (isLow ? "low grass" : "wall grass", 0.8f + 0.4f * Noise.At(_number, 2, 135));
            var sink = settled < MinAmount ? 0 : -rooted * GetDriftHeight(settled);
            scenery.Place(name + kind, m => Plants.Tuft(m, kind, weather.Grass[kind], 4, height, spread),
                at.X, at.Y, _number, size, sink, reach: 0.4f, sight: Scenery.Tiny);
        }
    }
}
