namespace Fenwaith.Game;

/// <summary>The front or the back edge of a mark on the ground.</summary>
public readonly record struct MarkEdge(Vector3 Left, Vector3 Right)
{
    /// <summary>Creates an edge from its centre and a vector from there to its right end.</summary>
    public static MarkEdge FromCentre(Vector3 centre, Vector3 halfWidth) => new(centre - halfWidth, centre + halfWidth);
}

/// <summary>
/// Flat marks on the ground, such as tracks and footprints, in one mesh. Each mark fades with age, and the oldest ones fade out early to
/// make room.
/// </summary>
public sealed class GroundMarks : Component
{
    private const float HeightAboveGround = 0.02f, MinGroundNormalY = 0.75f;

    /// <summary>
    /// A new mark replaces an older one only if the sideways distance between them is at most this fraction of the mark's width.
    /// </summary>
    private const float MaxSideOffset = 0.25f;

    /// <summary>
    /// A new mark replaces an older one only if they are nearly parallel: the cosine of the angle between them must be at least this.
    /// </summary>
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
    /// How much of the shadow colour is mixed into the colour of a mark, from 0 to 1. A mark is a hollow, which is partly in shadow. On
    /// snow, this makes marks bluish.
    /// </summary>
    private const float ShadowFraction = 0.4f;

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
    private double[] _creationTimes = []; // two times per mark: one for its front edge, one for its back edge
    private int _nextIndex;
    private double _nextFadeTime;

    /// <summary>
    /// Whether an object that touches the ground at this point leaves a mark. Steep slopes and ground under water get no marks.
    /// </summary>
    /// <param name="maxDistance">Largest distance between the point and the ground, in metres.</param>
    public static bool CanLeaveMark(Vector3 point, float maxDistance)
    {
        if (Terrain.Active is not { } terrain) return false;
        var height = terrain.HeightAt(point);
        var isUnderWater = height < Liquid.Instance?.Level;
        return MathF.Abs(point.Y - height) < maxDistance && !isUnderWater && terrain.NormalAt(point).Y > MinGroundNormalY;
    }

    public override void OnCreated()
    {
        var vertices = new Vertex[4 * MaxMarks];
        var indices = new int[6 * MaxMarks];
        var textureCoordinates = new Vector2[4 * MaxMarks];
        Array.Fill(vertices, new Vertex { Normal = Vector3.UnitY, Red = 255, Green = 255, Blue = 255 });
        for (var index = 0; index < MaxMarks; index++)
        {
            var firstVertex = 4 * index;
            ((ReadOnlySpan<int>)[firstVertex, firstVertex + 1, firstVertex + 2, firstVertex + 2, firstVertex + 1, firstVertex + 3])
                .CopyTo(indices.AsSpan(6 * index));
            ((ReadOnlySpan<Vector2>)[new(0, 0), new(1, 0), new(0, 1), new(1, 1)]).CopyTo(textureCoordinates.AsSpan(firstVertex));
        }
        _creationTimes = new double[2 * MaxMarks];
        Array.Fill(_creationTimes, double.NegativeInfinity);
        _mesh = new(vertices, indices) { TextureCoordinates = Picture == null ? null : textureCoordinates };
        var color = Tint.Tint(Atmosphere.Current.DustColor);
        var shadowColor = Atmosphere.Current.ShadowColor with { A = color.A };
        var material = new Material(MaterialKind.Blended, color.Mix(shadowColor, ShadowFraction), Picture);
        material.SetNumber("_Pull", DepthBias);
        _model = new() { Mesh = _mesh, DrawDistance = ViewDistance, Materials = { material }, IsEnabled = false };
        Node.Add(_model);
    }

