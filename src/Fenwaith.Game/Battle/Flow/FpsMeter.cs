namespace Fenwaith.Game;

/// <summary>Measures how fluently a scene runs: the mean of the frames' own rates, a sample each second of real time.</summary>
public sealed class FpsMeter : Component
{
    private static FpsMeter? instance;

    private double fpsLastSample, fpsAccum, fpsTimeleft = 1, totalFps;
    private int fpsFrames, totalFpsFrames;
    private float fps = 15;

    static FpsMeter() => GameHost.Fresh += static () => instance = null;

    public static FpsMeter? Instance
    {
        get
        {
            if (instance.OrNone() == null) FWDebug.LogError("FpsMeter.instance is null! Add FpsMeter to the scene.");
            return instance.OrNone();
        }
    }

    public int Fps => (int)fps;

    /// <summary>Of the whole scene so far; 0 in its first second.</summary>
    public static float AvgFps => instance.OrNone() is { totalFpsFrames: > 0 } meter ? (float)(meter.totalFps / meter.totalFpsFrames) : 0;

    public override void Created() => instance = this;

    public override void Frame()
    {
        var length = Clock.SinceStart - fpsLastSample;
        if (length <= 0) return;
        fpsLastSample = Clock.SinceStart;
        fpsFrames++;
        fpsAccum += 1 / length;
        fpsTimeleft -= length;
        if (fpsTimeleft > 0) return;
        fps = (float)(fpsAccum / fpsFrames);
        totalFpsFrames++;
        totalFps += fps;
        (fpsTimeleft, fpsAccum, fpsFrames) = (1, 0, 0);
    }
}
