namespace Fenwaith.Game;

/// <summary>Shows the frame rate during a battle if the player has switched it on with a double click.</summary>
internal sealed class FrameRateSwitch
{
    private const float DoubleClickSeconds = 0.6f;

    private double _firstClickTime = double.NegativeInfinity;
    private int? _shownRate;

    public bool IsOn { get; private set; } = AppManager.IsDebugFps;

    public void OnClick()
    {
        var isDoubleClick = Clock.Now <= _firstClickTime + DoubleClickSeconds;
        if (isDoubleClick) IsOn = !IsOn;
        else _firstClickTime = Clock.Now;
    }

    public void Update(Label label)
    {
        if (!IsOn || FpsMeter.Instance is not { } fpsMeter || fpsMeter.Fps == _shownRate) return;
        _shownRate = fpsMeter.Fps;
        label.Text = StringCache.Instance.GetFPS(fpsMeter.Fps);
    }
}
