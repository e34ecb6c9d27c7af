namespace Fenwaith.Game;

// Members that only pass calls on. New code calls the class that does the work.
public sealed partial class GameManager
{
    public GameScore gameScore => Score;
    public PlayerCamera? playerCamera => View.Camera;
    public OtmManager? otmManager => VehicleLabels;
    internal GameGuiManager? Gui => View.Gui;
    public bool IsOnePlayerGame => !SurvivorRule.MayEndBattle;
    public bool IsCanTurnCullOn { get => Vehicles.MayUseSimpleColliders; set => Vehicles.MayUseSimpleColliders = value; }
    public float GetGameTimeElapsed() => Phase.ElapsedSeconds;
    public void StartTheGame() => StartBattle();
    public void OnTankJoinedTheGame(VehicleController tankController) => OnVehicleJoined(tankController);

    /// <summary>Seconds until the debris of a destroyed vehicle is removed.</summary>
    public float defaultTimeToDestroyTempObject { get; set; } = 10;

    public static float StartGameCountDownDelay => StartCountdown.Seconds;
    public double GetGameStartTime() => _network.SharedTime + StartCountdown.Seconds;
    public void StartNetGameInFewSecs() => Countdown.Propose();
    public void UpdateScoreAndResolveGameResult() => SurvivorRule.CountAgain();
    public void RemoveAllJoinedTanks() => Restorer.RemoveVehicles();
    public void RefreshAllCullCollider() => Vehicles.RefreshColliders();
    public void StartOfflineGame() => OfflineBattle.Start(this);
    public bool IsWaitingForPlayers => !IsGameStarted;

    public void MyTeamWonTheGame() => Result.Report(GameResultEnum.Victory);
    public void MyTeamLostTheGame() => Result.Report(GameResultEnum.Defeat);
    public void GameEndedInADraw() => Result.Report(GameResultEnum.Draw);
    public void GameEndedInANA() => End.Cancel();
    public void GameOverFromPropsChange(GameResultEnum result) => End.Finish(result);
    public void HandleDisconnection() => End.OnConnectionLost();
    public void HandleFatalError() => End.OnFatalError();
    public void SetCommercialInfo() => End.CountForAds();
    public void UserQuitTheGame() => End.Leave();
    public bool GameQuited => End.HasPlayerLeft;
    public void QuitAiGame() => HostDuty.Leave();
    public void NetIsLostTryToReconnect() => Reconnection.Try();
    internal int countReconnect { get => Reconnection.AttemptCount; set => Reconnection.AttemptCount = value; }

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
    public void ActivateMyTankMovement() => PlayerControls.ReleaseVehicle();
    public void DeactivateMyTankMovement() => PlayerControls.HoldVehicle();
    public void ActivateMyTankAfterReconnecting() => OwnVehicleChanges.OnReconnected();
    public bool IsActiveWindowGameMenu() => WindowManager.IsActiveWindowGameMenuOrOptions;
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
            MiddleCoef = middleTierFactor,
            VeteranCoef = highTierFactor,
            DamageDelayInSecond = delaySeconds,
        };

    public static void UpdateManagersByMyTankSettings(TankSettings tankSettings)
    {
        TankLodSpotManager.Instance?.SetupViewRange(tankSettings.ViewRange);
        Instance?.View.SetUpScope(tankSettings);
    }

    public void HideOTMInTeleport(VehicleController tankController)
    {
        if (Vehicles.Find(tankController.Node) != null) otmManager?.HideBriefly(tankController);
    }
}
