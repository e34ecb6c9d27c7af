namespace Fenwaith.Game;

/// <summary>
/// Leads from the Play button into a battle: finds a room with others, shows who has come and what is awaited,
/// and begins the battle for everybody in the room.
/// </summary>
public sealed partial class LobbyManageruUI : Component, IKnown, IRoomListener
{
    private const string TesterPreference = "istester";
    private const float SecondsToRead = 3;

    private double lobbyStartTime;
    private bool _isLeaving;
    private Tank _tank = Tanks.Mosquito;

    /// <summary>-1 for any.</summary>
    private int _map = -1;

    /// <summary>The command line decides the first battle of a run. Later ones are as the hangar shows them.</summary>
    private static bool _isFirst = true;

    static LobbyManageruUI() => GameHost.Fresh += static () => _isFirst = true;

    /// <summary>None outside the lobby.</summary>
    public static LobbyManageruUI? Instance => Known<LobbyManageruUI>.One;

    public required LobbyPanel lobbyPanel { get; init; }

    /// <summary>All that is seen until both sides are known.</summary>
    public required IReadOnlyList<Node> Scenery { get; init; }
    public TipsAndTricsController? Tips { get; init; }
    public required Speaker music { get; init; }
    public required LobbyVehicle Vehicle { get; init; }

    /// <summary>Only testers see it before the battle.</summary>
    public required Label MapName { get; init; }

    public override void Started()
    {
        OptionsList.ApplySound();
        MapName.Node.IsOn = Preferences.Whole(TesterPreference) != 0;
        if (TeamPlay.IsBrigadeWar)
        {
            TeamPlay.IsBackFromBrigadeWar = true;
            lobbyPanel.Awaited.Text = Words.WarBeginsIn; // bots take no places there
        }
        _tank = TankManager.Instance.GetTank(UserSettings.Instance.SelectedTankId);
        if (_isFirst) FollowCommandLine();
        _isFirst = false;
        Vehicle.Show(_tank);
        Library.Prepare(_tank.TemplatePath); // while the server answers
        BackEndManager.Instance?.IsMigrated(AppManager.IsFirstStartEver);
        CatchUp();
        GameConfig.ResetAiPlayers();
        if (TeamPlay.TeamPlayId != 0 && GameNetwork.Client.Room is { } room) BeginInRoom(room);
        else Begin(ConnectWhenSignedIn());
    }

    /// <summary>The hangar does the same, but whoever goes from battle to battle does not see it for hours.</summary>
    private static void CatchUp()
    {
        TankManager.Instance.TankUpgradeControl();
        WeaponManager.Instance.WeaponUpgradeControl();
        AchievementController.DoAchievementStep();
    }

    public override void Frame()
    {
        if (_isLeaving || Scenes.IsChanging) return;
        // Without a server the player may wait as long as he likes: he reads why, and the search goes on.
        if (_isConnected && Clock.Now - lobbyStartTime > AppConstant.StayInLobbyMaxTime)
        {
            FWDebug.Log("LeftLobbyTimeIsOver");
            GoBackToMenu();
        }
        else if (isWaitingForPlayers && GameNetwork.Client.Room is { } room) Gather(room);
    }

    public void OnClickBackButton()
    {
        FWDebug.Log("OnClickBackButton");
        if (TeamPlay.IsBrigadeWar && !_isLeaving) WindowManager.ShowWindowConfirmQuitGame(); // no way leads back there
        else GoBackToMenu();
    }

    internal void GoBackToMenu()
    {
        FWDebug.Log("GoBackToMenu");
        _isLeaving = true;
        GameNetwork.DisconnectFromServer();
        AppManager.LoadMenuScene();
    }

    /// <summary>Leaves the player the time to read why there is no battle.</summary>
    private void GiveUp(Phrase reason, string details)
    {
        FWDebug.LogError("Lobby: " + details);
        _isLeaving = true;
        TeamPlay.MayWarGoOn = true; // after a crash his old place is in the way until the server has missed him
        lobbyPanel.Say(reason);
        GameNetwork.DisconnectFromServer();
        After(SecondsToRead, GoBackToMenu);
    }

    private void FollowCommandLine()
    {
        _map = Array.IndexOf(AppConstant.SceneGames, App.Option("scene"));
        var wanted = ConvertUtils.StringToInt(App.Option("vehicle"));
        if (wanted != 0) _tank = TankManager.Instance.GetTank(wanted);
    }
}
