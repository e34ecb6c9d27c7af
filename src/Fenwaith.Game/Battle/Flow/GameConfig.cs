namespace Fenwaith.Game;

/// <summary>The battle that is being prepared or played.</summary>
public static class GameConfig
{
    static GameConfig() => GameHost.Fresh += static () => MapId = NoMap;

    private const int NoMap = -1;

    /// <summary>Index into <see cref="AppConstant.SceneGames"/>; -1 before the first battle.</summary>
    public static int MapId { get; set; } = NoMap;
    public static string GameSceneName => MapId >= 0 && MapId < AppConstant.SceneGames.Length ? AppConstant.SceneGames[MapId] : "";
}
