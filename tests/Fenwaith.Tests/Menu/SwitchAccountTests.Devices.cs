using System.IO;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;
using static Fenwaith.Tests.SignedInGame;

namespace Fenwaith.Tests;

public sealed partial class SwitchAccountTests
{
    [Theory, ExpectsErrors("LogIn.php error", "IsBetterBackup.php error", "UploadUserData.php error")]
    [InlineData("")]
    [InlineData("LogIn.php")]
    [InlineData("IsBetterBackup.php")]
    [InlineData("UploadUserData.php")]
    public async Task Purchase_on_one_device_reaches_the_other_even_if_a_response_is_lost(string lostEndpoint)
    {
        await using var server = new TestServer();
        using var proxy = new LossyProxy(server.Port, Endpoints.LogIn, ConnectionFault.None);
        var firstFolder = Directory.CreateTempSubdirectory("first-");
        var secondFolder = Directory.CreateTempSubdirectory("second-");
        string nick;
        using (var game = await StartGameOnDevice(firstFolder))
        {
            nick = Nick;
            UserManager.Instance.AddGoods(new(Gold: 100)); // this gold hasn't been uploaded yet
            BackEndManager.Instance!.Accounts.ChangePassword("mine1234");
            await game.AdvanceUntil(static () => BackEndManager.Session.Login.HasOwnPassword && IsSignedIn);
            Assert.Equal(136, Settings.Golds);
            await game.AdvanceUntil(() => GetStoredGolds() == "136");
        }

        using (var game = await StartGameOnDevice(secondFolder))
        {
            await game.SignInAs(nick, "mine1234");
            Assert.Equal(136, Settings.Golds);
            Assert.True(UserManager.Instance.Wallet.TryPayGold(130, static () => UserManager.Instance.Wallet.AddCoins(60_000)));
            await game.AdvanceUntil(() => GetStoredGolds() == "6");
        }

        for (var i = 0; i < 2; i++)
        {
            using (await StartGameOnDevice(firstFolder)) Assert.Equal((nick, 6, 64_000), (Nick, Settings.Golds, Settings.Coins));
            File.Delete(Path.Combine(firstFolder.FullName, "stringpref")); // deletes the profile, but not the stored name and password
        }
        firstFolder.Delete(recursive: true);
        secondFolder.Delete(recursive: true);

        Task<SignedInGame> StartGameOnDevice(DirectoryInfo folder)
        {
            if (Endpoints.All.FirstOrDefault(endpoint => endpoint.FileName == lostEndpoint) is { } endpoint)
                proxy.FailNextRequest(endpoint, ConnectionFault.LostReply);
            return StartGame(server, dataFolder: folder.FullName, port: proxy.Port);
        }

        string GetStoredGolds() => server.GetProfile(new(server.Port, nick, "")).GetAwaiter().GetResult()[ProfileKeys.Gold];
    }

