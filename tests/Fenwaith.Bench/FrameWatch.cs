using System.Diagnostics;

namespace Fenwaith.Tests;

/// <summary>A window that notes how long the player waits for the next frame.</summary>
/// <param name="isHurried">It does not wait for the screen.</param>
internal sealed class FrameWatch(bool isHurried = false)
    : WatchedWindow(new() { WindowSize = (1280, 720), IsSmooth = false, IsHurried = isHurried })
{
    private List<double> _times = [];
    private long _last;

    /// <summary>Milliseconds from one look at the player's input to the next, at most.</summary>
    public double Longest { get; private set; }

    /// <summary>Of each frame since the last call.</summary>
    public List<double> Take()
    {
        var times = _times;
        _times = [];
        Longest = 0;
        return times;
    }

    public override void Read(GameHost game)
    {
        base.Read(game);
        var now = Stopwatch.GetTimestamp();
        if (_last != 0)
        {
            var time = Stopwatch.GetElapsedTime(_last, now).TotalMilliseconds;
            _times.Add(time);
            Longest = Math.Max(Longest, time);
        }
        _last = now;
    }
}
