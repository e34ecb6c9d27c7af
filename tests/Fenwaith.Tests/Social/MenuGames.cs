using System.IO;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>Several whole games in their menus, connected to one server over a poor connection.</summary>
internal sealed class MenuGames : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-menus-");
    private readonly MemoryNet _net = new(seed: 5) { Delay = 0.04, Loss = 0.1 };
    private readonly Clients _games;
    private ServerHost _server;
    private RoomServer? _rooms;

    public MenuGames(int count)
    {
        (_server, _rooms) = Open(Ports.Free());
        _games = new(count, hasContent: true, server: Ports.Address(_server.Port))
        {
            BetweenFrames = now =>
            {
                _net.Now = now;
                _rooms?.Step(now);
                Thread.Sleep(1); // the account server answers in real time
            },
        };
        foreach (var game in All) game.Do(OpenMenu, _net);
        Until("all players are in the menu", AreAllInMenu);
        Names = [.. All.Select(static game => game.Ask(Name))];
    }

    public IEnumerable<Client> All => Enumerable.Range(0, _games.Count).Select(number => _games[number]);
    public Client this[int number] => _games[number];
    public IReadOnlyList<string> Names { get; }

    public void Advance(double seconds) => _games.Advance(seconds);

    public void Until(string what, Func<bool> isSo, int atMost = 180) =>
        _games.Until(
            isSo,
            () => $"Timed out, expected: {what}. {string.Join(" / ", All.Select(static game => game.Ask(State)))}",
            atMost);

    /// <summary>Disconnects all players, which ends their battles too.</summary>
    /// <param name="isTime">Whether the server may start again. By default, this is once all games have noticed the outage.</param>
    public void RestartServer(Func<bool>? isTime = null)
    {
        _rooms?.Dispose();
        _rooms = null;
        _server.Dispose();
        Until("the server may start again", isTime ?? (() => All.All(static game => game.Ask(Others) == "")));
        (_server, _rooms) = Open(_server.Port);
    }

    /// <summary>Runs a statement that changes the server's tables.</summary>
    public void Change(string statement)
    {
        Work().GetAwaiter().GetResult();

        async Task Work()
        {
            await using var database = await Database.Open(Path.Combine(_folder.FullName, "accounts.db"));
            await database.Write(transaction => transaction.Execute(statement));
        }
    }

    private (ServerHost, RoomServer) Open(int port)
    {
        var server = new ServerHost(new() { Port = port, Folder = _folder.FullName, Log = LoggedErrorsFailAttribute.AddError });
        return (server, new(_net.Listen(server.Port), new() { Accounts = new UncheckedAccounts() }));
    }

    /// <summary>Whether all games are in the menu and see each other. Calls to a player only work after that.</summary>
    public bool AreAllInMenu() => All.All(game => game.Ask(CountOthers) == _games.Count - 1 && game.Ask(IsSignedIn));

    public void Dispose()
    {
        _games.Dispose();
        _rooms?.Dispose();
        _server.Dispose();
        _folder.Delete(recursive: true);
    }

    // ---- methods that run inside a player's game ----

    private static void OpenMenu(MemoryNet net)
    {
        GameNetwork.Net = net;
        GameServer.HasAccounts = true;
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        UserSettings.Instance.LastNewsDateHour = int.MaxValue;
        Scenes.Load(AppConstant.SceneMainMenu);
    }

    private static string Name() => UserSettings.Instance.PlayerName;
    private static bool IsSignedIn() => BackEndManager.IsReady && BackEndManager.Instance!.IsBestBackupUploaded;
    private static int CountOthers() => ChatManager.GetUserList().Count;

    private static string State() =>
        $"{Name()} in {Scenes.Name}, room {GameNetwork.GetJoinedRoomName()} with {Others()}, signed in {IsSignedIn()}";

    public static string Others() => string.Join(',', ChatManager.GetUserList().Select(static player => player.Name));

    public static void RemoveCannon() => GarageShop.Unequip();
    public static bool HasCannon() => GameManager.Instance!.GetMyTankController()!.GetPrimaryWeapon() != null;

    public static void ReturnToMenu()
    {
        GameNetwork.DisconnectFromServer();
        AppManager.LoadMenuScene();
    }
}
