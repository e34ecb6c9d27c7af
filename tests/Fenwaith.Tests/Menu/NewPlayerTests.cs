using System.IO;
using Fenwaith.Game;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

[ExpectsErrors("reported a hit that")] // logged because the test runs faster than the server's clock
[Trait("Category", "Slow")]
public sealed class NewPlayerTests
{
    public enum ServerKind { Local, Remote, Unreachable, Stopping }

    [Theory]
    [InlineData(ServerKind.Local)]
    [InlineData(ServerKind.Remote)]
    [InlineData(ServerKind.Unreachable)]
    [InlineData(ServerKind.Stopping)]
    [ExpectsErrors(Ports.ConnectionRefusedText, "error occurred while sending")]
    public void New_player_can_learn_fight_choose_a_name_and_find_everything_after_a_restart(ServerKind serverKind)
    {
        var folder = Directory.CreateTempSubdirectory("fenwaith-newcomer-");
        try
        {
            using var remoteServer = serverKind is ServerKind.Remote or ServerKind.Stopping ? StartServer(folder) : null;
            var port = remoteServer?.Port ?? (serverKind == ServerKind.Unreachable ? 9 : 0);
            var savedProgress = PlayGame(folder, port, newPlayer =>
            {
                newPlayer.ChooseVoice("Deutsch, weiblich");
                if (serverKind == ServerKind.Local) newPlayer.PlayTutorial();
                if (serverKind == ServerKind.Stopping) remoteServer!.Dispose();
                newPlayer.Fight(seconds: 10);
                if (serverKind is ServerKind.Local or ServerKind.Remote)
                {
                    newPlayer.CloseNewsWindow();
                    newPlayer.ChangeName("Marta");
                }
                else newPlayer.CloseNewsWindowIfOpen();
                newPlayer.SwitchToRussian();
                newPlayer.Quit();
            });

            Assert.Equal(savedProgress, PlayGame(folder, port, static newPlayer => newPlayer.Quit()));
            Assert.Equal(("DE", 1), (savedProgress.Voice, savedProgress.Language));
        }
        finally { folder.Delete(recursive: true); }
    }

    [Fact]
    public void Earned_achievement_is_kept_after_a_restart_and_on_another_device()
    {
        var folder = Directory.CreateTempSubdirectory("fenwaith-achievement-");
        try
        {
            using var server = StartServer(folder);
            var firstDevice = folder.CreateSubdirectory("home");
            var secondDevice = folder.CreateSubdirectory("other");
            const string password = "secret77";
            var nick = "";
            var earnedProgress = PlayGame(firstDevice, server.Port, newPlayer =>
            {
                Secrets.Set(ProfileKeys.Password, password);
                newPlayer.ChooseVoice("Deutsch, weiblich");
                UserSettings.Instance.ActualStep = 4; // as if the player had already fought four battles
                newPlayer.Fight(seconds: 3);
                newPlayer.Quit();
                nick = Preferences.GetText(ProfileKeys.AccountName);
            });

            Assert.Equal((2, 0, 1), (earnedProgress.AchievementIndex, earnedProgress.AchievementStep, earnedProgress.BattleCount));
            Assert.InRange(earnedProgress.Coins, 4000 + 1250, 20000);
            Assert.Equal(earnedProgress, PlayGame(firstDevice, server.Port, static newPlayer => newPlayer.Quit()));
            Assert.Equal(earnedProgress, PlayGame(secondDevice, server.Port, newPlayer =>
            {
                newPlayer.SignIn(nick, password);
                newPlayer.Quit();
            }));
        }
        finally { folder.Delete(recursive: true); }
    }

    private static ServerHost StartServer(DirectoryInfo folder) => new(new()
    {
        DataFolder = Path.Combine(folder.FullName, "server"),
        Log = LoggedErrorsFailAttribute.AddError,
    });

    private static Progress PlayGame(DirectoryInfo folder, int port, Action<SimulatedNewPlayer> play)
    {
        ServerHost? localServer = null;
        var options = new GameOptions
        {
            Assemblies = GameAssemblies.Content,
            DataFolder = Path.Combine(folder.FullName, "player"),
            Seed = 1,
        };
        if (port > 0) options.Options["server"] = Ports.GetAddress(port);

        using var game = GameHost.Start(options);
        GameServer.Local = new(GetServerPort) { HasAccounts = true };
        App.Quitting += () => localServer?.Dispose();

        Scenes.Load(AppConstant.SceneMainMenu);
        play(new(game));
        return Progress.CurrentProgress;

        int? GetServerPort()
        {
            localServer ??= new(new()
            {
                DataFolder = Path.Combine(game.DataFolderPath, "server"),
                AllowsAnyName = true,
                Log = LoggedErrorsFailAttribute.AddError,
            });
            return localServer.Port;
        }
    }

    private sealed record Progress(
        string Name, string Voice, int Language, int Coins, int BattleCount,
        bool HasFinishedTutorial, int AchievementIndex, int AchievementStep)
    {
        public static Progress CurrentProgress
        {
            get
            {
                var settings = UserSettings.Instance;
                var battles = UserSettings.Instance.LifetimeTotals.CountBattles();
                return new(
                    settings.PlayerName, settings.Language, OptionsList.TextLanguageIndex,
                    settings.Coins, battles, settings.IsTutorialFinished,
                    settings.ActualOrder, settings.ActualStep);
            }
        }
    }
}
