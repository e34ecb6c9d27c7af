namespace Fenwaith.Game;

/// <summary>Measures the frame rate of a scene, averaged over each second of real time.</summary>
public sealed class FpsMeter : Component, IRegistered
{
    private double fpsLastSample, fpsAccum, fpsTimeleft = 1, totalFps;
    private int fpsFrames, totalFpsFrames;
    private float fps = 15;

    public static FpsMeter? Instance
    {
        get
        {
            if (Registry<FpsMeter>.Newest is { } meter) return meter;
            FWDebug.LogErrorOnce("FpsMeter.instance is null! Add FpsMeter to the scene.");
            return null;
        }
    }

    public int Fps => (int)fps;

    /// <summary>Average frame rate since the scene began. 0 during the first second.</summary>
    public static float AvgFps =>
        Registry<FpsMeter>.Newest is { totalFpsFrames: > 0 } meter ? (float)(meter.totalFps / meter.totalFpsFrames) : 0;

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
        fpsTimeleft = 1;
        fpsAccum = fpsFrames = 0;
    }
}
