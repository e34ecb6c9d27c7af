using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Everything that the simulated player can do and see in one game. The actions call the same methods as the game's own pages, so that they
/// keep working when the code behind those methods changes.
/// </summary>
internal static class DeviceActions
{
    public const string MenuScreenName = "menu", LobbyScreenName = "lobby", BattleScreenName = "battle", ResultsScreenName = "results";

    /// <summary>The port of the server that runs inside this game's own process.</summary>
    public const int LocalPort = 8;

    private const double FrameDuration = 0.05;

    private static readonly string[] _nicks = ["Hunter", "Falcon", "Kestrel", "Merlin", "Friend"];
    private static readonly List<string> _errors = [];
    private static GameHost? _game;

    /// <param name="serverAddress">The address to which the game sends its requests.</param>
    /// <param name="credentials">Name and password of the account to sign in with on a new device.</param>
    public static void StartGame(
        string dataFolder, string serverAddress, INet roomNetwork, int seed, DateTime systemTime,
        (string Nick, string Password) credentials)
    {
        _game = GameHost.Start(new()
        {
            Assemblies = GameAssemblies.Content,
            Options = new() { ["server"] = serverAddress },
            DataFolder = dataFolder,
            WritesLogFile = true,
            Seed = seed,
        });
        Log.LineWritten += static (text, _, kind) =>
        {
            if (kind == LogKind.Exception) _errors.Add(text);
        };
        Clock.Local = systemTime;
        Http.ShutdownTimeout = TimeSpan.FromMinutes(10);
        App.LinkOpener = static _ => { };
        GameNetwork.Net = roomNetwork;
        GameServer.Local = new(static () => LocalPort);
        if (Preferences.GetText(ProfileKeys.AccountName) == "") StoreCredentials(credentials.Nick, credentials.Password);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        UserSettings.Instance.LastNewsDateHour = int.MaxValue;
        Scenes.Load(AppConstant.SceneMainMenu);
    }

    /// <summary>Runs one frame, and waits for the replies to all requests made so far.</summary>
    public static void RunFrame(double seconds)
    {
        Http.WaitForRequests();
        _game!.Advance(seconds, seconds);
        Http.WaitForRequests();
    }

    public static bool HasQuit() => App.IsQuitting;
    public static void FinishSaving() => Files.Finish();
    public static void CloseGame() => _game!.Dispose();
    public static void AdvanceClock(TimeSpan duration) => Clock.Local += duration;

    // ---- what the player sees ----

    public static string GetCurrentScreen()
    {
        if (Registry<GameManager>.NewestComponent != null) return BattleScreenName;
        if (LobbyManageruUI.Instance != null) return LobbyScreenName;
        if (MenuManager.Instance != null) return MenuScreenName;
        return Scenes.Name == AppConstant.SceneGameResults ? ResultsScreenName : "";
    }

    public static bool IsMessageShown() => MessageWindow is { IsOpen: true };

    private static WindowsSystemMessagesuUI? MessageWindow => Scenes.Find("WindowSystemMessage")?.Get<WindowsSystemMessagesuUI>();

    private static void StoreCredentials(string nick, string password)
    {
        Preferences.Set(ProfileKeys.AccountName, nick);
        Secrets.Set(ProfileKeys.Password, password);
        UserSettings.Instance.PlayerName = nick;
    }

    /// <summary>The errors logged since the last call, one per line.</summary>
    public static string TakeErrors()
    {
        var errors = string.Join('\n', _errors);
        _errors.Clear();
        return errors;
    }

    public static string DescribeState()
    {
        var (settings, vehicles) = (UserSettings.Instance, UserSettings.Instance.OwnedVehicles);
        var messageTitle = MessageWindow is { IsOpen: true } message ? $"\"{message.TitleLabel.Text}\"" : "nothing";
        var notice = Scenes.Find("ServerNotice")?.Get<ServerNotice>() is { MessageNode.IsOn: true } serverNotice
            ? $", notes \"{serverNotice.Text.Text}\""
            : "";
        var ownedVehicles = vehicles.GetIds().Select(id => Tanks.Get(id).Name);
        return $"{Scenes.Name} says {messageTitle}{notice}; {settings.PlayerName}, {UserAccount.Instance.loginState}; "
            + $"{settings.Coins} coins, {settings.Golds} gold, {settings.XP} xp; {string.Join(' ', ownedVehicles)}, "
            + $"drives {Tanks.Get(settings.SelectedTankId).Name}, "
            + $"{vehicles.SumUpgradeLevels()}+{UserSettings.Instance.OwnedWeapons.SumUpgradeLevels()} levels";
    }

