namespace Fenwaith.Game;

/// <summary>Chooses the map of a new room.</summary>
internal static class MapChoice
{
    private const int MaxAttempts = 5;

    /// <summary>Picks a random map. Makes a few attempts to avoid the map of the last battle.</summary>
    /// <returns>Index into <see cref="AppConstant.SceneGames"/>.</returns>
    public static int ChooseOtherMap()
    {
        for (var attempt = 0; attempt < MaxAttempts; attempt++)
            if (ChooseMap() is var mapIndex && mapIndex != GameConfig.MapId) return mapIndex;
        return ChooseMap();
    }

    /// <summary>Picks a random map, unless a clan war or a tester has already selected one.</summary>
    /// <returns>Index into <see cref="AppConstant.SceneGames"/>.</returns>
    public static int ChooseMap()
    {
        if (TeamPlay.IsBrigadeWar) return TeamPlay.MapID;
        var betaMapIndex = AppManager.IsBetaTesting ? Array.IndexOf(AppConstant.SceneGames, UserSettings.Instance.BetaScene) : -1;
        if (betaMapIndex >= 0) return betaMapIndex;
        var mapIndex = Dice.NextInteger(0, AppConstant.SceneGames.Length);
        Log.Info($"RandomMapId  '{mapIndex}'");
        return mapIndex;
    }

    /// <summary>Picks one of the map's two groups of start positions.</summary>
    public static int ChooseStartPositions() =>
        AppManager.IsBetaTesting ? UserSettings.Instance.BetaStartPositionsGroup : Dice.NextInteger(0, 2);
}
