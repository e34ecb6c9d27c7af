using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Shows the lobby in each of its states, without a server.</summary>
public sealed class LobbyScene : VisualScene
{
    public override Node Build() => new("Stage") { new Node("BackEndManager") { new BackEndManager() }, new ProfileLoader() };

    public override IEnumerator<Wait> Play()
    {
        GameNetwork.Net = new MemoryNet(seed: 1); // a network without a server
        UserSettings.Instance.SelectedTankId = Tanks.Seth.GetTankID();
        new TankUpgrades(Tanks.Seth.GetTankID()).WeaponPrimaryID = Tanks.Seth.DefaultPrimaryWeapon;
        foreach (var language in new[] { StaticIdentifiers.EN_TRANS, StaticIdentifiers.RU_TRANS })
        {
            UserSettings.Instance.Translation = language;
            Scenes.LoadOnTop(AppConstant.SceneLobby);
            yield return Wait.Seconds(1.5);
            yield return Photograph(language + "-1-connecting");
            Find<LobbyPanel>().ShowPlayers(7, secondsLeft: 11.4);
            yield return Wait.Seconds(2.2);
            yield return Photograph(language + "-2-waiting");
            Find<LobbyPanel>().Advice!.IsOn = true;
            yield return Wait.Seconds(0.1);
            yield return Photograph(language + "-2-beside-others");
            Find<LobbyPanel>().Advice!.IsOn = false;
            Find<LobbyPanel>().RoomHeadline = Words.TeammateMissing.With("WWWWWWWWWWWW");
            Find<LobbyPanel>().ShowPlayers(1, secondsLeft: 11);
            yield return Wait.Seconds(0.1);
            yield return Photograph(language + "-2-without-mate");
            Find<LobbyPanel>().TimeCaption.Text = Words.WarBeginsIn;
            yield return Wait.Seconds(0.1);
            yield return Photograph(language + "-2-war");
            WindowManager.ShowWindowConfirmQuitGame();
            yield return Wait.Seconds(0.4);
            yield return Photograph(language + "-2-war-left");
            WindowManager.HideWindowConfirmQuitGame();
            Find<LobbyPanel>().ShowMessage(Words.PlayingOffline);
            yield return Wait.Seconds(0.4);
            yield return Photograph(language + "-3-no-server");
            Scenes.Root.Destroy();
        }
    }
}
