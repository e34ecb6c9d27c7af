namespace Fenwaith.Game;

/// <summary>Recognises taps: a finger that touches the screen for a moment, at the same place.</summary>
internal sealed class TapDetector
{
    private const float MaxSeconds = 0.35f;
    private const float MaxMovement = 1 / 48f; // how far the finger may slip, as a fraction of the screen's height

    private Vector2 _startPosition;
    private double _startTime;
    public Vector2 Position { get; private set; }

    public void OnTouched(Vector2 position, bool canTap)
    {
        _startPosition = position;
        _startTime = canTap ? Clock.RealTime : double.NegativeInfinity;
    }

    /// <summary>Called when the finger is lifted. Returns whether it has tapped the screen.</summary>
    public bool OnReleased(Vector2 position)
    {
        Position = position;
        var isStationary = Vector2.Distance(_startPosition, position) < Screen.Height * MaxMovement;
        return isStationary && Clock.RealTime - _startTime < MaxSeconds;
    }
}
