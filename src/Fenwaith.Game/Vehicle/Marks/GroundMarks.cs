namespace Fenwaith.Game;

/// <summary>Marks on the ground, such as tracks and footprints, in one mesh. They fade with age, and earlier to make room.</summary>
public sealed class GroundMarks : Component
{
    private const float HeightAboveGround = 0.02f, MinGroundNormalY = 0.75f;
    private const int CornersPerMark = 4;
    private const int FadeSteps = 200; // number of opacity steps in which a mark fades
    private const int EarlyFadeCount = 10; // number of the oldest marks that fade out early to make room for new ones
    private const float DepthBias = 0.3f; // towards the camera, so that the terrain never covers marks
    private const float TrailStartAgeFraction = 0.9f; // a trail starts almost transparent, as if it were that old
    private const float ShadowFraction = 0.4f; // a mark is a hollow, partly in shadow; on snow, this makes marks bluish

    private static readonly (double, double) _gone = (double.NegativeInfinity, double.NegativeInfinity);

    public required int MaxMarks { get; init; }
    public required float LifetimeSeconds { get; init; }

    /// <summary>Distance in metres up to which the marks are drawn.</summary>
    public required float ViewDistance { get; init; }

    /// <summary>Colour of the marks. It is multiplied by the colour of the map's dust.</summary>
    public required Color Tint { get; init; }
    public Picture? Picture { get; init; }
    public bool IsEmpty { get; private set; } = true; // whether all marks have faded

    private Mesh _mesh = new([], []);
    private Model _model = new();

    /// <summary>
    /// When the edges of each mark were made. The back edge of a trail's first mark gets an earlier time, so that it is almost transparent.
    /// Negative infinity for marks that are gone.
    /// </summary>
    private (double Front, double Back)[] _creationTimes = [];
    private int _nextIndex; // index of the next mark, which replaces the oldest one
    private double _nextFadeTime;

    /// <summary>Whether an object at this point leaves a mark. Steep slopes and ground under water get no marks.</summary>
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
        _creationTimes = new (double, double)[MaxMarks];
        Array.Fill(_creationTimes, _gone);
        _mesh = CreateMesh();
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
        var corners = GetCorners(_nextIndex);
        corners[0].Position = PutOnGround(front.Left);
        corners[1].Position = PutOnGround(front.Right);
        corners[2].Position = PutOnGround(back.Left);
        corners[3].Position = PutOnGround(back.Right);
        var backTime = isTrailStart ? Clock.Now - TrailStartAgeFraction * LifetimeSeconds : Clock.Now;
        _creationTimes[_nextIndex] = (Clock.Now, backTime);
        _nextIndex = (_nextIndex + 1) % MaxMarks;
        IsEmpty = false;
        _model.IsEnabled = true;
        _nextFadeTime = 0; // updates the mesh in this frame
    }

    public override void OnLateFrame()
    {
        if (IsEmpty || Clock.Now < _nextFadeTime) return;
        _nextFadeTime = Clock.Now + LifetimeSeconds / FadeSteps;
        IsEmpty = true;
        var newestIndex = (_nextIndex + MaxMarks - 1) % MaxMarks;
        var newestPosition = GetCorners(newestIndex)[0].Position;
        for (var index = 0; index < MaxMarks; index++)
        {
            var corners = GetCorners(index);
            // 1 for the mark that is replaced next.
            var marksUntilReplaced = (index - _nextIndex + MaxMarks) % MaxMarks + 1;
            var maxOpacity = Math.Min(1, (float)marksUntilReplaced / EarlyFadeCount);
            var frontOpacity = GetOpacity(_creationTimes[index].Front, maxOpacity);
            var backOpacity = GetOpacity(_creationTimes[index].Back, maxOpacity);
            corners[0].OwnColorWeight = corners[1].OwnColorWeight = frontOpacity;
            corners[2].OwnColorWeight = corners[3].OwnColorWeight = backOpacity;
            if (frontOpacity > 0 || backOpacity > 0)
            {
                IsEmpty = false;
                continue;
            }
            // Moves faded marks to the newest one, to keep the mesh's bounding box small.
            foreach (ref var corner in corners) corner.Position = newestPosition;
        }
        _model.IsEnabled = !IsEmpty;
        _mesh.MarkChanged();
    }

    /// <summary>Creates a mesh with a rectangle for each mark: two corners in front, and two at the back.</summary>
    private Mesh CreateMesh()
    {
        var vertices = new Vertex[CornersPerMark * MaxMarks];
        Array.Fill(vertices, new Vertex { Normal = Vector3.UnitY, Red = 255, Green = 255, Blue = 255 });
        ReadOnlySpan<int> cornersOfTriangles = [0, 1, 2, 2, 1, 3];
        var indices = new int[cornersOfTriangles.Length * MaxMarks];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = CornersPerMark * (i / cornersOfTriangles.Length) + cornersOfTriangles[i % cornersOfTriangles.Length];
        if (Picture == null) return new(vertices, indices);
        ReadOnlySpan<Vector2> cornersOfPicture = [new(0, 0), new(1, 0), new(0, 1), new(1, 1)];
        var textureCoordinates = new Vector2[vertices.Length];
        for (var i = 0; i < vertices.Length; i++) textureCoordinates[i] = cornersOfPicture[i % CornersPerMark];
        return new(vertices, indices) { TextureCoordinates = textureCoordinates };
    }

    /// <summary>Returns the corners of a mark: front left, front right, back left, back right.</summary>
    private Span<Vertex> GetCorners(int index) => _mesh.Vertices.AsSpan(CornersPerMark * index, CornersPerMark);

    /// <summary>Removes the marks that a new mark covers. Otherwise a path that is used often would get darker each time.</summary>
    private void RemoveCoveredMarks(MarkEdge front, MarkEdge back)
    {
        var newArea = new MarkArea(front, back);
        for (var index = 0; index < MaxMarks; index++)
        {
            var corners = GetCorners(index);
            var oldFront = new MarkEdge(corners[0].Position, corners[1].Position);
            var oldBack = new MarkEdge(corners[2].Position, corners[3].Position);
            if (newArea.Covers(oldFront, oldBack)) _creationTimes[index] = _gone;
        }
    }

    private byte GetOpacity(double creationTime, float maxOpacity)
    {
        var remainingFraction = Math.Clamp(1 - (Clock.Now - creationTime) / LifetimeSeconds, 0, 1);
        return (byte)(255 * maxOpacity * remainingFraction);
    }

    private static Vector3 PutOnGround(Vector3 position) =>
        position with { Y = (Terrain.Active?.HeightAt(position) ?? position.Y) + HeightAboveGround };
}
