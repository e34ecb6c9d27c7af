using System.Reflection;
using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>Builds the scenes of all maps.</summary>
public static class MapScenes
{
    private static readonly Dictionary<string, MapDesign> _designs = typeof(MapDesign).Assembly.GetTypes()
        .Where(static type => type.IsDefined(typeof(MapSceneAttribute)))
        .ToDictionary(
            static type => type.GetCustomAttribute<MapSceneAttribute>()!.Scene,
            static type => (MapDesign)Activator.CreateInstance(type)!);

    /// <summary>All maps, in the order of <see cref="Maps.All"/>.</summary>
    public static ImmutableArray<MapDesign> Designs => [.. Maps.All.Select(static map => GetDesign(map.Scene))];

    internal static MapDesign? FindDesign(string scene) => _designs.GetValueOrDefault(scene);

    private static MapDesign GetDesign(string scene) =>
        FindDesign(scene) ?? throw new InvalidOperationException(string.Join('\n', Faults()));

    [Prepares("Scene")]
    internal static void Prepare(string scene) => FindDesign(scene)?.Prepare();

    [SceneOfEachMap]
    internal static Node Build(string scene)
    {
        var land = GetDesign(scene);
        var map = land.Build();
        return new("Map")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new ProfileLoader(),
            new FpsMeter(),
            new QualityManager { highQualityParents = [.. MapParts.FindDecorations(map)] },
            map,
            BattleEffects.Managers(),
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
                    // Only for guns that belong to the map. Vehicles have their own effects.
                    gunShotEffectTemplate = new(static () => Effects.MuzzleFlash(2)),
                    gunShotEffectSniperTemplate = new(static () => Effects.MuzzleFlash(1)),
                },
                new GameNetManager(),
                new RoomPropsManager(),
                new TankLodSpotManager(),
                new AssistedAimingController(),
                BattleScreen.VehicleLabels(),
            },
            BattleScreen.Build(land.Minimap, land.Places),
        };
    }

    [FindsFaults]
    internal static IEnumerable<string> Faults()
    {
        foreach (var map in Maps.All)
        {
            var land = FindDesign(map.Scene);
            if (land == null)
                yield return $"The map {map.Name.English} has no design: add [MapScene(\"{map.Scene}\")] to the class that builds it.";
            else if (land.Places == null)
                yield return $"The map {map.Name.English} can't be played yet: its design needs {nameof(MapDesign.Places)}.";
            else if ((land.Places.Flags != null) != map.HasFlags)
                yield return $"The map {map.Name.English} has {(map.HasFlags ? "no flags" : "flags")}: correct {nameof(map.HasFlags)} in {nameof(Maps)}.";
        }
        foreach (var (scene, land) in _designs)
            if (!Maps.All.Any(map => map.Scene == scene))
                yield return $"The design {land.GetType().Name} belongs to no map: add a row for \"{scene}\" to {nameof(Maps)}.";
    }

    private sealed class SceneOfEachMapAttribute() : SceneAttribute([.. Maps.All.Select(static map => map.Scene)]);
}
