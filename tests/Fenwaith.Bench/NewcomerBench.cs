using System.IO;
using Fenwaith.Game;
using Fenwaith.Platform;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>Simulates the first session of a new player, and saves screenshots that show whether the player can tell what to do.</summary>
public sealed class NewcomerBench : Bench
{
    public override void Run(Report report)
    {
        var errorCount = 0;
        var screenshotFolder = Directory.CreateTempSubdirectory("fenwaith-newcomer-").FullName;
        Console.Error.WriteLine($"Pictures: {screenshotFolder}");
        using var game = GameHost.Start(new GameOptions
        {
            Platform = new RaylibPlatform { WindowSize = (1280, 720), IsUnattended = true },
            Assemblies = GameAssemblies.Content,
            Seed = 1,
        });
        using var server = new ServerHost(new() { DataFolder = Path.Combine(game.DataFolderPath, "server"), AllowsAnyName = true });
        GameServer.Local = new(() => server.Port) { HasAccounts = true };
        Log.LineWritten += (_, _, kind) => errorCount += kind is LogKind.Error or LogKind.Exception ? 1 : 0;
        Scenes.Load(AppConstant.SceneMainMenu);
        var newPlayer = new SimulatedNewPlayer(game)
        {
            StageReached = name => File.WriteAllBytes(Path.Combine(screenshotFolder, name + ".png"), Screen.TakeScreenshot()),
        };
        newPlayer.ChooseVoice("English, male");
        report.Add("training", newPlayer.PlayTutorial(), "s");
        newPlayer.Fight(seconds: 20);
        newPlayer.CloseNewsWindow();
        newPlayer.ChangeName("Marta");
        newPlayer.SwitchToRussian();
        newPlayer.Quit();
        report.Add("errors", errorCount, "lines");
    }
}
