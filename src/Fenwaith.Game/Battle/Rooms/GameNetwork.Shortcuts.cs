using Fenwaith.Net;

namespace Fenwaith.Game;

// Names for RoomKeys, and members that only pass calls on. New code uses the class that does the work.
public static partial class GameNetwork
{
    public const string PlayerNameDelimiter = Separator.Participant;
    public const string RoomParam_MatchMakingId = RoomKeys.Level;
    public const string RoomParam_MapId = RoomKeys.Map;
    public const string RoomParam_MapStartPositionsGroup = RoomKeys.StartPositions;
    public const string RoomParam_IsClosed = RoomKeys.IsReservedKey;
    public const string RoomParam_StartingList = RoomKeys.StartingList;
    public const string RoomParam_IsAiPlayer = RoomKeys.HasBotsKey;
    public const string RoomParam_AiPlayerPref = RoomKeys.Bot;
    public const string RoomParam_CreatedTime = RoomKeys.CreatedAt;

    public const int TierSkilled = Matchmaking.MaxRookieTier;
    public const int TierVeteran = Matchmaking.MinModernVeteranTier;
    public const int TierVeteranSecondEra = Matchmaking.MaxSkilledTier;
    public const int MatchMakingId_ModernEraThreshold = Matchmaking.FirstModernLevel;

    public const int MaxGamePlayers = AppConstant.MaxGamePlayers;

    public static string GameNetVersion => ConnectRequest.CurrentVersion;
    public static INet? Net { get => Session.Transport; set => Session.Transport = value; }
    public static bool IsOfflineGame { get => Session.IsOffline; set => Session.IsOffline = value; }
    public static RoomClient Client => Session.Client;
    internal static RoomFinder Rooms => new(Client);
    internal static RoomBots Bots => Session.Bots;
    internal static VehicleProperties GetVehicleProperties(int playerId) => Session.GetVehicle(playerId);
    public static int RoomPlayerCount => Session.ParticipantCount;
    public static double GetTime() => Session.SharedTime;
    public static bool IsIdentityCurrent => GameServerConnection.IsIdentityCurrent(Client.SignIn);
    public static bool IsConnected => Client.IsConnected;
    public static bool IsMaster => Client.IsMaster;

    /// <summary>This client's number in its room. 0 outside rooms.</summary>
    public static int NetPlayerId => Client.Room?.LocalPlayer.Id ?? 0;

    /// <summary>The player's record in battles, and their nickname elsewhere.</summary>
    public static string NetPlayerName => Client.PlayerName;

    /// <summary>Round-trip time to the server in milliseconds.</summary>
    public static int GetNetworkPing() => Client.PingMilliseconds;
    public static string GetJoinedRoomName() => Client.Room?.Name ?? "";

    public static void Connect() => Session.Connect(new());
    public static void ConnectToServer() => Connect();
    public static void ConnectToServerAndJoinLobby() => Session.Connect(new() { JoinsLobby = true });
    public static void DisconnectFromServer() => Session.Disconnect();
    public static void LoadLevel(string sceneName) => Scenes.Load(sceneName);

    public static void ConnectToServer(string region)
    {
        Preferences.Set(GameServerConnection.PreferredRegionSetting, region);
        ConnectToServer();
    }

    public static void ConnectToBadPingServer() => Session.Connect(ConnectRequest.ToSlowPlayers);

    /// <summary>
    /// Connects to the server that the player has chosen, even if it couldn't be reached earlier, because it may be available again.
    /// </summary>
    public static void ConnectToServerAndJoinLobby(string region, string version)
    {
        Preferences.Set(GameServerConnection.PreferredRegionSetting, region);
        Log.Info("VERSION: " + version);
        Session.Connect(new() { Version = version, JoinsLobby = true, UsesLocalServer = false });
    }

    public static int TankId => ParticipantRecord.Parse(NetPlayerName).VehicleId;
    public static int ResolveMatchMakingId(int tankId) => Matchmaking.GetLevel(tankId);

    public static string BuildNetPlayerName(string nickName, int tankId, int weaponId, bool isPlatinum) =>
        BuildNetPlayerName(nickName, tankId, weaponId, teamId: 0, isPlatinum);
    public static string BuildNetPlayerName(string nickName, int tankId, int weaponId, int teamId, bool isPlatinum) =>
        NewParticipant.CreatePlayer(UserSettings.Instance.CreateClanNick(nickName), tankId, weaponId, teamId, isPlatinum);
    public static string BuildAiPlayerName(string nickName, int tankId, int weaponId) =>
        NewParticipant.CreateBot(nickName, tankId, weaponId, NetPlayerId);
    public static void SetNetPlayerName(string nickName, int tankId, int weaponId, bool isPlatinum) =>
        Client.PlayerName = BuildNetPlayerName(nickName, tankId, weaponId, isPlatinum);
    public static void SetNetPlayerName(string nickName, int tankId, int weaponId, int teamId, bool isPlatinum)
    {
        Client.PlayerName = BuildNetPlayerName(nickName, tankId, weaponId, teamId, isPlatinum);
        Log.Info("NET name: " + Client.PlayerName);
    }
    public static void SetupLobby(string nickName, int tankId, int weaponId, bool isPlatinum) =>
        SetupLobby(nickName, tankId, weaponId, teamId: 0, isPlatinum);

