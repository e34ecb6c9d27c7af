namespace Fenwaith.Game;

/// <summary>The vehicle and map that the command line selects, but only for the first battle after the game was started.</summary>
internal static class FirstBattleChoice
{
    private static bool _isFirstBattle = true;

    static FirstBattleChoice() => GameHost.GameStarting += static () => _isFirstBattle = true;

    /// <summary>Applies the choice to a lobby, unless an earlier lobby has done so.</summary>
    public static void ApplyOnce(LobbyPlayer player, RoomConnection connection)
    {
        if (!_isFirstBattle) return;
        _isFirstBattle = false;
        var mapIndex = Array.IndexOf(AppConstant.SceneGames, App.GetOption("scene"));
        if (mapIndex >= 0) connection.RequestedMapIndex = mapIndex;
        var tankId = ConvertUtils.StringToInt(App.GetOption("vehicle"));
        if (tankId != 0) player.Tank = Tanks.Get(tankId);
    }
}
