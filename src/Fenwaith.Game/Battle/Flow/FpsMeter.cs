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
            if (Registry<FpsMeter>.NewestComponent is { } meter) return meter;
            LogOnce.Error("FpsMeter.instance is null! Add FpsMeter to the scene.");
            return null;
        }
    }

    public int Fps => (int)fps;

    /// <summary>Average frame rate since the scene began. 0 during the first second.</summary>
    public static float AvgFps =>
        Registry<FpsMeter>.NewestComponent is { totalFpsFrames: > 0 } meter ? (float)(meter.totalFps / meter.totalFpsFrames) : 0;

    public override void OnFrame()
    {
        var frameSeconds = Clock.RealTime - fpsLastSample;
        if (frameSeconds <= 0) return;
        fpsLastSample = Clock.RealTime;
        fpsFrames++;
        fpsAccum += 1 / frameSeconds;
        fpsTimeleft -= frameSeconds;
        if (fpsTimeleft > 0) return;
        fps = (float)(fpsAccum / fpsFrames);
        totalFpsFrames++;
        totalFps += fps;
        fpsTimeleft = 1;
        fpsAccum = fpsFrames = 0;
    }
}
