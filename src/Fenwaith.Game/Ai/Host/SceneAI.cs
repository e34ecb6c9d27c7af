namespace Fenwaith.Game;

/// <summary>
/// Makes a bot host of any game that opens its scene. For trials with a map alone: maps on which people play must not have it.
/// </summary>
public sealed class SceneAI : Component
{
    public override void Created() => MenuAiManager.IsActiveAI = true;

    public override void Started() => GameStats.Instance.RefreshPlayers(GameManager.Instance?.GetAllTankControllers() ?? []);
}
