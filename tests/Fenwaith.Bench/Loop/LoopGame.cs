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
    public const string Verb = "play", UseWord = "use", AccountWord = "account", StuckWord = "stuck";

    /// <param name="folder">The player's data folder.</param>
    /// <param name="rounds">The number of battles after which the player quits.</param>
    /// <param name="account">Name and password of an existing account, if the player signs in on a new device.</param>
    public static int Play(
        string server, string folder, int seed, double minutes, int rounds, params ReadOnlySpan<string> account)
    {
        Console.SetError(TextWriter.Null); // errors are printed by the handler below
        using var game = GameHost.Start(new GameOptions
        {
            Content = WholeGame.Content,
            Options = new() { ["server"] = server },
            DataFolder = folder,
            WritesLogFile = true,
            Seed = seed,
        });
        Log.LineWritten += static (text, _, kind) =>
        {
            if (kind != LogKind.Info) Console.WriteLine($"{kind} {text.ReplaceLineEndings(" ")}");
        };
        GameServer.HasAccounts = true;
        ExternalServices.Store = new TrialStore();
        ExternalServices.Videos = new TrialVideos();
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        var password = account is [_, var known] ? known : StringUtils.RandomPassword(12);
        if (account is [var nick, ..]) Preferences.Set(ProfileKeys.AccountName, nick);
        Secrets.Set(ProfileKeys.Password, password);
        Scenes.Load(AppConstant.SceneMainMenu);
        var player = new RegularPlayer(game, seed);
        for (var round = 0; round < rounds && Clock.SinceStart < minutes * 60; round++)
        {
            try
            {
                player.CloseWindows();
                player.PlayRound(minutes * 60);
                Console.WriteLine($"{UseWord} {Use.Now()}");
            }
            catch (TimeoutException exception)
            {
                Console.WriteLine($"{StuckWord} {exception.Message}");
                GameNetwork.DisconnectFromServer();
                AppManager.LoadMenuScene();
            }
        }
        Console.WriteLine($"{AccountWord} {Preferences.GetText(ProfileKeys.AccountName)} {password}");
        player.Quit();
        return 0;
    }
}
