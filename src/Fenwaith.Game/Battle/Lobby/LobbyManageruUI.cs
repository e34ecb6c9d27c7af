namespace Fenwaith.Game;

/// <summary>
/// Takes the player from the Play button into a battle: finds a room with other players, shows who has arrived and what the lobby is
/// waiting for, and starts the battle for everyone in the room.
/// </summary>
public sealed partial class LobbyManageruUI : Component, IRegistered, IRoomListener
{
    private const string TesterSetting = "istester";
    private const float MessageSeconds = 3;

    private double lobbyStartTime;
    private bool _isLeaving;
    private Tank _tank = Tanks.Mosquito;

    /// <summary>Index of the map that the player has requested. -1 for any map.</summary>
    private int _requestedMapIndex = -1;

    /// <summary>Whether this is the first battle since the game was started. The command line can select its vehicle and map.</summary>
    private static bool _isFirstBattle = true;

    static LobbyManageruUI() => GameHost.GameStarting += static () => _isFirstBattle = true;

    /// <summary>The lobby that is currently open. Null outside the lobby.</summary>
    public static LobbyManageruUI? Instance => Registry<LobbyManageruUI>.NewestComponent;

    public required LobbyPanel lobbyPanel { get; init; }

    /// <summary>Nodes that are shown until the players on both teams are known.</summary>
    public required IReadOnlyList<Node> WaitingNodes { get; init; }
    public TipsAndTricsController? Tips { get; init; }
    public required Speaker music { get; init; }
    public required LobbyVehicle Vehicle { get; init; }

    /// <summary>The name of the battle's map, which only testers see.</summary>
    public required Label MapName { get; init; }

    public override void OnStarted()
    {
        OptionsList.ApplySound();
        MapName.Node.IsOn = Preferences.GetInteger(TesterSetting) != 0;
        if (TeamPlay.IsBrigadeWar)
        {
            TeamPlay.IsBackFromBrigadeWar = true;
            lobbyPanel.TimeCaptionLabel.Text = UiText.WarCountdown; // no bots join a clan war
        }
        _tank = TankManager.Instance.GetTank(UserSettings.Instance.SelectedTankId);
        if (_isFirstBattle) ApplyCommandLine();
        _isFirstBattle = false;
        Vehicle.Show(_tank);
        Library.Prepare(_tank.TemplatePath); // the vehicle loads while the client is connecting
        BackEndManager.Instance?.IsMigrated(AppManager.IsFirstStartEver);
        FinishDueUpgrades();
        GameConfig.ResetAiPlayers();
        if (TeamPlay.TeamPlayId != 0 && GameNetwork.Client.Room is { } room) EnterRoom(room);
        else Begin(ConnectWhenSignedIn());
    }

    /// <summary>
    /// Completes upgrades and achievements that are due. The hangar does this too, but players who go from battle to battle may not visit
    /// the hangar for hours.
    /// </summary>
    private static void FinishDueUpgrades()
    {
        TankManager.Instance.TankUpgradeControl();
        WeaponManager.Instance.WeaponUpgradeControl();
        AchievementController.DoAchievementStep();
    }

    public override void OnFrame()
    {
        if (_isLeaving || Scenes.IsChanging) return;
        // Players have to leave the lobby after a time limit, but only while they are connected. Without a connection, they see the reason,
        // and the search continues.
        if (_isConnected && Clock.Now - lobbyStartTime > AppConstant.StayInLobbyMaxTime)
        {
            FWDebug.Log("LeftLobbyTimeIsOver");
            GoBackToMenu();
        }
        else if (isWaitingForPlayers && GameNetwork.Client.Room is { } room) UpdateRoom(room);
    }

    public void OnClickBackButton()
    {
        FWDebug.Log("OnClickBackButton");
        if (TeamPlay.IsBrigadeWar && !_isLeaving) WindowManager.ShowWindowConfirmQuitGame(); // a clan war can't be joined again
        else GoBackToMenu();
    }

    internal void GoBackToMenu()
    {
        FWDebug.Log("GoBackToMenu");
        _isLeaving = true;
        GameNetwork.DisconnectFromServer();
        AppManager.LoadMenuScene();
    }

    /// <summary>Shows why there is no battle, and returns to the menu after a few seconds.</summary>
    private void GiveUp(Phrase reason, string details)
    {
        FWDebug.LogError("Lobby: " + details);
        _isLeaving = true;
        TeamPlay.CanRejoinWar = true; // after a crash, the player's old connection takes up a slot until the server drops it
        lobbyPanel.ShowMessage(reason);
        GameNetwork.DisconnectFromServer();
        RunAfter(MessageSeconds, GoBackToMenu);
    }

    private void ApplyCommandLine()
    {
        _requestedMapIndex = Array.IndexOf(AppConstant.SceneGames, App.GetOption("scene"));
        var tankId = ConvertUtils.StringToInt(App.GetOption("vehicle"));
        if (tankId != 0) _tank = TankManager.Instance.GetTank(tankId);
    }
}
