using System.Collections.Frozen;

namespace Fenwaith.Net;

/// <summary>Who may write a key of a battle's room.</summary>
public enum KeyWriter
{
    /// <summary>Nobody: the server finds out by itself.</summary>
    Server,

    /// <summary>Whoever makes the room, and nobody after him.</summary>
    Maker,

    /// <summary>Everybody in the room, until the battle begins.</summary>
    Waiting,

    /// <summary>Everybody on the starting list, once the battle has begun.</summary>
    Fighter,

    /// <summary>Whoever drives the vehicle with whose number the key begins.</summary>
    Driver,
}

/// <summary>What may follow a value that the room holds.</summary>
public enum KeyChange { Anything, Nothing }

/// <summary>What a battle's room may hold under a key.</summary>
/// <param name="Name">Of a vehicle's key, what follows its number; of a numbered one, what stands before the number.</param>
/// <param name="Most">Of a text, its letters.</param>
public sealed record RoomKey(
    string Name, KeyWriter Writer, ValueKind Kind,
    double Least = 0, double Most = 0, KeyChange Later = KeyChange.Anything)
{
    /// <summary>Whether the value fits, whoever writes it.</summary>
    internal bool Fits(Value value) => value.Kind == Kind && Kind switch
    {
        ValueKind.Int => value.Int >= Least && value.Int <= Most,
        ValueKind.Double => value.Double >= Least && value.Double <= Most,
        ValueKind.Text => value.Text.Length <= Most,
        _ => true,
    };
}

/// <summary>
/// All keys of the rooms in which players wait for a battle and fight it.
/// The server lets nothing else through, so whoever gives the game a new key adds it here.
/// Some have a rule besides: it stands in the method of the server's battle that is named beside them.
/// </summary>
public static class RoomKeys
{
    public const char OfVehicle = '*';

    public const string Level = "mm", Map = "mp", Places = "pg", IsWar = "war", IsKept = "kp", MadeAt = "ct";
    public const string IsClosed = "ic", BotsComeAt = "bt", HasBots = "ip", Bot = "p", StartingList = "sl";
    public const string StartsAt = "st", Result = "gmres", Aim = "aim", FlagA = "flagA", FlagB = "flagB";
    public const string Broken = "broken", BurstMine = Broken + "mine";

    public const string BroughtBy = "by", FullHitPoints = "mhp", HitPoints = "hp", IsDestroyed = "isdes", Destroyer = "dst", Damage = "da";
    public const string Magma = "mh", Mine = "minh", Fire = "burnh", Burns = "burn_info_k";
    public const string IsPremium = "ip", HasWonByFlag = "hce", HasSavedFlag = "hry", Defence = "deck", Taken = "capk", Rest = "rest";
    public const string Shots = "sh", Hits = "hi", Kills = "ki", Spotted = "se", OwnBase = "myck", TheirBase = "enck";

    public const string Yes = "True", No = "False";

    /// <summary>
    /// The result of a battle that nobody has won in time, and one that is none yet. The others are 1 and 2, for the sides.
    /// </summary>
    public const int Draw = 3, Undecided = 4;

    /// <summary>The places for bots.</summary>
    public static readonly ImmutableArray<string> Bots =
        [.. Enumerable.Range(0, Players - 1).Select(static place => string.Create(CultureInfo.InvariantCulture, $"{Bot}{place}"))];

    /// <summary>Places on a starting list.</summary>
    public const int Players = 12;

    /// <summary>Seconds of the countdown, and of a battle.</summary>
    public const int SecondsToStart = 10, BattleSeconds = 900;

    private const int MostHarm = 100_000, FullList = Players * (Wire.NameBytes + 1);
    private const ValueKind Whole = ValueKind.Int, Seconds = ValueKind.Double, Text = ValueKind.Text;
    private const KeyWriter Server = KeyWriter.Server, Maker = KeyWriter.Maker, Waiting = KeyWriter.Waiting;
    private const KeyWriter Fighter = KeyWriter.Fighter, Driver = KeyWriter.Driver;
    private const KeyChange Nothing = KeyChange.Nothing;

