using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A room for a battle that doesn't exist yet.</summary>
/// <param name="Level">Only players of this matchmaking level can join.</param>
internal sealed record NewRoom(int Level, int MapIndex)
{
    public string Name { get; init; } = "";

    /// <summary>Whether players outside the room see it on the server's list.</summary>
    public bool IsVisible { get; init; } = true;

    public int MaxPlayers { get; init; } = AppConstant.MaxGamePlayers;
}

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
    public Dictionary<string, Value> GetSuitableProperties() => GetOpenProperties(OwnLevel);

    private int OwnLevel => Matchmaking.GetLevel(ParticipantRecord.Parse(client.PlayerName).VehicleId);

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
    /// <param name="mapIndex">Index of the required map. Null for any map.</param>
    public void JoinOrCreate(int? mapIndex)
    {
        var level = OwnLevel;
        var expectedProperties = GetOpenProperties(level);
        if (mapIndex is { } requiredMap) expectedProperties[RoomKeys.Map] = requiredMap;
        Log.Info("JoinRandomRoom with: " + string.Join(", ", expectedProperties));
        var newRoom = new NewRoom(level, mapIndex ?? MapChoice.ChooseOtherMap());
        client.JoinRandomOrCreateRoom(expectedProperties, CreateSettings(newRoom, GetOpenProperties(level)));
    }

    public void Create(string name, bool isVisible, int maxPlayers)
    {
        var newRoom = new NewRoom(OwnLevel, MapChoice.ChooseOtherMap()) { Name = name, IsVisible = isVisible, MaxPlayers = maxPlayers };
        client.CreateRoom(CreateSettings(newRoom, GetOpenProperties(newRoom.Level)));
    }

    /// <summary>
    /// Finds or creates a room for a platoon. The leader then leaves the room again to fetch the teammate. A new room stays open in the
    /// meantime, even though it is empty.
    /// </summary>
    public void JoinOrCreateForPlatoon(int level)
    {
        Log.Info("JoinRandomRoomForTeamPlay");
        var newProperties = GetOpenProperties(level);
        newProperties[RoomKeys.IsKeptOpenKey] = 1;
        client.JoinRandomOrCreateRoom(GetOpenProperties(level), CreateSettings(new(level, MapChoice.ChooseMap()), newProperties));
    }

    /// <summary>Joins a platoon's room, which stays closed to others until its lobby opens it.</summary>
    public void JoinOrCreatePlatoonRoom(string name, int level)
    {
        var newRoom = new NewRoom(level, MapChoice.ChooseMap()) { Name = name };
        client.JoinOrCreateRoom(CreateSettings(newRoom, GetClosedProperties(level)));
    }

    /// <summary>Joins the room in which the clan's team meets the opposing one.</summary>
    public void JoinOrCreateWarRoom(NewRoom warRoom)
    {
        var properties = GetClosedProperties(warRoom.Level);
        properties[RoomKeys.IsWarKey] = 1;
        client.JoinOrCreateRoom(CreateSettings(warRoom, properties));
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

    private static RoomSettings CreateSettings(NewRoom room, Dictionary<string, Value> properties)
    {
        properties[RoomKeys.Map] = room.MapIndex;
        properties[RoomKeys.StartPositions] = MapChoice.ChooseStartPositions();
        properties[RoomKeys.HasBotsKey] = 0;
        return new()
        {
            Name = room.Name,
            IsVisible = room.IsVisible,
            MaxPlayers = room.MaxPlayers,
            Properties = properties,
            LobbyKeys = _lobbyKeys,
        };
    }
}

/// <summary>Chooses the map of a new room.</summary>
internal static class MapChoice
{
    private const int MaxAttempts = 5;

    /// <summary>Picks a random map. Makes a few attempts to avoid the map of the last battle.</summary>
    /// <returns>Index into <see cref="AppConstant.SceneGames"/>.</returns>
    public static int ChooseOtherMap()
    {
        for (var attempt = 0; attempt < MaxAttempts; attempt++)
            if (ChooseMap() is var mapIndex && mapIndex != GameConfig.MapId) return mapIndex;
        return ChooseMap();
    }

    /// <summary>Picks a random map, unless a clan war or a tester has already selected one.</summary>
    /// <returns>Index into <see cref="AppConstant.SceneGames"/>.</returns>
    public static int ChooseMap()
    {
        if (TeamPlay.IsBrigadeWar) return TeamPlay.MapID;
        var betaMapIndex = AppManager.IsBetaTesting ? Array.IndexOf(AppConstant.SceneGames, UserSettings.Instance.BetaScene) : -1;
        if (betaMapIndex >= 0) return betaMapIndex;
        var mapIndex = Dice.NextInteger(0, AppConstant.SceneGames.Length);
        Log.Info($"RandomMapId  '{mapIndex}'");
        return mapIndex;
    }

    /// <summary>Picks one of the map's two groups of start positions.</summary>
    public static int ChooseStartPositions() =>
        AppManager.IsBetaTesting ? UserSettings.Instance.BetaStartPositionsGroup : Dice.NextInteger(0, 2);
}
