namespace Fenwaith.Game;

/// <summary>
/// Brings the main menu to life: on the first start of a run and after each battle. Nothing here waits for a server. What is told after a
/// battle is in StartManager.AfterBattle.cs.
/// </summary>
public sealed partial class StartManager : Component, IKnown
{
    private const double SecondsToQuestion = 0.5, SecondsToController = 1.5;
    private const int FramesToCards = 3;

    /// <summary>The menu was made anew in another language, with this side panel open; empty for none.</summary>
    private static string? _reopens;

    /// <summary>In which the words on the screen were written.</summary>
    private readonly string _language = UserSettings.Instance.Translation;
    private bool _isReturn;

    static StartManager() => GameHost.Fresh += static () => _reopens = null;

    public static StartManager? Instance => Known<StartManager>.One;

    public required HangarMusic Music { get; init; }

    public override void Created()
    {
        _isReturn = !AppManager.IsAppFreshlyStarted;
        if (!_isReturn) BeginRun();
        EndUpgrades();
        OptionsList.ApplySound();
    }

    /// <summary>Those whose time came while the player was away, or at another machine.</summary>
    public void EndUpgrades() => Begin(EndUpgradesAfterCards());

    /// <summary>What belongs to the chosen vehicle is celebrated on its card, which looks first.</summary>
    private static IEnumerator<Wait> EndUpgradesAfterCards()
    {
        yield return Wait.Frames(FramesToCards);
        TankManager.Instance.TankUpgradeControl();
        WeaponManager.Instance.WeaponUpgradeControl();
    }

    private static void BeginRun()
    {
        var settings = UserSettings.Instance;
        settings.FirstShowComm = 0;
        settings.ApplicationAfterBattle = 0;
        settings.ApplicationStarted++;
        AppManager.OnAppStart();
        if (Outside.Permissions.IsGranted(IMotionController.Permission)) Outside.MotionController.Start();
    }

    public override void Started()
    {
        AppManager.AppState = AppStateEnum.OutOfGame;
        AchievementController.Instance?.Setup();
        if (_isReturn) ComeBack();
        else
        {
            BackEndManager.Instance?.IsMigrated(AppManager.IsFirstStartEver);
            ShowPanelEra();
        }
        TakeLanguage(); // the player may have chosen another one while this menu was made
    }

    private void ComeBack()
    {
        if (BackEndManager.Instance is { } server)
        {
            server.SaveMedals();
            server.GetLastVersion();
            server.IsUserBanned();
            if (UserAccount.Instance.IsSignedIn) server.UploadTankStatistic(UserSettings.Instance.SelectedTankId);
            server.UploadLastBattle();
        }
        ChatManager.Instance?.Setup();
        MenuManager.Instance?.CanPlayWelcome = false;
        ShowPanelEra();
        if (_reopens == null) PlatoonController.ComeBack(); // another language has led nobody away
        if (TeamPlay.IsBackFromBrigadeWar) BrigadeBattlesController.ComeBack();
        else if (TeamPlay.IsOpenTeamPlay)
        {
            PlatoonController.ComeBackTogether();
            TeamPlay.IsOpenTeamPlay = false; // whatever he fights next may be without his mate
        }
        TeamPlay.BackFromTeamGame &= ChatPanelController.Instatce is { ShowNow: true }; // and it is over when he closes that
        if (_reopens != null) MenuManager.Instance?.PlayAnimation(_reopens);
        else if (!BackEndManager.TellWhyNotHere() && !BackEndManager.TellLostName() && !TeamPlay.IsMyPlayerInTeamPlay)
        {
            if (AppManager.IsLoginComplete) ShowNewsPanel(); // otherwise they come with the login
            ShowMessageAfterBattle();
        }
        _reopens = null;
    }

    /// <summary>
    /// All words are written when a scene is made, so in another language the menu is made anew.
    /// The player has chosen it, or his profile has come in.
    /// </summary>
    public void TakeLanguage()
    {
        if (_language == UserSettings.Instance.Translation || Scenes.IsChanging) return;
        var isNew = !UserSettings.Instance.IsSelectVoiceLanguage; // he is asked for a voice first
        _reopens = !isNew && MenuManager.Instance is { CurrentPanel: { } open } ? open.PanelName : "";
        Scenes.Load(Scenes.Name);
    }

    /// <summary>The one question that comes before everything else: who speaks to the player. Then the menu slides in.</summary>
    public void ShowPanelEra()
    {
        if (UserSettings.Instance.IsSelectVoiceLanguage)
        {
            EraSelectorController.Instance?.ShowEraPanel();
            if (Outside.IsThere(Outside.MotionController)) After(SecondsToController, SetBlasterFirst);
        }
        else After(SecondsToQuestion, WindowManager.ShowWindowVoice);
    }

    /// <summary>Offers once to choose the controller's keys. Later the options lead there.</summary>
    public static void SetBlasterFirst()
    {
        var settings = UserSettings.Instance;
        if (settings.IsBlasterSet || WindowManager.IsActiveWindowGameMenuOrOptions) return;
        settings.IsBlasterSet = true;
        SetBlaster();
    }

    public static void SetBlaster() => WindowManager.ShowWindowSystemMessage()?.SetLabelSetupBlaster();

    /// <summary>
    /// News are shown once, and never over a window that the player is answering, nor over the page that tells him of his war: they wait for
    /// the next return or start then. A new player has his first battle before him, which is news enough.
    /// </summary>
    public void ShowNewsPanel()
    {
        var settings = UserSettings.Instance;
        if (settings.LastNewsDateHour >= AppConstant.NewsDateHour || TankManager.Instance.GetAllBattles() == 0) return;
        if (WindowManager.IsActiveWindowGameMenuOrOptions || TeamPlay.BackFromTeamGame) return;
        settings.LastNewsDateHour = AppConstant.NewsDateHour;
        WindowManager.ShowWindowNewsBonus();
    }
}
