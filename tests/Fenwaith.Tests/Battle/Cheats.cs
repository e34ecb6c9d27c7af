using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Cheats that a player with a modified client could try. None of them may have any effect.</summary>
internal static class Cheats
{
    private static readonly Dictionary<string, Value> _startingProperties = new()
    {
        [RoomKeys.Result] = RoomKeys.Undecided,
        [RoomKeys.Objective] = 0,
        [RoomKeys.FlagA] = 0,
        [RoomKeys.FlagB] = 0,
    };

    /// <summary>Cheats in the lobby, before the battle begins.</summary>
    public static readonly Dictionary<string, Action<HostilePlayer>> LobbyCheats = new()
    {
        ["starts the battle without the others"] = static cheater => SendStartingList(cheater, cheater.Client.PlayerName),
        ["starts with a player who isn't in the room"] = static cheater =>
            SendStartingList(cheater, GetPlayerList(cheater) + "\n00031_1.%$%.Nobody.%$%.10101"),
        ["starts the battle at once"] = static cheater => SendStartingList(cheater, GetPlayerList(cheater)),
        ["starts with an empty place"] = static cheater =>
            SendStartingList(cheater, $"{GetPlayerList(cheater)}\n{string.Join('\n', GetBotRecords(cheater).Skip(1))}\n"),
        ["starts with places that don't exist"] = static cheater =>
            SendStartingList(cheater, $"{GetPlayerList(cheater)}\n{string.Join('\n', GetBotRecords(cheater))}", Enumerable.Range(100, 500)),
        ["closes the room"] = static cheater => cheater.Client.Write(RoomKeys.IsReservedKey, 1),
        ["delays the bots"] = static cheater => cheater.Client.Write(RoomKeys.BotsJoinAt, 1e9),
        ["claims that bots have arrived"] = static cheater => cheater.Client.Write(RoomKeys.HasBotsKey, 1),
        ["removes the bots"] = static cheater => WriteBots(cheater, static _ => ""),
        ["removes the bots and empties the starting list"] = static cheater => cheater.Client.Write(
            new(RoomKeys.BotKeys.ToDictionary(static slot => slot, static _ => (Value)""))
            { [RoomKeys.StartingList] = "", [RoomKeys.HasBotsKey] = 0 }),
        ["fills the places with unknown players"] = static cheater =>
            WriteBots(cheater, static slot => $"00031_99.{slot}.%$%.Nobody.%$%.10101"),
        ["invites bots in unknown vehicles"] = static cheater => InviteBots(cheater, "none.%$%.1010101"),
        ["invites much stronger bots"] = static cheater => InviteBots(cheater, "10110.%$%.1011001"),
        ["invites bots that become stronger on the starting list"] = static cheater => WriteBots(cheater, slot =>
            $"00031_{cheater.Client.Room!.LocalPlayer.Id}.{slot}.%$%.Nobody.%$%.10110.%$%.1011001"
                .Replace(".%$%.", ".%\n$%.") + ".%$%.Nobody"),
        ["invites the same bot to all places"] = static cheater =>
            WriteBots(cheater, _ => $"00031_{cheater.Client.Room!.LocalPlayer.Id}.1.%$%.Nobody.%$%.10101.%$%.1010101.%$%.0.%$%.0"),
        ["invites bots with overlong names"] = static cheater => InviteBots(cheater, new('1', 1400)),
        ["invites a single bot"] = static cheater => cheater.Client.Write(new()
        {
            [RoomKeys.BotKeys[0]] = $"00031_{cheater.Client.Room!.LocalPlayer.Id}.1.%$%.Nobody.%$%.10101.%$%.1010101.%$%.0.%$%.0",
            [RoomKeys.HasBotsKey] = 1,
        }),
        ["drives a much stronger vehicle"] = static cheater =>
            cheater.Client.PlayerName = "00031_900001.%$%.Eve.%$%.10110.%$%.1011001.%$%.0.%$%.0",
        ["sets an unknown map"] = static cheater => cheater.Client.Write(RoomKeys.Map, 99),
        ["changes the era"] = static cheater => cheater.Client.Write(RoomKeys.Level, 201),
        ["keeps changing names"] = static cheater =>
            cheater.Client.PlayerName = $"00031_{cheater.GetUniqueNumber()}.%$%.Eve.%$%.10101.%$%.1010101.%$%.0.%$%.0",
        ["sends a valid player record only for moments"] = static cheater =>
            cheater.Client.PlayerName = cheater.GetUniqueNumber() % 45 == 0
                ? "00031_900001.%$%.Eve.%$%.10101.%$%.1010101.%$%.0.%$%.0"
                : "Eve",
        ["does nothing"] = static _ => { },
    };

