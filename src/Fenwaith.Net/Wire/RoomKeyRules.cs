using System.Collections.Frozen;
using static Fenwaith.Net.RoomKeys;

namespace Fenwaith.Net;

/// <summary>Who may write which property of a battle room, and with which values. All others are rejected.</summary>
/// <remarks>
/// These rules always apply. Whether a value is right at the moment is up to <see cref="WaitingRules"/> until the
/// battle begins, and to <see cref="BattleRules"/> after that.
/// </remarks>
internal static class RoomKeyRules
{
    // The limits are for the value of a number or the length of a text. Properties that only the server writes need
    // none. Where the minimum and the maximum are equal, clients may only write this value.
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

    /// <param name="vehicleNumber">The vehicle that the key belongs to; 0 for a property of the room.</param>
    public static RoomKeyRule? Find(ReadOnlySpan<char> key, out int vehicleNumber)
    {
        vehicleNumber = 0;
        var separatorIndex = key.IndexOf(VehicleSeparator);
        if (separatorIndex > 0)
        {
            var isNumber = int.TryParse(
                key[..separatorIndex], NumberStyles.None, CultureInfo.InvariantCulture, out vehicleNumber);
            return isNumber && vehicleNumber > 0 ? Find(_vehicleRules, key[(separatorIndex + 1)..]) : null;
        }
        var name = key.TrimEnd("0123456789");
        return Find(name.Length < key.Length ? _numberedRules : _roomRules, name);
    }

    private static RoomKeyRule? Find(FrozenDictionary<string, RoomKeyRule> rules, ReadOnlySpan<char> name) =>
        rules.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(name, out var rule) ? rule : null;

    private static FrozenDictionary<string, RoomKeyRule> CreateTable(RoomKeyRule[] rules) =>
        rules.ToFrozenDictionary(static rule => rule.Name);
}
