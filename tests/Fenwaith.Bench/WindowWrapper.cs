using Fenwaith.Platform;

namespace Fenwaith.Tests;

/// <summary>Forwards all calls to a real window. Subclasses override its methods to observe the game.</summary>
internal abstract class WindowWrapper(RaylibPlatform window) : IPlatform
{
    public virtual void Open(int width, int height) => window.Open(width, height);
    public virtual void FinishFrame(GameHost game) => window.FinishFrame(game);
    public virtual void Draw(Stage stage) => window.Draw(stage);
    public bool PrepareScene(Node scene) => window.PrepareScene(scene);
    public byte[] TakeScreenshot() => window.TakeScreenshot();
    public void Dispose() => window.Dispose();
}
