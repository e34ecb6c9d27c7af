using System.Reflection;

namespace Fenwaith.Content;

/// <summary>Builds the battle scene of each map, whose design has a <see cref="MapSceneAttribute"/>.</summary>
public static class MapScenes
{
    internal static IReadOnlyDictionary<string, MapDesign> DesignsByScene { get; } = typeof(MapDesign).Assembly.GetTypes()
        .Where(static type => type.IsDefined(typeof(MapSceneAttribute)))
        .ToDictionary(
            static type => type.GetCustomAttribute<MapSceneAttribute>()!.SceneName,
            static type => (MapDesign)Activator.CreateInstance(type)!);

    /// <summary>The designs of all maps, in the same order as the game's list of maps.</summary>
    public static ImmutableArray<MapDesign> Designs => [.. Maps.All.Select(static map => GetDesign(map.Scene))];

    internal static MapDesign? FindDesign(string sceneName) => DesignsByScene.GetValueOrDefault(sceneName);

    private static MapDesign GetDesign(string sceneName) =>
        FindDesign(sceneName)
            ?? throw new InvalidOperationException($"No map belongs to \"{sceneName}\".\n{string.Join('\n', MapChecks.FindMapErrors())}");

    [Preparation("Scene")]
    internal static void PrepareMap(string sceneName) => FindDesign(sceneName)?.PrepareMap();

    [AllMapScenes]
    internal static Node BuildScene(string sceneName)
    {
        var design = GetDesign(sceneName);
        var map = design.BuildMap();
        return new("Map")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new ProfileLoader(),
            new FpsMeter(),
            new QualityManager { highQualityParents = [.. MapBuilder.FindDecorations(map)] },
            map,
            BattleEffects.BuildManagers(),
            new Node("Camera")
            {
                new Camera { IsMain = true, FieldOfView = 50 },
                new Speaker(),
                new PlayerCamera(),
                new OcclusionFader(),
            },
            new Node("GameManager")
            {
                new GameManager
                {
                    // Muzzle flashes for guns that are part of the map. Vehicles have their own.
                    gunShotEffectTemplate = new(static () => MuzzleFlashes.Create(size: 2)),
                    gunShotEffectSniperTemplate = new(static () => MuzzleFlashes.Create(size: 1)),
                },
                new GameNetManager(),
                new RoomPropsManager(),
                new TankLodSpotManager(),
                new AssistedAimingController(),
                VehicleLabels.CreateManager(),
            },
            BattleScreen.Build(design.MinimapImage, design.BattlePositions),
        };
    }

    /// <summary>Marks the method that builds the scenes of all maps in the game's list.</summary>
    private sealed class AllMapScenesAttribute() : SceneAttribute([.. Maps.All.Select(static map => map.Scene)]);
}

/// <summary>Specifies the scene that shows a <see cref="MapDesign"/>.</summary>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class MapSceneAttribute(string sceneName) : Attribute
{
    public string SceneName { get; } = sceneName;
}
