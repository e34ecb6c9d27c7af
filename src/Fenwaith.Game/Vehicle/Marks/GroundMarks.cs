namespace Fenwaith.Game;

/// <summary>
/// Flat marks on the ground, such as tracks and footprints, in one mesh. Each mark fades with age, and the oldest ones fade out early to
/// make room.
/// </summary>
public sealed class GroundMarks : Component
{
    private const float AboveGround = 0.02f, MinNormalY = 0.75f;

    /// <summary>
    /// Largest sideways distance between a new mark and an older one at which the new mark replaces the older one, as a fraction of the
    /// mark's width.
    /// </summary>
    private const float MaxSideOffset = 0.25f;

    /// <summary>Smallest cosine of the angle between a new mark and an older one at which the new mark replaces the older one.</summary>
    private const float MinParallelCosine = 0.9f;

    /// <summary>Number of opacity steps in which a mark fades.</summary>
    private const int FadeSteps = 200;

    /// <summary>Number of the oldest marks that fade out early to make room for new ones.</summary>
    private const int FadeOutAheadOffset = 10;

    /// <summary>Metres by which marks are drawn closer to the camera, so that the terrain never covers them.</summary>
    private const float DepthBias = 0.3f;

    /// <summary>Initial age of a trail's first edge, as a fraction of its lifetime. This makes trails start almost transparent.</summary>
    private const float TrailStartAge = 0.9f;

    /// <summary>
    /// Fraction of the shadow colour in the colour of a mark. A mark is a hollow, which is partly in shadow. On snow, this makes marks
    /// bluish.
    /// </summary>
    private const float ShadowShare = 0.4f;

    /// <summary>The largest number of marks at the same time.</summary>
    public required int MaxMarks { get; init; }

    /// <summary>Seconds until a mark has faded.</summary>
    public required float LifetimeSeconds { get; init; }

    /// <summary>Distance in metres up to which the marks are drawn.</summary>
    public required float ViewDistance { get; init; }

    /// <summary>Colour of the marks. It is multiplied by the colour of the map's dust.</summary>
    public required Color Tint { get; init; }
    public Picture? Picture { get; init; }

    /// <summary>Whether all marks have faded.</summary>
    public bool IsEmpty { get; private set; } = true;

    private Mesh _mesh = new([], []);
    private Model _model = new();
    private double[] _createdAt = []; // two times per mark: one for its front edge, one for its back edge
    private int _nextIndex;
    private double _nextFadeAt;

    /// <summary>
    /// Whether an object that touches the ground at this point leaves a mark. Steep slopes and ground under water get no marks.
    /// </summary>
    /// <param name="reach">Largest distance between the point and the ground, in metres.</param>
    public static bool CanLeaveMark(Vector3 point, float reach)
    {
        if (Terrain.Active is not { } ground) return false;
        var height = ground.HeightAt(point);
        var isUnderWater = height < Liquid.Instance?.Level;
        return MathF.Abs(point.Y - height) < reach && !isUnderWater && ground.NormalAt(point).Y > MinNormalY;
    }

    public override void Created()
    {
        var corners = new Vertex[4 * MaxMarks];
        var order = new int[6 * MaxMarks];
        var points = new Vector2[4 * MaxMarks];
        Array.Fill(corners, new Vertex { Normal = Vector3.UnitY, Red = 255, Green = 255, Blue = 255 });
        for (var place = 0; place < MaxMarks; place++)
        {
            var first = 4 * place;
            ((ReadOnlySpan<int>)[first, first + 1, first + 2, first + 2, first + 1, first + 3])
                .CopyTo(order.AsSpan(6 * place));
            ((ReadOnlySpan<Vector2>)[new(0, 0), new(1, 0), new(0, 1), new(1, 1)]).CopyTo(points.AsSpan(first));
        }
        _createdAt = new double[2 * MaxMarks];
        Array.Fill(_createdAt, double.NegativeInfinity);
        _mesh = new(corners, order) { TextureCoordinates = Picture == null ? null : points };
        var color = Tint.Tint(Atmosphere.Current.Dust);
        var shadow = Atmosphere.Current.Shadow with { A = color.A };
        var material = new Material(MaterialKind.Blended, color.Mix(shadow, ShadowShare), Picture);
        material.SetNumber("_Pull", DepthBias);
        _model = new() { Mesh = _mesh, DrawDistance = ViewDistance, Materials = { material }, IsEnabled = false };
        Node.Add(_model);
    }

