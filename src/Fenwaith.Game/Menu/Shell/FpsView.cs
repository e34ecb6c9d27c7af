namespace Fenwaith.Game;

/// <summary>Shows the menu's frame rate. A double tap on the version number turns it on and off.</summary>
public sealed class FpsView : Component, IRegistered
{
    private const double MaxDoubleTapSeconds = 0.8;

    private double _lastTapTime = double.NegativeInfinity;
    private int _shownFps;

    public static FpsView? Instance => Registry<FpsView>.NewestComponent;

    public required Label Label { get; init; }

    public void ShowFPS()
    {
        var isDoubleTap = Clock.RealTime - _lastTapTime < MaxDoubleTapSeconds;
        _lastTapTime = isDoubleTap ? double.NegativeInfinity : Clock.RealTime;
        if (isDoubleTap) Label.IsEnabled = !Label.IsEnabled;
    }

    public override void OnFrame()
    {
        if (!Label.IsEnabled || FpsMeter.Instance is not { } fpsMeter || fpsMeter.Fps == _shownFps) return;
        _shownFps = fpsMeter.Fps;
        Label.Text = _shownFps.ToString(CultureInfo.InvariantCulture);
    }
}
