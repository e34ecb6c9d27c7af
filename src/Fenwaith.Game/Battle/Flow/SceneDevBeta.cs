namespace Fenwaith.Game;

/// <summary>For developers: a scene with this component replaces the menu and all maps with test scenes until a restart.</summary>
public sealed class SceneDevBeta : Component
{
    public override void Created()
    {
        AppConstant.SceneMainMenu = "SceneDevBeta";
        AppConstant.SceneGames = [.. AppConstant.SceneGames.Select(static _ => "SceneDevGameNet")];
    }
}
