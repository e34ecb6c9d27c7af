namespace Fenwaith.Game;

/// <summary>Shows one notice at a time, and hides it after a while.</summary>
public sealed class BriefNotice : Component
{
    private Node? _notice;
    private double _endTime;

    public void Show(Node notice, float seconds)
    {
        _notice?.IsOn = false;
        notice.IsOn = true;
        _notice = notice;
        _endTime = Clock.Now + seconds;
    }

    public override void OnFrame()
    {
        if (_notice == null || Clock.Now < _endTime) return;
        _notice.IsOn = false;
        _notice = null;
    }
}

/// <summary>Shows an image for a moment, and plays its animation from the start.</summary>
public sealed class BriefFlash : Component
{
    private double _endTime;

    public required float Seconds { get; init; }

    /// <summary>The animation. It has to be on the same node.</summary>
    public required Animator Animator { get; init; }

    public void Play()
    {
        _endTime = Clock.Now + Seconds;
        Node.IsOn = true;
        Animator.Set("state", 0);
        Animator.Set("state", 1);
    }

    public override void OnFrame()
    {
        if (Clock.Now >= _endTime) Node.IsOn = false;
    }
}
