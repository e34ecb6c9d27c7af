using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the loading screen of each map in both languages.</summary>
public sealed class LoadingScreenScene : VisualScene
{
    private static readonly (string Name, Tank Vehicle)[] _players =
    [
        ("Alexey_K",     Tanks.Seth),
        ("Basalt",       Tanks.Reaper),
        ("Kestrel[NOR]", Tanks.Trident),
        ("Orlok[ORD]",   Tanks.Inferno),
        ("Дозорный77",   Tanks.RapierELITE),
        ("Веснушка",     Tanks.Shadow),
        ("Mira",         Tanks.FatMary),
        ("Tarn",         Tanks.Raven),
        ("Пересмешник",  Tanks.Lucipher),
        ("Ашот",         Tanks.Triton),
        ("Oz",           Tanks.Gecko),
        ("Rook",         Tanks.Zephyr),
    ];

    public override Node Build() => new("Stage");

    public override IEnumerator<Wait> Play()
    {
        string[] records = [.. _players.Select(static player => player.Vehicle.CreatePlayerRecord(player.Name))];
        GameConfig.startingList = new(records[0], records);
        GameConfig.Player = GameConfig.startingList.GetPlayer(records[0]);
        foreach (var scene in AppConstant.SceneGames)
            foreach (var language in new[] { "en", StaticIdentifiers.RU_TRANS })
            {
                UserSettings.Instance.Translation = language;
                GameConfig.PrepareGameSceneForLoading(scene);
                var screen = Library.Find<Template>(BattleLoading.ScreenTemplate)!.Instantiate();
                yield return Wait.ForSeconds(0.5);
                yield return TakeScreenshot($"{scene}-{language}");
                screen.Destroy();
                Scenes.Find("Vista")!.Destroy();
            }
    }
}
