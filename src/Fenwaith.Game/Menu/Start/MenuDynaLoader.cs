/*
 * Requests the main menu scene on start, then switches its own node off.
 */
namespace Fenwaith.Game;

/// <summary>Loads the main menu.</summary>
public sealed class MenuDynaLoader : Component
{
    public override void OnStarted()
    {
        Scenes.Load(AppConstant.SceneMainMenu);
        Node.IsOn = false;
    }
}
