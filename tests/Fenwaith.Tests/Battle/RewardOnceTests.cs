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
    public enum BattleEnding { PlayerQuit, WindowClosed, ConnectionLost, Victory, VictoryAndWindowClosed }

    private const int TankId = 10101;

    private static readonly string[] _comparedKeys =
        [ProfileKeys.Coins, ProfileKeys.Gold, ProfileKeys.XP, ProfileKeys.RankPoints, VehicleKeys.GetBattlesKey(TankId)];

    [Theory]
    [InlineData(BattleEnding.PlayerQuit, 1899, 0, 36)]
    [InlineData(BattleEnding.WindowClosed, 1899, 0, 36)]
    [InlineData(BattleEnding.ConnectionLost, 1899, 0, 36)]
    [InlineData(BattleEnding.Victory, 12750, 3, 200)]
    [InlineData(BattleEnding.VictoryAndWindowClosed, 12750, 3, 200)]
    public async Task Battle_reward_is_paid_exactly_once(BattleEnding ending, int coins, int golds, int rankPoints)
    {
        await using var server = new TestServer();
        var annsAccount = await server.AddPlayer("Ann");
        var folder = Directory.CreateTempSubdirectory("paid-");
        (int Coins, int Golds, int XP, int RankPoints, int Battles) balanceBefore;
        using (var match = new Match([TankId, TankId], prepareGame: SignIn, dataFolder: folder.FullName, port: server.Port))
        {
            await WaitUntil(() => match.Advance(0.1), () => match[0].Evaluate(IsSignedIn));
            balanceBefore = match[0].Evaluate(GetBalance);
            match[0].Invoke(HitEnemies, 100);
            match.Advance(1);

            if (ending == BattleEnding.PlayerQuit) match[0].Invoke(QuitBattle);
            if (ending == BattleEnding.ConnectionLost)
            {
                match[0].Invoke(CutConnection);
                match[0].Invoke(BlockConnections, true);
            }
            if (ending is BattleEnding.Victory or BattleEnding.VictoryAndWindowClosed)
            {
                match[0].Invoke(HitEnemies, 10000);
                match.AdvanceUntil(0, IsOver, maxSeconds: 1);
            }
            if (ending is not (BattleEnding.WindowClosed or BattleEnding.VictoryAndWindowClosed))
            {
                match.AdvanceUntil(0, IsAtResults, maxSeconds: 200);
                match.Advance(5);
                match[0].Invoke(ReopenResults);
                match.Advance(5);
            }
        }

        var address = Ports.GetAddress(server.Port);
        using (var game = GameHost.Start(new() { DataFolder = folder.FullName, Options = { ["server"] = address } }))
        {
            SignIn();
            await WaitUntil(() => game.Advance(0.1), IsSignedIn);
            Assert.Equal((balanceBefore.Coins + coins, balanceBefore.Golds + golds, rankPoints, rankPoints, 1), GetBalance());
            var localProfile = UserSettings.Instance.ToBackEndDictionary();
            var storedProfile = await server.GetProfile(annsAccount);
            await WaitHelper.WaitUntil(async () =>
            {
                storedProfile = await server.GetProfile(annsAccount);
                return !_comparedKeys.Any(IsDifferent);
            });
            Assert.DoesNotContain(_comparedKeys, IsDifferent);

            bool IsDifferent(string key) => storedProfile[key] != localProfile[key];
        }
        folder.Delete(recursive: true);
    }

    private static async Task WaitUntil(Action advance, Func<bool> condition) =>
        Assert.True(await WaitHelper.WaitUntil(condition, advance));

    private static void SignIn()
    {
        if (UserSettings.Instance.PlayerName == "Bob") return;
        Scenes.Root.Add(new Node("BackEndManager") { new ProfileLoader(), new BackEndManager() });
        Preferences.Set(ProfileKeys.AccountName, "Ann");
        Secrets.Set(ProfileKeys.Password, "secret77");
        BackEndManager.Instance!.SignIn.Start();
    }

    private static bool IsSignedIn() => BackEndManager.Instance is { IsBestBackupUploaded: true };

    private static (int Coins, int Golds, int XP, int RankPoints, int Battles) GetBalance()
    {
        var settings = UserSettings.Instance;
        return (settings.Coins, settings.Golds, settings.XP, settings.Vasks, new TankStats(TankId).Battles);
    }

    private static void ReopenResults() => GameScenes.LoadResults();
    private static void QuitBattle() => Battle.End.Leave();
}
