namespace Fenwaith.Game;

/// <summary>A bell that rings and swings at regular intervals.</summary>
public sealed class ChurchBell : Component
{
    private const string Sound = "Audio/Church/single_bell";
    private const float RingVolume = 2, SwingDegrees = 22, SwingSeconds = 5, SwingsPerSecond = 0.8f;

    private double _lastRingTime = double.NegativeInfinity;

    public float BellDelay { get; set; } = 15; // seconds between two rings
    public Node? Bell { get; set; }

    public override void OnStarted()
    {
        if (Node.Get<Speaker>() is not { } speaker || Library.Find<Sound>(Sound) is not { } bellSound) return;
        Begin(Ring(speaker, bellSound));
    }

    public override void OnFrame()
    {
        var elapsed = (float)(Clock.Now - _lastRingTime);
        if (elapsed >= SwingSeconds) return;
        var amplitude = SwingDegrees * (1 - elapsed / SwingSeconds);
        Bell?.LocalAngles = new(amplitude * MathF.Sin(elapsed * SwingsPerSecond * MathF.Tau), 0, 0);
    }

    private IEnumerator<Wait> Ring(Speaker speaker, Sound bellSound)
    {
        while (true)
        {
            yield return Wait.ForSeconds(BellDelay);
            speaker.PlayOnce(bellSound, RingVolume);
            _lastRingTime = Clock.Now;
        }
    }
}
