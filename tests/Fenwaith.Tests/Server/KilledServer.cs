using System.IO;
using System.Net.Http;
using System.Threading.Tasks;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>
/// Simulates players who fight, buy and upgrade on a server that is killed again and again. After each restart, the server's database must
/// contain every confirmed step. An unconfirmed step must have been saved completely or not at all.
/// </summary>
internal sealed class KilledServer : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-kills-");
    private readonly ServerProgram _server;
    private readonly List<SimulatedPlayer> _players = [];
    private readonly Random _random;

    private KilledServer(int seed) => (_server, _random) = (new(_folder.FullName), new(seed));

    /// <summary>Descriptions of steps that were lost, saved partially or saved twice.</summary>
    public List<string> Errors { get; } = [];

    /// <summary>How many steps the server has confirmed.</summary>
    public int ConfirmedStepCount => _players.Sum(static player => player.ConfirmedSteps);

    /// <summary>How many steps were interrupted because the server was killed.</summary>
    public int InterruptedStepCount => _players.Sum(static player => player.InterruptedSteps);

    public static async Task<KilledServer> Run(int playerCount, int killCount, int seed)
    {
        var simulation = new KilledServer(seed);
        simulation._server.Start();
        for (var i = 0; i < playerCount; i++)
            simulation._players.Add(await SimulatedPlayer.CreatePlayer(simulation._server.Port, $"Buyer{i}", seed + i));
        await simulation.UseDatabase(simulation.CreateProfiles);
        for (var i = 0; i < killCount; i++)
        {
            if (i > 0) simulation._server.Start();
            var playerTasks = simulation._players.Select(static player => player.PlayUntilDisconnected()).ToArray();
            // Kill the server sometimes while it is still starting, and otherwise after the players have made some progress.
            for (var targetSteps = simulation.ConfirmedStepCount + playerCount; i % 4 > 0 && simulation.ConfirmedStepCount < targetSteps;)
                await Task.Delay(5);
            await Task.Delay(simulation._random.Next(300));
            simulation._server.Kill();
            await Task.WhenAll(playerTasks);
            await simulation.UseDatabase(simulation.CheckProfiles);
        }
        return simulation;
    }

    private async Task UseDatabase(Func<Transaction, Task> runStatements)
    {
        await using var database = await Database.Open(Path.Combine(_folder.FullName, "accounts.db"));
        await database.Write(runStatements);
    }

    private async Task CreateProfiles(Transaction transaction)
    {
        await transaction.Execute("UPDATE account SET synced = 1");
        foreach (var player in _players)
        {
            var account = (await AccountTable.FindByNick(transaction, player.Nick))!;
            await Profiles.SaveProfile(transaction, account, new(new(player.Profile)));
        }
    }

    private async Task CheckProfiles(Transaction transaction)
    {
        foreach (var player in _players)
        {
            var account = (await AccountTable.FindByNick(transaction, player.Nick))!;
            var orders = await transaction.Query<string>("SELECT id FROM store_order WHERE account_id = @Id ORDER BY time, id", account);
            var profile = (await Profiles.LoadProfile(transaction, account))!;
            if (player.FindError(profile, orders) is { } error) Errors.Add($"{player.Nick}: {error}");
        }
    }

    public void Dispose()
    {
        _server.Dispose();
        _folder.Delete(recursive: true);
    }

    /// <summary>A request to the server, and the profile values that it changes.</summary>
    private sealed record PlayerStep(Endpoint Endpoint, (string Name, string Value)[] Fields, params (string Key, string Value)[] Changes);

    private sealed class SimulatedPlayer(ServerPlayer player, Random random)
    {
        private const int FirstVehicleId = 10102, PurchasePrice = 1000;

        private readonly SortedSet<string> _orders = [];
        private PlayerStep? _pendingStep;
        private int _coins = 4000, _xp, _ownedVehicleCount;

        public string Nick => player.Nick;
        public int ConfirmedSteps { get; private set; }
        public int InterruptedSteps { get; private set; }

        /// <summary>The profile that the server must have, according to the steps that it has confirmed.</summary>
        public Dictionary<string, string> Profile { get; } = new() { [ProfileKeys.PlayerName] = player.Nick, [ProfileKeys.Coins] = "4000" };

        public static async Task<SimulatedPlayer> CreatePlayer(int port, string nick, int seed)
        {
            var player = new ServerPlayer(port, nick, $"secret{seed}");
            await player.Ask(Endpoints.CreateAccount, ("ni", nick), ("psw", player.Password));
            return new(await player.SignIn(), new(seed));
        }

        /// <summary>
        /// Plays until the server is killed. If a step was interrupted before, it is repeated first, because it may have been saved
        /// although the reply was lost.
        /// </summary>
        public async Task PlayUntilDisconnected()
        {
            while (true)
            {
                var step = _pendingStep ??= ChooseStep();
                try
                {
                    var (status, text) = await player.SendRequest(step.Endpoint, step.Fields);
                    var isConfirmed = status == 200 && text is "" or Replies.Yes;
                    if (!isConfirmed) throw new InvalidOperationException($"{step.Endpoint.FileName}: {status} {text}");
                }
                catch (HttpRequestException)
                {
                    InterruptedSteps++;
                    return;
                }
                ApplyChanges(Profile, step);
                if (step.Endpoint == Endpoints.PurchaseProduct) _orders.Add(step.Fields[0].Value);
                ConfirmedSteps++;
                _pendingStep = null;
            }
        }

        private PlayerStep ChooseStep() => random.Next(4) switch
        {
            0 when _coins >= PurchasePrice => CreatePurchaseStep(),
            1 when _ownedVehicleCount > 0 && _coins >= PurchasePrice => CreateUpgradeStep(FirstVehicleId + random.Next(_ownedVehicleCount)),
            2 => new(Endpoints.PurchaseProduct, [("orderId", $"{Nick}.{ConfirmedSteps:000000}"), ("productId", "gold")]),
            _ => CreateBattleStep(),
        };

        private PlayerStep CreateBattleStep()
        {
            const int vehicleId = 10101;
            var earnedXp = random.Next(200);
            _xp += earnedXp;
            _coins += 10 * earnedXp;
            return new(
                Endpoints.SaveVehicleRecord,
                [("coin", $"{_coins}"), ("xp", $"{_xp}"), ("vasks", $"{_xp}"), ("tid", $"{vehicleId}"), ("ts", $"{ConfirmedSteps}")],
                (ProfileKeys.Coins, $"{_coins}"), (ProfileKeys.XP, $"{_xp}"), (ProfileKeys.RankPoints, $"{_xp}"),
                (VehicleKeys.GetBattlesKey(vehicleId), $"{ConfirmedSteps}"));
        }

        private PlayerStep CreatePurchaseStep()
        {
            var vehicleId = FirstVehicleId + _ownedVehicleCount++;
            _coins -= PurchasePrice;
            return new(
                Endpoints.PurchaseTank,
                [("coin", $"{_coins}"), ("tank", $"{vehicleId}"), ("pw", "1"), ("sw", "2")],
                (ProfileKeys.Coins, $"{_coins}"),
                (VehicleKeys.GetOwnedKey(vehicleId), "1"),
                (VehicleKeys.GetCannonKey(vehicleId), "1"), (VehicleKeys.GetLauncherKey(vehicleId), "2"));
        }

        private PlayerStep CreateUpgradeStep(int vehicleId)
        {
            const string distantTime = "9999-12-31 23:59:59";
            var weaponId = vehicleId * 100 + 1;
            _coins -= PurchasePrice;
            return new(
                Endpoints.SaveWeaponUpgrade,
                [("coin", $"{_coins}"), ("wid", $"{weaponId}"), ("level", $"{ConfirmedSteps}"), ("maxpurchases", "3"),
                    ("upgtime", distantTime)],
                (ProfileKeys.Coins, $"{_coins}"),
                (WeaponKeys.GetLevelKey(weaponId, 0), $"{ConfirmedSteps}"), (WeaponKeys.GetPartsKey(weaponId, 7), "3"),
                (WeaponKeys.GetEndTimeKey(weaponId, 0), distantTime));
        }

        private static void ApplyChanges(Dictionary<string, string> profile, PlayerStep step)
        {
            foreach (var (key, value) in step.Changes) profile[key] = value;
        }

        /// <returns>The difference between the server's data and what it should be, or null if everything is correct.</returns>
        public string? FindError(Profile storedProfile, IReadOnlyList<string> orders)
        {
            var nextProfile = new Dictionary<string, string>(Profile);
            if (_pendingStep != null) ApplyChanges(nextProfile, _pendingStep);
            var isValid = HasSameValues(storedProfile, Profile) || HasSameValues(storedProfile, nextProfile);
            if (!isValid) return $"{storedProfile.ToJson()} is neither what was confirmed nor that with {_pendingStep?.Endpoint.FileName}";
            var pendingOrder = _pendingStep?.Endpoint == Endpoints.PurchaseProduct ? _pendingStep.Fields[0].Value : null;
            return orders.Where(order => order != pendingOrder).SequenceEqual(_orders) ? null : $"orders {string.Join(' ', orders)}";
        }

        private static bool HasSameValues(Profile storedProfile, Dictionary<string, string> expectedValues) =>
            storedProfile.Keys.Count() == expectedValues.Count && expectedValues.All(pair => storedProfile[pair.Key] == pair.Value);
    }
}
