using System.Diagnostics;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>Draws without waiting for the screen, and notes how long that takes, in milliseconds.</summary>
internal sealed class TimedPlatform : IPlatform
{
    private readonly RaylibPlatform _window = new() { WindowSize = (1280, 720), IsHurried = true, IsSmooth = false };

    public static double Drawing { get; private set; }
    public static double Waiting { get; private set; }

    public void Open(int width, int height) => _window.Open(width, height);

    /// <summary>Without a graphics card the last picture is finished here.</summary>
    public void Read(GameHost game)
    {
        var start = Stopwatch.GetTimestamp();
        _window.Read(game);
        Waiting = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    public bool TakeIn(Node scene) => _window.TakeIn(scene);

    public void Show(Stage stage)
    {
        var start = Stopwatch.GetTimestamp();
        _window.Show(stage);
        Drawing = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    public byte[] Photo() => _window.Photo();
    public void Dispose() => _window.Dispose();
}
