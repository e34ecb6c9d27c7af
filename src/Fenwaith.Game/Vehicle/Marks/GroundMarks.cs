namespace Fenwaith.Game;

/// <summary>
/// Flat marks on the ground, such as tracks and footprints, in one mesh. Each mark fades with age, and the oldest ones fade out early to
/// make room.
/// </summary>
public sealed class GroundMarks : Component
{
    private const float AboveGround = 0.02f, LeastNormalY = 0.75f;

    /// <summary>
    /// A mark covers an older one if they are this close side by side, as a share of the width, and nearly parallel: the cosine of the
    /// angle between them is at least the second value.
    /// </summary>
    private const float MostAside = 0.25f, SameWay = 0.9f;

    /// <summary>Number of brightness steps while a mark fades, and how many of the oldest marks fade out early to make room.</summary>
    private const int StepsOfFading = 200, FadeOutAheadOffset = 10;

    /// <summary>Metres by which marks are drawn closer to the camera, so that the terrain never covers them.</summary>
    private const float Pull = 0.3f;

    /// <summary>Share of its lifetime by which the first edge of a trail is aged, so that the trail begins softly.</summary>
    private const float AgeOfStart = 0.9f;

    /// <summary>Share of the shadow's colour in a mark, because a hollow is partly in shadow. On snow shadows are blue.</summary>
    private const float ShareOfShadow = 0.4f;

    /// <summary>The largest number of marks at the same time.</summary>
    public required int Places { get; init; }

    /// <summary>Seconds until a mark has faded.</summary>
    public required float Seconds { get; init; }

    /// <summary>Distance in metres up to which the marks are drawn.</summary>
    public required float Sight { get; init; }

    /// <summary>Multiplied with the colour of the map's dust.</summary>
    public required Color Tone { get; init; }
    public Picture? Picture { get; init; }

    /// <summary>Whether all marks have faded.</summary>
    public bool IsBlank { get; private set; } = true;

    private Mesh _mesh = new([], []);
    private Model _look = new();
    private double[] _born = []; // two times for each mark: of its front and its back edge
    private int _next;
    private double _nextFading;

    /// <summary>Whether something that touches this point leaves a mark. Steep rock and ground under water get none.</summary>
    /// <param name="reach">Largest distance between the point and the ground, in metres.</param>
    public static bool CanLie(Vector3 point, float reach)
    {
        if (Terrain.Active is not { } ground) return false;
        var height = ground.HeightAt(point);
        var isUnderWater = height < Liquid.Instance?.Level;
        return MathF.Abs(point.Y - height) < reach && !isUnderWater && ground.NormalAt(point).Y > LeastNormalY;
    }

    public override void Created()
    {
        var corners = new Corner[4 * Places];
        var order = new int[6 * Places];
        var points = new Vector2[4 * Places];
        Array.Fill(corners, new Corner { Normal = Vector3.UnitY, Red = 255, Green = 255, Blue = 255 });
        for (var place = 0; place < Places; place++)
        {
            var first = 4 * place;
            ((ReadOnlySpan<int>)[first, first + 1, first + 2, first + 2, first + 1, first + 3]).CopyTo(order.AsSpan(6 * place));
            ((ReadOnlySpan<Vector2>)[new(0, 0), new(1, 0), new(0, 1), new(1, 1)]).CopyTo(points.AsSpan(first));
        }
        _born = new double[2 * Places];
        Array.Fill(_born, double.NegativeInfinity);
        _mesh = new(corners, order) { PicturePoints = Picture == null ? null : points };
        var color = Tone.Tint(Atmosphere.Now.Dust);
        var shadow = Atmosphere.Now.Shadow with { A = color.A };
        var material = new Material(MaterialKind.Veil, color.Mix(shadow, ShareOfShadow), Picture);
        material.SetNumber("_Pull", Pull);
        _look = new() { Mesh = _mesh, Sight = Sight, Materials = { material }, IsEnabled = false };
        Node.Add(_look);
    }

    /// <summary>Draws a mark between two edges. Its corners are moved up or down to the ground.</summary>
    /// <param name="isStart">Whether the mark begins a new trail, and therefore softly.</param>
    public void Lay((Vector3 Left, Vector3 Right) front, (Vector3 Left, Vector3 Right) back, bool isStart = false)
    {
        Uncover(front, back);
        var first = 4 * _next;
        Put(first, front.Left);
        Put(first + 1, front.Right);
        Put(first + 2, back.Left);
        Put(first + 3, back.Right);
        _born[2 * _next] = Clock.Now;
        _born[2 * _next + 1] = isStart ? Clock.Now - AgeOfStart * Seconds : Clock.Now;
        _next = (_next + 1) % Places;
        IsBlank = false;
        _look.IsEnabled = true;
        _nextFading = 0;
    }

    public override void LateFrame()
    {
        if (IsBlank || Clock.Now < _nextFading) return;
        _nextFading = Clock.Now + Seconds / StepsOfFading;
        IsBlank = true;
        var newest = _mesh.Corners[4 * ((_next + Places - 1) % Places)].Position;
        for (var place = 0; place < Places; place++)
        {
            var room = Math.Min(1, (float)((place - _next + Places) % Places + 1) / FadeOutAheadOffset);
            var (front, back) = (Strength(2 * place, room), Strength(2 * place + 1, room));
            var corners = _mesh.Corners.AsSpan(4 * place, 4);
            (corners[0].Paint, corners[1].Paint, corners[2].Paint, corners[3].Paint) = (front, front, back, back);
            if (front > 0 || back > 0)
            {
                IsBlank = false;
                continue;
            }
            // Otherwise the bounding box of the mesh would include every place the vehicle has been to.
            foreach (ref var corner in corners) corner.Position = newest;
        }
        _look.IsEnabled = !IsBlank;
        _mesh.Changed();
    }

    /// <summary>Removes the marks that a new one covers. Otherwise a way that is used again and again would get darker each time.</summary>
    private void Uncover((Vector3 Left, Vector3 Right) front, (Vector3 Left, Vector3 Right) back)
    {
        var middle = (front.Left + front.Right + back.Left + back.Right) / 4;
        var (way, across) = ((front.Left + front.Right - back.Left - back.Right) / 2, back.Right - back.Left);
        for (var place = 0; place < Places; place++)
        {
            var old = _mesh.Corners.AsSpan(4 * place, 4);
            var (oldFront, oldBack) = ((old[0].Position + old[1].Position) / 2, (old[2].Position + old[3].Position) / 2);
            var (apart, oldWay) = ((oldFront + oldBack) / 2 - middle, oldFront - oldBack);
            var isCovered = MathF.Abs(Vector3.Dot(apart, way)) <= way.LengthSquared() / 2
                && MathF.Abs(Vector3.Dot(apart, across)) < across.LengthSquared() * MostAside
                && MathF.Abs(Vector3.Dot(way, oldWay)) > SameWay * way.Length() * oldWay.Length();
            if (isCovered) _born[2 * place] = _born[2 * place + 1] = double.NegativeInfinity;
        }
    }

    private byte Strength(int edge, float room)
    {
        var left = Math.Clamp(1 - (Clock.Now - _born[edge]) / Seconds, 0, 1);
        return (byte)(255 * room * left);
    }

    private void Put(int corner, Vector3 point) =>
        _mesh.Corners[corner].Position = point with { Y = (Terrain.Active?.HeightAt(point) ?? point.Y) + AboveGround };
}