    /// <summary>Removes the objects of an earlier battle, and gives the player a record for the next one.</summary>
    public static void SetupLobby(string nickName, int tankId, int weaponId, int teamId, bool isPlatinum)
    {
        NetObjects.RemoveAll(Client);
        SetNetPlayerName(nickName, tankId, weaponId, teamId, isPlatinum);
    }

    public static int DepackStrenghtFromNetPlayerName(string record) => ParticipantRecord.Parse(record).Strength;
    public static int DepackTeamIdFromNetPlayerName(string record) => PlayerNames.GetTeam(record);
    public static string DepackNickNameFromNetPlayerName(string record) => ParticipantRecord.Parse(record).GetDisplayNick(isOwn: record == NetPlayerName);
    public static int DepackTankIdFromNetPlayerName(string record) => ParticipantRecord.Parse(record).VehicleId;
    public static int DepackWeaponIdFromNetPlayerName(string record) => ParticipantRecord.Parse(record).CannonId;
    public static bool DepackIsPlatinumFromNetPlayerName(string record) => ParticipantRecord.Parse(record).IsPremium;

    public static Dictionary<string, Value> MatchMakingRoomProperties => Rooms.GetSuitableProperties();
    public static void JoinRandomRoom() => Rooms.JoinRandom();
    public static void AiJoinRandomRoom() => Rooms.JoinAsBotHost(isAnyLevel: BotHostSettings.Current.SelectedTankId == 0);
    public static void JoinRandomRoomForTeamPlay(int matchmakingLevel) => Rooms.JoinOrCreateForPlatoon(matchmakingLevel);
    public static void JoinPrivateRoom(string roomName) => Client.JoinRoom(roomName);
    public static void CreateRoom(int maxRoomPlayers) => Rooms.Create("", isVisible: true, maxRoomPlayers);
    public static void CreateRoom(string roomName, bool isVisible, int maxPlayers) => Rooms.Create(roomName, isVisible, maxPlayers);
    public static void JoinOrCreateRoomForBrigadeWar() => JoinOrCreateRoomForBrigadeWar(
        TeamPlay.BrigadeRoomName, isVisible: false, MaxGamePlayers,
        ResolveMatchMakingId(UserSettings.Instance.SelectedTankId), TeamPlay.MapID);
    public static void JoinOrCreateRoomForBrigadeWar(string roomName, bool isVisible, int maxPlayers, int matchmakingLevel, int mapIndex) =>
        Rooms.JoinOrCreateWarRoom(new(matchmakingLevel, mapIndex) { Name = roomName, IsVisible = isVisible, MaxPlayers = maxPlayers });

    public static void CloseRoomForNewPlayers(Room room) => Client.Write(RoomKeys.IsReservedKey, 1);
    public static void OpenRoomForNewPlayers(Room room)
    {
        Log.Info($"Open room for new players:  '{room.Name}'");
        Client.Write(RoomKeys.IsReservedKey, 0);
    }
    public static string? GetRoomProperty(Room room, string key) =>
        room.Properties.TryGetValue(key, out var value) ? value.ToString() : null;
    public static int GetRoomMatchMaking() => Client.Room?.GetLevel() ?? 1;
    public static bool IsVeteranRoom() => Matchmaking.IsForVeterans(GetRoomMatchMaking());
    public static bool IsRoomModernEra(Room room) => room.IsModernEra();
    public static int GetRoomMapStartPositionsGroup() => Client.Room?[RoomKeys.StartPositions].Int ?? 0;
    public static string? GetRoomGameScene() => Client.Room?.GetMapScene();

    public static string[] LobbyAiPlayers => Bots.Records;
    public static int LobbyAiPlayerCount => Bots.Records.Length;
    public static string? GetFreeRoomAiPlayerParam() => Bots.FindFreeSlot();
    public static void SetRoomAiPlayer(Room room, string slotKey, string botRecord) => Client.Write(slotKey, botRecord);
    public static void CloseRoomForNewAiPlayers(Room room) => Client.Write(RoomKeys.HasBotsKey, 1);

    public static string[] GetPlayerListForTeamMaking() => Client.Room is { } room ? new BattleStarter(Client).ArrangeTeams(room) : [];
    public static string[] SortPlayersForTeamMaking(string[] playerRecords, params string[] bots) =>
        TeamMaker.Arrange(playerRecords, bots, hasFixedTeams: TeamPlay.IsBrigadeWar);
    public static void SetRoomStartingList(Room room, StartingList startingList) => new BattleStarter(Client).Publish(room, startingList);
    public static bool IsReadyRoomStartingList(Room room) => room.HasStartingList();
    public static StartingList GetRoomStartingList(Room room) => room.ReadStartingList(NetPlayerName);

    public static void PreviousGameCleanUp() => NetObjects.RemoveAll(Client);
    public static Node? InstantiateTank(GCPlayer player, Vector3 position, Quaternion rotation) =>
        VehicleSpawner.Spawn(Session, player, position, rotation);
}
