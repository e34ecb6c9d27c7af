namespace Fenwaith.Game;

/// <summary>Moves an object from one place on the map to another, once or repeatedly.</summary>
public sealed class Cart : Component
{
    public required Vector3 startPosition { get; init; }
    public required Vector3 endPosition { get; init; }
    public float speed { get; set; } = 4;
    public float timeToStart { get; set; } // seconds until the first trip
    public float timeBetweenLoops { get; set; } // seconds between the end of a trip and the next one
    public bool loop { get; set; }
    public required Node cargo { get; init; } // the object that is moved. It is only visible during a trip

    public override void OnStarted() => Begin(MoveCargo());

    private IEnumerator<Wait> MoveCargo()
    {
        cargo.IsOn = false;
        yield return Wait.ForSeconds(timeToStart);
        do
        {
            var duration = Vector3.Distance(startPosition, endPosition) / speed;
            for (var elapsed = 0f; elapsed < duration; elapsed += Clock.Delta)
            {
                cargo.Position = Vector3.Lerp(startPosition, endPosition, elapsed / duration);
                cargo.IsOn = true;
                yield return Wait.ForFrames(1);
            }
            cargo.IsOn = false;
            yield return Wait.ForSeconds(timeBetweenLoops);
        }
        while (loop);
    }
}
