using System.Collections.Frozen;

namespace Fenwaith.Net;

/// <summary>Who may write a property of a battle room.</summary>
public enum KeyWriter
{
    /// <summary>Only the server, which works out the value itself.</summary>
    Server,

    /// <summary>Only the client that creates the room, at the moment of its creation.</summary>
    Maker,

    /// <summary>Every client in the room, until the battle begins.</summary>
    Waiting,

    /// <summary>Every player on the starting list, once the battle has begun.</summary>
    Fighter,

    /// <summary>The driver of the vehicle whose number the key begins with.</summary>
    Driver,
}

/// <summary>Whether a property may change once it has a value.</summary>
public enum KeyChange { Anything, Nothing }

/// <summary>The rule for one property of a battle room.</summary>
/// <param name="Name">The key without its number: "hp" for a vehicle's property such as "3*hp", "p" for a numbered one such as
/// "p7".</param>
/// <param name="Max">The highest number, or the maximum length of a text.</param>
public sealed record RoomKey(
    string Name, KeyWriter Writer, ValueKind Kind,
    double Min = 0, double Max = 0, KeyChange Later = KeyChange.Anything)
{
    /// <summary>Whether the value has the right type and is within the limits, no matter who writes it.</summary>
    internal bool IsValid(Value value) => value.Kind == Kind && Kind switch
    {
        ValueKind.Int => value.Int >= Min && value.Int <= Max,
        ValueKind.Double => value.Double >= Min && value.Double <= Max,
        ValueKind.Text => value.Text.Length <= Max,
        _ => true,
    };
}

/// <summary>
/// All properties of battle rooms, including the time before the battle. The server rejects any other key, so new ones have to be added
/// here. Some have an additional rule: the comment beside them names the method of <see cref="Referee"/> that checks it.
/// </summary>
public static class RoomKeys
{
    public const char VehicleSeparator = '*';

    public const string Level = "mm", Map = "mp", Places = "pg", IsWar = "war", IsKept = "kp", MadeAt = "ct";
    public const string IsClosed = "ic", BotsComeAt = "bt", HasBots = "ip", Bot = "p", StartingList = "sl";
    public const string StartsAt = "st", Result = "gmres", Aim = "aim", FlagA = "flagA", FlagB = "flagB";
    public const string Broken = "broken", BurstMine = Broken + "mine";

    public const string SpawnedBy = "by", FullHitPoints = "mhp", HitPoints = "hp", IsDestroyed = "isdes", Destroyer = "dst", Damage = "da";
    public const string Magma = "mh", Mine = "minh", Fire = "burnh", Burns = "burn_info_k";
    public const string IsPremium = "ip", HasWonByFlag = "hce", HasSavedFlag = "hry", Defence = "deck", Taken = "capk", Rest = "rest";
    public const string Shots = "sh", Hits = "hi", Kills = "ki", Spotted = "se", OwnBase = "myck", TheirBase = "enck";

    public const string Yes = "True", No = "False";

    /// <summary>
    /// Results of a battle: a draw because the time is up, and not decided yet. The other results, 1 and 2, are the number of the winning
    /// side.
    /// </summary>
    public const int Draw = 3, Undecided = 4;

    /// <summary>The keys of a room's bots, one for each place.</summary>
    public static readonly ImmutableArray<string> Bots =
        [.. Enumerable.Range(0, Players - 1).Select(static place => string.Create(CultureInfo.InvariantCulture, $"{Bot}{place}"))];

    /// <summary>The most players and bots in a battle.</summary>
    public const int Players = 12;

    /// <summary>The length of the countdown and of a battle, in seconds.</summary>
    public const int SecondsToStart = 10, BattleSeconds = 900;

    private const int MaxDamage = 100_000, FullList = Players * (Wire.MaxNameBytes + 1);
    private const ValueKind Whole = ValueKind.Int, Seconds = ValueKind.Double, Text = ValueKind.Text;
    private const KeyWriter Server = KeyWriter.Server, Maker = KeyWriter.Maker, Waiting = KeyWriter.Waiting;
    private const KeyWriter Fighter = KeyWriter.Fighter, Driver = KeyWriter.Driver;
    private const KeyChange Nothing = KeyChange.Nothing;

