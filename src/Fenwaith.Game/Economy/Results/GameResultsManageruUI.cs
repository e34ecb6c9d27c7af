namespace Fenwaith.Game;

/// <summary>The page after a battle. All that it shows is already in the profile.</summary>
public sealed class GameResultsManageruUI : Component, IRoomListener
{
    /// <summary>Beginners come back to the hangar after each battle, and there learn what to do with their coins.</summary>
    private const int BattlesOfBeginner = 13;
    private const float HostReturnsAfter = 10, SecondsToOffers = 1, SecondsBetweenLooks = 2;

    /// <summary>A key of the motion controller that is still held from the battle leads nowhere.</summary>
    private bool _hasLetGo;

    public required PanelUserRankinguUI panelUserRanking { get; init; }
    public required MedalResultController Medals { get; init; }
    public required CommercialController Gift { get; init; }
    public required LikeRateUsuUI Question { get; init; }

    /// <summary>Players in a platoon or a clan war, and beginners, are led to the menu.</summary>
    public static bool IsNextBattleOffered =>
        !TeamPlay.IsOpenTeamPlay && !TeamPlay.IsBrigadeWar && TankManager.Instance.GetAllBattles() >= BattlesOfBeginner;

    public override void Started()
    {
        BackEndManager.Instance?.UploadLastBattle();
        panelUserRanking.Setup(GameStats.Instance.GetMyPlayerStats().XP);
        panelUserRanking.Counted = Medals.ShowMedals;
        BackEndManager.TellWhyNotHere(); // it may have ended the battle
        if (!MenuAiManager.IsActiveAI)
        {
            Medals.Shown = () => After(SecondsToOffers, MakeOffers);
            Begin(LookForServer());
            return;
        }
        GameNetwork.DisconnectFromServer();
        After(HostReturnsAfter, AppManager.LoadLobbyAiScene);
    }

    /// <summary>One that was given up may come back while the player reads, and knows him only when he is signed in.</summary>
    private static IEnumerator<Wait> LookForServer()
    {
        while (GameServer.IsLeft && !Scenes.IsChanging)
        {
            if (BackEndManager.IsReady) ChatManager.ConnectToChatRoom();
            yield return Wait.Seconds(SecondsBetweenLooks);
        }
    }

    /// <summary>It is back, so the next battle is fought there, whichever way leads to it.</summary>
    void IRoomListener.ConnectedToMaster() => GameServer.IsLeft = false;

    /// <summary>For a page that no battle has led to. Nobody is told of this one.</summary>
    public static void SetupTestData()
    {
        var stats = GameStats.Instance;
        if (stats.PlayerStatsDict.Count > 0) return;
        if (!AppManager.HasToSetupTestData)
        {
            stats.RegisterWithoutBattle();
            return;
        }
        stats.Reset();
        stats.GameIsOver(GameResultEnum.NetError, elapsedTime: 120, avgFps: 0);
        stats.RegisterTestPlayers();
        stats.HasToUploadToBackend = false;
    }

    public override void Frame()
    {
        var keys = UserSettings.Instance;
        var (isMenu, isPlay) = (keys.GetBlasterKey(keys.MenuButton), keys.GetBlasterKey(keys.PlayButton));
        if (!isMenu && !isPlay) _hasLetGo = true;
        else if (!_hasLetGo || ShopPanelController.IsOpen) return;
        else if (isMenu) OnClickMainMenuButton();
        else if (IsNextBattleOffered) OnClickPlayButton();
    }

    private void MakeOffers()
    {
        Gift.ShowFreecoinsBattle();
        Question.Ask();
    }

    /// <summary>Tells the server of a clan war's end once more; it counts each war once.</summary>
    public void SaveBrigadeStats() => BackEndManager.Instance?.UploadClanWarResult();

    public void OnClickMainMenuButton() => AppManager.LoadMenuScene();

    public void OnClickPlayButton()
    {
        if (BackEndManager.TellWhyNotHere()) return;
        GameNetwork.DisconnectFromServer();
        AppManager.LoadLobbyScene();
    }
}
