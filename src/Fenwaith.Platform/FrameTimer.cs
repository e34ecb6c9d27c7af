using System.Threading;

namespace Fenwaith.Platform;

/// <summary>Waits between frames. While the player is using another window, the game saves power with a low frame rate.</summary>
/// <param name="isIdle">Whether nothing on the screen needs a high frame rate.</param>
/// <param name="pollInput">Polls input, so that none is lost during a longer wait.</param>
internal sealed class FrameTimer(bool hasGraphicsCard, Func<bool> isIdle, Action pollInput)
{
    /// <summary>Frames per second while the game is idle in the background. Below ten, game time would run slower than real time.</summary>
    private const int IdleFrameRate = 20;
    private const int IdleSleepMilliseconds = 10;
    private const int DefaultRefreshRate = 60; // the refresh rate that is assumed while the display is switched off, in hertz

    private FramePacer _pacer = new(canUseVsync: hasGraphicsCard);
    private double _idleUntil;

    /// <summary>Restarts the frame timing. Behind other windows, vsync isn't used, because it may delay frames for a long time.</summary>
    public void Restart(bool isInFront)
    {
        _pacer = new(canUseVsync: hasGraphicsCard && isInFront);
        Raylib.ClearWindowState(ConfigFlags.VSyncHint);
    }

    /// <summary>Waits for the next frame at a low frame rate, but still polls input, to react when the player returns.</summary>
    public void WaitWhileIdle()
    {
        while (isIdle() && Raylib.GetTime() < _idleUntil)
        {
            Thread.Sleep(IdleSleepMilliseconds); // not raylib's wait function, which is partly a busy loop
            pollInput();
        }
        _idleUntil = Raylib.GetTime() + 1.0 / IdleFrameRate;
    }

    /// <summary>Whether to call <see cref="CheckVsync"/>, which is necessary about once a second.</summary>
    public bool IsCheckDue(double now) => _pacer.IsCheckDue(now);

    public void CheckVsync(double now, Display? display)
    {
        _pacer.CheckVsync(now, display?.Rate ?? DefaultRefreshRate);
        if (_pacer.UsesVsync) Raylib.SetWindowState(ConfigFlags.VSyncHint);
        else Raylib.ClearWindowState(ConfigFlags.VSyncHint);
    }

    public void WaitForNextFrame(double now)
    {
        if (_pacer.ScheduleNextFrame(now) is > 0 and var waitSeconds) Raylib.WaitTime(waitSeconds);
    }
}
