namespace Fenwaith.Game;

// Older names of members, and members that only pass calls on. New code uses the members behind them.

public sealed partial class LobbyManageruUI
{
    public LobbyPanel lobbyPanel => StatusPanel;
    public Speaker music => Music;
    public bool IsBadPing => _search.IsAmongSlowPlayers;
    public void ConnectToBadPingServer() => _connection.ConnectToSlowPlayers();
}

public sealed partial class PingController
{
    public Widget imageDot => Dot;
    public Node textBadPing => SlowPlayersText;
    public static Color colorGoodPing => _goodColor;
    public static Color colorNormalPing => _mediocreColor;
    public static Color colorBadPing => _badColor;
    public static int goodPinkTo => MaxGoodPing;
    public static int badPingFrom => MinBadPing;
    public static int stopPing => MinVerySlowPing;
    public static int PingDelayInSec => (int)MeasureIntervalSeconds;
}

public static partial class GameConfig
{
    private static BattleRoster Roster => GameNetwork.Session.Roster;
    public static GCPlayer Player { get => Roster.Player; set => Roster.Player = value; }
    public static List<GCPlayer> AiPlayers => Roster.OwnBots;
    public static void ResetAiPlayers() => Roster.ClearOwnBots();
    public static StartingList? startingList { get => Roster.StartingList; set => Roster.StartingList = value; }
    public static string? JoinedRoomName { get => Roster.RoomName; set => Roster.RoomName = value; }
}

