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
    private readonly MemoryNet _network = new(seed: 5) { Delay = 0.04, PacketLoss = 0.1 };
    private readonly GameClients _clients;
    private ServerHost _server;
    private RoomServer? _roomServer;

    public MenuGames(int count)
    {
        (_server, _roomServer) = StartServers(Ports.FindFreePort());
        _clients = new(count, hasContent: true, serverAddress: Ports.GetAddress(_server.Port))
        {
            BeforeFrame = time =>
            {
                _network.Now = time;
                _roomServer?.Step(time);
                Thread.Sleep(1); // the account server answers in real time
            },
        };
        foreach (var game in AllGames) game.Invoke(OpenMenu, _network);
        AdvanceUntil("all players are in the menu", AreAllInMenu);
        Names = [.. AllGames.Select(static game => game.Evaluate(GetPlayerName))];
    }

    public IEnumerable<Client> AllGames => Enumerable.Range(0, _clients.Count).Select(index => _clients[index]);
    public Client this[int index] => _clients[index];
    public IReadOnlyList<string> Names { get; }

    public void Advance(double seconds) => _clients.Advance(seconds);

    public void AdvanceUntil(string description, Func<bool> condition, int maxSeconds = 180) =>
        _clients.AdvanceUntil(
            condition,
            () => $"Timed out, expected: {description}. {string.Join(" / ", AllGames.Select(static game => game.Evaluate(DescribeState)))}",
            maxSeconds);

    /// <param name="canRestart">Whether the server may start again. By default, it may once all games have noticed the outage.</param>
    public void RestartServer(Func<bool>? canRestart = null)
    {
        _roomServer?.Dispose();
        _roomServer = null;
        _server.Dispose();
        AdvanceUntil("the server may start again", canRestart ?? (() => AllGames.All(static game => game.Evaluate(GetOtherPlayers) == "")));
        (_server, _roomServer) = StartServers(_server.Port);
    }

    /// <summary>Runs a statement that changes the server's tables.</summary>
    public void ChangeDatabase(string statement)
    {
        ExecuteStatement().GetAwaiter().GetResult();

        async Task ExecuteStatement()
        {
            await using var database = await Database.Open(Path.Combine(_folder.FullName, "accounts.db"));
            await database.Write(transaction => transaction.Execute(statement));
        }
    }

    private (ServerHost, RoomServer) StartServers(int port)
    {
        var server = new ServerHost(new() { Port = port, DataFolder = _folder.FullName, Log = LoggedErrorsFailAttribute.AddError });
        return (server, new(_network.Listen(server.Port), new() { Accounts = new UncheckedAccounts() }));
    }

    /// <summary>Whether all games are in the menu and see each other. Remote calls to a player only work after that.</summary>
    public bool AreAllInMenu() => AllGames.All(game => game.Evaluate(CountOthers) == _clients.Count - 1 && game.Evaluate(IsSignedIn));

    public void Dispose()
    {
        _clients.Dispose();
        _roomServer?.Dispose();
        _server.Dispose();
        _folder.Delete(recursive: true);
    }

    // ---- methods that run inside a player's game ----

    private static void OpenMenu(MemoryNet net)
    {
        GameNetwork.Net = net;
        UserSettings.Instance.IsSelectVoiceLanguage = true;
        UserSettings.Instance.LastNewsDateHour = int.MaxValue;
        Scenes.Load(AppConstant.SceneMainMenu);
    }

    private static string GetPlayerName() => UserSettings.Instance.PlayerName;
    private static bool IsSignedIn() => BackEndManager.IsReady && BackEndManager.Instance!.IsBestBackupUploaded;
    private static int CountOthers() => ChatManager.GetUserList().Count;

    private static string DescribeState() =>
        $"{GetPlayerName()} in {Scenes.Name}, room {GameNetwork.GetJoinedRoomName()} with {GetOtherPlayers()}, signed in {IsSignedIn()}";

    public static string GetOtherPlayers() => string.Join(',', ChatManager.GetUserList().Select(static player => player.Name));

    public static void RemoveCannon() => CannonMount.OfSelectedVehicle.Remove();
    public static bool HasCannon() => GameManager.Instance!.Vehicles.Own!.Weapons.Cannon != null;

    public static void ReturnToMenu()
    {
        GameNetwork.DisconnectFromServer();
        GameScenes.LoadMenu();
    }
}
