using System.IO;
using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>A window that draws a battle once a second, and saves each picture under the second's number.</summary>
internal sealed class Album(string folder) : IPlatform
{
    private readonly RaylibPlatform _window = new() { WindowSize = (640, 360), IsHurried = true };
    private int _second;

    public void Open(int width, int height)
    {
        Directory.CreateDirectory(folder);
        _window.Open(width, height);
    }

    public void Show(Stage stage)
    {
        var second = (int)Clock.Now;
        if (second == _second || !RoomBattle.IsFighting()) return;
        _second = second;
        _window.Show(stage);
        File.WriteAllBytes(Path.Combine(folder, $"{second:000}.png"), Photo());
    }

    public void Read(GameHost game) => _window.Read(game);
    public bool TakeIn(Node scene) => _window.TakeIn(scene);
    public byte[] Photo() => _window.Photo();
    public void Dispose() => _window.Dispose();
}
