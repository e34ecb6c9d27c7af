using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A whole game that is in the menu and signed in to a server.</summary>
internal sealed class SignedInGame : IDisposable
{
    private SignedInGame(GameHost host) => Host = host;

    public GameHost Host { get; }

    public static string Nick => Preferences.GetText(ProfileKeys.AccountName);
    public static bool IsSignedIn => BackEndManager.IsReady && BackEndManager.Instance!.IsBestBackupUploaded;

    /// <param name="prepare">Changes the device's settings before the menu opens.</param>
    /// <param name="dataFolder">The player's data folder. By default, this is a new one.</param>
    /// <param name="port">The port that the game connects to, if it isn't the server's own.</param>
    public static async Task<SignedInGame> StartGame(
        TestServer server, Action? prepare = null, string? dataFolder = null, bool waitsForSignIn = true, int? port = null)
    {
        var game = new SignedInGame(GameHost.Start(new GameOptions
        {
            Options = { ["server"] = Ports.GetAddress(port ?? server.Port) },
            Assemblies = GameAssemblies.Content,
            DataFolder = dataFolder,
            WritesLogFile = dataFolder != null,
        }));
        prepare?.Invoke();
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        UserSettings.Instance.LastNewsDateHour = int.MaxValue;
        Scenes.Load(AppConstant.SceneMainMenu);
        if (waitsForSignIn) await game.AdvanceUntil(static () => IsSignedIn);
        return game;
    }

    public static void StoreCredentials(string nick, string password)
    {
        Preferences.Set(ProfileKeys.AccountName, nick);
        Secrets.Set(ProfileKeys.Password, password);
        UserSettings.Instance.PlayerName = nick;
    }

    /// <summary>Opens the page for signing in to another account, and fills it in.</summary>
    public void OpenOtherAccount(string nick, string password = "")
    {
        var menu = MenuManager.Instance!;
        if (!menu.IsPanelShowNow(PanelState.AccountPanelName)) menu.PlayAnimation(PanelState.AccountPanelName);
        Host.Advance(1);
        var panel = AccountPanelController.Instance!;
        panel.SwitchView(AccountPanelController.View.OtherAccount);
        panel.OtherAccount.NickField.Entry.Text = nick;
        panel.OtherAccount.PasswordField.Entry.Text = password;
        Host.Advance(0.1);
    }

    public async Task SignInAs(string nick, string password)
    {
        OpenOtherAccount(nick, password);
        AccountPanelController.Instance!.OnClickChangeUser();
        await AdvanceUntil(() => Nick.Equals(nick, StringComparison.OrdinalIgnoreCase) && IsSignedIn);
    }

    /// <summary>Fills in the fields of the open window and confirms it.</summary>
    public void FillInWindow(params ReadOnlySpan<string> texts)
    {
        Host.Advance(1.1); // the window fades in and ignores keys for a moment
        for (var i = 0; i < texts.Length; i++)
        {
            if (i > 0) Press(Key.Tab);
            Host.Type(texts[i]);
        }
        Press(Key.Enter);
        Host.Advance(0.3);
    }

    public void Press(Key key)
    {
        Host.Press(key);
        Host.Advance(0.1);
        Host.Release(key);
        Host.Advance(0.1);
    }

    public static WindowsSystemMessagesuUI? Window => Scenes.Find("WindowSystemMessage")?.Get<WindowsSystemMessagesuUI>();

    /// <summary>The text of the open window, for failure messages.</summary>
    public static string WindowText =>
        Window is { IsOpen: true } window ? $"{window.TitleLabel.Text}: {window.TextLabel.Text}" : "nothing";

    public static bool IsMessageShown(SystemMessage message)
    {
        if (Window is not { IsOpen: true } window || window.TitleLabel.Text != message.Title) return false;
        var hasPlaceholders = message.Text.English.Contains('{'); // the window shows values in place of the placeholders
        return hasPlaceholders || window.TextLabel.Text == message.Text;
    }

    /// <summary>Advances until the condition is true and the pages show the result.</summary>
    public async Task AdvanceUntil(Func<bool> condition)
    {
        Assert.True(
            await WaitHelper.WaitUntil(Host, condition), $"Timed out. Player: {Nick}, signed in: {IsSignedIn}, window: {WindowText}");
        Host.Advance(1 / 60.0); // pages are only updated in the next frame
    }

    public void Dispose() => Host.Dispose();
}
