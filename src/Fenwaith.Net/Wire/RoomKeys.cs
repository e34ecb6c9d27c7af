using System.Collections.Frozen;

namespace Fenwaith.Net;

/// <summary>Who may write a property of a battle room.</summary>
public enum KeyWriter
{
    /// <summary>Only the server may write the property, and works out its value.</summary>
    Server,

    /// <summary>Only the client that creates the room may write the property, when it creates the room.</summary>
    Maker,

    /// <summary>Every client in the room may write the property until the battle begins.</summary>
    Waiting,

    /// <summary>Every player on the starting list may write the property once the battle has begun.</summary>
    Fighter,

    /// <summary>The driver of a vehicle may write the property. Its key begins with the number of that vehicle.</summary>
    Driver,
}

/// <summary>Whether a property may change once it has a value.</summary>
public enum KeyChange { Changeable, WriteOnce }

/// <summary>The rule for one property of a battle room.</summary>
/// <param name="Name">The key without its number: "hp" for the property "3*hp" of a vehicle, or "p" for a numbered property such as
/// "p7".</param>
/// <param name="Max">The highest value of a number, or the maximum length of a text.</param>
public sealed record RoomKey(
    string Name, KeyWriter Writer, ValueKind Kind,
    double Min = 0, double Max = 0, KeyChange Later = KeyChange.Changeable)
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
/// The keys and rules of all properties that a battle room can have, before and during the battle. The server rejects any other key, so new
/// ones have to be added here.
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
    public const string IsPremium = "ip", HasWonByFlag = "hce", HasSavedFlag = "hry";
    public const string Defence = "deck", Taken = "capk", Rest = "rest";
    public const string Shots = "sh", Hits = "hi", Kills = "ki", Spotted = "se", OwnBase = "myck", TheirBase = "enck";

    public const string Yes = "True", No = "False";

    /// <summary>
    /// The result of a battle that ended in a draw, because the time was up. If a side has won, the result is the number of that side:
    /// 1 or 2.
    /// </summary>
    public const int Draw = 3;

    /// <summary>The result of a battle that isn't decided yet.</summary>
    public const int Undecided = 4;

    /// <summary>The keys of a room's bots, one for each place.</summary>
    public static readonly ImmutableArray<string> Bots =
        [.. Enumerable.Range(0, Players - 1).Select(static place => string.Create(CultureInfo.InvariantCulture, $"{Bot}{place}"))];

    /// <summary>The most players and bots in a battle.</summary>
    public const int Players = 12;

    /// <summary>The length of the countdown before a battle, in seconds.</summary>
    public const int SecondsToStart = 10;

    /// <summary>The maximum length of a battle, in seconds.</summary>
    public const int BattleSeconds = 900;

    private const int MaxDamage = 100_000, MaxListLength = Players * (Wire.MaxNameBytes + 1);
    private const ValueKind Integer = ValueKind.Int, Time = ValueKind.Double, Text = ValueKind.Text;
    private const KeyWriter Server = KeyWriter.Server, Creator = KeyWriter.Maker;
    private const KeyWriter WaitingClient = KeyWriter.Waiting, Participant = KeyWriter.Fighter;
    private const KeyWriter Driver = KeyWriter.Driver;
    private const KeyChange WriteOnce = KeyChange.WriteOnce;

    private static readonly FrozenDictionary<string, RoomKey> _roomRules = CreateTable(
    [
        //  key              writer         kind     min   max            mutability
        new(Level,           Creator,       Integer, 0,    299),
        new(Map,             Creator,       Integer, 0,    Maps.All.Length - 1),
        new(Places,  Creator,       Integer, 0,    1),
        new(IsWar,           Creator,       Integer, 0,    1),
        new(IsKept,      Creator,       Integer, 0,    1),
        new(MadeAt,       Server,        Time),

        new(IsClosed,      WaitingClient, Integer, 0,    1),                    // also checked by Referee.MayWriteBeforeBattle
        new(BotsComeAt,      WaitingClient, Time,    0,    1e12,          WriteOnce), // also checked by Referee.ClampTimes
        new(HasBots,         WaitingClient, Integer, 0,    1),                    // also checked by Referee.MayWriteBeforeBattle
        new(StartingList,    WaitingClient, Text,    0,    MaxListLength, WriteOnce), // also checked by Referee.FindParticipants

        new(StartsAt,        Participant,   Time,    0,    1e12,          WriteOnce), // also checked by Referee.ClampTimes and MayStart
        new(Result,          Participant,   Integer, 1,    4),                    // also checked by Referee.MayEndWithResult
        new(Aim,       Participant,   Integer, 0,    2),                    // also checked by Referee.HasReachedObjective
        new(FlagA,           Participant,   Integer, 0,    Players),              // also checked by Referee.MayMoveFlag
        new(FlagB,           Participant,   Integer, 0,    Players),              // also checked by Referee.MayMoveFlag
    ]);

    private static readonly FrozenDictionary<string, RoomKey> _numberedRules = CreateTable(
    [
        new(Bot,             WaitingClient, Text,    0,    Wire.MaxNameBytes),    // also checked by Referee.MayChangeBot
        new(Broken,    Participant,   Integer, -180, 180,           WriteOnce),
        new(BurstMine,    Participant,   Integer, 1,    1,             WriteOnce),
    ]);

    private static readonly FrozenDictionary<string, RoomKey> _vehicleRules = CreateTable(
    [
        new(SpawnedBy,       Server,        Integer),
        new(FullHitPoints,   Server,        Integer),
        new(HitPoints,       Server,        Integer),
        new(IsDestroyed,     Server,        Integer),
        new(Destroyer,       Server,        Integer),
        new(Damage,          Server,        Integer),

        new(Magma,           Driver,        Integer, 0,    MaxDamage),
        new(Mine,            Driver,        Integer, 0,    MaxDamage),
        new(Fire,            Driver,        Integer, 0,    MaxDamage),
        new(Burns,       Driver,        Text,    0,    5),                    // also checked by Referee.MaySetOnFire

        new(IsPremium,       Driver,        Text,    0,    5,             WriteOnce),
        new(HasWonByFlag,    Driver,        Integer, 0,    1),
        new(HasSavedFlag, Driver,        Integer, 0,    1),
        new(Defence,   Driver,        Integer, 0,    1000),
        new(Taken,   Driver,        Integer, 0,    100),
        new(Rest,   Driver,        Text,    0,    100,           WriteOnce), // also checked by Referee.MayWriteWreckPosition
        new(Shots,           Driver,        Integer, 0,    0),
        new(Hits,            Driver,        Integer, 0,    0),
        new(Kills,           Driver,        Integer, 0,    0),
        new(Spotted,         Driver,        Integer, 0,    0),
        new(OwnBase,         Driver,        Integer, 1,    1),
        new(TheirBase,       Driver,        Integer, 1,    1),
    ]);

    /// <summary>Returns the key for a property of one vehicle.</summary>
    public static string ForVehicle(int vehicle, string name) =>
        string.Create(CultureInfo.InvariantCulture, $"{vehicle}{VehicleSeparator}{name}");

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

    private static FrozenDictionary<string, RoomKey> CreateTable(RoomKey[] rows) =>
        rows.ToFrozenDictionary(static row => row.Name);
}