public sealed partial class GameManager
{
    // Muzzle flashes of the map's bunker guns
    public Template? gunShotEffectTemplate { get; set; }
    public Template? gunShotEffectSniperTemplate { get; set; }
    internal Template? BunkerMuzzleFlash => View.IsSniperActive ? gunShotEffectSniperTemplate : gunShotEffectTemplate;
    public bool IsGameStarted => Phase.HasStarted;
    public bool IsGameOver => Phase.IsOver;
    public GameScore gameScore => Score;
    public PlayerCamera? playerCamera => View.Camera;
    public OverheadLabels? otmManager => VehicleLabels;
    internal GameGuiManager? Gui => View.Gui;
    public bool IsOnePlayerGame => !SurvivorRule.MayEndBattle;
    public bool IsCanTurnCullOn { get => Vehicles.MayUseSimpleColliders; set => Vehicles.MayUseSimpleColliders = value; }
    public float GetGameTimeElapsed() => Phase.ElapsedSeconds;
    public void StartTheGame() => StartBattle();
    public void OnTankJoinedTheGame(VehicleController tankController) => OnVehicleJoined(tankController);
    public float defaultTimeToDestroyTempObject { get; set; } = 10;
    public static float StartGameCountDownDelay => StartCountdown.LengthSeconds;
    public double GetGameStartTime() => _network.SharedTime + StartCountdown.LengthSeconds;
    public void StartNetGameInFewSecs() => Countdown.Propose();
    public void UpdateScoreAndResolveGameResult() => SurvivorRule.RequestVehicleCount();
    public void RemoveAllJoinedTanks() => Restorer.RemoveVehicles();
    public void RefreshAllCullCollider() => Vehicles.RefreshColliders();
    public void StartOfflineGame() => OfflineBattle.Start(this);
    public bool IsWaitingForPlayers => !IsGameStarted;
    public void MyTeamWonTheGame() => Result.Report(GameResultEnum.Victory);
    public void MyTeamLostTheGame() => Result.Report(GameResultEnum.Defeat);
    public void GameEndedInADraw() => Result.Report(GameResultEnum.Draw);
    public void GameEndedInANA() => End.CancelUnstarted();
    public void GameOverFromPropsChange(GameResultEnum result) => End.Finish(result);
    public void HandleDisconnection() => End.EndWithoutReconnecting();
    public void HandleFatalError() => End.OnFatalError();
    public void SetCommercialInfo() => Rewards.Ads.CountBattle();
    public void UserQuitTheGame() => End.Leave();
    public bool GameQuited => End.HasPlayerLeft;
    public void QuitAiGame() => HostDuty.Leave();
    public void NetIsLostTryToReconnect() => GameNetManager.Instance?.Reconnection?.TryToReconnect();
    internal int countReconnect => GameNetManager.Instance?.Reconnection?.AttemptCount ?? 0;
    public List<VehicleController> GetAllTankControllers() => Vehicles.All;
    public List<VehicleController> GetLiveTank() => Vehicles.FindLiving();
    public List<VehicleController> GetEnemyLiveTank() => Vehicles.FindLivingEnemies();
    public List<VehicleController> GetMyTankAndAllLiveFriends() => Vehicles.FindWatchable();
    public bool AreAIsDestroyed() => Vehicles.AreAllBotsDestroyed();
    public void AddTankToPools(VehicleController? tankController) => Vehicles.Add(tankController);
    public void ClearTankPools() => Vehicles.Clear();
    public VehicleController? GetTankControllerkByTransform(Node? root) => Vehicles.Find(root);
    public TankNetwork? GetTankNetworkByTransform(Node root) => Vehicles.Find(root)?.tankNetwork;
    public Node? GetTankTransformByNetId(int netId) => Vehicles.FindByNetId(netId)?.Node;
    public Node? GetTankTransformByPlayerId(int playerId) => Vehicles.FindByPlayerId(playerId)?.Node;
    public VehicleController? GetTankControllerByPlayerId(int playerId) => Vehicles.FindByPlayerId(playerId);
    public VehicleController? GetTankControllerByNetId(int netId) => Vehicles.FindByNetId(netId);
    public int ResolvePlayerIdByNetId(int netId) => Vehicles.FindByNetId(netId)?.PlayerId ?? 0;
    public string GetNickNameByPlayerId(int playerId) => Vehicles.FindByPlayerId(playerId)?.NickName ?? "";
    public Node? ResolveTankTransformByChild(Node? child) => Vehicles.FindByPart(child)?.Node;
    public bool IsTransformPartOfTank(Node? child) => Vehicles.FindByPart(child) != null;
    public VehicleController? GetMyTankController() => Vehicles.Own;
    public VehicleController? FindMyTankController() => Vehicles.FindOwn();
    public Node? GetMyTank() => Vehicles.Own?.Node;
    public TankNetwork? GetMyTankNetwork() => Vehicles.Own?.tankNetwork;
    public int GetMyPlayerId() => Vehicles.Own?.PlayerId ?? 0;
    public void SetMyTank(VehicleController tankController) => Vehicles.Own = tankController;
    public void SetupMyTank(VehicleController tankController) => PlayerControls.Setup(tankController);
    public void ActivateShootingForTank(VehicleController tankController) => Gui?.Shooting?.Setup(tankController);
    public void ActivateMyShield() => Vehicles.Own?.EnergyShield.RaiseIfReloaded();
    public bool IsEnabledMyTankControll => PlayerControls.AreEnabled;
    public void ActivateMyTankControll() => PlayerControls.Enable();
    public void DeactivateMyTankControll() => PlayerControls.Disable();
    public void ActivateMyTankMovement() => PlayerControls.EnableAndReleaseVehicle();
    public void DeactivateMyTankMovement() => PlayerControls.DisableAndHoldVehicle();
    public void ActivateMyTankAfterReconnecting() => OwnVehicleChanges.OnReconnected();
    public bool IsActiveWindowGameMenu() => GameWindow.IsAnyOpen;
    public void ActivateWindowGameMenu() => PlayerControls.OpenMenu();
    public void DeActivateWindowGameMenu() => PlayerControls.OnMenuClosed();
    public bool IsActiveSniper => View.IsSniperActive;
    public void ActivateSniper() => View.ActivateSniper();
    public void DeactivateSniper() => View.DeactivateSniper();
    public void SetCameraTargetToTank(VehicleController tankController) => View.Follow(tankController);
    public void SetCameraTargetToTankKeepAngle(VehicleController tankController) => playerCamera?.Follow(tankController.CameraTarget);
    public Vector3 ResolveGunSightScreenPointForRaycast() => View.CrosshairPoint;
    public Vector3 ResolveGunSightIndicatorScreenPointForRaycast() => View.GunPoint;
    public void DeactivateTankGui(VehicleController? tankController) => View.StopAiming(tankController);
    public static Template? GetGunShotEffectTemplate() => Instance?.BunkerMuzzleFlash;
    public bool LocalTankHitTank(VehicleController localVehicle, VehicleController hitVehicle, int hitDamage, bool isEngineHit) =>
        Damage.HitByLocalVehicle(localVehicle, hitVehicle, hitDamage, isEngineHit);
    public bool HitTankByHP(Node targetNode, int hitDamage, Node shooterNode) => Damage.Hit(targetNode, hitDamage, shooterNode);
    public bool HitTankByMagma(VehicleController tankController, int hitDamage) =>
        Damage.HitByHazard(tankController, hitDamage, DamageKind.Magma);
    public bool HitTankByMine(VehicleController tankController, int hitDamage) =>
        Damage.HitByHazard(tankController, hitDamage, DamageKind.Mine);
    public bool TankBurning(VehicleController tankController, int hitDamage) =>
        Damage.HitByHazard(tankController, hitDamage, DamageKind.Fire);
    public void DestroyTank(Node vehicleNode, VehicleController enemyTankController, Node? shooterNode) =>
        enemyTankController.Explode(shooterNode);
    public void StopBurning(VehicleController tankController) => Damage.Extinguish(tankController);
    public void RemoveVehicleFromDamaged(VehicleController tankController) => tankController.HazardDamage = null;
    public void AddVehicleToDamaged(
        VehicleController tankController, int minDamage, int maxDamage, float middleTierFactor, float highTierFactor, float delaySeconds) =>
        tankController.HazardDamage ??= new(tankController, Damage)
        {
            MinDamage = minDamage,
            MaxDamage = maxDamage,
            MiddleTierFactor = middleTierFactor,
            UpperTierFactor = highTierFactor,
            SecondsBetweenDamage = delaySeconds,
        };
    public static void UpdateManagersByMyTankSettings(TankSettings tankSettings)
    {
        TankLodSpotManager.Instance?.SetViewRange(tankSettings.ViewRange);
        Instance?.View.SetUpScope(tankSettings);
    }
    public void HideOTMInTeleport(VehicleController tankController) => HideLabelAfterTeleport(tankController);
}

