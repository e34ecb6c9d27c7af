using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Shows the lobby in each of its states, without a server.</summary>
public sealed class LobbyScene : VisualScene
{
    public override Node Build() => new("Stage") { new Node("BackEndManager") { new BackEndManager() }, new ProfileLoader() };

    public override IEnumerator<Wait> Play()
    {
        GameNetwork.Net = new MemoryNet(seed: 1); // simulates the network in memory, without a server
        UserSettings.Instance.SelectedTankId = Tanks.Seth.GetTankID();
        new TankUpgrades(Tanks.Seth.GetTankID()).WeaponPrimaryID = Tanks.Seth.DefaultPrimaryWeapon;
        foreach (var language in new[] { StaticIdentifiers.EN_TRANS, StaticIdentifiers.RU_TRANS })
        {
            UserSettings.Instance.Translation = language;
            Scenes.LoadOnTop(AppConstant.SceneLobby);
            yield return Wait.ForSeconds(1.5);
            yield return TakeScreenshot(language + "-1-connecting");
            FindComponent<LobbyPanel>().ShowPlayers(7, secondsLeft: 11.4);
            yield return Wait.ForSeconds(2.2);
            yield return TakeScreenshot(language + "-2-waiting");
            FindComponent<LobbyPanel>().AdviceNode.IsOn = true;
            yield return Wait.ForSeconds(0.1);
            yield return TakeScreenshot(language + "-2-beside-others");
            FindComponent<LobbyPanel>().AdviceNode.IsOn = false;
            FindComponent<LobbyPanel>().RoomHeadline = UiText.TeammateMissing.Format("WWWWWWWWWWWW");
            FindComponent<LobbyPanel>().ShowPlayers(1, secondsLeft: 11);
            yield return Wait.ForSeconds(0.1);
            yield return TakeScreenshot(language + "-2-without-mate");
            FindComponent<LobbyPanel>().TimeCaptionLabel.Text = UiText.WarCountdown;
            yield return Wait.ForSeconds(0.1);
            yield return TakeScreenshot(language + "-2-war");
            WindowManager.ShowWindowConfirmQuitGame();
            yield return Wait.ForSeconds(0.4);
            yield return TakeScreenshot(language + "-2-war-left");
            GameWindow.QuitConfirmation.Hide();
            FindComponent<LobbyPanel>().ShowMessage(UiText.PlayingOffline);
            yield return Wait.ForSeconds(0.4);
            yield return TakeScreenshot(language + "-3-no-server");
            Scenes.Root.Destroy();
        }
    }
}
