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
    public const string LaunchArgument = "open";

    /// <summary>Seconds to go on measuring once the map is open, because vehicles are still being created then.</summary>
    private const double MeasuredSeconds = 3;

    public override void Run(Report report)
    {
        foreach (var mapName in AppConstant.SceneGames)
        {
            using var process = Process.Start(ServerProcess.CreateStartInfo(LaunchArgument, mapName))!;
            process.WaitForExit();
            if (process.ExitCode != 0) Log.Error($"The game that opened {mapName} went wrong.");
        }
    }

    /// <summary>Loads one map and prints the measured times. This runs in the separate process.</summary>
    public static void MeasureMap(string mapName)
    {
        var window = new FrameTimeWindow();
        using var game = GameHost.Start(new GameOptions
        {
            Platform = window,
            Seed = 1,
            Assemblies = GameAssemblies.Content,
            Options = new() { ["scene"] = mapName },
            PathsToPrepare = [mapName],
        });
        using var server = new ServerHost(new()
        {
            DataFolder = System.IO.Path.Combine(game.DataFolderPath, "server"),
            AllowsAnyName = true,
        });
        GameServer.Local = new(() => server.Port);
        double openTime = 0, visibleMilliseconds = 0, longestFrameBefore = 0;
        App.FrameStarting += () =>
        {
            if (Scenes.Name != mapName) longestFrameBefore = window.LongestFrameTime;
            else if (openTime == 0)
            {
                openTime = Clock.RealTime;
                visibleMilliseconds = GetProcessMilliseconds();
            }
            else if (Clock.RealTime > openTime + MeasuredSeconds) App.Quit();
        };
        Scenes.Load(AppConstant.SceneLobby);
        game.Run();
        var report = new Report($"Opening.{mapName[(mapName.IndexOf('_') + 1)..]}");
        report.Add("seen", visibleMilliseconds, "ms");
        report.Add("longest-frame-before", longestFrameBefore, "ms");
        report.Add("longest-frame", window.LongestFrameTime, "ms");
    }

    private static double GetProcessMilliseconds() => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;
}
