namespace Fenwaith.Content;

/// <summary>
/// Lets a ring run out of a mark for as long as an invitation waits: whoever plays without sound overlooks a mark that stands still.
/// After that it is calm, since a letter may lie there for days.
/// </summary>
public sealed class NewsRing : Component
{
    private const double Seconds = 1.4;

    /// <summary>How much is new.</summary>
    public required Func<int> News { get; init; }

    /// <summary>On the mark. This component stands on what is there without news too.</summary>
    public required Plate Ring { get; init; }

    /// <summary>As of this frame.</summary>
    public int Count { get; private set; }

    private double _until;

    public override void Started() => Count = News(); // it was seen before the battle

    public override void Frame()
    {
        var news = News();
        if (news > Count) _until = Clock.Now + PlatoonController.SecondsToAnswer;
        Count = news;
        Ring.Node.IsOn = Clock.Now < _until;
        if (!Ring.Node.IsOn) return;
        var share = (float)(Clock.SinceStart % Seconds / Seconds);
        Ring.Node.LocalScale = new(1 + share);
        Ring.Line = Theme.Bad.Fade(1 - share);
    }
}
