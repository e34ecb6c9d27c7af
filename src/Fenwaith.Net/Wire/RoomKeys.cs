using System.Collections.Frozen;

namespace Fenwaith.Net;

/// <summary>
/// The keys and rules of all properties that a battle room can have, before and during the battle. The server rejects any other key, so new
/// ones have to be added here. Keys are short, because they are sent with every change, and never change, because clients and servers of
/// other versions know them.
/// </summary>
/// <remarks>Constants whose names begin like a question end in "Key", because they aren't the answer.</remarks>
public static class RoomKeys
{
    // Separates the number of a vehicle from the rest of the key, as in "3*hp".
    public const char VehicleSeparator = '*';

    // Properties of a new room. The level limits the vehicles.
    public const string Level = "mm", Map = "mp", StartPositions = "pg", IsWarKey = "war", IsKeptOpenKey = "kp", CreatedAt = "ct";

    // While it waits: whether slots are reserved for a platoon, the bots in the others, and the participants of the battle that begins
    public const string IsReservedKey = "ic", BotsJoinAt = "bt", HasBotsKey = "ip", Bot = "p", StartingList = "sl";

    // In the battle
    public const string StartsAt = "st", Result = "gmres";
    public const string Objective = "aim"; // the team that has reached its objective
    public const string FlagA = "flagA", FlagB = "flagB"; // the participants who carry the flags
    public const string BrokenObject = "broken", ExplodedMine = BrokenObject + "mine";

    // Properties of one vehicle. Their keys begin with its number, so they can be the same as those of the room.
    public const string SpawnedBy = "by"; // the id of the player whose client has to create it
    public const string FullHitPoints = "mhp", HitPoints = "hp", IsDestroyedKey = "isdes", WreckPosition = "rest";
    public const string IsPremiumKey = "ip";
    public const string Destroyer = "dst"; // the participant who has destroyed it
    public const string Damage = "da"; // the damage that it has done to others

    // Damage that its driver reports
    public const string MagmaDamage = "mh", MineDamage = "minh", FireDamage = "burnh", IsBurningKey = "burn_info_k";

    // What its driver has done for the team
    public const string HasWonByFlagKey = "hce", HasReturnedFlagKey = "hry", DefencePoints = "deck", CapturePoints = "capk";

    // Only set to an initial value, which is no longer read
    public const string Shots = "sh", Hits = "hi", Kills = "ki", Spotted = "se", OwnBase = "myck", EnemyBase = "enck";

    // Values of the flags that are text, such as IsBurningKey. All other flags are 1 or 0.
    public const string Yes = "True", No = "False";

    /// <summary>The result of a battle whose time was up. If a side has won, the result is the number of that side: 1 or 2.</summary>
    public const int Draw = 3;
    public const int Undecided = 4; // the result of a battle that isn't decided yet

    /// <summary>The keys of a room's bots, one for each slot that a bot can take.</summary>
    public static readonly ImmutableArray<string> BotKeys =
        [.. Enumerable.Range(0, MaxParticipants - 1).Select(static index => string.Create(CultureInfo.InvariantCulture, $"{Bot}{index}"))];

    public const int MaxParticipants = 12;
    public const int CountdownSeconds = 10; // the length of the countdown before a battle, in seconds
    public const int BattleSeconds = 900; // the maximum length of a battle, in seconds

    // The tables below have the rules that always apply. Whether a value is right at the moment is up to WaitingRules until the battle
    // begins, and to BattleRules after that. The limits are for the value of a number or the length of a text. Properties that only the
    // server writes need none. Where both are equal, clients may only write this value.
    private const int MaxDamage = 100_000, MaxListLength = MaxParticipants * (Protocol.MaxNameBytes + 1);
    private const ValueKind Integer = ValueKind.Int, Time = ValueKind.Double, Text = ValueKind.Text;
    private const AllowedWriter Server = AllowedWriter.Server, Creator = AllowedWriter.RoomCreator;
    private const AllowedWriter WaitingClient = AllowedWriter.WaitingClient, Participant = AllowedWriter.Participant;
    private const AllowedWriter Driver = AllowedWriter.Driver;
    private const Mutability WriteOnce = Mutability.WriteOnce;

