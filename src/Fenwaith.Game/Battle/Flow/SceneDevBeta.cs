namespace Fenwaith.Game;

/// <summary>Developer tool that replaces the menu and all maps with test scenes until the game is restarted.</summary>
public sealed class SceneDevBeta : Component
{
    public override void OnCreated()
    {
        AppConstant.SceneMainMenu = "SceneDevBeta";
        AppConstant.SceneGames = [.. AppConstant.SceneGames.Select(static _ => "SceneDevGameNet")];
    }
}
