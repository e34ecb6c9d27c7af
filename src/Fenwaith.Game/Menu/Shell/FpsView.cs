namespace Fenwaith.Game;

/// <summary>Shows the menu's frame rate. A double tap on the version number turns it on and off.</summary>
public sealed class FpsView : Component, IRegistered
{
    private const double SecondsBetweenTaps = 0.8;

    private double _lastTap = double.NegativeInfinity;
    private int _shownFps;

    public static FpsView? Instance => Registry<FpsView>.Newest;

    public required Label Label { get; init; }

    public void ShowFPS()
    {
        var isSecond = Clock.SinceStart - _lastTap < SecondsBetweenTaps;
        _lastTap = isSecond ? double.NegativeInfinity : Clock.SinceStart;
        if (isSecond) Label.IsEnabled = !Label.IsEnabled;
    }

    public override void Frame()
    {
        if (!Label.IsEnabled || FpsMeter.Instance is not { } meter || meter.Fps == _shownFps) return;
        _shownFps = meter.Fps;
        Label.Text = _shownFps.ToString(CultureInfo.InvariantCulture);
    }
}