    /// <summary>Draws a mark between two edges. Its corners are moved up or down to the ground.</summary>
    /// <param name="isStart">Whether the mark begins a new trail, which fades in.</param>
    public void AddMark((Vector3 Left, Vector3 Right) front, (Vector3 Left, Vector3 Right) back, bool isStart = false)
    {
        RemoveCovered(front, back);
        var first = 4 * _nextIndex;
        SetCorner(first, front.Left);
        SetCorner(first + 1, front.Right);
        SetCorner(first + 2, back.Left);
        SetCorner(first + 3, back.Right);
        _createdAt[2 * _nextIndex] = Clock.Now;
        _createdAt[2 * _nextIndex + 1] = isStart ? Clock.Now - TrailStartAge * LifetimeSeconds : Clock.Now;
        _nextIndex = (_nextIndex + 1) % MaxMarks;
        IsEmpty = false;
        _model.IsEnabled = true;
        _nextFadeAt = 0;
    }

    public override void LateFrame()
    {
        if (IsEmpty || Clock.Now < _nextFadeAt) return;
        _nextFadeAt = Clock.Now + LifetimeSeconds / FadeSteps;
        IsEmpty = true;
        var newest = _mesh.Vertices[4 * ((_nextIndex + MaxMarks - 1) % MaxMarks)].Position;
        for (var place = 0; place < MaxMarks; place++)
        {
            var room = Math.Min(1, (float)((place - _nextIndex + MaxMarks) % MaxMarks + 1) / FadeOutAheadOffset);
            var (front, back) = (GetOpacity(2 * place, room), GetOpacity(2 * place + 1, room));
            var corners = _mesh.Vertices.AsSpan(4 * place, 4);
            (corners[0].Untinted, corners[1].Untinted) = (front, front);
            (corners[2].Untinted, corners[3].Untinted) = (back, back);
            if (front > 0 || back > 0)
            {
                IsEmpty = false;
                continue;
            }
            // Move faded marks to the newest mark. Otherwise the mesh's bounding box would include every place the vehicle has been to.
            foreach (ref var corner in corners) corner.Position = newest;
        }
        _model.IsEnabled = !IsEmpty;
        _mesh.MarkChanged();
    }

    /// <summary>Removes the marks that a new mark covers. Otherwise a path that is used often would get darker each time.</summary>
    private void RemoveCovered((Vector3 Left, Vector3 Right) front, (Vector3 Left, Vector3 Right) back)
    {
        var middle = (front.Left + front.Right + back.Left + back.Right) / 4;
        var (way, across) = ((front.Left + front.Right - back.Left - back.Right) / 2, back.Right - back.Left);
        for (var place = 0; place < MaxMarks; place++)
        {
            var old = _mesh.Vertices.AsSpan(4 * place, 4);
            var oldFront = (old[0].Position + old[1].Position) / 2;
            var oldBack = (old[2].Position + old[3].Position) / 2;
            var (apart, oldWay) = ((oldFront + oldBack) / 2 - middle, oldFront - oldBack);
            var isCovered = MathF.Abs(Vector3.Dot(apart, way)) <= way.LengthSquared() / 2
                && MathF.Abs(Vector3.Dot(apart, across)) < across.LengthSquared() * MaxSideOffset
                && MathF.Abs(Vector3.Dot(way, oldWay)) > MinParallelCosine * way.Length() * oldWay.Length();
            if (isCovered) _createdAt[2 * place] = _createdAt[2 * place + 1] = double.NegativeInfinity;
        }
    }

    private byte GetOpacity(int edge, float room)
    {
        var left = Math.Clamp(1 - (Clock.Now - _createdAt[edge]) / LifetimeSeconds, 0, 1);
        return (byte)(255 * room * left);
    }

    private void SetCorner(int corner, Vector3 point) =>
        _mesh.Vertices[corner].Position = point with { Y = (Terrain.Active?.HeightAt(point) ?? point.Y) + AboveGround };
}
