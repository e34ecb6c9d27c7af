namespace Fenwaith.Content;

/// <summary>
/// Animates a ring around the badge for new messages, because players without sound may overlook a badge that doesn't move. The animation
/// ends when an invitation would have expired, because other messages may stay unread for days.
/// </summary>
public sealed class InvitationRing : Component
{
    private const double PulseSeconds = 1.4;

    /// <summary>Returns the number of new messages.</summary>
    public required Func<int> GetCount { get; init; }

    /// <summary>
    /// The ring around the badge. This component has to be on another node, because the badge is switched off while there are no new
    /// messages.
    /// </summary>
    public required RoundedPanel Ring { get; init; }

    /// <summary>The number of new messages in this frame.</summary>
    public int Count { get; private set; }

    private double _animationEndTime;

    // messages that arrived before the battle aren't new, because the player has already seen them
    public override void OnStarted() => Count = GetCount();

    public override void OnFrame()
    {
        var count = GetCount();
        if (count > Count) _animationEndTime = Clock.Now + PlatoonController.InvitationSeconds;
        Count = count;
        Ring.Node.IsOn = Clock.Now < _animationEndTime;
        if (!Ring.Node.IsOn) return;
        var progress = (float)(Clock.SinceStart % PulseSeconds / PulseSeconds);
        Ring.Node.LocalScale = new(1 + progress);
        Ring.BorderColor = Theme.Bad.Fade(1 - progress);
    }
}
