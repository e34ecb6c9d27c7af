using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Tests one player whose game runs on two computers at the same time.</summary>
[Trait("Category", "Server")]
[ExpectsErrors("was rejected", "reported a hit that")] // logged when a slow server's clock falls behind the games' clocks
[Trait("Category", "Slow")]
public sealed class TwoDevicesTests
{
    private const string Nick = "Hunter", Password = "secret77";

    [Fact]
    public async Task Newest_device_is_signed_in_and_the_other_can_take_over_again()
    {
        await using var server = new TestServer();
        await server.AddPlayer(Nick, Password);
        using var games = StartGames(server);
        SignInOnBoth(games);
        for (var round = 0; round < 4; round++)
        {
            var (activeDevice, otherDevice) = (games[round % 2], games[1 - round % 2]);
            // These points will be lost, because the player has earned more on the other device.
            activeDevice.Invoke(EarnExperience, 100 * (round + 1));
            activeDevice.Invoke(ChangeName, "Falcon");
            // The game says that the player signed in elsewhere, not that the connection was lost.
            Assert.True(activeDevice.Evaluate(IsSignedInElsewhereShown));
            activeDevice.Invoke(PressPlay);
            games.Advance(1);
            Assert.Equal(AppConstant.SceneMainMenu, activeDevice.Evaluate(GetSceneName));

            activeDevice.Invoke(ConfirmWindow);
            AdvanceUntil(games, () => activeDevice.Evaluate(IsSignedIn) && otherDevice.Evaluate(IsSignedInElsewhereShown));
            var experience = 1000 * (round + 1);
            activeDevice.Invoke(EarnExperience, experience);
            AdvanceUntil(games, () => GetStoredExperience() == $"{experience}");
        }

        string GetStoredExperience() => server.GetProfile(new(server.Port, Nick, Password)).GetAwaiter().GetResult()[ProfileKeys.XP];
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Player_signed_in_elsewhere_is_taken_out_of_lobby_or_battle_and_told_why(bool isInBattle)
    {
        await using var server = new TestServer();
        await server.AddPlayer(Nick, Password);
        using var games = StartGames(server);
        games[0].Invoke(OpenMenu);
        AdvanceUntil(games, () => games[0].Evaluate(IsSignedIn));
        games[0].Invoke(PressPlay);
        AdvanceUntil(games, () => games[0].Evaluate<bool>(isInBattle ? IsFighting : IsInLobby));
        games[1].Invoke(OpenMenu);
        AdvanceUntil(games, () => games[1].Evaluate(IsSignedIn) && games[0].Evaluate(IsSignedInElsewhereShown));
        Assert.Equal("", games[0].Evaluate(GetRoomName));
    }

    [Fact]
    public async Task Other_device_asks_for_the_new_password_and_keeps_its_account()
    {
        await using var server = new TestServer();
        await server.AddPlayer(Nick, Password);
        using var games = StartGames(server);
        SignInOnBoth(games);
        games[0].Invoke(EarnExperience, 700); // these points are stored only on this device
        games[1].Invoke(ChangeName, "Falcon");
        AdvanceUntil(games, () => games[1].Evaluate(GetName) == "Falcon");
        games[1].Invoke(ChangePassword, "another1");
        // The game signs in again with the new password.
        AdvanceUntil(games, () => !games[1].Evaluate(IsChangingAccount) && games[1].Evaluate(IsSignedIn));

        games[0].Invoke(ConfirmWindow); // the player wants to continue on this device
        AdvanceUntil(games, () => games[0].Evaluate(IsPasswordRequested));
        games[0].Invoke(TypeText, Password);
        games[0].Invoke(ConfirmWindow);
        AdvanceUntil(games, () => games[0].Evaluate(IsPasswordRequested) && !games[0].Evaluate(IsChangingAccount));
        Assert.Equal(Nick, games[0].Evaluate(GetName));

        games[0].Invoke(TypeText, "another1");
        games[0].Invoke(ConfirmWindow);
        AdvanceUntil(games, () => games[0].Evaluate(IsSignedIn) && games[1].Evaluate(IsSignedInElsewhereShown));
        Assert.Equal(("Falcon", 700), (games[0].Evaluate(GetName), games[0].Evaluate(GetExperience)));
    }

    private static GameClients StartGames(TestServer server) => new(2, hasContent: true, serverAddress: Ports.GetAddress(server.Port))
    {
        BeforeFrame = static _ => Thread.Sleep(1), // the server answers in real time
    };

    /// <summary>Signs in on one device after the other, so that the second device is the one that stays signed in.</summary>
    private static void SignInOnBoth(GameClients games)
    {
        games[0].Invoke(OpenMenu);
        AdvanceUntil(games, () => games[0].Evaluate(IsSignedIn));
        games[1].Invoke(OpenMenu);
        AdvanceUntil(games, () => games[1].Evaluate(IsSignedIn) && games[0].Evaluate(IsSignedInElsewhereShown));
    }

    private static void AdvanceUntil(GameClients games, Func<bool> condition) =>
        games.AdvanceUntil(condition, () => $"{games[0].Evaluate(DescribeState)} / {games[1].Evaluate(DescribeState)}");

    // ---- methods that run inside a player's game ----

    private static void OpenMenu()
    {
        SignedInGame.StoreCredentials(Nick, Password);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        UserSettings.Instance.LastNewsDateHour = int.MaxValue;
        Scenes.Load(AppConstant.SceneMainMenu);
    }

    private static bool IsSignedIn() => SignedInGame.IsSignedIn;
    private static bool IsChangingAccount() => BackEndManager.Instance!.IsChangeUser;
    private static bool IsSignedInElsewhereShown() => SignedInGame.IsMessageShown(SystemMessages.PlayingElsewhere);
    private static bool IsPasswordRequested() => SignedInGame.IsMessageShown(SystemMessages.PasswordChanged);
    private static bool IsInLobby() => LobbyManageruUI.Instance != null && GetRoomName() != "";
    private static bool IsFighting() => GameManager.IsReady && GameManager.Instance!.IsGameStarted;
    private static string GetRoomName() => GameNetwork.GetJoinedRoomName();
    private static string GetSceneName() => Scenes.Name;
    private static string GetName() => UserSettings.Instance.PlayerName;
    private static int GetExperience() => UserSettings.Instance.XP;
    private static void PressPlay() => BottomPanelController.Instance!.OnClickPlayButton();
    private static void ConfirmWindow() => SignedInGame.Window!.OnClickYes();
    private static void TypeText(string text) => SignedInGame.Window!.FirstField.Input.Entry.Text = text;
    private static void ChangePassword(string password) => BackEndManager.Instance!.Accounts.ChangePassword(password);
    private static void ChangeName(string nick) => BackEndManager.Instance!.Accounts.ChangeNickForFree(nick);

    private static void EarnExperience(int xp)
    {
        UserSettings.Instance.XP = xp;
        BackEndManager.Instance!.Profiles.Backup();
    }

    private static string DescribeState() =>
        $"{GetName()} in {Scenes.Name}, {UserAccount.Instance.loginState}, signed in {IsSignedIn()}, reads {SignedInGame.WindowText}";
}
