namespace Fenwaith.Game;

/// <summary>Joins a room with suitable opponents, or creates one: for single players, bot hosts, platoons and clan wars.</summary>
internal sealed class RoomFinder(RoomClient client)
{
    private const int VisibleBotSlots = 10;

    /// <summary>Properties of a room that clients outside it can see.</summary>
    private static readonly string[] _lobbyKeys =
    [
        RoomKeys.Map, RoomKeys.Level, RoomKeys.IsReservedKey, RoomKeys.StartingList, RoomKeys.CreatedAt, RoomKeys.HasBotsKey,
        .. RoomKeys.BotKeys.Take(VisibleBotSlots),
    ];

    /// <summary>The level of the player's vehicle. The client's name is the player's record, which contains the vehicle.</summary>
    private int OwnLevel => Matchmaking.GetLevel(ParticipantRecord.Parse(client.PlayerName).VehicleId);
    public Dictionary<string, Value> GetExpectedProperties() => CreateProperties(OwnLevel, isReserved: false);

    public void JoinRandom()
    {
        var expectedProperties = GetExpectedProperties();
        Log.Info("JoinRandomRoom with: " + string.Join(", ", expectedProperties));
        client.JoinRandomRoom(expectedProperties);
    }

    /// <summary>Joins a room that has no bot host yet.</summary>
    public void JoinAsBotHost(bool isAnyLevel)
    {
        var expectedProperties = GetExpectedProperties();
        if (isAnyLevel) expectedProperties.Remove(RoomKeys.Level);
        expectedProperties[RoomKeys.HasBotsKey] = 0;
        client.JoinRandomRoom(expectedProperties);
    }

    /// <summary>Joins a suitable room or creates one. Players who press Play at the same time end up in the same room.</summary>
    public void JoinOrCreate(int? mapIndex)
    {
        var expectedProperties = GetExpectedProperties();
        if (mapIndex is { } requiredMap) expectedProperties[RoomKeys.Map] = requiredMap;
        Log.Info("JoinRandomRoom with: " + string.Join(", ", expectedProperties));
        var newRoom = new NewRoom(OwnLevel, mapIndex ?? MapChoice.ChooseOtherMap());
        client.JoinRandomOrCreateRoom(expectedProperties, CreateSettings(newRoom));
    }

    public void Create(string name, bool isVisible, int maxPlayers)
    {
        var newRoom = new NewRoom(OwnLevel, MapChoice.ChooseOtherMap())
        {
            Name = name,
            IsVisible = isVisible,
            MaxPlayers = maxPlayers,
        };
        client.CreateRoom(CreateSettings(newRoom));
    }

    /// <summary>Finds or creates a room for a platoon. It stays open while the leader goes to fetch the teammate.</summary>
    public void JoinOrCreateForPlatoon(int level)
    {
        Log.Info("JoinRandomRoomForTeamPlay");
        var newRoom = new NewRoom(level, MapChoice.ChooseAnyMap()) { IsKeptOpen = true };
        client.JoinRandomOrCreateRoom(CreateProperties(level, isReserved: false), CreateSettings(newRoom));
    }

    /// <summary>Joins the room in which a platoon meets. At first, it is reserved for the two players.</summary>
    public void JoinOrCreateMeetingRoom(string name, int level) =>
        client.JoinOrCreateRoom(CreateSettings(new(level, MapChoice.ChooseAnyMap()) { Name = name, IsReserved = true }));

    /// <summary>Joins the room in which the clan's team meets the opposing one.</summary>
    public void JoinOrCreateWarRoom(NewRoom warRoom) =>
        client.JoinOrCreateRoom(CreateSettings(warRoom with { IsReserved = true, IsForClanWar = true }));

    private static Dictionary<string, Value> CreateProperties(int level, bool isReserved) => new()
    {
        [RoomKeys.Level] = level,
        [RoomKeys.IsReservedKey] = isReserved ? 1 : 0,
        [RoomKeys.StartingList] = "", // the battle hasn't begun
    };

    private static RoomSettings CreateSettings(NewRoom room)
    {
        var properties = CreateProperties(room.Level, room.IsReserved);
        if (room.IsKeptOpen) properties[RoomKeys.IsKeptOpenKey] = 1;
        if (room.IsForClanWar) properties[RoomKeys.IsWarKey] = 1;
        properties[RoomKeys.Map] = room.MapIndex;
        properties[RoomKeys.StartPositions] = MapChoice.ChooseStartPositions();
        properties[RoomKeys.HasBotsKey] = 0; // no client has added bots yet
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