    private static readonly FrozenDictionary<string, RoomKey> _roomRules = CreateTable(
    [
        //  key            writer   kind     least  most       later     further rule
        new(Level,         Maker,   Whole,   0,     299),
        new(Map,           Maker,   Whole,   0,     Maps.All.Length - 1),
        new(Places,        Maker,   Whole,   0,     1),
        new(IsWar,         Maker,   Whole,   0,     1),
        new(IsKept,        Maker,   Whole,   0,     1),
        new(MadeAt,        Server,  Seconds),

        new(IsClosed,      Waiting, Whole,   0,     1),                  // MayWriteBeforeBattle
        new(BotsComeAt,    Waiting, Seconds, 0,     1e12,      Nothing), // ClampTimes
        new(HasBots,       Waiting, Whole,   0,     1),                  // MayWriteBeforeBattle
        new(StartingList,  Waiting, Text,    0,     FullList,  Nothing), // FindParticipants

        new(StartsAt,      Fighter, Seconds, 0,     1e12,      Nothing), // ClampTimes, MayStart
        new(Result,        Fighter, Whole,   1,     4),                  // MayEndAs
        new(Aim,           Fighter, Whole,   0,     2),                  // HasReachedAim
        new(FlagA,         Fighter, Whole,   0,     Players),            // MayMoveFlag
        new(FlagB,         Fighter, Whole,   0,     Players),            // MayMoveFlag
    ]);

    private static readonly FrozenDictionary<string, RoomKey> _numberedRules = CreateTable(
    [
        new(Bot,           Waiting, Text,    0,     Wire.MaxNameBytes),     // MayChangeBot
        new(Broken,        Fighter, Whole,   -180,  180,       Nothing),
        new(BurstMine,     Fighter, Whole,   1,     1,         Nothing),
    ]);

    private static readonly FrozenDictionary<string, RoomKey> _vehicleRules = CreateTable(
    [
        new(SpawnedBy,     Server,  Whole),
        new(FullHitPoints, Server,  Whole),
        new(HitPoints,     Server,  Whole),
        new(IsDestroyed,   Server,  Whole),
        new(Destroyer,     Server,  Whole),
        new(Damage,        Server,  Whole),

        new(Magma,         Driver,  Whole,   0,     MaxDamage),
        new(Mine,          Driver,  Whole,   0,     MaxDamage),
        new(Fire,          Driver,  Whole,   0,     MaxDamage),
        new(Burns,         Driver,  Text,    0,     5),                  // MaySetOnFire

        new(IsPremium,     Driver,  Text,    0,     5,         Nothing),
        new(HasWonByFlag,  Driver,  Whole,   0,     1),
        new(HasSavedFlag,  Driver,  Whole,   0,     1),
        new(Defence,       Driver,  Whole,   0,     1000),
        new(Taken,         Driver,  Whole,   0,     100),
        new(Rest,          Driver,  Text,    0,     100,       Nothing), // MayWriteWreckPosition
        new(Shots,         Driver,  Whole,   0,     0),
        new(Hits,          Driver,  Whole,   0,     0),
        new(Kills,         Driver,  Whole,   0,     0),
        new(Spotted,       Driver,  Whole,   0,     0),
        new(OwnBase,       Driver,  Whole,   1,     1),
        new(TheirBase,     Driver,  Whole,   1,     1),
    ]);

    /// <summary>The key of a vehicle's property.</summary>
    public static string ForVehicle(int vehicle, string name) => string.Create(CultureInfo.InvariantCulture, $"{vehicle}{VehicleSeparator}{name}");

    /// <summary>Finds the rule for a key; null if there is none.</summary>
    /// <param name="vehicle">The number of the vehicle that the key belongs to; 0 for a property of the room.</param>
    internal static RoomKey? Find(ReadOnlySpan<char> key, out int vehicle)
    {
        vehicle = 0;
        if (key.IndexOf(VehicleSeparator) is > 0 and var end)
        {
            var isNumber = int.TryParse(key[..end], NumberStyles.None, CultureInfo.InvariantCulture, out vehicle);
            return isNumber && vehicle > 0 ? Find(_vehicleRules, key[(end + 1)..]) : null;
        }
        var name = key.TrimEnd("0123456789");
        return Find(name.Length < key.Length ? _numberedRules : _roomRules, name);
    }

    private static RoomKey? Find(FrozenDictionary<string, RoomKey> table, ReadOnlySpan<char> name) =>
        table.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(name, out var key) ? key : null;

    private static FrozenDictionary<string, RoomKey> CreateTable(RoomKey[] rows) => rows.ToFrozenDictionary(static row => row.Name);
}
