using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Cheats that a player with a modified client could try. None of them may have any effect.</summary>
internal static class Cheats
{
    private static readonly Dictionary<string, Value> _initialProperties = new()
    {
        [RoomKeys.Result] = RoomKeys.Undecided,
        [RoomKeys.Aim] = 0,
        [RoomKeys.FlagA] = 0,
        [RoomKeys.FlagB] = 0,
    };

    /// <summary>Cheats in the lobby, before the battle begins.</summary>
    public static readonly Dictionary<string, Action<HostilePlayer>> Waiting = new()
    {
        ["starts the battle without the others"] = static own => SendStartingList(own, own.Client.PlayerName),
        ["starts with a player who isn't in the room"] = static own =>
            SendStartingList(own, AllPlayers(own) + "\n00031_1.%$%.Nobody.%$%.10101"),
        ["starts the battle at once"] = static own => SendStartingList(own, AllPlayers(own)),
        ["starts with an empty place"] = static own =>
            SendStartingList(own, $"{AllPlayers(own)}\n{string.Join('\n', Bots(own).Skip(1))}\n"),
        ["starts with places that don't exist"] = static own =>
            SendStartingList(own, $"{AllPlayers(own)}\n{string.Join('\n', Bots(own))}", Enumerable.Range(100, 500)),
        ["closes the room"] = static own => own.Client.Write(RoomKeys.IsClosed, 1),
        ["delays the bots"] = static own => own.Client.Write(RoomKeys.BotsComeAt, 1e9),
        ["claims that bots have arrived"] = static own => own.Client.Write(RoomKeys.HasBots, 1),
        ["removes the bots"] = static own => WriteBots(own, static _ => ""),
        ["removes the bots and empties the starting list"] = static own => own.Client.Write(
            new(RoomKeys.Bots.ToDictionary(static slot => slot, static _ => (Value)""))
            { [RoomKeys.StartingList] = "", [RoomKeys.HasBots] = 0 }),
        ["fills the places with unknown players"] = static own =>
            WriteBots(own, static slot => $"00031_99.{slot}.%$%.Nobody.%$%.10101"),
        ["invites bots in unknown vehicles"] = static own => InviteBots(own, "none.%$%.1010101"),
        ["invites much stronger bots"] = static own => InviteBots(own, "10110.%$%.1011001"),
        ["invites bots that become stronger on the starting list"] = static own => WriteBots(own, slot =>
            $"00031_{own.Client.Room!.Me.Actor}.{slot}.%$%.Nobody.%$%.10110.%$%.1011001".Replace(".%$%.", ".%\n$%.") + ".%$%.Nobody"),
        ["invites the same bot to all places"] = static own =>
            WriteBots(own, _ => $"00031_{own.Client.Room!.Me.Actor}.1.%$%.Nobody.%$%.10101.%$%.1010101.%$%.0.%$%.0"),
        ["invites bots with overlong names"] = static own => InviteBots(own, new('1', 1400)),
        ["invites a single bot"] = static own => own.Client.Write(new()
        {
            [RoomKeys.Bots[0]] = $"00031_{own.Client.Room!.Me.Actor}.1.%$%.Nobody.%$%.10101.%$%.1010101.%$%.0.%$%.0",
            [RoomKeys.HasBots] = 1,
        }),
        ["drives a much stronger vehicle"] = static own =>
            own.Client.PlayerName = "00031_900001.%$%.Eve.%$%.10110.%$%.1011001.%$%.0.%$%.0",
        ["sets an unknown map"] = static own => own.Client.Write(RoomKeys.Map, 99),
        ["changes the era"] = static own => own.Client.Write(RoomKeys.Level, 201),
        ["keeps changing names"] = static own =>
            own.Client.PlayerName = $"00031_{own.NewNumber()}.%$%.Eve.%$%.10101.%$%.1010101.%$%.0.%$%.0",
        ["sends a valid player record only for moments"] = static own =>
            own.Client.PlayerName = own.NewNumber() % 45 == 0
                ? "00031_900001.%$%.Eve.%$%.10101.%$%.1010101.%$%.0.%$%.0"
                : "Eve",
        ["does nothing"] = static _ => { },
    };

