namespace Fenwaith.Game;

/// <summary>Remembers taken areas of the screen, so that texts and markers don't overlap.</summary>
internal sealed class ScreenAreas
{
    private readonly List<TakenArea> _takenAreas = [];
    private readonly List<TakenArea> _markerAreas = []; // damage numbers avoid them from the next frame on
    private int _avoidedAreaCount; // how many of the taken areas markers have to avoid

    public void Clear() => _takenAreas.Clear();

    public void Take(Vector3 centre, Vector2 size) => _takenAreas.Add(new(new(centre.X, centre.Y), size / 2));

    public bool IsTaken(Vector3 centre, Vector2 size)
    {
        foreach (var area in _takenAreas)
            if (area.Overlaps(centre, size)) return true;
        return false;
    }

    /// <summary>Takes the areas of the last frame's markers. New markers avoid what was taken before.</summary>
    public void TakeMarkerAreas()
    {
        _avoidedAreaCount = _takenAreas.Count;
        _takenAreas.AddRange(_markerAreas);
        _markerAreas.Clear();
    }

    /// <summary>Takes an area for the marker of a flag or base, above any name or other marker in its way.</summary>
    public Vector3 PlaceMarker(Vector3 centre, Vector2 size)
    {
        for (var i = 0; i < _avoidedAreaCount; i++) centre = _takenAreas[i].MoveAbove(centre, size);
        foreach (var area in _markerAreas) centre = area.MoveAbove(centre, size);
        _markerAreas.Add(new(new(centre.X, centre.Y), size / 2));
        return centre;
    }

    private readonly record struct TakenArea(Vector2 Centre, Vector2 HalfSize)
    {
        public bool Overlaps(Vector3 centre, Vector2 size) =>
            MathF.Abs(Centre.X - centre.X) < HalfSize.X + size.X / 2 && MathF.Abs(Centre.Y - centre.Y) < HalfSize.Y + size.Y / 2;

        /// <summary>Moves another area up if it overlaps this one.</summary>
        public Vector3 MoveAbove(Vector3 centre, Vector2 size) =>
            Overlaps(centre, size) ? centre with { Y = Centre.Y + HalfSize.Y + size.Y / 2 } : centre;
    }
}
