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

/// <summary>Guesses whether the player is typing, because many expect a text chat after T or Enter. Other keys wait then.</summary>
internal sealed class TypingDetector
{
    private const double Seconds = 5;

    private double _endTime;

    public bool IsTyping => Clock.Now < _endTime;

    public void Update()
    {
        if (Controls.WentDown(Key.T) || Controls.WentDown(Key.Enter)) _endTime = Clock.Now + Seconds;
    }
}