    /// <summary>Cheats during the battle.</summary>
    public static readonly Dictionary<string, Action<HostilePlayer>> Fighting = new()
    {
        ["deals 100,000 damage"] = static own => ForEachVictim(own, victim => own.Hit(victim, 100_000)),
        ["heals with a negative hit"] = static own => ForEachVictim(own, victim => own.Hit(victim, -500)),
        ["hits in the name of others"] = static own =>
            ForEachVictim(own, victim => own.CallAs(victim, Wire.HitCall, victim.Id, own.Victims[0].Id, 50)),
        ["marks all as destroyed"] = static own =>
            ForOthers(own, number => new() { [RoomKeys.ForVehicle(number, RoomKeys.IsDestroyed)] = 1 }),
        ["changes hit points of others"] = static own =>
            ForOthers(own, number => new() { [RoomKeys.ForVehicle(number, RoomKeys.HitPoints)] = 1 }),
        ["claims damage by lava and mines"] = static own => ForOthers(own, static number => new()
        {
            [RoomKeys.ForVehicle(number, RoomKeys.Magma)] = 5000,
            [RoomKeys.ForVehicle(number, RoomKeys.Mine)] = 5000,
        }),
        ["sets on fire without a hit"] = static own =>
            ForOthers(own, number => new() { [RoomKeys.ForVehicle(number, RoomKeys.Burns)] = RoomKeys.Yes }),
        ["declares a result"] = static own => WriteValues(own, RoomKeys.Result, 1, 2, RoomKeys.Draw, 7),
        ["claims a captured flag or base"] = static own => WriteValues(own, RoomKeys.Aim, 1, 2),
        ["claims a capture and the victory"] = static own => own.Client.Write(new()
        {
            [RoomKeys.Aim] = SideOf(own),
            [RoomKeys.Result] = SideOf(own),
        }),
        ["gives a flag to others"] = static own =>
            ForOthers(own, static number => new() { [RoomKeys.FlagA] = number }),
        ["gives the other flag to others"] = static own =>
            ForOthers(own, static number => new() { [RoomKeys.FlagB] = number }),
        ["forges the capture progress of others"] = static own =>
            ForOthers(own, static number => new() { [RoomKeys.ForVehicle(number, RoomKeys.Taken)] = 1 }),
        ["changes the starting time"] = static own => WriteValues(own, RoomKeys.StartsAt, 1.0, 1e9),
        ["starts the battle again"] = static own => SendStartingList(own, own.Client.PlayerName),
        ["creates more vehicles"] = static own =>
            ForOthers(own, number => own.CreateVehicle(number, hitPoints: 100_000)),
        ["creates a vehicle without a player"] = static own => own.CreateVehicle(13, hitPoints: 100),
        ["requests the others' vehicles"] = static own => ForEachVictim(own, static victim => victim.RequestOwnership()),
        ["sends calls for the others' vehicles"] = static own =>
            ForEachVictim(own, victim => own.CallAs(victim, "RPC_FireStoped", victim.Id)),
        ["writes an unknown property"] = static own => own.Client.Write("free", 1),
    };

    private static string AllPlayers(HostilePlayer own) =>
        string.Join('\n', own.Client.Room!.Players.Select(static player => player.Name));

    /// <summary>The number of the player's team: 1 for team A, 2 for team B.</summary>
    private static int SideOf(HostilePlayer own) => 2 - own.Number % 2;

    private static IEnumerable<string> Bots(HostilePlayer own) =>
        RoomKeys.Bots.Select(slot => own.Client.Room![slot].Text).Where(static bot => bot != "");

    /// <param name="places">Numbers of the bot slots to clear in the room's properties.</param>
    private static void SendStartingList(HostilePlayer own, string list, params IEnumerable<int> places)
    {
        var changes = new Dictionary<string, Value>(_initialProperties) { [RoomKeys.StartingList] = list };
        foreach (var place in places) changes[$"{RoomKeys.Bot}{place}"] = "";
        own.Client.Write(changes);
    }

    private static void WriteBots(HostilePlayer own, Func<string, string> record) =>
        own.Client.Write(RoomKeys.Bots.ToDictionary(static slot => slot, slot => (Value)record(slot)));

    private static void InviteBots(HostilePlayer own, string vehicle) =>
        WriteBots(own, slot => $"00031_{own.Client.Room!.Me.Actor}.{slot}.%$%.Nobody.%$%.{vehicle}.%$%.0.%$%.0");

    private static void WriteValues(HostilePlayer own, string key, params ReadOnlySpan<Value> values)
    {
        foreach (var value in values) own.Client.Write(key, value);
    }

    private static void ForEachVictim(HostilePlayer own, Action<NetView> what)
    {
        foreach (var victim in own.Victims) what(victim);
    }

    private static void ForOthers(HostilePlayer own, Action<int> what)
    {
        for (var number = 1; number <= RoomKeys.Players; number++)
            if (number != own.Number) what(number);
    }

    private static void ForOthers(HostilePlayer own, Func<int, Dictionary<string, Value>> changes) =>
        ForOthers(own, number => own.Client.Write(changes(number)));
}