    private static readonly FrozenDictionary<string, RoomKey> _ofRoom = Table(
    [
        //  key            writer   kind     least  most       later     rule besides
        new(Level,         Maker,   Whole,   0,     299),
        new(Map,           Maker,   Whole,   0,     Maps.All.Length - 1),
        new(Places,        Maker,   Whole,   0,     1),
        new(IsWar,         Maker,   Whole,   0,     1),
        new(IsKept,        Maker,   Whole,   0,     1),
        new(MadeAt,        Server,  Seconds),

        new(IsClosed,      Waiting, Whole,   0,     1),                  // MayPrepare
        new(BotsComeAt,    Waiting, Seconds, 0,     1e12,      Nothing), // SetClocks
        new(HasBots,       Waiting, Whole,   0,     1),                  // MayPrepare
        new(StartingList,  Waiting, Text,    0,     FullList,  Nothing), // FindSeats

        new(StartsAt,      Fighter, Seconds, 0,     1e12,      Nothing), // SetClocks, MayStart
        new(Result,        Fighter, Whole,   1,     4),                  // MayEndAs
        new(Aim,           Fighter, Whole,   0,     2),                  // HasReachedAim
        new(FlagA,         Fighter, Whole,   0,     Players),            // MayMoveFlag
        new(FlagB,         Fighter, Whole,   0,     Players),            // MayMoveFlag
    ]);

    private static readonly FrozenDictionary<string, RoomKey> _numbered = Table(
    [
        new(Bot,           Waiting, Text,    0,     Wire.NameBytes),     // MayChangeBot
        new(Broken,        Fighter, Whole,   -180,  180,       Nothing),
        new(BurstMine,     Fighter, Whole,   1,     1,         Nothing),
    ]);

    private static readonly FrozenDictionary<string, RoomKey> _ofVehicle = Table(
    [
        new(BroughtBy,     Server,  Whole),
        new(FullHitPoints, Server,  Whole),
        new(HitPoints,     Server,  Whole),
        new(IsDestroyed,   Server,  Whole),
        new(Destroyer,     Server,  Whole),
        new(Damage,        Server,  Whole),

        new(Magma,         Driver,  Whole,   0,     MostHarm),
        new(Mine,          Driver,  Whole,   0,     MostHarm),
        new(Fire,          Driver,  Whole,   0,     MostHarm),
        new(Burns,         Driver,  Text,    0,     5),                  // MaySetOnFire

        new(IsPremium,     Driver,  Text,    0,     5,         Nothing),
        new(HasWonByFlag,  Driver,  Whole,   0,     1),
        new(HasSavedFlag,  Driver,  Whole,   0,     1),
        new(Defence,       Driver,  Whole,   0,     1000),
        new(Taken,         Driver,  Whole,   0,     100),
        new(Rest,          Driver,  Text,    0,     100,       Nothing), // MaySayWhereItRests
        new(Shots,         Driver,  Whole,   0,     0),
        new(Hits,          Driver,  Whole,   0,     0),
        new(Kills,         Driver,  Whole,   0,     0),
        new(Spotted,       Driver,  Whole,   0,     0),
        new(OwnBase,       Driver,  Whole,   1,     1),
        new(TheirBase,     Driver,  Whole,   1,     1),
    ]);

    /// <summary>A vehicle's key.</summary>
    public static string Of(int vehicle, string name) => string.Create(CultureInfo.InvariantCulture, $"{vehicle}{OfVehicle}{name}");

    /// <summary>The row of a key, if it has one.</summary>
    /// <param name="vehicle">Whose it is; 0 for a key of the room.</param>
    internal static RoomKey? Find(ReadOnlySpan<char> key, out int vehicle)
    {
        vehicle = 0;
        if (key.IndexOf(OfVehicle) is > 0 and var end)
        {
            var isNumber = int.TryParse(key[..end], NumberStyles.None, CultureInfo.InvariantCulture, out vehicle);
            return isNumber && vehicle > 0 ? Find(_ofVehicle, key[(end + 1)..]) : null;
        }
        var name = key.TrimEnd("0123456789");
        return Find(name.Length < key.Length ? _numbered : _ofRoom, name);
    }

    private static RoomKey? Find(FrozenDictionary<string, RoomKey> table, ReadOnlySpan<char> name) =>
        table.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(name, out var key) ? key : null;

    private static FrozenDictionary<string, RoomKey> Table(RoomKey[] rows) => rows.ToFrozenDictionary(static row => row.Name);
}
