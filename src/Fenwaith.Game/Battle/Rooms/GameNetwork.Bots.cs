using Fenwaith.Net;

namespace Fenwaith.Game;

// The bots in a room: which slots they take, and which clients spawn and drive them.
public static partial class GameNetwork
{
    private static readonly string[] _botSlots = [.. RoomKeys.BotKeys];

    /// <summary>The records of the room's bots.</summary>
    public static string[] LobbyAiPlayers => Client.Room is { } room
        ? [.. _botSlots.Select(slot => room[slot].Text).Where(static record => record != "")]
        : [];

    public static int LobbyAiPlayerCount => LobbyAiPlayers.Length;

    public static string? GetFreeRoomAiPlayerParam() =>
        Client.Room is { } room ? Array.Find(_botSlots, slot => room[slot].Text == "") : null;

    public static void SetRoomAiPlayer(Room room, string slotKey, string botRecord) => Client.Write(slotKey, botRecord);

    /// <summary>
    /// Fills free slots in the room with bots that this client will drive. Slots that another client has just filled stay as they are.
    /// </summary>
    internal static void SetRoomAiPlayers(Room room, IEnumerable<string> bots)
    {
        var freeSlots = _botSlots.Where(slot => room[slot].Text == "");
        var changes = freeSlots.Zip(bots).ToDictionary(static pair => pair.First, static pair => (Value)pair.Second);
        changes[RoomParam_IsAiPlayer] = 1;
        Client.Write(changes, new() { [RoomParam_IsAiPlayer] = room[RoomParam_IsAiPlayer], [RoomParam_StartingList] = "" });
    }

    public static void CloseRoomForNewAiPlayers(Room room) => Client.Write(RoomParam_IsAiPlayer, 1);

    /// <summary>
    /// Frees the slots of bots whose host left before the battle, because nobody would drive them. If no bots remain, another host can take
    /// over.
    /// </summary>
    private static void RemoveBotsWithoutHost()
    {
        if (!IsMaster || Client.Room is not { } room) return;
        var takenSlots = _botSlots.Where(slot => room[slot].Text != "").ToArray();
        var abandonedSlots = takenSlots.Where(slot => room.Find(PlayerNames.GetBotHostId(room[slot].Text)) == null).ToArray();
        if (abandonedSlots.Length == 0) return;
        var changes = abandonedSlots.ToDictionary(static slot => slot, static _ => (Value)"");
        if (abandonedSlots.Length == takenSlots.Length) changes[RoomParam_IsAiPlayer] = 0;
        // The server rejects this write if another client starts the battle or fills a slot at the same moment.
        Client.Write(changes, new(abandonedSlots.ToDictionary(static slot => slot, slot => room[slot])) { [RoomParam_StartingList] = "" });
    }

    /// <summary>Whether this client drives the bot.</summary>
    internal static bool IsOwnBot(string botRecord) => PlayerNames.GetBotHostId(botRecord) == NetPlayerId;

    /// <summary>
    /// Whether a participant is a bot. This includes the vehicle of a bot host, although the host joins the room like a player.
    /// </summary>
    /// <param name="playerId">The participant's number on the starting list.</param>
    internal static bool IsBot(int playerId) =>
        GameConfig.startingList is { } startingList && (startingList.GetTeamID(playerId) == BotHostPlatoonId
            || LobbyAiPlayers.Any(bot => startingList.Has(bot) && startingList.GetPlayerId(bot) == playerId));

    /// <summary>Whether the client that has to spawn a vehicle is in the room.</summary>
    /// <param name="playerId">The participant's number on the starting list.</param>
    internal static bool IsSpawnerInRoom(int playerId) => Client.Room is { } room && room.Find(GetSpawnerActor(room, playerId)) != null;

    /// <summary>Whether this client has to spawn a vehicle if the client responsible for it doesn't.</summary>
    internal static bool IsSubstituteSpawner(int playerId)
    {
        if (Client.Room is not { } room) return false;
        var substitutePlayer = room.Players.FirstOrDefault(player => player.Id != GetSpawnerActor(room, playerId));
        return substitutePlayer is { IsLocal: true };
    }

    /// <summary>The bots that this client has to spawn and drive in the battle.</summary>
    internal static IEnumerable<GCPlayer> GetBotsToSpawn(Room room, StartingList startingList) => startingList.All
        .Where(static record => record != NetPlayerName)
        .Select(startingList.GetPlayer)
        .Where(player => GetSpawnerActor(room, player.ID) == NetPlayerId);

    /// <summary>Actor number of the client that spawns a vehicle.</summary>
    private static int GetSpawnerActor(Room room, int playerId) => room[RoomKeys.GetVehicleKey(playerId, RoomKeys.SpawnedBy)].Int;
}