    private static readonly FrozenDictionary<string, RoomKeyRule> _roomRules = CreateTable(
    [
        //  key                 writer         kind     min   max            mutability
        new(Level,              Creator,       Integer, 0,    299),
        new(Map,                Creator,       Integer, 0,    Maps.All.Length - 1),
        new(StartPositions,     Creator,       Integer, 0,    1),
        new(IsWarKey,           Creator,       Integer, 0,    1),
        new(IsKeptOpenKey,      Creator,       Integer, 0,    1),
        new(CreatedAt,          Server,        Time),

        new(IsReservedKey,      WaitingClient, Integer, 0,    1),
        new(BotsJoinAt,         WaitingClient, Time,    0,    1e12,          WriteOnce),
        new(HasBotsKey,         WaitingClient, Integer, 0,    1),
        new(StartingList,       WaitingClient, Text,    0,    MaxListLength, WriteOnce),

        new(StartsAt,           Participant,   Time,    0,    1e12,          WriteOnce),
        new(Result,             Participant,   Integer, 1,    4),
        new(Objective,          Participant,   Integer, 0,    2),
        new(FlagA,              Participant,   Integer, 0,    MaxParticipants),
        new(FlagB,              Participant,   Integer, 0,    MaxParticipants),
    ]);

    private static readonly FrozenDictionary<string, RoomKeyRule> _numberedRules = CreateTable(
    [
        new(Bot,                WaitingClient, Text,    0,    Protocol.MaxNameBytes),
        new(BrokenObject,       Participant,   Integer, -180, 180,           WriteOnce),
        new(ExplodedMine,       Participant,   Integer, 1,    1,             WriteOnce),
    ]);

    private static readonly FrozenDictionary<string, RoomKeyRule> _vehicleRules = CreateTable(
    [
        new(SpawnedBy,          Server,        Integer),
        new(FullHitPoints,      Server,        Integer),
        new(HitPoints,          Server,        Integer),
        new(IsDestroyedKey,     Server,        Integer),
        new(Destroyer,          Server,        Integer),
        new(Damage,             Server,        Integer),

        new(MagmaDamage,        Driver,        Integer, 0,    MaxDamage),
        new(MineDamage,         Driver,        Integer, 0,    MaxDamage),
        new(FireDamage,         Driver,        Integer, 0,    MaxDamage),
        new(IsBurningKey,       Driver,        Text,    0,    5),

        new(IsPremiumKey,       Driver,        Text,    0,    5,             WriteOnce),
        new(HasWonByFlagKey,    Driver,        Integer, 0,    1),
        new(HasReturnedFlagKey, Driver,        Integer, 0,    1),
        new(DefencePoints,      Driver,        Integer, 0,    1000),
        new(CapturePoints,      Driver,        Integer, 0,    100),
        new(WreckPosition,      Driver,        Text,    0,    100,           WriteOnce),
        new(Shots,              Driver,        Integer, 0,    0),
        new(Hits,               Driver,        Integer, 0,    0),
        new(Kills,              Driver,        Integer, 0,    0),
        new(Spotted,            Driver,        Integer, 0,    0),
        new(OwnBase,            Driver,        Integer, 1,    1),
        new(EnemyBase,          Driver,        Integer, 1,    1),
    ]);

    public static string GetVehicleKey(int vehicleNumber, string key) =>
        string.Create(CultureInfo.InvariantCulture, $"{vehicleNumber}{VehicleSeparator}{key}");

    /// <param name="vehicleNumber">The number of the vehicle that the key belongs to; 0 for a property of the room.</param>
    internal static RoomKeyRule? FindRule(ReadOnlySpan<char> key, out int vehicleNumber)
    {
        vehicleNumber = 0;
        var separatorIndex = key.IndexOf(VehicleSeparator);
        if (separatorIndex > 0)
        {
            var isNumber = int.TryParse(key[..separatorIndex], NumberStyles.None, CultureInfo.InvariantCulture, out vehicleNumber);
            return isNumber && vehicleNumber > 0 ? FindRule(_vehicleRules, key[(separatorIndex + 1)..]) : null;
        }
        var name = key.TrimEnd("0123456789");
        return FindRule(name.Length < key.Length ? _numberedRules : _roomRules, name);
    }

    private static RoomKeyRule? FindRule(FrozenDictionary<string, RoomKeyRule> rules, ReadOnlySpan<char> name) =>
        rules.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(name, out var rule) ? rule : null;

    private static FrozenDictionary<string, RoomKeyRule> CreateTable(RoomKeyRule[] rules) =>
        rules.ToFrozenDictionary(static rule => rule.Name);
}
