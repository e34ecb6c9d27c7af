namespace Fenwaith.Content;

/// <summary>The five maps as scenes.</summary>
public static class MapScenes
{
    private const string Desert = "Scene001_Desert", Aztecs = "Scene002_Aztecs", Arctic = "Scene003_Arctic", Volcano = "Scene004_Volcano", Mining = "Scene005_Mining";

    private static readonly Dictionary<string, Land> _lands = new()
    {
        [Desert] = new Desert(), [Aztecs] = new Aztecs(), [Arctic] = new Arctic(), [Volcano] = new Volcano(), [Mining] = new Mining(),
    };

    internal static Land? LandOf(string scene) => _lands.GetValueOrDefault(scene);

    [Prepares("Scene00")]
    internal static void Prepare(string scene)
    {
        if (_lands.TryGetValue(scene, out var land)) land.Prepare();
    }

    [Scene(Desert), Scene(Aztecs), Scene(Arctic), Scene(Volcano), Scene(Mining)]
    internal static Node Build(string scene)
    {
        var land = _lands[scene];
        return new("Map")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new ProfileLoader(),
            new FpsMeter(),
            new QualityManager(),
            land.Build(),
            BattleEffects.Managers(),
            new Node("Camera") { new Camera { IsMain = true, FieldOfView = 50 }, new Speaker(), new PlayerCamera(), new ClearView() },
            new Node("GameManager") { new GameManager(), new GameNetManager(), new RoomPropsManager(), new TankLodSpotManager(), new AssistedAimingController(), BattleScreen.VehicleLabels() },
            BattleScreen.Build(land.FromAbove, land.Places),
        };
    }
}