    [Theory]
    [InlineData("Friend", false)]
    [InlineData("Friend", true)] // the game has just asked the server why it refused the sign-in
    [InlineData("Falcon", false)] // the player creates a new account
    public async Task Player_signed_in_elsewhere_is_told_so_before_changing_accounts_and_keeps_their_progress(
        string nextNick, bool isAskingForReason)
    {
        await using var server = new TestServer();
        await server.AddPlayer("Friend");
        var ownPlayer = await server.AddPlayer("Hunter");
        using var proxy = new LossyProxy(server.Port, Endpoints.LogIn, ConnectionFault.None);
        using var game = await StartGame(server, () => StoreCredentials(ownPlayer.Nick, ownPlayer.Password), port: proxy.Port);
        game.OpenOtherAccount(nextNick, ownPlayer.Password);
        var panel = AccountPanelController.Instance!;
        Action changeAccount = panel.OnClickChangeUser;
        if (nextNick == "Falcon")
        {
            changeAccount();
            await game.AdvanceUntil(() => panel.Views[AccountPanelController.View.NewAccount].IsOn);
            changeAccount = panel.CreateAccount;
        }

        await ownPlayer.SignIn(); // the player signs in on another device
        UserManager.Instance.AddGoods(new(Coins: 30_000, Gold: 100));
        var earnedProgress = (ownPlayer.Nick, Settings.Coins, Settings.Golds);
        if (isAskingForReason)
        {
            proxy.FailNextRequest(Endpoints.LogIn, ConnectionFault.DelayedReply);
            BackEndManager.Instance!.Profiles.Backup();
            await game.AdvanceUntil(() => proxy.IsHoldingReply);
        }
        changeAccount();
        proxy.Resume();
        await game.AdvanceUntil(static () => !BackEndManager.Instance!.IsChangeUser);
        Assert.True(IsMessageShown(SystemMessages.PlayingElsewhere));
        Assert.Equal(earnedProgress, (Nick, Settings.Coins, Settings.Golds));

        game.Host.Advance(1.1); // the window ignores keys for a moment
        game.Press(Key.Escape);
        game.Host.Tap(UiText.SignIn.Name); // the player changes accounts anyway
        await game.AdvanceUntil(() => Nick == nextNick && IsSignedIn);
    }

    /// <summary>The player owns an elite vehicle on the first device, and an engine upgrade is about to finish there.</summary>
    [Fact]
    public async Task Premium_and_friends_from_another_device_are_kept_on_any_server()
    {
        await using var server = new TestServer();
        await using var otherServer = new TestServer();
        var firstFolder = Directory.CreateTempSubdirectory("first-");
        var secondFolder = Directory.CreateTempSubdirectory("second-");
        const int normalVehicleId = 10206;
        string nick;
        using (var game = await StartGame(server, dataFolder: firstFolder.FullName))
        {
            nick = Nick;
            UserManager.Instance.AddGoods(new(Gold: 714, Vehicle: Tanks.RapierELITE));
            new TankUpgrades(normalVehicleId).PurchaseTank();
            _ = new TankUpgrades(normalVehicleId) { LastEngineUpgradeTime = DateTime.Now };
            BackEndManager.Instance!.Accounts.ChangePassword("mine1234");
            await game.AdvanceUntil(static () => BackEndManager.Session.Login.HasOwnPassword && IsSignedIn);
            await game.AdvanceUntil(() => GetStoredValue(server, ProfileKeys.Gold) == "750");
        }

        using (var game = await StartGame(otherServer, dataFolder: firstFolder.FullName))
            await game.AdvanceUntil(() => GetStoredValue(otherServer, ProfileKeys.Gold) == "750");

        using (var game = await StartGame(server, dataFolder: secondFolder.FullName))
        {
            await game.SignInAs(nick, "mine1234");
            IAPManager.BuyProductByProductId(Sku.platinumbattles30);
            Social.Instance.Contacts.AddFriend("Falcon");
            await game.AdvanceUntil(() => GetStoredValue(server, ProfileKeys.PremiumBattles) == "30"
                && GetStoredValue(server, ProfileKeys.Friends).Contains("Falcon", StringComparison.Ordinal));
        }

        foreach (var currentServer in new[] { server, otherServer, server, otherServer })
        {
            using var game = await StartGame(currentServer, dataFolder: firstFolder.FullName);
            game.Host.Advance(1);
            Assert.Equal((30, 0, "Falcon"), (Settings.PlatinumBattles, Settings.Golds, string.Join(' ', Social.Instance.Contacts.Friends)));
            Assert.Equal(1, new TankUpgrades(normalVehicleId).MobilityLevel);
            Assert.True(UserSettings.Instance.OwnedVehicles.Contains(Tanks.RapierELITE.GetTankID()));
        }
        firstFolder.Delete(recursive: true);
        secondFolder.Delete(recursive: true);

        string GetStoredValue(TestServer currentServer, string key) =>
            currentServer.GetProfile(new(currentServer.Port, nick, "")).GetAwaiter().GetResult()[key];
    }
}
