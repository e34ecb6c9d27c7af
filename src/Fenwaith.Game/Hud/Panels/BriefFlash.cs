namespace Fenwaith.Game;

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
