namespace Fenwaith.Content;

/// <summary>Checks when a debug build starts that the game's list of maps matches their designs.</summary>
internal static class MapChecks
{
    [ContentCheck]
    internal static IEnumerable<string> FindMapErrors()
    {
        foreach (var map in Maps.All)
            if (FindError(map) is { } error) yield return error;
        foreach (var (sceneName, design) in MapScenes.DesignsByScene)
            if (!Maps.All.Any(map => map.Scene == sceneName))
                yield return $"The design {design.GetType().Name} belongs to no map: add a row for \"{sceneName}\" to {nameof(Maps)}.";
    }

    private static string? FindError(BattleMap map)
    {
        var name = map.Name.English;
        if (MapScenes.FindDesign(map.Scene) is not { } design)
            return $"The map {name} has no design: add [MapScene(\"{map.Scene}\")] to the class that builds it.";
        if (design.BattlePositions is not { } positions)
            return $"The map {name} can't be played yet: its design needs {nameof(MapDesign.BattlePositions)}.";
        if (positions.Flags != null == map.HasFlags) return null;
        return $"The map {name} has {(map.HasFlags ? "no flags" : "flags")}: correct {nameof(map.HasFlags)} in {nameof(Maps)}.";
    }
}
