using Fenwaith.Net;

namespace Fenwaith.Game;

// From the loaded map to the moment in which the battle starts for everybody.
public sealed partial class GameManager
{
    /// <summary>Seconds. A bot host gives up when nobody has started the battle by then.</summary>
    private const float maxTimeToWaitForOtherPlayers = 20, HostStartsAfter = 25, HostGivesUpAfter = 35;

    private int numberOfJoinedTanks;

    /// <summary>
    /// When this machine proposes a start if nobody has, and when it starts whatever the shared clock says.
    /// Both wait while the connection is lost.
    /// </summary>
    private double _proposesAt = double.PositiveInfinity, _startsAt = double.PositiveInfinity;

    public static float StartGameCountDownDelay => AppManager.IsBetaTesting ? 3 : RoomKeys.SecondsToStart;

    /// <summary>A start that leaves everybody the time of the countdown, on the clock that all share.</summary>
    public double GetGameStartTime() => GameNetwork.GetTime() + StartGameCountDownDelay;

    private void WaitForPlayers()
    {
        _gui?.ShowWaitingForPlayers();
        _gui?.ShowPanelTeamList();
        _proposesAt = Clock.Now + maxTimeToWaitForOtherPlayers;
        if (!MenuAiManager.IsActiveAI) return;
        _startsAt = Clock.Now + StartGameCountDownDelay + HostStartsAfter;
        After(StartGameCountDownDelay + HostGivesUpAfter, () =>
        {
            if (!IsGameStarted) GameEndedInANA();
        });
    }

    /// <summary>Called for each vehicle once its numbers are set.</summary>
    public void OnTankJoinedTheGame(VehicleController tankController)
    {
        FWDebug.Log("OnTankJoinedTheGame #", ++numberOfJoinedTanks);
        AddTankToPools(tankController);
        GameStats.Instance.RefreshPlayers(_tankControllerList);
        BattleNews.VehiclesChanged(_tankControllerList);
        if (MenuAiManager.IsActiveAI && playerCamera is { Target: null }) WatchBots();
        if (!GameConfig.IsTutorial && !_lastSeen.ContainsKey(tankController.PlayerId)) BattleNews.VehicleJoined(tankController);
        if (IsGameStarted)
        {
            UpdateScoreAndResolveGameResult();
            tankController.aiController?.StartPlayer(); // a bot that is back after a lost connection
        }
        else StartWhenAllAreHere();
    }

    /// <summary>The room's master proposes the start once nobody is awaited any more.</summary>
    public void StartWhenAllAreHere()
    {
        if (!IsWaitingForPlayers || !GameNetwork.IsMaster) return;
        if (numberOfJoinedTanks >= GameNetwork.RoomPlayerCount) StartNetGameInFewSecs();
    }

    /// <summary>Proposes the start of the countdown to everybody.</summary>
    public void StartNetGameInFewSecs()
    {
        if (_net is not { IsGameStartCountDownActivated: false }) return;
        GameNetManager.ProposeStart(GetGameStartTime());
        _proposesAt = Clock.Now + AsksAgainAfter; // the room may find it too early
    }

    private void CountDown()
    {
        if (_net is { IsGameStartCountDownActivated: true })
        {
            var left = _net.GetStartCountDown();
            _startsAt = Math.Min(_startsAt, Clock.Now + left + 1);
            _gui?.UpdateStartCountDown(left);
        }
        else if (Clock.Now >= _proposesAt) StartNetGameInFewSecs();
        var isTime = _net is { } net && net.ShouldBeGameStarted() && !IsOwnVehicleToCome;
        if (isTime || Clock.Now >= _startsAt) StartTheGame();
    }

    /// <summary>
    /// Where the map has loaded for too long, the others have begun already. The own vehicle comes first even so: the start gives it its
    /// sight, and takes the boosters and the premium battle that it has come with.
    /// </summary>
    private bool IsOwnVehicleToCome => GameConfig.Player.ID != 0 && GetMyTankController() == null;

    /// <summary>Lets everybody drive and fire.</summary>
    public void StartTheGame()
    {
        BackEndManager.Instance?.GetMedals();
        BackEndManager.Instance?.GetTierPrice();
        if (IsGameStarted || IsGameOver) return;
        if (!GameConfig.IsTutorial && !RoomPropsManager.HasResult) // the training knows neither, and who comes after the end needs none
        {
            UsePremiumBattle();
            if (GetMyTankController() is { } own) new BoosterManagerUUI(own.TankId).ConsumeAll();
        }
        IsGameStarted = true;
        _startTime = Clock.Now;
        ActivateMyTankMovement();
        IsWaitingForPlayers = false;
        gameScore.UpdateScore(_tankControllerList);
        RefreshAllCullCollider();
        GetMyTankController()?.SetAssistedColliders();
        BattleNews.BattleStarted();
        _awaitsUntil = Clock.Now + VehiclesComeWithin;
        _mayBeOver |= RoomPropsManager.HasResult;
        UpdateScoreAndResolveGameResult(); // who still loads the map may never arrive
        if (!GameConfig.IsTutorial) AIManager.Instance?.StartPlayers();
        if (!MenuAiManager.IsActiveAI) return;
        WatchBots();
        LeaveWhenHostIsIdle();
    }

    /// <summary>A battle without a server begins at once, with the vehicles that stand in the scene.</summary>
    public void StartOfflineGame()
    {
        FWDebug.Log("Starting Offline Game");
        AppManager.AppState = AppStateEnum.InGame;
        var nodes = SceneNodeUtils.GetAllTanksInTheScene();
        if (nodes.Count == 0) FWDebug.LogWarning("Cannot find any tank in the scene.");
        foreach (var node in nodes)
        {
            if (node.Get<VehicleController>() is { } vehicle)
            {
                vehicle.SetupOwnSettings();
                OnTankJoinedTheGame(vehicle);
            }
            else FWDebug.LogWarning($"Tank {node.Name} is missing TankController");
        }
        if (FindMyTankController() is { } own) SetupMyTank(own);
        else FWDebug.LogWarning("Cannot find MY tank in the scene.");
        StartTheGame();
    }

    private static void UsePremiumBattle()
    {
        var settings = UserSettings.Instance;
        if (settings.PlatinumBattles <= 0) return;
        settings.PlatinumBattles--;
        FWDebug.Log("-----------------MINUS PLATINUM BATTLE");
        BackEndManager.Instance?.SavePlatinumBattles(settings.PlatinumBattles.ToString(CultureInfo.InvariantCulture));
    }
}
