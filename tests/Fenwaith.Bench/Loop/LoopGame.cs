using System.IO;
using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// The game of one player in <see cref="WholeLoopBench"/>, which runs in a separate process. It prints a line for each error, and its
/// resource use each time the player returns to the hangar.
/// </summary>
internal static class LoopGame
{
    public const string LaunchArgument = "play", UsageLinePrefix = "use", AccountLinePrefix = "account", StuckLinePrefix = "stuck";

    /// <param name="dataFolder">The player's data folder.</param>
    /// <param name="battleCount">The number of battles after which the player quits.</param>
    /// <param name="credentials">Name and password of an existing account, if the player signs in on a new device.</param>
    public static int RunGame(
        string serverAddress, string dataFolder, int seed, double minutes, int battleCount, params ReadOnlySpan<string> credentials)
    {
        Console.SetError(TextWriter.Null); // errors are printed by the handler below
        using var game = GameHost.Start(new GameOptions
        {
            Assemblies = GameAssemblies.Content,
            Options = new() { ["server"] = serverAddress },
            DataFolder = dataFolder,
            WritesLogFile = true,
            Seed = seed,
        });
        Log.LineWritten += static (text, _, kind) =>
        {
            if (kind != LogKind.Info) Console.WriteLine($"{kind} {text.ReplaceLineEndings(" ")}");
        };
        ExternalServices.Store = new TrialStore();
        ExternalServices.Videos = new TrialVideos();
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        var password = credentials is [_, var knownPassword] ? knownPassword : RandomText.CreatePassword(12);
        if (credentials is [var nick, ..]) Preferences.Set(ProfileKeys.AccountName, nick);
        Secrets.Set(ProfileKeys.Password, password);
        Scenes.Load(AppConstant.SceneMainMenu);
        var player = new RegularPlayer(game, seed);
        for (var battle = 0; battle < battleCount && Clock.RealTime < minutes * 60; battle++)
        {
            try
            {
                player.CloseWindows();
                player.PlayBattle(minutes * 60);
                Console.WriteLine($"{UsageLinePrefix} {ResourceUsage.Measure()}");
            }
            catch (TimeoutException exception)
            {
                Console.WriteLine($"{StuckLinePrefix} {exception.Message}");
                GameNetwork.DisconnectFromServer();
                GameScenes.LoadMenu();
            }
        }
        Console.WriteLine($"{AccountLinePrefix} {Preferences.GetText(ProfileKeys.AccountName)} {password}");
        player.Quit();
        return 0;
    }
}