    // ---- what the player does ----

    /// <summary>Waits until the opening animation of a page is over.</summary>
    private static void WaitForAnimation()
    {
        for (var elapsed = 0.0; elapsed < 1; elapsed += FrameDuration) RunFrame(FrameDuration);
    }

    public static void EarnReward(int randomNumber)
    {
        UserManager.Instance.AddXP(randomNumber % 500);
        UserManager.Instance.AddGoods(new(Coins: randomNumber % 300_000, Gold: randomNumber % 20));
        BackEndManager.Instance!.Profiles.Backup();
    }

    public static void BuyVehicle(int randomNumber)
    {
        var vehicles = Tanks.PlayableTanks
            .Where(static tank => !UserSettings.Instance.OwnedVehicles.Contains(tank.GetTankID()))
            .Take(4).ToArray();
        PanelSelectorInfouUI.Instance!.ShowInGarage(vehicles[randomNumber % vehicles.Length].GetTankID());
        WaitForAnimation();
        PanelSelectorInfouUI.Instance?.Offer.Press(); // does nothing if the game has switched to another page
    }

    public static void ChooseVehicle(int randomNumber)
    {
        var ownedVehicles = UserSettings.Instance.OwnedVehicles.GetIds();
        PanelSelectorInfouUI.Instance!.ShowInGarage(ownedVehicles[randomNumber % ownedVehicles.Count]);
        WaitForAnimation();
        PanelSelectorInfouUI.Instance?.OnClickSelectTank();
    }

    /// <summary>Starts an upgrade, or pays gold to finish the running one.</summary>
    public static void BuyUpgrade(int randomNumber)
    {
        UpgradeuUI.Instance!.Open(PossessionsSnapshot.UpgradeKinds[randomNumber % 2]);
        WaitForAnimation();
        UpgradeuUI.Instance?.Offer.Press();
    }

    public static void ChangeOption(int randomNumber) =>
        OptionsPanelController.Instance!.Switch(SwitchOption.HighQuality, isOn: randomNumber % 2 == 0);
    public static void ChangeName(int randomNumber) =>
        BackEndManager.Instance!.Accounts.ChangeNick(_nicks[randomNumber % _nicks.Length]);
    public static void ChangePassword(int randomNumber) =>
        BackEndManager.Instance!.Accounts.ChangePassword($"secret{randomNumber % 90 + 10}");
    public static void SignInAs((string Nick, string Password) credentials) =>
        BackEndManager.Instance!.Accounts.SignIn(credentials.Nick, credentials.Password);
    public static void PressPlay(int randomNumber) => BottomPanelController.Instance!.OnClickPlayButton();
    public static void LeaveLobby(int randomNumber) => LobbyManageruUI.Instance!.OnClickBackButton();

    /// <summary>Leaves the battle, or closes the window that appears if the connection is lost.</summary>
    public static void LeaveBattle(int randomNumber)
    {
        if (FindComponent<WindowOnDisconnect>() is { } disconnectWindow) disconnectWindow.OnClickContinue();
        else if (FindComponent<WindowGameReconnect>() is { } reconnectWindow) reconnectWindow.OnClickQuit();
        else GameManager.Instance!.End.Leave();
    }

    public static void LeaveResults(int randomNumber) => FindComponent<ResultsPage>()!.OnClickMainMenuButton();
    public static void StartNextBattle(int randomNumber) => FindComponent<ResultsPage>()!.OnClickPlayButton();

    private static T? FindComponent<T>() where T : Component
    {
        var components = new List<T>();
        Scenes.Root.GetBelow(components);
        return components.Find(static component => component.Node.IsLive);
    }

    /// <summary>Confirms the displayed message, and enters the password in case the message asks for it.</summary>
    public static void ConfirmMessage(string password)
    {
        MessageWindow!.FirstField.Input.Entry.Text = password;
        MessageWindow.OnClickYes();
    }

    public static void DeclineMessage() => MessageWindow!.OnClickNo();
}
