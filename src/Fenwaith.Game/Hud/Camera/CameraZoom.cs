namespace Fenwaith.Game;

/// <summary>Lets the player select the distance between camera and vehicle, and remembers it in their options.</summary>
public sealed class CameraZoom(CameraOrbit orbit)
{
    private static readonly ImmutableArray<float> _distances = [2, 5, 9, 14]; // in metres

    private PlayerOptions Options => field ??= UserSettings.Instance.Options;

    public void MoveCloser() => Select(FindShorter());
    public void MoveAway() => Select(FindLonger());

    /// <summary>Selects the next shorter distance and, after the shortest one, the longest.</summary>
    public void SelectNext() => Select(FindShorter() ?? _distances[^1]);

    /// <summary>Moves the camera to the distance in the player's options at once.</summary>
    public void Restore() => orbit.JumpToDistance(Options.CameraDistance);

    /// <param name="distance">Null if there is no shorter or longer distance.</param>
    private void Select(float? distance)
    {
        if (distance is not { } newDistance) return;
        orbit.SelectDistance(newDistance);
        Options.CameraDistance = newDistance;
    }

    private float? FindShorter()
    {
        for (var i = _distances.Length - 1; i >= 0; i--)
            if (_distances[i] < orbit.SelectedDistance) return _distances[i];
        return null;
    }

    private float? FindLonger()
    {
        foreach (var distance in _distances)
            if (distance > orbit.SelectedDistance) return distance;
        return null;
    }
}
