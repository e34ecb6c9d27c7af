using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Shows the screen that appears if the game's content hasn't been downloaded.</summary>
public sealed class LoaderScene : VisualScene
{
    public override Node Build() => LoaderScreen.Build("a scene that was not downloaded");

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("missing");
        FindComponent<Game.ObbLoaderPanel>().HandleExternalStorageError();
        yield return Wait.ForSeconds(0.1);
        yield return TakeScreenshot("said");
    }
}
