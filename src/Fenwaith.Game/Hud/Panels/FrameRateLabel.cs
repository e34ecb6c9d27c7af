namespace Fenwaith.Game;

/// <summary>Shows the frame rate during a battle, after a double click on the score or the version.</summary>
public sealed class FrameRateLabel : Component
{
    private const float DoubleClickSeconds = 0.6f;

    private double _firstClickTime = double.NegativeInfinity;
    private int? _shownRate;

    public required Label Label { get; init; }

    /// <summary>Counts a click on the score or the version.</summary>
    public void OnClick()
    {
        var isDoubleClick = Clock.Now <= _firstClickTime + DoubleClickSeconds;
        if (isDoubleClick) Node.IsOn = !Node.IsOn;
        else _firstClickTime = Clock.Now;
    }

    public override void OnFrame()
    {
        if (FpsMeter.Instance is not { } fpsMeter || fpsMeter.Fps == _shownRate) return;
        _shownRate = fpsMeter.Fps;
        Label.Text = StringCache.Instance.GetFPS(fpsMeter.Fps);
    }
}
