using System.IO;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;
using static Fenwaith.Tests.AccountGame;

namespace Fenwaith.Tests;

public sealed partial class SwitchAccountTests
{
    [Theory, ExpectsErrors("LogIn.php error", "IsBetterBackup.php error", "UploadUserData.php error")]
    [InlineData("")]
    [InlineData("LogIn.php")]
    [InlineData("IsBetterBackup.php")]
    [InlineData("UploadUserData.php")]
    public async Task Purchase_on_one_device_reaches_the_other_even_if_a_response_is_lost(string lost)
    {
        await using var server = new TestServer();
        using var line = new LossyProxy(server.Port, Scripts.LogIn, Loss.None);
        var first = Directory.CreateTempSubdirectory("first-");
        var second = Directory.CreateTempSubdirectory("second-");
        string nick;
        using (var game = await Start(first))
        {
            nick = Nick;
            new Goods(Golds: 100).Grant(); // this gold hasn't been uploaded yet
            BackEndManager.Instance!.ChangePassword("mine1234");
            await game.Until(static () => ServerLogin.HasOwnPassword && IsSignedIn);
            Assert.Equal(136, Settings.Golds);
            await game.Until(() => Stored() == "136");
        }

        using (var game = await Start(second))
        {
            await game.SignInAs(nick, "mine1234");
            Assert.Equal(136, Settings.Golds);
            Assert.True(UserManager.Instance.SubGolds(130, static () => UserManager.Instance.AddCoins(60_000)));
            await game.Until(() => Stored() == "6");
        }

        for (var start = 0; start < 2; start++)
        {
            using (await Start(first)) Assert.Equal((nick, 6, 64_000), (Nick, Settings.Golds, Settings.Coins));
            File.Delete(Path.Combine(first.FullName, "stringpref")); // deletes the profile, but not the stored name and password
        }
        first.Delete(recursive: true);
        second.Delete(recursive: true);

        Task<AccountGame> Start(DirectoryInfo folder)
        {
            if (Scripts.All.FirstOrDefault(script => script.File == lost) is { } script) line.LoseNext(script, Loss.Answer);
            return Enter(server, folder: folder.FullName, port: line.Port);
        }

        string Stored() => server.ProfileOf(new(server.Port, nick, "")).GetAwaiter().GetResult()[ProfileKeys.Golds];
    }

    [Theory]
    [InlineData("Friend", false)]
    [InlineData("Friend", true)] // the game has just asked the server why it refused the sign-in
    [InlineData("Falcon", false)] // the player creates a new account
    public async Task Player_signed_in_elsewhere_is_told_so_before_changing_accounts_and_keeps_their_progress(
        string next, bool asks)
    {
        await using var server = new TestServer();
        await server.Join("Friend");
        var own = await server.Join("Hunter");
        using var line = new LossyProxy(server.Port, Scripts.LogIn, Loss.None);
        using var game = await Enter(server, () => StoreCredentials(own.Nick, own.Password), port: line.Port);
        game.OpenOtherAccount(next, own.Password);
        var panel = AccountPanelController.Instance!;
        Action leave = panel.OnClickChangeUser;
        if (next == "Falcon")
        {
            leave();
            await game.Until(() => panel.Views[(int)AccountPanelController.View.NewAccount].IsOn);
            leave = panel.OnClickCreateAccount;
        }

        await own.SignIn(); // the player signs in on another device
        new Goods(Coins: 30_000, Golds: 100).Grant();
        var earned = (own.Nick, Settings.Coins, Settings.Golds);
        if (asks)
        {
            line.LoseNext(Scripts.LogIn, Loss.Time);
            BackEndManager.Instance!.BackupAccount();
            await game.Until(() => line.IsDelaying);
        }
        leave();
        line.Resume();
        await game.Until(static () => !BackEndManager.Instance!.IsChangeUser);
        Assert.True(IsMessageShown(SystemMessages.PlaysElsewhere));
        Assert.Equal(earned, (Nick, Settings.Coins, Settings.Golds));

        game.Host.Advance(1.1); // the window ignores keys for a moment
        game.Press(Key.Escape);
        game.Host.Tap(Words.SignIn.Name); // the player changes accounts anyway
        await game.Until(() => Nick == next && IsSignedIn);
    }

    /// <summary>The player owns an elite vehicle on the first device, and an engine upgrade is about to finish there.</summary>
    [Fact]
    public async Task Premium_and_friends_from_another_device_are_kept_on_any_server()
    {
        await using var server = new TestServer();
        await using var home = new TestServer();
        var first = Directory.CreateTempSubdirectory("first-");
        var second = Directory.CreateTempSubdirectory("second-");
        const int plain = 10206;
        string nick;
        using (var game = await Enter(server, folder: first.FullName))
        {
            nick = Nick;
            new Goods(Golds: 714, Vehicle: Tanks.RapierELITE).Grant();
            new TankUpgrades(plain).PurchaseTank();
            _ = new TankUpgrades(plain) { LastEngineUpgradeTime = DateTime.Now };
            BackEndManager.Instance!.ChangePassword("mine1234");
            await game.Until(static () => ServerLogin.HasOwnPassword && IsSignedIn);
            await game.Until(() => Stored(server, ProfileKeys.Golds) == "750");
        }

        using (var game = await Enter(home, folder: first.FullName))
            await game.Until(() => Stored(home, ProfileKeys.Golds) == "750");

        using (var game = await Enter(server, folder: second.FullName))
        {
            await game.SignInAs(nick, "mine1234");
            IAPManager.BuyProductByProductId(Sku.platinumbattles30);
            UserRelations.AddFriend("Falcon");
            await game.Until(() => Stored(server, ProfileKeys.PlatinumBattles) == "30"
                && Stored(server, ProfileKeys.FriendListForChat).Contains("Falcon", StringComparison.Ordinal));
        }

        foreach (var place in new[] { server, home, server, home })
        {
            using var game = await Enter(place, folder: first.FullName);
            game.Host.Advance(1);
            Assert.Equal((30, 0, "Falcon"), (Settings.PlatinumBattles, Settings.Golds, string.Join(' ', UserRelations.Friends)));
            Assert.Equal(1, new TankUpgrades(plain).MobilityLevel);
            Assert.True(TankUpgrades.IsTankPurchased(Tanks.RapierELITE.GetTankID()));
        }
        first.Delete(recursive: true);
        second.Delete(recursive: true);

        string Stored(TestServer place, string key) =>
            place.ProfileOf(new(place.Port, nick, "")).GetAwaiter().GetResult()[key];
    }
}
