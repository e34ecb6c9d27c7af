namespace Fenwaith.Game;

/// <summary>
/// Guesses whether the player is typing a message, because many players expect a text chat after T or Enter. Meanwhile, other keys shouldn't
/// do anything surprising.
/// </summary>
internal sealed class TypingDetector
{
    private const double Seconds = 5;

    private double _endTime;

    public bool IsTyping => Clock.Now < _endTime;

    /// <summary>Called every frame.</summary>
    public void Update()
    {
        if (Controls.WentDown(Key.T) || Controls.WentDown(Key.Enter)) _endTime = Clock.Now + Seconds;
    }
}
