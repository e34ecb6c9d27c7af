using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>What the player sees while each map is made ready, in both languages.</summary>
public sealed class BattleBeginsScene : VisualScene
{
    private static readonly (string Name, Tank Vehicle)[] _players =
    [
        ("Alexey_K", Tanks.Seth), ("Basalt", Tanks.Reaper), ("[NORD]Kestrel", Tanks.Trident), ("[ORDEN]Orlok", Tanks.Inferno), ("Дозорный77", Tanks.RapierELITE), ("Веснушка", Tanks.Shadow),
        ("Mira", Tanks.FatMary), ("Tarn", Tanks.Raven), ("[ВОЛК]Пересмешник", Tanks.Lucipher), ("Ашот", Tanks.Triton), ("Oz", Tanks.Gecko), ("Rook", Tanks.Zephyr),
    ];

    public override Node Build() => new("Stage");

    public override IEnumerator<Wait> Play()
    {
        var players = _players.Select(static (player, i) => new GCPlayer { ID = i + 1, IsTeamA = i % 2 == 0, OrderInTeam = i / 2 + 1, NickName = player.Name, TankId = player.Vehicle.GetTankID() }).ToArray();
        GameConfig.Player = players[0];
        GameConfig.AiPlayers.AddRange(players[1..]);
        foreach (var scene in AppConstant.SceneGames)
            foreach (var language in new[] { "en", StaticIdentifiers.RU_TRANS })
            {
                UserSettings.Instance.Translation = language;
                GameConfig.PrepareGameSceneForLoading(scene);
                var screen = Library.Find<Template>(QuickBattle.LoadingTemplate)!.Make();
                yield return Wait.Seconds(0.1);
                yield return Photograph($"{scene}-{language}");
                screen.Destroy();
                Scenes.Find("Vista")!.Destroy();
            }
    }
}
