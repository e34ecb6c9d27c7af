using System.IO;
using Fenwaith.Game;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

[ExpectsErrors("reported a hit that")] // the test runs faster than the server's clock
[Trait("Category", "Slow")]
public sealed class NewcomerTests
{
    public enum Servers { Own, Named, Dead, Dying }

    [Theory]
    [InlineData(Servers.Own)]
    [InlineData(Servers.Named)]
    [InlineData(Servers.Dead)]
    [InlineData(Servers.Dying)]
    [ExpectsErrors(Ports.Refused, "error occurred while sending")]
    public void New_player_can_learn_fight_choose_a_name_and_find_everything_after_a_restart(Servers servers)
    {
        var folder = Directory.CreateTempSubdirectory("fenwaith-newcomer-");
        try
        {
            using var named = servers is Servers.Named or Servers.Dying ? Host(folder) : null;
            var port = named?.Port ?? (servers == Servers.Dead ? 9 : 0);
            var kept = Play(folder, port, newcomer =>
            {
                newcomer.ChooseVoice("Deutsch, woman");
                if (servers == Servers.Own) newcomer.PlayTutorial();
                if (servers == Servers.Dying) named!.Dispose();
                newcomer.Fight(seconds: 10);
                if (servers is Servers.Own or Servers.Named)
                {
                    newcomer.ReadNews();
                    newcomer.ChangeName("Marta");
                }
                newcomer.SwitchToRussian();
                newcomer.Quit();
            });

            Assert.Equal(kept, Play(folder, port, static newcomer => newcomer.Quit()));
            Assert.Equal(("DE", 1), (kept.Voice, kept.Language));
        }
        finally { folder.Delete(recursive: true); }
    }

    [Fact]
    public void Earned_achievement_is_kept_after_a_restart_and_on_another_device()
    {
        var folder = Directory.CreateTempSubdirectory("fenwaith-achievement-");
        try
        {
            using var server = Host(folder);
            var home = folder.CreateSubdirectory("home");
            var other = folder.CreateSubdirectory("other");
            const string password = "secret77";
            var nick = "";
            var earned = Play(home, server.Port, newcomer =>
            {
                Secrets.Set(ProfileKeys.Password, password);
                newcomer.ChooseVoice("Deutsch, woman");
                UserSettings.Instance.ActualStep = 4; // as if the player had already fought four battles
                newcomer.Fight(seconds: 3);
                newcomer.Quit();
                nick = Preferences.GetText(ProfileKeys.AccountName);
            });

            Assert.Equal((2, 0, 1), (earned.Achievement, earned.Step, earned.Battles));
            Assert.InRange(earned.Coins, 4000 + 1250, 20000);
            Assert.Equal(earned, Play(home, server.Port, static newcomer => newcomer.Quit()));
            Assert.Equal(earned, Play(other, server.Port, newcomer =>
            {
                newcomer.SignIn(nick, password);
                newcomer.Quit();
            }));
        }
        finally { folder.Delete(recursive: true); }
    }

    private static ServerHost Host(DirectoryInfo folder) => new(new()
    {
        Folder = Path.Combine(folder.FullName, "server"),
        Log = LoggedErrorsFailAttribute.AddError,
    });

    private static Progress Play(DirectoryInfo folder, int port, Action<Newcomer> play)
    {
        ServerHost? own = null;
        var options = new GameOptions
        {
            Content = WholeGame.Content,
            DataFolder = Path.Combine(folder.FullName, "player"),
            Seed = 1,
        };
        if (port > 0) options.Options["server"] = Ports.Address(port);

        using var game = GameHost.Start(options);
        GameServer.HasAccounts = true;
        GameServer.GetLocalServerPort = () =>
        {
            own ??= new(new()
            {
                Folder = Path.Combine(game.Folder, "server"),
                AllowsAnyName = true,
                Log = LoggedErrorsFailAttribute.AddError,
            });
            return own.Port;
        };
        App.Quitting += () => own?.Dispose();

        Scenes.Load(AppConstant.SceneMainMenu);
        play(new(game));
        return Progress.Now;
    }

    private sealed record Progress(
        string Name, string Voice, int Language, int Coins, int Battles,
        bool HasTrained, int Achievement, int Step)
    {
        public static Progress Now
        {
            get
            {
                var settings = UserSettings.Instance;
                var battles = TankManager.Instance.GetAllBattles();
                return new(
                    settings.PlayerName, settings.Language, OptionsList.Translation,
                    settings.Coins, battles, settings.IsTutorialFinished,
                    settings.ActualOrder, settings.ActualStep);
            }
        }
    }
}
