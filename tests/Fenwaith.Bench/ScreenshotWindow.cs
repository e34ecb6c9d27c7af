using System.IO;

namespace Fenwaith.Tests;

/// <summary>A window that draws one frame of a battle per second, and saves it to a file named after that second.</summary>
internal sealed class ScreenshotWindow(string folder) : WindowWrapper(new() { WindowSize = (640, 360), IsUnattended = true })
{
    private int _lastSecond;

    public override void Open(int width, int height)
    {
        Directory.CreateDirectory(folder);
        base.Open(width, height);
    }

    public override void Draw(Stage stage)
    {
        var second = (int)Clock.Now;
        if (second == _lastSecond || !RoomBattle.IsFighting()) return;
        _lastSecond = second;
        base.Draw(stage);
        File.WriteAllBytes(Path.Combine(folder, $"{second:000}.png"), TakeScreenshot());
    }
}
