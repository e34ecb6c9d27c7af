using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>The lobby in each of its states, without a server.</summary>
public sealed class LobbyScene : VisualScene
{
    private static readonly (string Name, Tank Vehicle)[] _players =
    [
        ("Alexey_K", Tanks.Seth), ("Basalt", Tanks.Reaper), ("Kestrel[NOR]", Tanks.Trident), ("Orlok[ORD]", Tanks.Inferno), ("Дозорный77", Tanks.RapierELITE), ("Веснушка", Tanks.Shadow),
        ("Mira", Tanks.FatMary), ("Tarn", Tanks.Raven), ("Пересмешник", Tanks.Lucipher), ("Ашот", Tanks.Triton), ("Oz", Tanks.Gecko), ("Rook", Tanks.Zephyr),
    ];

    public override Node Build() => new("Stage") { new Node("BackEndManager") { new BackEndManager() }, new ProfileLoader() };

    public override IEnumerator<Wait> Play()
    {
        GameNetwork.Net = new MemoryNet(seed: 1); // nobody answers there
        UserSettings.Instance.SelectedTankId = Tanks.Seth.GetTankID();
        new TankUpgrades(Tanks.Seth.GetTankID()).WeaponPrimaryID = Tanks.Seth.DefaultPrimaryWeapon;
        foreach (var language in new[] { StaticIdentifiers.EN_TRANS, StaticIdentifiers.RU_TRANS })
        {
            UserSettings.Instance.Translation = language;
            Scenes.LoadOnTop(AppConstant.SceneLobby);
            yield return Wait.Seconds(1.5);
            yield return Photograph(language + "-1-connecting");
            Find<LobbyPanel>().ShowPlayers(7, secondsToBots: 11.4);
            yield return Wait.Seconds(2.2);
            yield return Photograph(language + "-2-waiting");
            Find<LobbyPanel>().Say(Words.PlaysAlone);
            yield return Wait.Seconds(0.1);
            yield return Photograph(language + "-3-no-server");

            string[] records = [.. _players.Select(static player => GameNetwork.BuildAiPlayerName(player.Name, player.Vehicle.GetTankID(), player.Vehicle.DefaultPrimaryWeapon))];
            Find<LoadingPaneluUI>().Setup(new(records[0], records));
            (Find<LobbyPanel>().Node.IsOn, Find<LoadingPaneluUI>().Node.IsOn) = (false, true);
            yield return Wait.Seconds(0.2);
            yield return Photograph(language + "-4-loading");
            Scenes.Root.Destroy();
        }
    }
}
