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
    private readonly List<Customer> _customers = [];
    private readonly Random _chance;

    private KilledServer(int seed) => (_server, _chance) = (new(_folder.FullName), new(seed));

    /// <summary>Descriptions of steps that were lost, saved partially or saved twice.</summary>
    public List<string> Faults { get; } = [];

    /// <summary>How many steps the server has confirmed.</summary>
    public int Done => _customers.Sum(static customer => customer.Done);

    /// <summary>How many steps were interrupted because the server was killed.</summary>
    public int Cut => _customers.Sum(static customer => customer.Cut);

    public static async Task<KilledServer> Run(int players, int kills, int seed)
    {
        var run = new KilledServer(seed);
        run._server.Start();
        for (var i = 0; i < players; i++)
            run._customers.Add(await Customer.Join(run._server.Port, $"Buyer{i}", seed + i));
        await run.Open(run.OpenProfiles);
        for (var i = 0; i < kills; i++)
        {
            if (i > 0) run._server.Start();
            var playing = run._customers.Select(static customer => customer.PlayUntilDisconnected()).ToArray();
            // Kill the server sometimes while it is still starting, and otherwise after the players have made some progress.
            for (var enough = run.Done + players; i % 4 > 0 && run.Done < enough;)
                await Task.Delay(5);
            await Task.Delay(run._chance.Next(300));
            run._server.Kill();
            await Task.WhenAll(playing);
            await run.Open(run.Check);
        }
        return run;
    }

    private async Task Open(Func<Transaction, Task> look)
    {
        await using var database = await Database.Open(Path.Combine(_folder.FullName, "accounts.db"));
        await database.Write(look);
    }

    private async Task OpenProfiles(Transaction transaction)
    {
        await transaction.Execute("UPDATE account SET synced = 1");
        foreach (var customer in _customers)
        {
            var account = (await Accounts.Find(transaction, customer.Nick))!;
            await Profiles.Save(transaction, account, new(new(customer.Profile)));
        }
    }

    private async Task Check(Transaction transaction)
    {
        foreach (var customer in _customers)
        {
            var account = (await Accounts.Find(transaction, customer.Nick))!;
            var orders = await transaction.Query<string>("SELECT id FROM store_order WHERE account_id = @Id ORDER BY time, id", account);
            var profile = (await Profiles.Load(transaction, account))!;
            if (customer.FindFault(profile, orders) is { } fault) Faults.Add($"{customer.Nick}: {fault}");
        }
    }

    public void Dispose()
    {
        _server.Dispose();
        _folder.Delete(recursive: true);
    }

    /// <summary>A request to the server, and the profile values that it changes.</summary>
    private sealed record Step(Script Script, (string Name, string Value)[] Fields, params (string Key, string Value)[] Changes);

    private sealed class Customer(ServerPlayer player, Random chance)
    {
        private const int FirstVehicle = 10102, Price = 1000;

        private readonly SortedSet<string> _orders = [];
        private Step? _pendingStep;
        private int _coins = 4000, _xp, _owned;

        public string Nick => player.Nick;
        public int Done { get; private set; }
        public int Cut { get; private set; }

        /// <summary>The profile that the server must have, according to the steps that it has confirmed.</summary>
        public Dictionary<string, string> Profile { get; } = new() { [ProfileKeys.PlayerName] = player.Nick, [ProfileKeys.Coins] = "4000" };

        public static async Task<Customer> Join(int port, string nick, int seed)
        {
            var player = new ServerPlayer(port, nick, $"secret{seed}");
            await player.Ask(Scripts.CreateAccount, ("ni", nick), ("psw", player.Password));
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
                var step = _pendingStep ??= Choose();
                try
                {
                    var (status, text) = await player.Send(step.Script, step.Fields);
                    var isConfirmed = status == 200 && text is "" or Answers.Yes;
                    if (!isConfirmed) throw new InvalidOperationException($"{step.Script.File}: {status} {text}");
                }
                catch (HttpRequestException)
                {
                    Cut++;
                    return;
                }
                Take(Profile, step);
                if (step.Script == Scripts.PurchaseProduct) _orders.Add(step.Fields[0].Value);
                Done++;
                _pendingStep = null;
            }
        }

        private Step Choose() => chance.Next(4) switch
        {
            0 when _coins >= Price => Buy(),
            1 when _owned > 0 && _coins >= Price => Upgrade(FirstVehicle + chance.Next(_owned)),
            2 => new(Scripts.PurchaseProduct, [("orderId", $"{Nick}.{Done:000000}"), ("productId", "gold")]),
            _ => Fight(),
        };

        private Step Fight()
        {
            const int vehicle = 10101;
            var earned = chance.Next(200);
            _xp += earned;
            _coins += 10 * earned;
            return new(
                Scripts.TankStatistic,
                [("coin", $"{_coins}"), ("xp", $"{_xp}"), ("vasks", $"{_xp}"), ("tid", $"{vehicle}"), ("ts", $"{Done}")],
                (ProfileKeys.Coins, $"{_coins}"), (ProfileKeys.XP, $"{_xp}"), (ProfileKeys.Vasks, $"{_xp}"),
                (VehicleKeys.Battles(vehicle), $"{Done}"));
        }

        private Step Buy()
        {
            var vehicle = FirstVehicle + _owned++;
            _coins -= Price;
            return new(
                Scripts.PurchaseTank,
                [("coin", $"{_coins}"), ("tank", $"{vehicle}"), ("pw", "1"), ("sw", "2")],
                (ProfileKeys.Coins, $"{_coins}"),
                (VehicleKeys.IsOwned(vehicle), "1"), (VehicleKeys.Cannon(vehicle), "1"), (VehicleKeys.Launcher(vehicle), "2"));
        }

        private Step Upgrade(int vehicle)
        {
            const string never = "9999-12-31 23:59:59";
            var weapon = vehicle * 100 + 1;
            _coins -= Price;
            return new(
                Scripts.WeaponUpgrade,
                [("coin", $"{_coins}"), ("wid", $"{weapon}"), ("level", $"{Done}"), ("maxpurchases", "3"),
                    ("upgtime", never)],
                (ProfileKeys.Coins, $"{_coins}"),
                (WeaponKeys.Level(weapon, 0), $"{Done}"), (WeaponKeys.Parts(weapon, 7), "3"),
                (WeaponKeys.EndTime(weapon, 0), never));
        }

        private static void Take(Dictionary<string, string> profile, Step step)
        {
            foreach (var (key, value) in step.Changes) profile[key] = value;
        }

        /// <returns>The difference between the server's data and what it should be, or null if everything is correct.</returns>
        public string? FindFault(Profile stored, IReadOnlyList<string> orders)
        {
            var next = new Dictionary<string, string>(Profile);
            if (_pendingStep != null) Take(next, _pendingStep);
            var isPossible = IsSame(stored, Profile) || IsSame(stored, next);
            if (!isPossible) return $"{stored.ToJson()} is neither what was confirmed nor that with {_pendingStep?.Script.File}";
            var wanted = _pendingStep?.Script == Scripts.PurchaseProduct ? _pendingStep.Fields[0].Value : null;
            return orders.Where(order => order != wanted).SequenceEqual(_orders) ? null : $"orders {string.Join(' ', orders)}";
        }

        private static bool IsSame(Profile stored, Dictionary<string, string> wanted) =>
            stored.Keys.Count() == wanted.Count && wanted.All(pair => stored[pair.Key] == pair.Value);
    }
}
