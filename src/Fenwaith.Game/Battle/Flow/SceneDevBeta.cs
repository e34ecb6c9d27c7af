namespace Fenwaith.Game;

/// <summary>For developers: a scene that holds it sends the menu and every map to test scenes, until the game starts anew.</summary>
public sealed class SceneDevBeta : Component
{
    public override void Created()
    {
        AppConstant.SceneMainMenu = "SceneDevBeta";
        AppConstant.SceneGames = [.. AppConstant.SceneGames.Select(static _ => "SceneDevGameNet")];
    }
}
