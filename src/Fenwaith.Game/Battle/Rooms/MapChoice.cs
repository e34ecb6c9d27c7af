namespace Fenwaith.Game;

/// <summary>Chooses the map of a new room, as an index into <see cref="AppConstant.SceneGames"/>.</summary>
internal static class MapChoice
{
    private const int MaxRetries = 5;

    /// <summary>Picks a random map. Makes a few attempts to avoid the map of the last battle.</summary>
    public static int ChooseOtherMap()
    {
        var mapIndex = ChooseAnyMap();
        for (var retry = 0; retry < MaxRetries && mapIndex == GameConfig.MapId; retry++) mapIndex = ChooseAnyMap();
        return mapIndex;
    }

    /// <summary>Picks a random map, unless a tester has selected one.</summary>
    public static int ChooseAnyMap()
    {
        var testersMapIndex = AppManager.IsBetaTesting
            ? Array.IndexOf(AppConstant.SceneGames, UserSettings.Instance.BetaScene)
            : -1;
        if (testersMapIndex >= 0) return testersMapIndex;
        var mapIndex = Dice.NextInteger(0, AppConstant.SceneGames.Length);
        Log.Info($"RandomMapId  '{mapIndex}'");
        return mapIndex;
    }

    public static int ChooseStartPositions() =>
        AppManager.IsBetaTesting ? UserSettings.Instance.BetaStartPositionsGroup : Dice.NextInteger(0, 2);
}