public sealed partial class GameScore
{
    public const int Undecided = 0, Victory = 1, Defeat = 2;
    public int myteamAlive => OwnCount;
    public int enemiesAlive => EnemyCount;
    public void UpdateScore(List<VehicleController> vehicles) => Update(vehicles);
    public int ResolveGameResultByScore() => (int?)Result ?? Undecided;
    public string GetScore() => string.Create(CultureInfo.InvariantCulture, $"{OwnCount} : {EnemyCount}");
}

public sealed partial class GameNetManager
{
    private BattleStartTime? StartTime => _battle?.Phase.StartTime;
    public double GameStartTime => StartTime?.Seconds ?? 0;
    public bool IsGameStartCountDownActivated => StartTime is { IsKnown: true };
    public void SetGameStartTime(double gameStartTime) => StartTime?.Set(gameStartTime);
    public float GetStartCountDown() => StartTime?.SecondsLeft ?? 0;
    public bool ShouldBeGameStarted() => StartTime is { IsReached: true };
    public float GetGameTimeElapsed() => StartTime?.ElapsedSeconds ?? 0;
    public bool IsReconnecting => _battle is { Phase.IsReconnecting: true };
    public void ReconnectGame() => Reconnection?.Connect();
    public void CallRPC_SendChatCommand(int commandId) => QuickChat.Send(_network, commandId);
    public bool IsAnyHumanPlayerInGame => IsReconnectingAvailable || _network.Room is { OtherPlayers.Count: > 0 };
    public void CreateNetTank(GCPlayer player, Node? startPos)
    {
        if (startPos != null) VehicleSpawner.Spawn(_network, player, startPos.Position, startPos.Rotation);
    }
}

