namespace Fenwaith.Game;

/// <summary>Marks on the ground, such as tracks and footprints, in one mesh. They fade with age, and earlier to make room.</summary>
public sealed class GroundMarks : Component
{
    private const float HeightAboveGround = 0.02f, MinGroundNormalY = 0.75f;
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

    private MarkMesh _mesh = new(markCount: 0, hasPicture: false);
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
        _mesh = new(MaxMarks, hasPicture: Picture != null);
        var color = Tint.Tint(Atmosphere.Current.DustColor);
        var shadowColor = Atmosphere.Current.ShadowColor with { A = color.A };
        var material = new Material(MaterialKind.Blended, color.Mix(shadowColor, ShadowFraction), Picture);
        material.SetNumber("_Pull", DepthBias);
        _model = new() { Mesh = _mesh.Mesh, DrawDistance = ViewDistance, Materials = { material }, IsEnabled = false };
        Node.Add(_model);
    }

    /// <summary>Draws a mark between two edges. Its corners are moved up or down to the ground.</summary>
    /// <param name="isTrailStart">Whether the mark begins a new trail, which fades in.</param>
    public void AddMark(MarkEdge front, MarkEdge back, bool isTrailStart = false)
    {
        RemoveCoveredMarks(front, back);
        var corners = _mesh.GetCorners(_nextIndex);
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
        var newestPosition = _mesh.GetCorners(newestIndex)[0].Position;
        for (var index = 0; index < MaxMarks; index++)
        {
            var isVisible = UpdateOpacity(index);
            if (isVisible)
            {
                IsEmpty = false;
                continue;
            }
            // Moves faded marks to the newest one, to keep the mesh's bounding box small.
            foreach (ref var corner in _mesh.GetCorners(index)) corner.Position = newestPosition;
        }
        _model.IsEnabled = !IsEmpty;
        _mesh.Mesh.MarkChanged();
    }

    /// <summary>Fades a mark according to its age, and earlier if it is about to be replaced.</summary>
    /// <returns>Whether the mark is still visible.</returns>
    private bool UpdateOpacity(int index)
    {
        var marksUntilReplaced = (index - _nextIndex + MaxMarks) % MaxMarks + 1; // 1 for the mark that is replaced next
        var maxOpacity = Math.Min(1, (float)marksUntilReplaced / EarlyFadeCount);
        var frontOpacity = GetOpacity(_creationTimes[index].Front, maxOpacity);
        var backOpacity = GetOpacity(_creationTimes[index].Back, maxOpacity);

        var corners = _mesh.GetCorners(index);
        corners[0].OwnColorWeight = corners[1].OwnColorWeight = frontOpacity;
        corners[2].OwnColorWeight = corners[3].OwnColorWeight = backOpacity;
        return frontOpacity > 0 || backOpacity > 0;
    }

    /// <summary>Removes the marks that a new mark covers. Otherwise a path that is used often would get darker each time.</summary>
    private void RemoveCoveredMarks(MarkEdge front, MarkEdge back)
    {
        var newArea = new MarkArea(front, back);
        for (var index = 0; index < MaxMarks; index++)
        {
            var corners = _mesh.GetCorners(index);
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
