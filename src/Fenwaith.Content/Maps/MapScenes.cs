namespace Fenwaith.Content;

/// <summary>The five maps as scenes.</summary>
public static class MapScenes
{
    [Scene("Scene001_Desert")] internal static Node Desert() => Build(new Desert());
    [Scene("Scene002_Aztecs")] internal static Node Aztecs() => Build(new Aztecs());
    [Scene("Scene003_Arctic")] internal static Node Arctic() => Build(new Arctic());
    [Scene("Scene004_Volcano")] internal static Node Volcano() => Build(new Volcano());
    [Scene("Scene005_Mining")] internal static Node Mining() => Build(new Mining());

    private static Node Build(Land land) => new("Map")
    {
        new Node("BackEndManager") { new BackEndManager() },
        new ProfileLoader(),
        new FpsMeter(),
        new QualityManager(),
        land.Build(),
        BattleEffects.Managers(),
        new Node("CtfManager") { new CtfManager() },
        new Node("Camera") { new Camera { IsMain = true, FieldOfView = 50 }, new Speaker(), new PlayerCamera(), new ClearView() },
        new Node("GameManager") { new GameManager(), new GameNetManager(), new RoomPropsManager(), new TankLodSpotManager(), BattleScreen.VehicleLabels() },
        BattleScreen.Build(land.FromAbove),
    };
}
