using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>One player whose game is running on two computers at the same time.</summary>
[Trait("Category", "Server")]
[ExpectsErrors("was rejected", "reported a hit that")] // a slow server's clock falls behind these games
[Trait("Category", "Slow")]
public sealed class TwoDevicesTests
{
    private const string Nick = "Hunter", Password = "secret77";

    [Fact]
    public async Task Newest_device_is_signed_in_and_the_other_can_take_over_again()
    {
        await using var server = new TestServer();
        await server.Join(Nick, Password);
        using var games = Open(server);
        SignInOnBoth(games);
        for (var turn = 0; turn < 4; turn++)
        {
            var (here, there) = (games[turn % 2], games[1 - turn % 2]);
            // These points will be lost, because the player has earned more on the other device.
            here.Do(Earn, 100 * (turn + 1));
            here.Do(ChangeName, "Falcon");
            Assert.True(here.Ask(ShowsSignedInElsewhere)); // this is shown instead of a message about a lost connection
            here.Do(PressPlay);
            games.Advance(1);
            Assert.Equal(AppConstant.SceneMainMenu, here.Ask(Scene));

            here.Do(Yes);
            Until(games, () => here.Ask(IsSignedIn) && there.Ask(ShowsSignedInElsewhere));
            var earned = 1000 * (turn + 1);
            here.Do(Earn, earned);
            Until(games, () => Stored() == $"{earned}");
        }

        string Stored() => server.ProfileOf(new(server.Port, Nick, Password)).GetAwaiter().GetResult()[ProfileKeys.XP];
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Player_signed_in_elsewhere_is_taken_out_of_lobby_or_battle_and_told_why(bool fights)
    {
        await using var server = new TestServer();
        await server.Join(Nick, Password);
        using var games = Open(server);
        games[0].Do(Enter);
        Until(games, () => games[0].Ask(IsSignedIn));
        games[0].Do(PressPlay);
        Until(games, () => games[0].Ask<bool>(fights ? IsFighting : IsInLobby));
        games[1].Do(Enter);
        Until(games, () => games[1].Ask(IsSignedIn) && games[0].Ask(ShowsSignedInElsewhere));
        Assert.Equal("", games[0].Ask(Room));
    }

    [Fact]
    public async Task Other_device_asks_for_the_new_password_and_keeps_its_account()
    {
        await using var server = new TestServer();
        await server.Join(Nick, Password);
        using var games = Open(server);
        SignInOnBoth(games);
        games[0].Do(Earn, 700); // these points are stored only on this device
        games[1].Do(ChangeName, "Falcon");
        Until(games, () => games[1].Ask(Name) == "Falcon");
        games[1].Do(ChangePassword, "another1");
        // The game signs in again with the new password.
        Until(games, () => !games[1].Ask(IsChangingAccount) && games[1].Ask(IsSignedIn));

        games[0].Do(Yes); // the player wants to continue on this device
        Until(games, () => games[0].Ask(AsksForPassword));
        games[0].Do(Write, Password);
        games[0].Do(Yes);
        Until(games, () => games[0].Ask(AsksForPassword) && !games[0].Ask(IsChangingAccount));
        Assert.Equal(Nick, games[0].Ask(Name));

        games[0].Do(Write, "another1");
        games[0].Do(Yes);
        Until(games, () => games[0].Ask(IsSignedIn) && games[1].Ask(ShowsSignedInElsewhere));
        Assert.Equal(("Falcon", 700), (games[0].Ask(Name), games[0].Ask(Experience)));
    }

    private static Clients Open(TestServer server) => new(2, hasContent: true, server: Ports.Address(server.Port))
    {
        BetweenFrames = static _ => Thread.Sleep(1), // the server answers in real time
    };

    /// <summary>Signs in on one device after the other, so that the second device is the one that stays signed in.</summary>
    private static void SignInOnBoth(Clients games)
    {
        games[0].Do(Enter);
        Until(games, () => games[0].Ask(IsSignedIn));
        games[1].Do(Enter);
        Until(games, () => games[1].Ask(IsSignedIn) && games[0].Ask(ShowsSignedInElsewhere));
    }

    private static void Until(Clients games, Func<bool> isSo) =>
        games.Until(isSo, () => $"{games[0].Ask(State)} / {games[1].Ask(State)}");

    // ---- methods that run inside a player's game ----

    private static void Enter()
    {
        AccountGame.StoreCredentials(Nick, Password);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        UserSettings.Instance.LastNewsDateHour = int.MaxValue;
        Scenes.Load(AppConstant.SceneMainMenu);
    }

    private static bool IsSignedIn() => AccountGame.IsSignedIn;
    private static bool IsChangingAccount() => BackEndManager.Instance!.IsChangeUser;
    private static bool ShowsSignedInElsewhere() => AccountGame.IsMessageShown(SystemMessages.PlaysElsewhere);
    private static bool AsksForPassword() => AccountGame.IsMessageShown(SystemMessages.NewPassword);
    private static bool IsInLobby() => LobbyManageruUI.Instance != null && Room() != "";
    private static bool IsFighting() => GameManager.IsReady && GameManager.Instance!.IsGameStarted;
    private static string Room() => GameNetwork.GetJoinedRoomName();
    private static string Scene() => Scenes.Name;
    private static string Name() => UserSettings.Instance.PlayerName;
    private static int Experience() => UserSettings.Instance.XP;
    private static void PressPlay() => BottomPanelController.Instance!.OnClickPlayButton();
    private static void Yes() => AccountGame.Window!.OnClickYes();
    private static void Write(string text) => AccountGame.Window!.First.Field.Entry.Text = text;
    private static void ChangePassword(string password) => BackEndManager.Instance!.ChangePassword(password);
    private static void ChangeName(string nick) => BackEndManager.Instance!.ChangeNickFirst(nick);

    private static void Earn(int xp)
    {
        UserSettings.Instance.XP = xp;
        BackEndManager.Instance!.BackupAccount();
    }

    private static string State() =>
        $"{Name()} in {Scenes.Name}, {UserAccount.Instance.loginState}, signed in {IsSignedIn()}, reads {AccountGame.WindowText}";
}