public static partial class GameNetwork
{
    public const string PlayerNameDelimiter = Separator.Participant;
    public const string RoomParam_MatchMakingId = RoomKeys.Level, RoomParam_CreatedTime = RoomKeys.CreatedAt;
    public const string RoomParam_MapId = RoomKeys.Map, RoomParam_MapStartPositionsGroup = RoomKeys.StartPositions;
    public const string RoomParam_IsClosed = RoomKeys.IsReservedKey, RoomParam_StartingList = RoomKeys.StartingList;
    public const string RoomParam_IsAiPlayer = RoomKeys.HasBotsKey, RoomParam_AiPlayerPref = RoomKeys.Bot;
    public const int TierSkilled = Matchmaking.MaxRookieTier, TierVeteranSecondEra = Matchmaking.MaxSkilledTier;
    public const int TierVeteran = Matchmaking.MinModernVeteranTier, MatchMakingId_ModernEraThreshold = Matchmaking.FirstModernLevel;
    public const int MaxGamePlayers = AppConstant.MaxGamePlayers;
    public static string GameNetVersion => ConnectRequest.MainGroup;
    public static INet? Net { get => Session.Transport; set => Session.Transport = value; }
    public static bool IsOfflineGame { get => Session.IsOffline; set => Session.IsOffline = value; }
    public static RoomClient Client => Session.Client;
    internal static RoomFinder Rooms => new(Client);
    internal static RoomBots Bots => Session.Bots;
    internal static VehicleProperties GetVehicleProperties(int playerId) => Session.GetVehicle(playerId);
    public static int RoomPlayerCount => Session.ParticipantCount;
    public static double GetTime() => Session.SharedTime;
    public static bool IsIdentityCurrent => Session.Identity.IsCurrent(Client.SignIn);
    public static bool IsConnected => Client.IsConnected;
    public static bool IsMaster => Client.IsMaster;
    public static int NetPlayerId => Client.Room?.LocalPlayer.Id ?? 0;
    public static string NetPlayerName => Client.PlayerName;
    public static int GetNetworkPing() => Client.PingMilliseconds;
    public static string GetJoinedRoomName() => Client.Room?.Name ?? "";
    public static void Connect() => Session.Connect(new());
    public static void ConnectToServer() => Connect();
    public static void ConnectToServerAndJoinLobby() => Session.Connect(new() { JoinsLobby = true });
    public static void DisconnectFromServer() => Session.Disconnect();
    public static void LoadLevel(string sceneName) => Scenes.Load(sceneName);
    public static void ConnectToServer(string region)
    {
        Preferences.Set(GameProperties.PreferredRegionSetting, region);
        ConnectToServer();
    }
    public static void ConnectToBadPingServer() => Session.Connect(ConnectRequest.ForSlowPlayers);
    public static void ConnectToServerAndJoinLobby(string region, string version)
    {
        Preferences.Set(GameProperties.PreferredRegionSetting, region);
        Log.Info("VERSION: " + version);
        Session.Connect(new() { PlayerGroup = version, JoinsLobby = true, UsesLocalServer = false });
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
    public static void SetupLobby(string nickName, int tankId, int weaponId, int teamId, bool isPlatinum) =>
        Session.PrepareForNextBattle(BuildNetPlayerName(nickName, tankId, weaponId, teamId, isPlatinum));
    public static int DepackStrenghtFromNetPlayerName(string record) => ParticipantRecord.Parse(record).Strength;
    public static int DepackTeamIdFromNetPlayerName(string record) => PlayerNames.GetTeam(record);
    public static string DepackNickNameFromNetPlayerName(string record) =>
        ParticipantRecord.Parse(record).GetDisplayNick(isOwn: record == NetPlayerName);
    public static int DepackTankIdFromNetPlayerName(string record) => ParticipantRecord.Parse(record).VehicleId;
    public static int DepackWeaponIdFromNetPlayerName(string record) => ParticipantRecord.Parse(record).CannonId;
    public static bool DepackIsPlatinumFromNetPlayerName(string record) => ParticipantRecord.Parse(record).IsPremium;
    public static Dictionary<string, Value> MatchMakingRoomProperties => Rooms.GetExpectedProperties();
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
    public static void OpenRoomForNewPlayers(Room room) => RoomFiller.OpenRoom(Client, room);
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
    private static BattleStarter Starter => new(Client, TeamPlay.IsBrigadeWar);
    public static string[] GetPlayerListForTeamMaking() => Client.Room is { } room ? Starter.ArrangeTeams(room) : [];
    public static string[] SortPlayersForTeamMaking(string[] playerRecords, params string[] bots) =>
        TeamMaker.Arrange(playerRecords, bots, hasFixedTeams: TeamPlay.IsBrigadeWar);
    public static void SetRoomStartingList(Room room, StartingList startingList) => Starter.Publish(room, startingList);
    public static bool IsReadyRoomStartingList(Room room) => room.HasStartingList();
    public static StartingList GetRoomStartingList(Room room) => room.ReadStartingList(NetPlayerName);
    public static void PreviousGameCleanUp() => NetObjects.RemoveAll(Client);
    public static Node? InstantiateTank(GCPlayer player, Vector3 position, Quaternion rotation) =>
        VehicleSpawner.Spawn(Session, player, position, rotation);
}

public sealed partial class RoomPropsManager
{
    public static void SetGameResultProperties(RoomGameResultEnum result) => GameManager.Instance?.Result.Write(result);
    public void SetGameResult(RoomGameResultEnum result) => GameManager.Instance?.Result.Accept(result);
    public void SetRoomCustomPropertiesForMyTank(TankNetDto dto) => Get(dto.PlayerId).Initialize(dto.IsPlatinum);
    public void LocalTankHitTank(VehicleController localVehicle, VehicleController hitVehicle, int defencePoints, int engineHit) =>
        GameManager.Instance?.Damage.Reports.SaveLastingEffects(localVehicle, hitVehicle, defencePoints, isEngineHit: engineHit == 1);
    public void LocalTankInMagma(VehicleController vehicle, int damage) => Get(vehicle.PlayerId).ReportHazardDamage(DamageKind.Magma, damage);
    public void LocalTankInMine(VehicleController vehicle, int damage) => Get(vehicle.PlayerId).ReportHazardDamage(DamageKind.Mine, damage);
    public void LocalTankBurning(VehicleController vehicle, int damage) => Get(vehicle.PlayerId).ReportHazardDamage(DamageKind.Fire, damage);
    public void StopBurning(VehicleController vehicle) => Get(vehicle.PlayerId).StopBurning();
    public void SaveCapturePoints(int playerId, int points) => Get(playerId).SaveCapturedPercent(points);
    public int GetHPTankFromRoomProp(int playerId) => Get(playerId).HitPoints ?? -1;
    public int GetDamageTankFromRoomProp(int playerId) => Get(playerId).DamageDone;
    public void GetResultGameFromRoom()
    {
        if (GameNetwork.Client.Room is { } room) RoomStatistics.ReadAll(room, GameStats.Instance);
    }
    public void CheckCapturePoints()
    {
        if (GameNetwork.Client.Room is { } room) RoomStatistics.ReadCapturePoints(room, GameStats.Instance);
    }
    private static VehicleProperties Get(int playerId) => GameNetwork.GetVehicleProperties(playerId);
}

public sealed partial class TankNetwork
{
    public void SendMineDetection(int mineIndex) => Calls?.SendTriggeredMine(mineIndex);
    public void SendEventEnemyTankIsHit(int enemyNetId, int damage) => Calls?.SendHit(enemyNetId, damage);
    public void SendEventShellIsFired(Vector3 hitPoint)
    {
        if (!_network.IsOffline) _updates?.View.CallOthers(nameof(VehicleCalls.RPC_ShellIsFired), NetId, hitPoint);
    }
    public void SendEventShellReloading(int gunBarrelIndex) => Calls?.SendReload(gunBarrelIndex);
    public void SendEventFireStoped() => Calls?.SendStoppedFire();
    public void SendShieldActivated() => Calls?.SendRaisedShield();
    public void SendEventTeleport(Vector3 padPosition) => Calls?.SendTeleport(padPosition);
    public void SendEventShellIsFiredFromGunBarrel(Vector3 hitPoint, int gunBarrelIndex, bool with_new_action) =>
        Calls?.SendShell(hitPoint, gunBarrelIndex);
    public void SendEventRocketShellIsFiredFromGunBarrel(
        Vector3 hitPoint, int routeIndex, VehicleController? followedVehicle, int gunBarrelIndex, bool with_new_action) =>
        Calls?.SendRocket(hitPoint, routeIndex, followedVehicle, gunBarrelIndex);
    public void Setup(bool isMine) => _updates?.Vehicle.Setup(isMine);
    public void OnNetworkInstantiateReady()
    {
        if (_updates is { } updates && GameManager.Instance is { } battle) Join(battle, updates);
    }
}

public sealed partial class StartingList
{
    public StartingList(string playerRecord, string[] playerList) : this(playerRecord, playerList, TeamPlay.IsBrigadeWar) { }
    public static StartingList DeSerialize(string playerRecord, string? serialized) =>
        new(playerRecord, StringUtils.ToArrayByNewLine(serialized));
    public string NetPlayerName => OwnRecord;
    public int GetPlayerId() => GetPlayerId(OwnRecord);
    public int GetTeamID(int playerId) => GetPlatoonId(playerId);
    public int GetTeamID(string playerRecord) => PlayerNames.GetTeam(playerRecord);
    public bool IsPlayerInTeamA(string playerRecord) => IsPlayerInTeamA(GetPlayerId(playerRecord));
    public bool IsPlayerInTeamA() => IsPlayerInTeamA(GetPlayerId());
    public int GetPlayerOrderInTeam() => GetPlayerOrderInTeam(GetPlayerId());
    public string[] GetTeamAPlayers() => GetTeam(isTeamA: true);
    public string[] GetTeamBPlayers() => GetTeam(isTeamA: false);
}

public sealed partial class TankMessage
{
    public float AccelG { get => Throttle; set => Throttle = value; }
    public float SteerG { get => Steering; set => Steering = value; }
    public float CurrentSpeedSquare { get => SquaredSpeed; set => SquaredSpeed = value; }
    public bool IsPosition => Has(Fields.Position);
    public bool IsRotation => Has(Fields.Rotation);
    public bool IsTurretLocalRotation => Has(Fields.TurretRotation);
    public bool IsGunLocalRotation => Has(Fields.GunRotation);
    public bool IsAccelG => Has(Fields.Throttle);
    public bool IsSteerG => Has(Fields.Steering);
    public bool IsCurrentSpeedSquare => Has(Fields.Speed);
    public bool IsRightTrackRpm => Has(Fields.RightTrackRpm);
    public bool IsLeftTrackRpm => Has(Fields.LeftTrackRpm);
}

internal sealed partial class CapturedPointController
{
    public int PlayerId => Vehicle.PlayerId;
    public float MyCapProgress => Progress;
    public bool IsLocal => IsReportedHere;
}

public abstract partial class CtfPortal
{
    public bool IsOn(VehicleController vehicle) => IsCarriedBy(vehicle);
}

public static class GamePropertiesManager
{
    static GamePropertiesManager() => GameHost.GameStarting += static () => Current = new();
    internal static GameProperties Current { get; private set; } = new();
    public static void RestoreFromString(string settingsText) => Current.Apply(settingsText);
    public static void RestorePrevious() => Current.ApplyAgain();
    public static void SetOverrideBestCloudServer() => Current.ResetRegions();
}

public sealed partial class CtbBase
{
    public float BaseCapturedValue => RemainingFraction;
}

public sealed partial class GameStats
{
    public int GameDuration => BattleSeconds;
    public float GameLoadingDuration => LoadingSeconds;
    public float GameAvgFps { get => AverageFps; set => AverageFps = value; }
    public int NetworkPing => PingMilliseconds;
    public int TotalEnemiesHP { get => EnemyHitPoints; set => EnemyHitPoints = value; }
    public IReadOnlyDictionary<int, PlayerStats> PlayerStatsDict => _players;
    public bool IsMyPlayerStatsValid { get => CountsForAccount; set => CountsForAccount = value; }
    public bool IsMyPlayerInTeamPlay => IsInPlatoon;
    public void PlayerHitEnemy(int playerId, int enemyLostHP) => AddHit(playerId, enemyLostHP);
    public void GameIsOver(GameResultEnum result, float elapsedTime, float avgFps) => Complete(result, elapsedTime, avgFps);
    public bool IsGameResultNetError => GameResult == GameResultEnum.NetError;
    public int TotalMyTeamDamage => GetMyTeamPlayers().Sum(static player => player.Damage);
    public List<PlayerStats> GetEnemyTeamPlayers() => [.. _players.Values.Where(static player => player.IsEnemy)];
    public void PlayerFireShell(int playerId) => GetPlayerStats(playerId).Shots++;
    public void PlayerKilledEnemy(int playerId) => GetPlayerStats(playerId).Kills++;
    public void PlayerIsKilled(int playerId, float gameTimeElapsed) => GetPlayerStats(playerId).TimeAlive = gameTimeElapsed;
    public void PlayerCapturedEnemyFlag(int playerId) => GetPlayerStats(playerId).HasCapturedEnemyFlag = true;
    public void PlayerReturnedYouFlag(int playerId) => GetPlayerStats(playerId).HasReturnedOwnFlag = true;
    public void SetMyMedals() => new BattleMedals(this).Award();
    public void GetMedalsInRoster() => new BattleMedals(this).Award();
    public void GetMedals() => new BattleMedals(this).AddToProfile(UserSettings.Instance);
    public void RegisterTestPlayers() => SampleStats.Register(this);
}

public sealed partial class PlayerStats
{
    public int CapturedPoints { get => CapturedPercent; set => CapturedPercent = value; }
    public int DecapturedPoints { get => DefenceHits; set => DefenceHits = value; }
    public bool HasReturnedYouFlag { get => HasReturnedOwnFlag; set => HasReturnedOwnFlag = value; }
    public bool Executioner { get => HasExecutionerMedal; set => HasExecutionerMedal = value; }
    public bool TankKiller { get => HasTankKillerMedal; set => HasTankKillerMedal = value; }
    public bool AceGunner { get => HasAceGunnerMedal; set => HasAceGunnerMedal = value; }
    public bool Defender { get => HasDefenderMedal; set => HasDefenderMedal = value; }
    public static float BackendCoef => BattleReward.ServerCoinsFactor;
    public float NormalizedBR => Reward.Performance;
    public int BR => Reward.BattleRating;
    public int XP => Reward.Experience;
    public int Coins => Reward.Coins;
    public int Gold => Reward.Gold;
    public IEnumerable<(MedalType Type, int Gold)> Medals => Reward.Medals;
    public int CtfBonus => Reward.ObjectiveBonus;
    public int TierBonus => Reward.TierBonus;
    public int TotalCoins => Reward.TotalCoins;
    public float GetAceTankBonus() => Reward.VehicleCoinsFactor;
}

public sealed partial class DamagedVehicle
{
    public const int MinVeteranTier = MinUpperTier;
    public float MiddleCoef { get => MiddleTierFactor; init => MiddleTierFactor = value; }
    public float VeteranCoef { get => UpperTierFactor; init => UpperTierFactor = value; }
    public float DamageDelayInSecond { get => SecondsBetweenDamage; init => SecondsBetweenDamage = value; }
}