    /// <summary>Draws a mark between two edges. Its corners are moved up or down to the ground.</summary>
    /// <param name="isTrailStart">Whether the mark begins a new trail, which fades in.</param>
    public void AddMark(MarkEdge front, MarkEdge back, bool isTrailStart = false)
    {
        RemoveCoveredMarks(front, back);
        var firstVertex = 4 * _nextIndex;
        SetVertexPosition(firstVertex, front.Left);
        SetVertexPosition(firstVertex + 1, front.Right);
        SetVertexPosition(firstVertex + 2, back.Left);
        SetVertexPosition(firstVertex + 3, back.Right);
        _creationTimes[2 * _nextIndex] = Clock.Now;
        _creationTimes[2 * _nextIndex + 1] = isTrailStart ? Clock.Now - TrailStartAge * LifetimeSeconds : Clock.Now;
        _nextIndex = (_nextIndex + 1) % MaxMarks;
        IsEmpty = false;
        _model.IsEnabled = true;
        _nextFadeTime = 0;
    }

    public override void OnLateFrame()
    {
        if (IsEmpty || Clock.Now < _nextFadeTime) return;
        _nextFadeTime = Clock.Now + LifetimeSeconds / FadeSteps;
        IsEmpty = true;
        var newestPosition = _mesh.Vertices[4 * ((_nextIndex + MaxMarks - 1) % MaxMarks)].Position;
        for (var index = 0; index < MaxMarks; index++)
        {
            var maxOpacity = Math.Min(1, (float)((index - _nextIndex + MaxMarks) % MaxMarks + 1) / FadeOutAheadOffset);
            var (frontOpacity, backOpacity) = (GetOpacity(2 * index, maxOpacity), GetOpacity(2 * index + 1, maxOpacity));
            var vertices = _mesh.Vertices.AsSpan(4 * index, 4);
            (vertices[0].OwnColorWeight, vertices[1].OwnColorWeight) = (frontOpacity, frontOpacity);
            (vertices[2].OwnColorWeight, vertices[3].OwnColorWeight) = (backOpacity, backOpacity);
            if (frontOpacity > 0 || backOpacity > 0)
            {
                IsEmpty = false;
                continue;
            }
            // Move faded marks to the newest one, to keep the mesh's bounding box small.
            foreach (ref var vertex in vertices) vertex.Position = newestPosition;
        }
        _model.IsEnabled = !IsEmpty;
        _mesh.MarkChanged();
    }

    /// <summary>Removes the marks that a new mark covers. Otherwise a path that is used often would get darker each time.</summary>
    private void RemoveCoveredMarks(MarkEdge front, MarkEdge back)
    {
        var centre = (front.Left + front.Right + back.Left + back.Right) / 4;
        var direction = (front.Left + front.Right - back.Left - back.Right) / 2;
        var widthVector = back.Right - back.Left;
        for (var index = 0; index < MaxMarks; index++)
        {
            var oldVertices = _mesh.Vertices.AsSpan(4 * index, 4);
            var oldFrontPosition = (oldVertices[0].Position + oldVertices[1].Position) / 2;
            var oldBackPosition = (oldVertices[2].Position + oldVertices[3].Position) / 2;
            var offset = (oldFrontPosition + oldBackPosition) / 2 - centre;
            var oldDirection = oldFrontPosition - oldBackPosition;
            var isCovered = MathF.Abs(Vector3.Dot(offset, direction)) <= direction.LengthSquared() / 2
                && MathF.Abs(Vector3.Dot(offset, widthVector)) < widthVector.LengthSquared() * MaxSideOffset
                && MathF.Abs(Vector3.Dot(direction, oldDirection)) > MinParallelCosine * direction.Length() * oldDirection.Length();
            if (isCovered) _creationTimes[2 * index] = _creationTimes[2 * index + 1] = double.NegativeInfinity;
        }
    }

    private byte GetOpacity(int edgeIndex, float maxOpacity)
    {
        var remainingFraction = Math.Clamp(1 - (Clock.Now - _creationTimes[edgeIndex]) / LifetimeSeconds, 0, 1);
        return (byte)(255 * maxOpacity * remainingFraction);
    }

    private void SetVertexPosition(int vertexIndex, Vector3 position) =>
        _mesh.Vertices[vertexIndex].Position = position with { Y = (Terrain.Active?.HeightAt(position) ?? position.Y) + HeightAboveGround };
}
