using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Everything that the simulated player can do and see in one game. The actions call the same methods as the game's own pages, so that they
/// keep working when the code behind those methods changes.
/// </summary>
internal static class DeviceActions
{
    public const string Menu = "menu", Lobby = "lobby", Battle = "battle", Results = "results";

    /// <summary>The port of the server that runs inside this game's own process.</summary>
    public const int LocalPort = 8;

    private const double Frame = 0.05;

    private static readonly string[] _names = ["Hunter", "Falcon", "Kestrel", "Merlin", "Friend"];
    private static readonly List<string> _errors = [];
    private static GameHost? _game;

    /// <param name="server">The address to which the game sends its requests.</param>
    /// <param name="player">Name and password of the account to sign in with on a new device.</param>
    public static void Start(
        string folder, string server, INet rooms, int seed, DateTime now,
        (string Nick, string Password) player)
    {
        _game = GameHost.Start(new()
        {
            Content = WholeGame.Content,
            Options = new() { ["server"] = server },
            DataFolder = folder,
            WritesLogFile = true,
            Seed = seed,
        });
        Log.LineWritten += static (text, _, kind) =>
        {
            if (kind == LogKind.Exception) _errors.Add(text);
        };
        Clock.Local = now;
        Http.ShutdownTimeout = TimeSpan.FromMinutes(10);
        App.Browser = static _ => { };
        GameNetwork.Net = rooms;
        GameServer.GetLocalServerPort = static () => LocalPort;
        if (Preferences.GetText(ProfileKeys.AccountName) == "") StoreCredentials(player.Nick, player.Password);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        UserSettings.Instance.LastNewsDateHour = int.MaxValue;
        Scenes.Load(AppConstant.SceneMainMenu);
    }

    /// <summary>Runs one frame, and waits for the replies to all requests made so far.</summary>
    public static void Step(double seconds)
    {
        Http.Finish();
        _game!.Advance(seconds, seconds);
        Http.Finish();
    }

    public static bool HasQuit() => App.IsQuitting;
    public static void FinishFiles() => Files.Finish();
    public static void End() => _game!.Dispose();
    public static void Wait(TimeSpan time) => Clock.Local += time;

    // ---- what the player sees ----

    public static string Place()
    {
        if (Registry<GameManager>.Newest != null) return Battle;
        if (LobbyManageruUI.Instance != null) return Lobby;
        if (MenuManager.Instance != null) return Menu;
        return Scenes.Name == AppConstant.SceneGameResults ? Results : "";
    }

    public static bool IsMessageShown() => Message is { ShowNow: true };

    private static WindowsSystemMessagesuUI? Message => Scenes.Find("WindowSystemMessage")?.Get<WindowsSystemMessagesuUI>();

    private static void StoreCredentials(string nick, string password)
    {
        Preferences.Set(ProfileKeys.AccountName, nick);
        Secrets.Set(ProfileKeys.Password, password);
        UserSettings.Instance.PlayerName = nick;
    }

    /// <summary>The errors logged since the last call, one per line.</summary>
    public static string TakeErrors()
    {
        var faults = string.Join('\n', _errors);
        _errors.Clear();
        return faults;
    }

    public static string Tell()
    {
        var (player, vehicles) = (UserSettings.Instance, TankManager.Instance);
        var says = Message is { ShowNow: true } message ? $"\"{message.TitleLabel.Text}\"" : "nothing";
        var notice = Scenes.Find("ServerNotice")?.Get<ServerNotice>() is { Line.IsOn: true } line
            ? $", notes \"{line.Text.Text}\""
            : "";
        var owned = vehicles.GetAllPurchasedTankIDs().Select(id => vehicles.GetTank(id).Name);
        return $"{Scenes.Name} says {says}{notice}; {player.PlayerName}, {UserAccount.Instance.loginState}; "
            + $"{player.Coins} coins, {player.Golds} gold, {player.XP} xp; {string.Join(' ', owned)}, "
            + $"drives {vehicles.GetTank(player.SelectedTankId).Name}, "
            + $"{vehicles.GetAllUpgrades()}+{WeaponManager.Instance.GetAllUpgrades()} levels";
    }

    // ---- what the player does ----

    /// <summary>Waits until the opening animation of a page is over.</summary>
    private static void Look()
    {
        for (var time = 0.0; time < 1; time += Frame) Step(Frame);
    }

    public static void Earn(int chance)
    {
        UserManager.Instance.AddXP(chance % 500);
        new Goods(Coins: chance % 300_000, Golds: chance % 20).Grant();
        BackEndManager.Instance!.BackupAccount();
    }

    public static void BuyVehicle(int chance)
    {
        var vehicles = Tanks.ForPlayers.Where(static tank => !TankUpgrades.IsTankPurchased(tank.GetTankID())).Take(4).ToArray();
        PanelSelectorInfouUI.Instance!.ShowInGarage(vehicles[chance % vehicles.Length].GetTankID());
        Look();
        PanelSelectorInfouUI.Instance?.Offer.Press(); // there is no offer if the game has switched to another page
    }

    public static void ChooseVehicle(int chance)
    {
        var owned = TankManager.Instance.GetAllPurchasedTankIDs();
        PanelSelectorInfouUI.Instance!.ShowInGarage(owned[chance % owned.Count]);
        Look();
        PanelSelectorInfouUI.Instance?.OnClickSelectTank();
    }

    /// <summary>Starts an upgrade, or pays gold to finish the running one.</summary>
    public static void Upgrade(int chance)
    {
        UpgradeuUI.Instance!.Open(PossessionsSnapshot.Kinds[chance % 2]);
        Look();
        UpgradeuUI.Instance?.Offer.Press();
    }

    public static void ChangeOption(int chance) =>
        OptionsPanelController.Instance!.OnChangeQualityLow(isHigh: chance % 2 == 0);
    public static void ChangeName(int chance) => AccountPanelController.ChangeNick(_names[chance % _names.Length]);
    public static void ChangePassword(int chance) => BackEndManager.Instance!.ChangePassword($"secret{chance % 90 + 10}");
    public static void SignInAs((string Nick, string Password) player) =>
        BackEndManager.Instance!.ChangeUser(player.Nick, player.Password);
    public static void PressPlay(int chance) => BottomPanelController.Instance!.OnClickPlayButton();
    public static void LeaveLobby(int chance) => LobbyManageruUI.Instance!.OnClickBackButton();

    /// <summary>Leaves the battle, or closes the window that appears if the connection is lost.</summary>
    public static void LeaveBattle(int chance)
    {
        if (Find<WindowOnDisconnect>() is { } end) end.OnClickContinue();
        else if (Find<WindowGameReconnect>() is { } search) search.OnClickQuit();
        else GameManager.Instance!.UserQuitTheGame();
    }

    public static void LeaveResults(int chance) => Find<GameResultsManageruUI>()!.OnClickMainMenuButton();
    public static void PlayNext(int chance) => Find<GameResultsManageruUI>()!.OnClickPlayButton();

    private static T? Find<T>() where T : Component
    {
        var found = new List<T>();
        Scenes.Root.GetBelow(found);
        return found.Find(static one => one.Node.IsLive);
    }

    /// <summary>Confirms the displayed message, and enters the password in case the message asks for it.</summary>
    public static void ConfirmMessage(string password)
    {
        Message!.First.Field.Entry.Text = password;
        Message.OnClickYes();
    }

    public static void DeclineMessage() => Message!.OnClickNo();
}
