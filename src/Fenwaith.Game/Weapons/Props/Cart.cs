namespace Fenwaith.Game;

/// <summary>Takes something from one place of the map to another, again and again if it is told to.</summary>
public sealed class Cart : Component
{
    public required Vector3 startPosition { get; init; }
    public required Vector3 endPosition { get; init; }

    /// <summary>Metres a second.</summary>
    public float speed { get; set; } = 4;

    /// <summary>Seconds until it sets out, and from its arrival to the next time.</summary>
    public float timeToStart { get; set; }
    public float timeBetweenLoops { get; set; }
    public bool loop { get; set; }

    /// <summary>Seen only on the way.</summary>
    public required Node cargo { get; init; }

    public override void Started() => Begin(Ride());

    private IEnumerator<Wait> Ride()
    {
        cargo.IsOn = false;
        yield return Wait.Seconds(timeToStart);
        do
        {
            var seconds = Vector3.Distance(startPosition, endPosition) / speed;
            for (var time = 0f; time < seconds; time += Clock.Delta)
            {
                cargo.Position = Vector3.Lerp(startPosition, endPosition, time / seconds);
                cargo.IsOn = true;
                yield return Wait.Frames(1);
            }
            cargo.IsOn = false;
            yield return Wait.Seconds(timeBetweenLoops);
        }
        while (loop);
    }
}
