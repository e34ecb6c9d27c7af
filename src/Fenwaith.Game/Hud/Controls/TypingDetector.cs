namespace Fenwaith.Game;

/// <summary>Guesses whether the player is typing, because many expect a text chat after T or Enter.</summary>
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
