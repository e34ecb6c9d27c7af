namespace Fenwaith.Game;

/// <summary>Turns any game that opens its scene into a bot host. Only for testing maps: don't add it to a map for players.</summary>
public sealed class SceneAI : Component
{
    public override void OnCreated() => BotHostSettings.Current.IsActive = true;

    public override void OnStarted() => GameStats.Instance.RefreshPlayers(GameManager.Instance?.Vehicles.All ?? []);
}
