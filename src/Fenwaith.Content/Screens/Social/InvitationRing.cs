namespace Fenwaith.Content;

/// <summary>Animates a ring around the badge for new messages, until an invitation would have expired.</summary>
public sealed class InvitationRing : Component
{
    private const double PulseSeconds = 1.4;

    /// <returns>The component that animates the ring. It has to be on a node that stays active.</returns>
    public static InvitationRing Create(Node badge, Func<int> getCount)
    {
        var ring = new RoundedPanel { Radius = 13, Color = Color.Clear, BorderWidth = 2.5f };
        badge.Add(Layout.CreateStretchedNode("Ring", ring));
        return new() { Ring = ring, GetCount = getCount };
    }

    public required Func<int> GetCount { get; init; }

    /// <summary>The ring around the badge. This component isn't on the badge itself, which is switched off without new messages.</summary>
    public required RoundedPanel Ring { get; init; }

    public int MessageCount { get; private set; }

    private double _animationEndTime;

    // messages that arrived before the battle aren't new, because the player has already seen them
    public override void OnStarted() => MessageCount = GetCount();

    public override void OnFrame()
    {
        var count = GetCount();
        if (count > MessageCount) _animationEndTime = Clock.Now + PlatoonInvitations.ValiditySeconds;
        MessageCount = count;
        Ring.Node.IsOn = Clock.Now < _animationEndTime;
        if (!Ring.Node.IsOn) return;
        var progress = (float)(Clock.RealTime % PulseSeconds / PulseSeconds);
        Ring.Node.LocalScale = new(1 + progress);
        Ring.BorderColor = Theme.DangerColor.Fade(1 - progress);
    }
}
