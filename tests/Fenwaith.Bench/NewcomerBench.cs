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
        var errors = 0;
        var pictures = Directory.CreateTempSubdirectory("fenwaith-newcomer-").FullName;
        Console.Error.WriteLine($"Pictures: {pictures}");
        using var game = GameHost.Start(new GameOptions
        {
            Platform = new RaylibPlatform { WindowSize = (1280, 720), HasNoFrameLimit = true },
            Content = WholeGame.Content,
            Seed = 1,
        });
        using var server = new ServerHost(new() { Folder = Path.Combine(game.Folder, "server"), AllowsAnyName = true });
        GameServer.HasAccounts = true;
        GameServer.GetLocalServerPort = () => server.Port;
        Log.LineWritten += (_, _, kind) => errors += kind is LogKind.Error or LogKind.Exception ? 1 : 0;
        Scenes.Load(AppConstant.SceneMainMenu);
        var newcomer = new Newcomer(game)
        {
            StepReached = name => File.WriteAllBytes(Path.Combine(pictures, name + ".png"), Screen.TakeScreenshot()),
        };
        newcomer.ChooseVoice("English, man");
        report.Add("training", newcomer.PlayTutorial(), "s");
        newcomer.Fight(seconds: 20);
        newcomer.ReadNews();
        newcomer.ChangeName("Marta");
        newcomer.SwitchToRussian();
        newcomer.Quit();
        report.Add("errors", errors, "lines");
    }
}
