namespace Fenwaith.Game;

/// <summary>Shows one notice at a time, and hides it after a while.</summary>
public sealed class BriefNotice : Component
{
    private Node? _notice;
    private double _endTime;

    /// <summary>Shows a notice instead of the previous one.</summary>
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
