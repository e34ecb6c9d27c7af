using Fenwaith.Net;

namespace Fenwaith.Game;

public enum MatchMakingLevel { Rookie, Skilled, Veteran, Novice = 9 }

/// <summary>Finds and creates rooms, and reads their properties.</summary>
public static partial class GameNetwork
{
    // RoomKeys documents who may write these room properties, and which values are valid.
    public const string RoomParam_MatchMakingId = RoomKeys.Level;
    public const string RoomParam_MapId = RoomKeys.Map;
    public const string RoomParam_MapStartPositionsGroup = RoomKeys.StartPositions;
    public const string RoomParam_IsClosed = RoomKeys.IsReservedKey;
    public const string RoomParam_StartingList = RoomKeys.StartingList;
    public const string RoomParam_IsAiPlayer = RoomKeys.HasBotsKey;
    public const string RoomParam_AiPlayerPref = RoomKeys.Bot;
    public const string RoomParam_CreatedTime = RoomKeys.CreatedAt;

    /// <summary>When bots take the slots that are still free, on the clock that all clients in the room share.</summary>
    internal const string RoomParam_BotJoinTime = RoomKeys.BotsJoinAt;

    public const int TierSkilled = 3, TierVeteran = 5, TierVeteranSecondEra = 6, MatchMakingId_ModernEraThreshold = 200;

    private const int VisibleBotSlots = 10, MaxMapAttempts = 5;

    private static readonly string[] _lobbyKeys =
    [
        RoomParam_MapId, RoomParam_MatchMakingId, RoomParam_IsClosed, RoomParam_StartingList, RoomParam_CreatedTime,
        RoomParam_IsAiPlayer, .. RoomKeys.BotKeys.Take(VisibleBotSlots),
    ];

    /// <summary>The properties that a room must have to match this player.</summary>
    public static Dictionary<string, Value> MatchMakingRoomProperties => GetOpenRoomProperties(ResolveMatchMakingId(TankId));

    private static Dictionary<string, Value> GetOpenRoomProperties(int matchmakingLevel) => new()
    {
        [RoomParam_MatchMakingId] = matchmakingLevel,
        [RoomParam_IsClosed] = 0,
        [RoomParam_StartingList] = "",
    };

    public static void JoinRandomRoom()
    {
        var expectedProperties = MatchMakingRoomProperties;
        Log.Info("JoinRandomRoom with: " + string.Join(", ", expectedProperties));
        Client.JoinRandomRoom(expectedProperties);
    }

    /// <summary>
    /// Joins a room that has no bot host yet. If the operator hasn't selected a vehicle, the players in the room can be of any level.
    /// </summary>
    public static void AiJoinRandomRoom()
    {
        var expectedProperties = MatchMakingRoomProperties;
        if (MenuAiManager.SelectedTankId == 0) expectedProperties.Remove(RoomParam_MatchMakingId);
        expectedProperties[RoomParam_IsAiPlayer] = 0;
        Client.JoinRandomRoom(expectedProperties);
    }

    /// <summary>
    /// Finds or creates a room for a platoon. The leader then leaves the room again to fetch the teammate. A new room stays open in the
    /// meantime, even though it is empty.
    /// </summary>
    public static void JoinRandomRoomForTeamPlay(int matchmakingLevel)
    {
        Log.Info("JoinRandomRoomForTeamPlay");
        var newRoomProperties = new Dictionary<string, Value>(GetOpenRoomProperties(matchmakingLevel)) { [RoomKeys.IsKeptOpenKey] = 1 };
        Client.JoinRandomOrCreateRoom(
            GetOpenRoomProperties(matchmakingLevel), Settings("", isVisible: true, MaxGamePlayers, newRoomProperties, ResolveMapId()));
    }

    public static void JoinPrivateRoom(string roomName) => Client.JoinRoom(roomName);

