namespace Fenwaith.Game;

/// <summary>Shows one notice at a time, and hides it after a while.</summary>
internal sealed class BriefNotice
{
    private Node? _notice;
    private double _endTime;

    public void Show(Node? notice, float seconds)
    {
        Hide();
        notice?.IsOn = true;
        _notice = notice;
        _endTime = Clock.Now + seconds;
    }

    public void Hide()
    {
        _notice?.IsOn = false;
        _notice = null;
    }

    /// <summary>Hides the notice once its time is over. Called every frame.</summary>
    public void Update()
    {
        if (_notice != null && Clock.Now >= _endTime) Hide();
    }
}
