using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>A real window, whose methods can be overridden to observe the game.</summary>
internal abstract class WatchedWindow(RaylibPlatform window) : IPlatform
{
    public virtual void Open(int width, int height) => window.Open(width, height);
    public virtual void Read(GameHost game) => window.Read(game);
    public virtual void Show(Stage stage) => window.Show(stage);
    public bool TakeIn(Node scene) => window.TakeIn(scene);
    public byte[] Photo() => window.Photo();
    public void Dispose() => window.Dispose();
}
