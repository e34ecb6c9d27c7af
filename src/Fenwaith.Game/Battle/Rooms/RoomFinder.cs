using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Joins a room with suitable opponents, or creates one.</summary>
internal sealed class RoomFinder(RoomClient client)
{
    private const int VisibleBotSlots = 10;

    /// <summary>Properties of a room that clients outside it can see.</summary>
    private static readonly string[] _lobbyKeys =
    [
        RoomKeys.Map, RoomKeys.Level, RoomKeys.IsReservedKey, RoomKeys.StartingList, RoomKeys.CreatedAt, RoomKeys.HasBotsKey,
        .. RoomKeys.BotKeys.Take(VisibleBotSlots),
    ];

    /// <summary>The properties that a room must have to match this player.</summary>
    public Dictionary<string, Value> GetSuitableProperties() =>
        GetOpenProperties(Matchmaking.GetLevel(ParticipantRecord.Parse(client.PlayerName).VehicleId));

    public void JoinRandom()
    {
        var expectedProperties = GetSuitableProperties();
        Log.Info("JoinRandomRoom with: " + string.Join(", ", expectedProperties));
        client.JoinRandomRoom(expectedProperties);
    }

    /// <summary>Joins a room that has no bot host yet.</summary>
    /// <param name="isAnyLevel">Whether the players in the room can be of any level.</param>
    public void JoinAsBotHost(bool isAnyLevel)
    {
        var expectedProperties = GetSuitableProperties();
        if (isAnyLevel) expectedProperties.Remove(RoomKeys.Level);
        expectedProperties[RoomKeys.HasBotsKey] = 0;
        client.JoinRandomRoom(expectedProperties);
    }

    /// <summary>
    /// Joins a room that matches this player, or creates one. Players who press Play at the same time end up in the same room.
    /// </summary>
    /// <param name="mapIndex">Index of the required map. -1 for any map.</param>
    public void JoinOrCreate(int maxPlayers, int mapIndex)
    {
        var expectedProperties = GetSuitableProperties();
        if (mapIndex >= 0) expectedProperties[RoomKeys.Map] = mapIndex;
        Log.Info("JoinRandomRoom with: " + string.Join(", ", expectedProperties));
        var newMapIndex = mapIndex >= 0 ? mapIndex : MapChoice.ChooseOtherMap();
        client.JoinRandomOrCreateRoom(expectedProperties, CreateSettings("", maxPlayers, GetSuitableProperties(), newMapIndex));
    }

    public void Create(string name, bool isVisible, int maxPlayers) =>
        client.CreateRoom(CreateSettings(name, maxPlayers, GetSuitableProperties(), MapChoice.ChooseOtherMap(), isVisible));

    /// <summary>
    /// Finds or creates a room for a platoon. The leader then leaves the room again to fetch the teammate. A new room stays open in the
    /// meantime, even though it is empty.
    /// </summary>
    public void JoinOrCreateForPlatoon(int level)
    {
        Log.Info("JoinRandomRoomForTeamPlay");
        var newProperties = GetOpenProperties(level);
        newProperties[RoomKeys.IsKeptOpenKey] = 1;
        client.JoinRandomOrCreateRoom(
            GetOpenProperties(level), CreateSettings("", AppConstant.MaxGamePlayers, newProperties, MapChoice.ChooseMap()));
    }

    /// <summary>Joins a platoon's room, which stays closed to others until its lobby opens it.</summary>
    public void JoinOrCreatePlatoonRoom(string name, bool isVisible, int maxPlayers, int level) =>
        client.JoinOrCreateRoom(CreateSettings(name, maxPlayers, GetClosedProperties(level), MapChoice.ChooseMap(), isVisible));

    /// <summary>Joins the room in which the clan's team meets the opposing one.</summary>
    public void JoinOrCreateWarRoom(string name, bool isVisible, int maxPlayers, int level, int mapIndex)
    {
        var properties = GetClosedProperties(level);
        properties[RoomKeys.IsWarKey] = 1;
        client.JoinOrCreateRoom(CreateSettings(name, maxPlayers, properties, mapIndex, isVisible));
    }

    private static Dictionary<string, Value> GetOpenProperties(int level) => new()
    {
        [RoomKeys.Level] = level,
        [RoomKeys.IsReservedKey] = 0,
        [RoomKeys.StartingList] = "",
    };

    private static Dictionary<string, Value> GetClosedProperties(int level)
    {
        var properties = GetOpenProperties(level);
        properties[RoomKeys.IsReservedKey] = 1;
        return properties;
    }

    private static RoomSettings CreateSettings(
        string name, int maxPlayers, Dictionary<string, Value> properties, int mapIndex, bool isVisible = true)
    {
        properties[RoomKeys.Map] = mapIndex;
        properties[RoomKeys.StartPositions] = MapChoice.ChooseStartPositions();
        properties[RoomKeys.HasBotsKey] = 0;
        return new() { Name = name, IsVisible = isVisible, MaxPlayers = maxPlayers, Properties = properties, LobbyKeys = _lobbyKeys };
    }
}
