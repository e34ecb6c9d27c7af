namespace Fenwaith.Game;

/// <summary>A bell that rings and swings at regular intervals.</summary>
public sealed class ChurchBell : Component
{
    private const string Sound = "Audio/Church/single_bell";
    private const float Loudness = 2, SwingDegrees = 22, SwingSeconds = 5, SwingsPerSecond = 0.8f;

    private double _rungAt = double.NegativeInfinity;

    /// <summary>Seconds between two rings.</summary>
    public float BellDelay { get; set; } = 15;

    /// <summary>The part that swings.</summary>
    public Node? Bell { get; set; }

    public override void Started()
    {
        if (Node.Get<Speaker>() is { } speaker && Library.Find<Sound>(Sound) is { } stroke) Begin(Ring(speaker, stroke));
    }

    public override void Frame()
    {
        var since = (float)(Clock.Now - _rungAt);
        if (since >= SwingSeconds) return;
        var width = SwingDegrees * (1 - since / SwingSeconds);
        Bell?.LocalAngles = new(width * MathF.Sin(since * SwingsPerSecond * MathF.Tau), 0, 0);
    }

    private IEnumerator<Wait> Ring(Speaker speaker, Sound stroke)
    {
        while (true)
        {
            yield return Wait.Seconds(BellDelay);
            speaker.PlayOnce(stroke, Loudness);
            _rungAt = Clock.Now;
        }
    }
}
