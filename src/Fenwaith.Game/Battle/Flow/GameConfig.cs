namespace Fenwaith.Game;

/// <summary>Settings of the current or upcoming battle. The lobby sets them before the map is loaded.</summary>
public static partial class GameConfig
{
    public const int GameDurationInSeconds = RoomKeys.BattleSeconds;

    static GameConfig() => GameHost.GameStarting += static () => PrepareBattle("", isTutorial: false);

    /// <summary>Colour of the player's team in markers, maps, bars and texts.</summary>
    public static Color myteamColor => 0x80A2FF;
    public static Color enemyColor => 0xFF8080;
    public static Color ownVehicleColor => 0x5FD9A4;

    /// <summary>Scene of the current or last battle. Empty before the first one.</summary>
    public static string GameSceneName { get; set; } = "";
    public static bool IsGameSceneLoading { get; set; }
    public static bool IsTutorial { get; private set; }

    /// <summary>Index into <see cref="AppConstant.SceneGames"/>. -1 if the scene isn't a battle map.</summary>
    public static int MapId => Array.IndexOf(AppConstant.SceneGames, GameSceneName);

    /// <summary><see cref="MapId"/> plus 1, which is sent with the results of the battle.</summary>
    public static int GameSceneNameId => MapId + 1;

    public static void PrepareGameSceneForLoading(string sceneName) => PrepareBattle(sceneName, isTutorial: false);
    public static void PrepareTutorialSceneForLoading() => PrepareBattle(AppConstant.SceneTutorial, isTutorial: true);
    public static Color GetColorByTankPlayerType(bool isEnemy) => isEnemy ? enemyColor : myteamColor;
    public static Color GetColor(VehicleController vehicle) =>
        vehicle.IsMine ? ownVehicleColor : GetColorByTankPlayerType(vehicle.IsEnemy);

    private static void PrepareBattle(string sceneName, bool isTutorial)
    {
        GameSceneName = sceneName;
        IsGameSceneLoading = false;
        IsTutorial = isTutorial;
    }
}
