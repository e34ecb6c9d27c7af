using System.Diagnostics;
using Fenwaith.Game;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how long each map takes to load, and for how long the window doesn't respond meanwhile. Each map is loaded by a separate
/// process, as if the player had just started the game.
/// </summary>
public sealed class MapLoadingBench : Bench
{
    public const string Verb = "open";

    /// <summary>Seconds to go on measuring once the map is open, because vehicles are still being created then.</summary>
    private const double Seconds = 3;

    public override void Run(Report report)
    {
        foreach (var map in AppConstant.SceneGames)
        {
            using var player = Process.Start(ServerProcess.CreateStartInfo(Verb, map))!;
            player.WaitForExit();
            if (player.ExitCode != 0) Log.Error($"The game that opened {map} went wrong.");
        }
    }

    /// <summary>Loads one map and prints the measured times. This runs in the separate process.</summary>
    public static void Open(string map)
    {
        var platform = new FrameTimeWindow();
        using var game = GameHost.Start(new GameOptions
        {
            Platform = platform,
            Seed = 1,
            Content = WholeGame.Content,
            Options = new() { ["scene"] = map },
            PathsToPrepare = [map],
        });
        using var server = new ServerHost(new()
        {
            Folder = System.IO.Path.Combine(game.Folder, "server"),
            AllowsAnyName = true,
        });
        GameServer.GetLocalServerPort = () => server.Port;
        double opened = 0, seen = 0, longestBefore = 0;
        App.Deliveries += () =>
        {
            if (Scenes.Name != map) longestBefore = platform.Longest;
            else if (opened == 0)
            {
                opened = Clock.SinceStart;
                seen = SinceStart();
            }
            else if (Clock.SinceStart > opened + Seconds) App.Quit();
        };
        Scenes.Load(AppConstant.SceneLobby);
        game.Run();
        var report = new Report($"Opening.{map[(map.IndexOf('_') + 1)..]}");
        report.Add("seen", seen, "ms");
        report.Add("longest-frame-before", longestBefore, "ms");
        report.Add("longest-frame", platform.Longest, "ms");
    }

    private static double SinceStart() => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;
}
