namespace Fenwaith.Game;

/// <summary>Opens the menu, and nothing else.</summary>
public sealed class MenuDynaLoader : Component
{
    public override void Started()
    {
        Scenes.Load(AppConstant.SceneMainMenu);
        Node.IsOn = false;
    }
}