    /// <summary>
    /// Joins a room that matches this player, or creates one. Players who press Play at the same time end up in the same room.
    /// </summary>
    /// <param name="mapIndex">Index of the required map. -1 for any map.</param>
    public static void JoinRandomOrCreateRoom(int maxRoomPlayers, int mapIndex)
    {
        var expectedProperties = MatchMakingRoomProperties;
        if (mapIndex >= 0) expectedProperties[RoomParam_MapId] = mapIndex;
        Log.Info("JoinRandomRoom with: " + string.Join(", ", expectedProperties));
        var newMapIndex = mapIndex >= 0 ? mapIndex : ResolveMapIdButLastMap();
        Client.JoinRandomOrCreateRoom(
            expectedProperties, Settings("", isVisible: true, maxRoomPlayers, MatchMakingRoomProperties, newMapIndex));
    }

    public static void CreateRoom(int maxRoomPlayers) => CreateRoom("", isVisible: true, maxRoomPlayers);

    public static void CreateRoom(string roomName, bool isVisible, int maxPlayers) =>
        Client.CreateRoom(Settings(roomName, isVisible, maxPlayers, MatchMakingRoomProperties, ResolveMapIdButLastMap()));

    /// <summary>Joins a platoon's room, which stays closed to others until its lobby opens it.</summary>
    public static void JoinOrCreateChatRoom(string name, bool isVisible, int maxPlayers, int matchmakingLevel) =>
        Client.JoinOrCreateRoom(Settings(name, isVisible, maxPlayers, GetClosedRoomProperties(matchmakingLevel), ResolveMapId()));

    /// <summary>Joins the room in which the clan's team meets the opposing one.</summary>
    public static void JoinOrCreateRoomForBrigadeWar()
    {
        var matchmakingLevel = ResolveMatchMakingId(UserSettings.Instance.SelectedTankId);
        JoinOrCreateRoomForBrigadeWar(TeamPlay.BrigadeRoomName, isVisible: false, MaxGamePlayers, matchmakingLevel, TeamPlay.MapID);
    }

    public static void JoinOrCreateRoomForBrigadeWar(string roomName, bool isVisible, int maxPlayers, int matchmakingLevel, int mapIndex) =>
        Client.JoinOrCreateRoom(Settings(
            roomName, isVisible, maxPlayers, new(GetClosedRoomProperties(matchmakingLevel)) { [RoomKeys.IsWarKey] = 1 }, mapIndex));

    private static Dictionary<string, Value> GetClosedRoomProperties(int matchmakingLevel) =>
        new(GetOpenRoomProperties(matchmakingLevel)) { [RoomParam_IsClosed] = 1 };

    private static RoomSettings Settings(string name, bool isVisible, int maxPlayers, Dictionary<string, Value> properties, int mapIndex)
    {
        properties[RoomParam_MapId] = mapIndex;
        properties[RoomParam_MapStartPositionsGroup] = ResolveMapStartPositionsGroup();
        properties[RoomParam_IsAiPlayer] = 0;
        return new() { Name = name, IsVisible = isVisible, MaxPlayers = maxPlayers, Properties = properties, LobbyKeys = _lobbyKeys };
    }

    public static void CloseRoomForNewPlayers(Room room) => Client.Write(RoomParam_IsClosed, 1);

    public static void OpenRoomForNewPlayers(Room room)
    {
        Log.Info($"Open room for new players:  '{room.Name}'");
        Client.Write(RoomParam_IsClosed, 0);
    }

    /// <summary>Returns a pseudorandom result that is the same on all clients. It depends only on the seed and the room's name.</summary>
    public static bool FlipCoin(int seed)
    {
        if (Client.Room is not { } room) return Dice.NextInteger(0, 2) == 0;
        var hash = (uint)seed;
        foreach (var character in room.Name) hash = (hash ^ character) * 16777619;
        return (hash >> 16 & 1) == 0;
    }

