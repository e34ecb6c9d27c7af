using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Shows the two screens of a game that only provides bots for other players, without a server.</summary>
public sealed class BotHostScene : VisualScene
{
    public override Node Build() => new("Stage") { new Node("BackEndManager") { new BackEndManager() }, new ProfileLoader() };

    public override IEnumerator<Wait> Play()
    {
        GameNetwork.Net = new MemoryNet(seed: 1); // simulates the network in memory, without a server
        foreach (var language in new[] { StaticIdentifiers.EN_TRANS, StaticIdentifiers.RU_TRANS })
        {
            UserSettings.Instance.Translation = language;
            BotHostSettings.Current.SelectedTankId = 0;
            Scenes.LoadOnTop(AppConstant.SceneMenuAI);
            yield return Wait.ForSeconds(1.5);
            yield return TakeScreenshot(language + "-1-menu");
            FindComponent<MenuAiManager>().ChangeVehicle(-5);
            FindComponent<MenuAiManager>().ChangeRegion(-1);
            yield return Wait.ForSeconds(1);
            yield return TakeScreenshot(language + "-2-one-vehicle");
            FindComponent<MenuAiManager>().VehicleIdEntry.Text = "10999";
            FindComponent<MenuAiManager>().OnVehicleIdEntered();
            yield return TakeScreenshot(language + "-2-unknown-vehicle");
            Scenes.Root.Destroy();
            Scenes.LoadOnTop(AppConstant.SceneLobbyAI);
            yield return Wait.ForSeconds(1.5);
            yield return TakeScreenshot(language + "-3-looking");
            FindComponent<LobbyPanel>().ShowPlayers(9, secondsLeft: 4);
            var display = FindComponent<LobbyAIManageruUI>().Display;
            display.BotNamesLabel.Text = string.Join('\n', Enumerable.Range(0, 10).Select(static _ => new UserName().CreateNickAI()));
            display.BotVehiclesLabel.Text = string.Join('\n', Tanks.All.Take(10).Select(static tank => tank.Name));
            yield return Wait.ForSeconds(0.3);
            yield return TakeScreenshot(language + "-4-room");
            Scenes.Root.Destroy();
        }
    }
}
