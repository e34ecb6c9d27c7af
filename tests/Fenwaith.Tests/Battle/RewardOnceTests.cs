using System.IO;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;
using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>Ann receives her reward exactly once, however the battle ends for her, and the server stores the same profile.</summary>
[Trait("Category", "Server")]
[Trait("Category", "Slow")]
public sealed class RewardOnceTests
{
    public enum End { Quits, ClosesWindow, LosesLine, Wins, WinsAndClosesWindow }

    private const int TankId = 10101;

    private static readonly string[] _keys =
        [ProfileKeys.Coins, ProfileKeys.Golds, ProfileKeys.XP, ProfileKeys.Vasks, VehicleKeys.Battles(TankId)];

    [Theory]
    [InlineData(End.Quits, 1899, 0, 36)]
    [InlineData(End.ClosesWindow, 1899, 0, 36)]
    [InlineData(End.LosesLine, 1899, 0, 36)]
    [InlineData(End.Wins, 12750, 3, 200)]
    [InlineData(End.WinsAndClosesWindow, 12750, 3, 200)]
    public async Task Battle_reward_is_paid_exactly_once(End end, int coins, int golds, int points)
    {
        await using var server = new TestServer();
        var ann = await server.Join("Ann");
        var folder = Directory.CreateTempSubdirectory("paid-");
        (int Coins, int Golds, int XP, int RankPoints, int Battles) before;
        using (var match = new Match([TankId, TankId], furnish: SignIn, folder: folder.FullName, port: server.Port))
        {
            await Until(() => match.Advance(0.1), () => match[0].Ask(IsSignedIn));
            before = match[0].Ask(Balance);
            match[0].Do(HitEnemies, 100);
            match.Advance(1);

            if (end == End.Quits) match[0].Do(QuitBattle);
            if (end == End.LosesLine)
            {
                match[0].Do(CutConnection);
                match[0].Do(BlockConnections, true);
            }
            if (end is End.Wins or End.WinsAndClosesWindow)
            {
                match[0].Do(HitEnemies, 10000);
                match.Until(0, IsOver, atMost: 1);
            }
            if (end is not (End.ClosesWindow or End.WinsAndClosesWindow))
            {
                match.Until(0, IsAtResults, atMost: 200);
                match.Advance(5);
                match[0].Do(ReopenResults);
                match.Advance(5);
            }
        }

        var address = Ports.Address(server.Port);
        using (var game = GameHost.Start(new() { DataFolder = folder.FullName, Options = { ["server"] = address } }))
        {
            SignIn();
            await Until(() => game.Advance(0.1), IsSignedIn);
            Assert.Equal((before.Coins + coins, before.Golds + golds, points, points, 1), Balance());
            var own = UserSettings.Instance.ToBackEndDictionary();
            var stored = await server.ProfileOf(ann);
            await LongWait.Until(async () =>
            {
                stored = await server.ProfileOf(ann);
                return !_keys.Any(IsDifferent);
            });
            Assert.DoesNotContain(_keys, IsDifferent);

            bool IsDifferent(string key) => stored[key] != own[key];
        }
        folder.Delete(recursive: true);
    }

    private static async Task Until(Action step, Func<bool> isSo) => Assert.True(await LongWait.Until(isSo, step));

    private static void SignIn()
    {
        if (UserSettings.Instance.PlayerName == "Bob") return;
        Scenes.Root.Add(new Node("BackEndManager") { new ProfileLoader(), new BackEndManager() });
        Preferences.Set(ProfileKeys.AccountName, "Ann");
        Secrets.Set(ProfileKeys.Password, "secret77");
        BackEndManager.Instance!.IsMigrated(isFirstStartEver: false);
    }

    private static bool IsSignedIn() => BackEndManager.Instance is { IsBestBackupUploaded: true };

    private static (int Coins, int Golds, int XP, int RankPoints, int Battles) Balance()
    {
        var settings = UserSettings.Instance;
        return (settings.Coins, settings.Golds, settings.XP, settings.Vasks, new TankStats(TankId).Battles);
    }

    private static void ReopenResults() => AppManager.LoadGameResultsScene();
    private static void QuitBattle() => Battle.UserQuitTheGame();
}
