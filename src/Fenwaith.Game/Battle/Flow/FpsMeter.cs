namespace Fenwaith.Game;

/// <summary>Measures the frame rate of a scene, averaged over each second of real time.</summary>
public sealed class FpsMeter : Component, IRegistered
{
    private double _lastFrameTime, _secondsLeft = 1;
    private double _rateSum;
    private int _frameCount;

    /// <summary>Average frame rates of all seconds since the scene began, added up.</summary>
    private double _totalRateSum;
    private int _totalSeconds;

    public static FpsMeter? Instance =>
        Registry<FpsMeter>.NewestComponent.OrLogError("FpsMeter.instance is null! Add FpsMeter to the scene.");

    public int Fps { get; private set; } = 15;

    /// <summary>Average frame rate since the scene began. 0 during the first second.</summary>
    public static float AvgFps => Registry<FpsMeter>.NewestComponent?.AverageFps ?? 0;
    private float AverageFps => _totalSeconds > 0 ? (float)(_totalRateSum / _totalSeconds) : 0;

    public override void OnFrame()
    {
        var frameSeconds = Clock.RealTime - _lastFrameTime;
        if (frameSeconds <= 0) return;
        _lastFrameTime = Clock.RealTime;
        _frameCount++;
        _rateSum += 1 / frameSeconds;
        _secondsLeft -= frameSeconds;
        if (_secondsLeft > 0) return;
        var rate = (float)(_rateSum / _frameCount);
        Fps = (int)rate;
        _totalRateSum += rate;
        _totalSeconds++;
        _secondsLeft = 1;
        _rateSum = _frameCount = 0;
    }
}