    /// <summary>Reads a property of the room as text. Null if the room doesn't have it.</summary>
    public static string? GetRoomProperty(Room room, string key) =>
        room.Properties.TryGetValue(key, out var value) ? value.ToString() : null;

    public static int GetRoomMatchMaking() => Client.Room is { } room ? room[RoomParam_MatchMakingId].Int : 1;

    /// <summary>Whether this is a room for experienced players, who get fewer aids on screen.</summary>
    public static bool IsVeteranRoom() => GetRoomMatchMaking() % MatchMakingId_ModernEraThreshold == (int)MatchMakingLevel.Veteran;

    public static bool IsRoomModernEra(Room room) =>
        ConvertUtils.StringToInt(GetRoomProperty(room, RoomParam_MatchMakingId)) >= MatchMakingId_ModernEraThreshold;

    /// <summary>Seconds until bots take the free slots. NaN while no time is set.</summary>
    internal static double GetSecondsToBots(Room room) =>
        room[RoomParam_BotJoinTime] is { Kind: ValueKind.Double } botJoinTime ? botJoinTime.Double - GetTime() : double.NaN;

    public static int GetRoomMapStartPositionsGroup() => Client.Room?[RoomParam_MapStartPositionsGroup].Int ?? 0;

    public static string? GetRoomGameScene()
    {
        if (Client.Room?[RoomParam_MapId] is not { Kind: ValueKind.Int, Int: var mapIndex }) return null;
        return mapIndex >= 0 && mapIndex < AppConstant.SceneGames.Length ? AppConstant.SceneGames[mapIndex] : null;
    }

    /// <summary>
    /// Finds the matchmaking level for a vehicle. Players only meet others of the same level. Modern vehicles have levels from 200.
    /// </summary>
    public static int ResolveMatchMakingId(int tankId)
    {
        var tier = TankManager.Instance.ResolveTierById(tankId);
        if (TankManager.Instance.GetTank(tankId).IsModernEra)
        {
            var level = tier < TierVeteran ? MatchMakingLevel.Skilled : MatchMakingLevel.Veteran;
            return MatchMakingId_ModernEraThreshold + (int)level;
        }
        var cannonTier = WeaponManager.Instance.ResolveTierById(new TankUpgrades(tankId).WeaponPrimaryID);
        if (cannonTier <= 1 && tier == 1) return (int)MatchMakingLevel.Novice;
        if (tier > TierVeteranSecondEra) return (int)MatchMakingLevel.Veteran;
        return (int)(tier > TierSkilled ? MatchMakingLevel.Skilled : MatchMakingLevel.Rookie);
    }

    /// <summary>Number of participants in the room, including bots.</summary>
    public static int RoomPlayerCount =>
        Client.Room is { } room ? Math.Min(room.Players.Count + LobbyAiPlayerCount, MaxGamePlayers) : 0;

    /// <summary>Picks a random map. Makes a few attempts to avoid the map of the last battle.</summary>
    private static int ResolveMapIdButLastMap()
    {
        for (var attempt = 0; attempt < MaxMapAttempts; attempt++)
            if (ResolveMapId() is var mapIndex && mapIndex != GameConfig.MapId) return mapIndex;
        return ResolveMapId();
    }

    private static int ResolveMapId()
    {
        if (TeamPlay.IsBrigadeWar) return TeamPlay.MapID;
        var betaMapIndex = AppManager.IsBetaTesting ? Array.IndexOf(AppConstant.SceneGames, UserSettings.Instance.BetaScene) : -1;
        if (betaMapIndex >= 0) return betaMapIndex;
        var mapIndex = Dice.NextInteger(0, AppConstant.SceneGames.Length);
        Log.Info($"RandomMapId  '{mapIndex}'");
        return mapIndex;
    }

    private static int ResolveMapStartPositionsGroup() =>
        AppManager.IsBetaTesting ? UserSettings.Instance.BetaStartPositionsGroup : Dice.NextInteger(0, 2);
}
