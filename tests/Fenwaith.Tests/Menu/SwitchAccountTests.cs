using System.Text.RegularExpressions;
using System.Threading.Tasks;
using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;
using static Fenwaith.Tests.SignedInGame;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
[ExpectsErrors("was rejected")] // logged when a player gets a new password or name while connecting to a room
[Trait("Category", "Slow")]
public sealed partial class SwitchAccountTests
{
    private static UserSettings Settings => UserSettings.Instance;

    [GeneratedRegex(@"^ {4,}(\w+)", RegexOptions.Multiline)]
    private static partial Regex GetEmailedCodePattern();

    [Fact]
    public async Task Forgotten_password_can_be_replaced_with_an_emailed_code()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        await player.Ask(Endpoints.SendUserInfo, ("mail", "hunter@example.org"));
        using var game = await StartGame(server);
        game.OpenOtherAccount("hunter");
        game.Host.Tap(UiText.ForgotPassword.Name);
        game.FillInWindow("somebody@example.org");
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.PasswordNotSent));
        game.FillInWindow();

        game.Host.Tap(UiText.ForgotPassword.Name);
        game.FillInWindow("Hunter@example.org");
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.CodeSent));
        game.FillInWindow("wrong", "another1");
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.CodeSent) && Window!.SecondField.Input.Entry.Text == "another1");
        // Enter moves the focus to the password field, which is still filled in.
        game.FillInWindow(GetEmailedCodePattern().Match(server.Emails[^1]).Groups[1].Value);
        game.Press(Key.Enter);
        await game.AdvanceUntil(() => Nick == player.Nick && IsSignedIn);
        Assert.Equal(("hunter@example.org", true), (BackEndManager.Session.Login.Mail, BackEndManager.Session.Login.HasOwnPassword));
    }

    [Fact]
    public async Task After_too_many_password_emails_the_player_is_asked_for_the_newest_code()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        await player.Ask(Endpoints.SendUserInfo, ("mail", "hunter@example.org"));
        using var game = await StartGame(server);
        for (var i = 0; i < 10 && !IsMessageShown(SystemMessages.TooManyEmails); i++)
        {
            BackEndManager.Instance!.Accounts.RequestResetCode(player.Nick, "hunter@example.org");
            Window?.Hide();
            await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.CodeSent) || IsMessageShown(SystemMessages.TooManyEmails));
        }
        game.FillInWindow();
        Assert.True(IsMessageShown(SystemMessages.CodeSent));
        game.FillInWindow(GetEmailedCodePattern().Match(server.Emails[^1]).Groups[1].Value, "another1");
        await game.AdvanceUntil(() => Nick == player.Nick && IsSignedIn);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the player enters the email address on the account page
    public async Task Email_address_refused_by_the_server_is_not_shown_as_saved(bool isPageOpen)
    {
        await using var server = new TestServer();
        using var game = await StartGame(server);
        if (isPageOpen) game.OpenOtherAccount("");
        BackEndManager.Instance!.Accounts.AddMail("nobody");
        await game.AdvanceUntil(IsRefused);
        BackEndManager.Instance.Accounts.AddMail("hunter@example.org");
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.EmailSaved) && BackEndManager.Session.Login.Mail == "hunter@example.org");

        bool IsRefused()
        {
            if (isPageOpen) return HasErrorMessage(AccountPanelController.Instance!.Mail.Field);
            return IsMessageShown(SystemMessages.SendAccountInfo) && HasErrorMessage(Window!.FirstField.Input);
        }

        static bool HasErrorMessage(IEntryField field)
        {
            var errorLabel = ((TextFieldOutline)field).ErrorLabel;
            return errorLabel is { Node.IsOn: true } && errorLabel.Text == SystemMessages.IncorrectEmail;
        }
    }

    [Fact]
    public async Task Server_prices_still_apply_after_changing_accounts()
    {
        await using var server = new TestServer();
        var friend = await server.AddPlayer("Friend");
        await server.Execute("INSERT INTO setting (scope, name, value) VALUES ('tier', '3', '70000')");
        using var game = await StartGame(server);
        await game.AdvanceUntil(HasPrices);
        await game.SignInAs(friend.Nick, friend.Password);
        await game.AdvanceUntil(HasPrices);

        static bool HasPrices() => VehiclePrices.GetPrice(3) == 70000;
    }

    [Fact]
    public async Task Each_account_keeps_its_own_profile_when_the_player_changes_accounts()
    {
        await using var server = new TestServer();
        var bannedPlayer = await server.AddPlayer("Cheater");
        var friend = await server.AddPlayer("Friend");
        await friend.Ask(Endpoints.SendUserInfo, ("mail", "friend@example.org"));
        await server.GetProfile(friend, new(new OrderedDictionary<string, string>
        {
            [ProfileKeys.PlayerName] = "Friend",
            [ProfileKeys.XP] = "7000",
            [ProfileKeys.Coins] = "10",
        }));

        await server.Execute("UPDATE account SET banned = 1 WHERE nick = 'Cheater'");
        using var game = await StartGame(server);
        var ownNick = Nick;
        Settings.XP = 500;
        foreach (var (nick, password) in new[] { (bannedPlayer.Nick, bannedPlayer.Password), (friend.Nick, "wrong123") })
        {
            game.OpenOtherAccount(nick, password);
            AccountPanelController.Instance!.OnClickChangeUser();
            await game.AdvanceUntil(static () => !BackEndManager.Instance!.IsChangeUser);
            Assert.Equal((ownNick, true, 500), (Nick, IsSignedIn, Settings.XP));
        }

        // The player presses Play before the server has answered.
        game.OpenOtherAccount(friend.Nick, friend.Password);
        AccountPanelController.Instance!.OnClickChangeUser();
        BottomPanelController.GoPlay();
        game.Host.Advance(2);
        Assert.Equal((ownNick, 500), (Nick, Settings.XP));
        GameNetwork.DisconnectFromServer();
        GameScenes.LoadMenu();
        await game.AdvanceUntil(static () => MenuManager.Instance != null && IsSignedIn);

        // Data of the first account must not appear in the second one.
        Social.Instance.PrivateChats.AddRequest("Somebody", isOwnRequest: true).AddMessage(new(ownNick, "my secret"));
        Settings.FriendListForChat = "Somebody" + UserRelations.separate;
        await game.SignInAs("friend", friend.Password);
        await game.AdvanceUntil(static () => Settings.XP == 7000);
        Assert.Equal(("Friend", 10, "friend@example.org"), (Settings.PlayerName, Settings.Coins, BackEndManager.Session.Login.Mail));
        Assert.Empty(Social.Instance.PrivateChats.All);
        Assert.Empty(Social.Instance.Contacts.Friends);
        await game.AdvanceUntil(static () => GameNetwork.GetJoinedRoomName() != "" && GameNetwork.IsIdentityCurrent);
        Assert.Equal("500", (await server.GetProfile(new(server.Port, ownNick, "")))[ProfileKeys.XP]);
        Assert.Equal("7000", (await server.GetProfile(friend))[ProfileKeys.XP]);
        var mailAddress = await server.GetRow<string>("SELECT mail FROM account WHERE nick = @own", new { own = ownNick });
        Assert.NotEqual("friend@example.org", mailAddress);
    }

    [Fact]
    public async Task New_account_keeps_the_settings_of_the_device()
    {
        await using var server = new TestServer();
        using var game = await StartGame(server);
        Settings.Language = "RUS";
        Settings.Translation = StaticIdentifiers.RU_TRANS;
        Settings.Options.CameraRotationSpeed = 40;
        Settings.FireButton = BlasterKeyEnum.C;
        foreach (var toggleSwitch in GetSwitches()) toggleSwitch.Toggle();
        var chosenStates = GetSwitches().Select(GetNameAndState).ToArray();
        BackEndManager.Instance!.Accounts.Create("Falcon", "secret77");
        await game.AdvanceUntil(static () => Nick == "Falcon" && IsSignedIn);

        Assert.Equal("RUS", Settings.Language);
        Assert.Equal(StaticIdentifiers.RU_TRANS, Settings.Translation);
        Assert.Equal(40, Settings.Options.CameraRotationSpeed);
        Assert.Equal(BlasterKeyEnum.C, Settings.FireButton);
        Assert.Equal(chosenStates, GetSwitches().Select(GetNameAndState));
        Assert.True(Settings.IsSelectVoiceLanguage); // the player isn't asked again to choose a voice language

        static List<ToggleSwitch> GetSwitches()
        {
            List<ToggleSwitch> toggleSwitches = [];
            OptionsPanelController.Instance!.Refresh();
            OptionsPanelController.Instance.Node.GetBelow(toggleSwitches);
            return toggleSwitches;
        }

        static string GetNameAndState(ToggleSwitch toggleSwitch) => $"{toggleSwitch.Node.Parent!.Name} {toggleSwitch.IsOn}";
    }

    [Fact]
    [ExpectsErrors("ChangePassword.php error")]
    public async Task Failed_account_change_is_not_completed_later()
    {
        await using var server = new TestServer();
        using var proxy = new LossyProxy(server.Port, Endpoints.ChangePassword, ConnectionFault.LostRequest);
        using var game = await StartGame(server, port: proxy.Port);
        var hasLeftAccount = false;
        AccountPanelController.Instance!.SetPassword("mine1234", () => hasLeftAccount = true);
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.ConnectionProblem));
        BackEndManager.Instance!.Accounts.ChangePassword("mine5678"); // this time, not in order to change accounts
        await game.AdvanceUntil(static () => BackEndManager.Session.Login.HasOwnPassword && IsSignedIn);
        Assert.False(hasLeftAccount);
        AccountPanelController.Instance.SetPassword("mine1234", () => hasLeftAccount = true);
        await game.AdvanceUntil(() => hasLeftAccount);
    }

    [Fact]
    [ExpectsErrors("LogIn.php error")]
    public async Task Account_change_is_completed_after_leaving_the_menu_in_between()
    {
        await using var server = new TestServer();
        var friend = await server.AddPlayer("Friend");
        using var proxy = new LossyProxy(server.Port, Endpoints.LogIn, ConnectionFault.None);
        using var game = await StartGame(server, port: proxy.Port);
        var isRequestLost = false;
        Log.LineWritten += (text, _, _) => isRequestLost |= text.StartsWith("LogIn.php error", StringComparison.Ordinal);
        // The first sign-in request gets the device's secret. The second one, which uses the secret, is lost.
        proxy.FailNextRequest(Endpoints.LogIn, ConnectionFault.LostRequest, requestsToSkip: 1);
        game.OpenOtherAccount(friend.Nick, friend.Password);
        AccountPanelController.Instance!.OnClickChangeUser();
        await game.AdvanceUntil(() => Nick == friend.Nick && isRequestLost); // leaves the menu before the game repeats the lost request
        BottomPanelController.StartTutorial();
        game.Host.Advance(1);
        GameScenes.LoadMenu();
        await game.AdvanceUntil(static () => MenuManager.Instance != null && IsSignedIn);
    }

    [Fact]
    public async Task Menu_changes_to_the_language_of_the_new_account()
    {
        await using var server = new TestServer();
        var friend = await server.AddPlayer("Friend");
        await server.GetProfile(friend, new(new OrderedDictionary<string, string>
        {
            [ProfileKeys.PlayerName] = "Friend",
            [ProfileKeys.XP] = "7000",
            [ProfileKeys.HasChosenVoiceKey] = "1",
            [ProfileKeys.TextLanguage] = StaticIdentifiers.RU_TRANS,
        }));
        using var game = await StartGame(server);
        await game.SignInAs(friend.Nick, friend.Password);
        await game.AdvanceUntil(static () => Settings.XP == 7000);
        game.Host.Advance(1);
        List<Label> labels = [];
        Scenes.Find("Play")!.GetBelow(labels);
        Assert.Equal(UiText.Play.Russian, labels[0].Text);
        Assert.Equal((true, true), (MenuManager.Instance!.IsPanelShowNow(PanelState.AccountPanelName), IsSignedIn));
    }

    [Theory]
    [InlineData(AccountPanelController.View.Nick)]
    [InlineData(AccountPanelController.View.Password)]
    public async Task Player_is_asked_for_an_email_address_after_changing_their_name_or_password(AccountPanelController.View view)
    {
        await using var server = new TestServer();
        using var game = await StartGame(server);
        await game.AdvanceUntil(static () => GameNetwork.IsConnected); // waits until the game is connected under the player's old name
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        game.Host.Advance(1.5);
        var panel = AccountPanelController.Instance!;
        panel.SwitchView(view);
        game.Host.Advance(0.1);
        game.Host.Type("changed1");
        game.Press(Key.Enter);
        await game.AdvanceUntil(() => panel.Views[AccountPanelController.View.Mail].IsOn && IsSignedIn);
        game.Host.Type("hunter@example.org");
        game.Press(Key.Enter);
        await game.AdvanceUntil(static () => IsMessageShown(SystemMessages.EmailSaved));
        Assert.Contains(Nick, server.Emails[^1], StringComparison.Ordinal);
    }

    [Fact]
    public async Task Guest_is_asked_for_a_password_before_changing_accounts_and_can_return_with_it()
    {
        await using var server = new TestServer();
        var friend = await server.AddPlayer("Friend");
        using var game = await StartGame(server);
        var ownNick = Nick;
        Settings.XP = 500;

        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        game.Host.Advance(1);
        Assert.Equal(UiText.NoneYet, AccountPanelController.Instance!.Overview.PasswordLabel.Text);
        game.Host.Tap(UiText.UseOtherAccount.Name);
        Assert.True(IsMessageShown(SystemMessages.NoPasswordYet));
        game.Press(Key.Escape); // leaves the text field
        game.Press(Key.Escape); // cancels the window
        Assert.False(Window is { IsOpen: true });
        Assert.True(AccountPanelController.Instance.Views[AccountPanelController.View.Overview].IsOn);

        game.Host.Tap(UiText.UseOtherAccount.Name);
        game.FillInWindow("mine1234");
        await game.AdvanceUntil(static () => AccountPanelController.Instance!.Views[AccountPanelController.View.OtherAccount].IsOn && IsSignedIn);
        Assert.NotEqual(UiText.NoneYet, AccountPanelController.Instance.Overview.PasswordLabel.Text);
        OptionsPanelController.Instance!.SwitchSound(isOn: false);

        await game.SignInAs(friend.Nick, friend.Password);
        Assert.Equal((false, 0f), (SoundSetting.IsOn, Speaker.MasterVolume)); // sound settings belong to the device
        await game.SignInAs(ownNick, "mine1234");
        await game.AdvanceUntil(static () => Settings.XP == 500);
    }
}
