namespace Fenwaith.Game;

/// <summary>
/// Sets up the main menu when the game starts and after each battle. Nothing here waits for a server. Messages after a battle are in
/// StartManager.AfterBattle.cs.
/// </summary>
public sealed partial class StartManager : Component, IKnown
{
    private const double SecondsToQuestion = 0.5, SecondsToController = 1.5;
    private const int FramesToCards = 3;

    /// <summary>
    /// The side panel to open again after the menu has been reloaded in another language; empty if none was open, null if it wasn't
    /// reloaded.
    /// </summary>
    private static string? _reopens;

    /// <summary>The language of the texts on the screen.</summary>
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

    /// <summary>Completes upgrades that finished while the player was away or on another computer.</summary>
    public void EndUpgrades() => Begin(EndUpgradesAfterCards());

    /// <summary>Waits some frames, because the cards of the selected vehicle complete its upgrades themselves and play an effect.</summary>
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
        TakeLanguage(); // the player may have chosen another one while the menu was loading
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
        if (_reopens == null) PlatoonController.ComeBack(); // after a change of language the player hasn't been away
        if (TeamPlay.IsBackFromBrigadeWar) BrigadeBattlesController.ComeBack();
        else if (TeamPlay.IsOpenTeamPlay)
        {
            PlatoonController.ComeBackTogether();
            TeamPlay.IsOpenTeamPlay = false; // the next battle may be without the mate
        }
        TeamPlay.BackFromTeamGame &= ChatPanelController.Instatce is { ShowNow: true }; // ends when the player closes the chat panel
        if (_reopens != null) MenuManager.Instance?.PlayAnimation(_reopens);
        else if (!BackEndManager.TellWhyNotHere() && !BackEndManager.TellLostName() && !TeamPlay.IsMyPlayerInTeamPlay)
        {
            if (AppManager.IsLoginComplete) ShowNewsPanel(); // otherwise the news is shown after signing in
            ShowMessageAfterBattle();
        }
        _reopens = null;
    }

    /// <summary>
    /// Reloads the menu if the language has changed, because texts are only written when a scene is created. Either the player has chosen
    /// another language, or their profile has just been loaded.
    /// </summary>
    public void TakeLanguage()
    {
        if (_language == UserSettings.Instance.Translation || Scenes.IsChanging) return;
        var isNew = !UserSettings.Instance.IsSelectVoiceLanguage; // a new player is still asked to choose a voice
        _reopens = !isNew && MenuManager.Instance is { CurrentPanel: { } open } ? open.PanelName : "";
        Scenes.Load(Scenes.Name);
    }

    /// <summary>Opens the menu. New players are asked to choose a voice first.</summary>
    public void ShowPanelEra()
    {
        if (UserSettings.Instance.IsSelectVoiceLanguage)
        {
            EraSelectorController.Instance?.ShowEraPanel();
            if (Outside.IsThere(Outside.MotionController)) After(SecondsToController, SetBlasterFirst);
        }
        else After(SecondsToQuestion, WindowManager.ShowWindowVoice);
    }

    /// <summary>Offers once to set up the motion controller. Later this can be done in the options.</summary>
    public static void SetBlasterFirst()
    {
        var settings = UserSettings.Instance;
        if (settings.IsBlasterSet || WindowManager.IsActiveWindowGameMenuOrOptions) return;
        settings.IsBlasterSet = true;
        SetBlaster();
    }

    public static void SetBlaster() => WindowManager.ShowWindowSystemMessage()?.SetLabelSetupBlaster();

    /// <summary>
    /// Shows the news once, but not over another window or the page of a clan war: then it waits until the player next returns to the menu
    /// or starts the game. New players don't see any before their first battle.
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
