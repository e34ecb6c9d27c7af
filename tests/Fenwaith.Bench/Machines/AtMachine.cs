using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// What a player does inside one game, and what he sees there. All of it goes through what the game's own pages call, so it holds whatever
/// becomes of the code behind them.
/// </summary>
internal static class AtMachine
{
    public const string Menu = "menu", Lobby = "lobby", Battle = "battle", Results = "results";

    /// <summary>The port of the server in this game's own process.</summary>
    public const int OwnRooms = 8;

    private const double Frame = 0.05;

    private static readonly string[] _names = ["Hunter", "Falcon", "Kestrel", "Merlin", "Friend"];
    private static readonly List<string> _faults = [];
    private static GameHost? _game;

    /// <param name="server">Where its requests go.</param>
    /// <param name="player">Name and password, on a machine that knows nothing else of him.</param>
    public static void Start(string folder, string server, INet rooms, int seed, DateTime now, (string Nick, string Password) player)
    {
        _game = GameHost.Start(new()
        {
            Content = WholeGame.Content,
            Options = new() { ["server"] = server },
            DataFolder = folder,
            KeepsLog = true,
            Seed = seed,
        });
        Log.Written += static (text, _, kind) =>
        {
            if (kind == LogKind.Exception) _faults.Add(text);
        };
        Clock.Local = now;
        Http.PatienceAtEnd = TimeSpan.FromMinutes(10);
        App.Browser = static _ => { };
        GameNetwork.Net = rooms;
        GameServer.HostsItself = static () => OwnRooms;
        if (Preferences.Text(ProfileKeys.AccountName) == "") KnowPassword(player.Nick, player.Password);
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        UserSettings.Instance.LastNewsDateHour = int.MaxValue;
        Scenes.Load(AppConstant.SceneMainMenu);
    }

    /// <summary>One frame. All that was asked before and in it is answered when it has ended.</summary>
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

    // ---- what he sees ----

    public static string Place()
    {
        if (Known<GameManager>.One != null) return Battle;
        if (LobbyManageruUI.Instance != null) return Lobby;
        if (MenuManager.Instance != null) return Menu;
        return Scenes.Name == AppConstant.SceneGameResults ? Results : "";
    }

    public static bool IsAsked() => Message is { ShowNow: true };

    private static WindowsSystemMessagesuUI? Message => Scenes.Find("WindowSystemMessage")?.Get<WindowsSystemMessagesuUI>();

    private static void KnowPassword(string nick, string password)
    {
        Preferences.Set(ProfileKeys.AccountName, nick);
        Secrets.Set(ProfileKeys.Password, password);
        UserSettings.Instance.PlayerName = nick;
    }

    /// <summary>What has failed in the game since this was called last, a line each.</summary>
    public static string TakeFaults()
    {
        var faults = string.Join('\n', _faults);
        _faults.Clear();
        return faults;
    }

    public static string Tell()
    {
        var (player, vehicles) = (UserSettings.Instance, TankManager.Instance);
        var says = Message is { ShowNow: true } message ? $"\"{message.TitleLabel.Text}\"" : "nothing";
        var notice = Scenes.Find("ServerNotice")?.Get<ServerNotice>() is { Line.IsOn: true } line ? $", notes \"{line.Text.Text}\"" : "";
        var owned = vehicles.GetAllPurchasedTankIDs().Select(id => vehicles.GetTank(id).Name);
        return $"{Scenes.Name} says {says}{notice}; {player.PlayerName}, {UserAccount.Instance.loginState}; "
            + $"{player.Coins} coins, {player.Golds} gold, {player.XP} xp; {string.Join(' ', owned)}, "
            + $"drives {vehicles.GetTank(player.SelectedTankId).Name}, "
            + $"{vehicles.GetAllUpgrades()}+{WeaponManager.Instance.GetAllUpgrades()} levels";
    }

    // ---- what he does ----

    /// <summary>A page slides in.</summary>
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
        PanelSelectorInfouUI.Instance!.ShowAt(vehicles[chance % vehicles.Length].GetTankID());
        Look();
        PanelSelectorInfouUI.Instance?.Offer.Press(); // he may have been led away
    }

    public static void ChooseVehicle(int chance)
    {
        var owned = TankManager.Instance.GetAllPurchasedTankIDs();
        PanelSelectorInfouUI.Instance!.ShowAt(owned[chance % owned.Count]);
        Look();
        PanelSelectorInfouUI.Instance?.OnClickSelectTank();
    }

    /// <summary>Begins one, or pays gold to have it at once.</summary>
    public static void Upgrade(int chance)
    {
        UpgradeuUI.Instance!.Open(Ledger.Kinds[chance % 2]);
        Look();
        UpgradeuUI.Instance?.Offer.Press();
    }

    public static void ChangeOption(int chance) => OptionsPanelController.Instance!.OnChangeQualityLow(isHigh: chance % 2 == 0);
    public static void TakeName(int chance) => AccountPanelController.TakeNick(_names[chance % _names.Length]);
    public static void TakePassword(int chance) => BackEndManager.Instance!.ChangePassword($"secret{chance % 90 + 10}");
    public static void SignInAs((string Nick, string Password) player) => BackEndManager.Instance!.ChangeUser(player.Nick, player.Password);
    public static void PressPlay(int chance) => BottomPanelController.Instance!.OnClickPlayButton();
    public static void LeaveLobby(int chance) => LobbyManageruUI.Instance!.OnClickBackButton();

    /// <summary>Or what is left of it when the line is lost.</summary>
    public static void LeaveBattle(int chance)
    {
        if (Find<WindowOnDisconnect>() is { } end) end.OnClickGoOn();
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

    /// <summary>Where he is asked for a password he knows it.</summary>
    public static void SayYes(string password)
    {
        Message!.First.Field.Entry.Text = password;
        Message.OnClickYes();
    }

    public static void SayNo() => Message!.OnClickNo();
}
