namespace Fenwaith.Net;

/// <summary>
/// The keys of all properties that a battle room can have, before and during the battle. Each also needs a rule in
/// <see cref="RoomKeyRules"/>. Keys are short, because they are sent with every change, and never change, because clients
/// and servers of other versions know them.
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

    public static string GetVehicleKey(int vehicleNumber, string key) =>
        string.Create(CultureInfo.InvariantCulture, $"{vehicleNumber}{VehicleSeparator}{key}");
}