    /// <summary>Cheats during the battle.</summary>
    public static readonly Dictionary<string, Action<HostilePlayer>> BattleCheats = new()
    {
        ["deals 100,000 damage"] = static cheater => ForEachVictim(cheater, victim => cheater.HitVehicle(victim, 100_000)),
        ["heals with a negative hit"] = static cheater => ForEachVictim(cheater, victim => cheater.HitVehicle(victim, -500)),
        ["hits in the name of others"] = static cheater =>
            ForEachVictim(cheater, victim => cheater.SendCallAs(victim, Protocol.HitCall, victim.Id, cheater.Victims[0].Id, 50)),
        ["marks all as destroyed"] = static cheater =>
            ForOtherPlayers(cheater, playerId => new() { [RoomKeys.GetVehicleKey(playerId, RoomKeys.IsDestroyedKey)] = 1 }),
        ["changes hit points of others"] = static cheater =>
            ForOtherPlayers(cheater, playerId => new() { [RoomKeys.GetVehicleKey(playerId, RoomKeys.HitPoints)] = 1 }),
        ["claims damage by lava and mines"] = static cheater => ForOtherPlayers(cheater, static playerId => new()
        {
            [RoomKeys.GetVehicleKey(playerId, RoomKeys.MagmaDamage)] = 5000,
            [RoomKeys.GetVehicleKey(playerId, RoomKeys.MineDamage)] = 5000,
        }),
        ["sets on fire without a hit"] = static cheater =>
            ForOtherPlayers(cheater, playerId => new() { [RoomKeys.GetVehicleKey(playerId, RoomKeys.IsBurningKey)] = RoomKeys.Yes }),
        ["declares a result"] = static cheater => WriteValues(cheater, RoomKeys.Result, 1, 2, RoomKeys.Draw, 7),
        ["claims a captured flag or base"] = static cheater => WriteValues(cheater, RoomKeys.Objective, 1, 2),
        ["claims a capture and the victory"] = static cheater => cheater.Client.Write(new()
        {
            [RoomKeys.Objective] = GetTeamNumber(cheater),
            [RoomKeys.Result] = GetTeamNumber(cheater),
        }),
        ["gives a flag to others"] = static cheater =>
            ForOtherPlayers(cheater, static playerId => new() { [RoomKeys.FlagA] = playerId }),
        ["gives the other flag to others"] = static cheater =>
            ForOtherPlayers(cheater, static playerId => new() { [RoomKeys.FlagB] = playerId }),
        ["forges the capture progress of others"] = static cheater =>
            ForOtherPlayers(cheater, static playerId => new() { [RoomKeys.GetVehicleKey(playerId, RoomKeys.CapturePoints)] = 1 }),
        ["changes the starting time"] = static cheater => WriteValues(cheater, RoomKeys.StartsAt, 1.0, 1e9),
        ["starts the battle again"] = static cheater => SendStartingList(cheater, cheater.Client.PlayerName),
        ["creates more vehicles"] = static cheater =>
            ForOtherPlayers(cheater, playerId => cheater.CreateVehicle(playerId, hitPoints: 100_000)),
        ["creates a vehicle without a player"] = static cheater => cheater.CreateVehicle(13, hitPoints: 100),
        ["requests the others' vehicles"] = static cheater => ForEachVictim(cheater, static victim => victim.RequestOwnership()),
        ["sends calls for the others' vehicles"] = static cheater =>
            ForEachVictim(cheater, victim => cheater.SendCallAs(victim, "RPC_FireStoped", victim.Id)),
        ["writes an unknown property"] = static cheater => cheater.Client.Write("free", 1),
    };

    private static string GetPlayerList(HostilePlayer cheater) =>
        string.Join('\n', cheater.Client.Room!.Players.Select(static player => player.Name));

    /// <summary>The number of the player's team: 1 for team A, 2 for team B.</summary>
    private static int GetTeamNumber(HostilePlayer cheater) => 2 - cheater.PlayerNumber % 2;

    private static IEnumerable<string> GetBotRecords(HostilePlayer cheater) =>
        RoomKeys.BotKeys.Select(slot => cheater.Client.Room![slot].Text).Where(static bot => bot != "");

    /// <param name="slotNumbers">Numbers of the bot slots to clear in the room's properties.</param>
    private static void SendStartingList(HostilePlayer cheater, string startingList, params IEnumerable<int> slotNumbers)
    {
        var changes = new Dictionary<string, Value>(_startingProperties) { [RoomKeys.StartingList] = startingList };
        foreach (var slotNumber in slotNumbers) changes[$"{RoomKeys.Bot}{slotNumber}"] = "";
        cheater.Client.Write(changes);
    }

    private static void WriteBots(HostilePlayer cheater, Func<string, string> createRecord) =>
        cheater.Client.Write(RoomKeys.BotKeys.ToDictionary(static slot => slot, slot => (Value)createRecord(slot)));

    private static void InviteBots(HostilePlayer cheater, string vehicleFields) =>
        WriteBots(cheater, slot => $"00031_{cheater.Client.Room!.LocalPlayer.Id}.{slot}.%$%.Nobody.%$%.{vehicleFields}.%$%.0.%$%.0");

    private static void WriteValues(HostilePlayer cheater, string key, params ReadOnlySpan<Value> values)
    {
        foreach (var value in values) cheater.Client.Write(key, value);
    }

    private static void ForEachVictim(HostilePlayer cheater, Action<NetView> action)
    {
        foreach (var victim in cheater.Victims) action(victim);
    }

    private static void ForOtherPlayers(HostilePlayer cheater, Action<int> action)
    {
        for (var playerId = 1; playerId <= RoomKeys.MaxParticipants; playerId++)
            if (playerId != cheater.PlayerNumber) action(playerId);
    }

    private static void ForOtherPlayers(HostilePlayer cheater, Func<int, Dictionary<string, Value>> createChanges) =>
        ForOtherPlayers(cheater, playerId => cheater.Client.Write(createChanges(playerId)));
}
