using Fenwaith.Game;

internal static class HelpText
{
    public static string Build(string optionList) => $"""
        Fenwaith: armed drones, six against six.

        {optionList}

        Maps: {string.Join(", ", AppConstant.SceneGames.Select(GetMapName))}

        Vehicles by tier:
        {ListVehicles()}
        """;

    private static string ListVehicles() => string.Join('\n', Tanks.PlayableTanks
        .GroupBy(static tank => tank.Tier)
        .OrderBy(static tier => tier.Key)
        .Select(static tier => $"{tier.Key,4}  {string.Join(", ", tier.Select(GetDisplayName))}"));

    /// <summary>Returns the part of a scene's name that players know.</summary>
    public static string GetMapName(string scene) => scene[(scene.IndexOf('_') + 1)..];
    private static string GetDisplayName(Tank tank) => CultureInfo.InvariantCulture.TextInfo.ToTitleCase(tank.Name.ToLowerInvariant());
}
