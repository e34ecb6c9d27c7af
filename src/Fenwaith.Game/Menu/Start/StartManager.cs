namespace Fenwaith.Game;

/// <summary>Sets up the main menu when the game starts and after each battle, without waiting for the server.</summary>
public sealed class StartManager : Component, IRegistered
{
    private const double VoicePromptDelaySeconds = 0.5, ControllerPromptDelaySeconds = 1.5;
    private const int UpgradeDelayFrames = 3;

    /// <summary>Language of the menu's text. It is set when the menu is created.</summary>
    private readonly string _menuLanguage = UserSettings.Instance.Translation;
    private bool _isReturningToMenu;

    public static StartManager? Instance => Registry<StartManager>.NewestComponent;

    public required HangarMusic Music { get; init; }

    public override void OnCreated()
    {
        _isReturningToMenu = !AppManager.IsAppFreshlyStarted;
        if (!_isReturningToMenu) InitializeSession();
        CompleteUpgrades();
        SoundSetting.Apply();
    }

    /// <summary>Completes upgrades that finished while the player was away or on another computer.</summary>
    public void CompleteUpgrades() => Begin(CompleteUpgradesAfterDelay());

    /// <summary>
    /// Completes finished upgrades after a few frames. Before that, the menu's cards complete those of the selected vehicle and play an
    /// effect.
    /// </summary>
    private static IEnumerator<Wait> CompleteUpgradesAfterDelay()
    {
        yield return Wait.ForFrames(UpgradeDelayFrames);
        UserSettings.Instance.OwnedVehicles.CompleteUpgrades();
        UserSettings.Instance.OwnedWeapons.CompleteUpgrades();
    }

    private static void InitializeSession()
    {
        var settings = UserSettings.Instance;
        settings.FirstShowComm = 0;
        settings.ApplicationAfterBattle = 0;
        settings.ApplicationStarted++;
        GameStart.Prepare();
        if (ExternalServices.Permissions.IsGranted(IMotionController.Permission)) ExternalServices.MotionController.Start();
    }

    public override void OnStarted()
    {
        AppManager.AppState = AppStateEnum.OutOfGame;
        AchievementController.Instance?.Setup();
        if (_isReturningToMenu) ReturnToMenu();
        else
        {
            BackEndManager.Instance?.SignIn.Start(AppManager.IsFirstStartEver);
            ShowPanelEra();
        }
        ReloadIfLanguageChanged(); // the player may have chosen another language while the menu was loading
    }

    /// <summary>Opens the menu after a battle, or after it has been reloaded in another language.</summary>
    private void ReturnToMenu()
    {
        BattleReturn.UploadProgress();
        ChatManager.Instance?.Setup();
        MenuManager.Instance?.CanPlayWelcome = false;
        ShowPanelEra();
        if (!LanguageReload.IsUnderWay) Social.PlatoonReunion.AwaitTeammate();
        BattleReturn.ReturnToTeam();
        if (LanguageReload.IsUnderWay) LanguageReload.Finish();
        else BattleReturn.ShowMessages(this);
    }

    public void ShowMessageAfterBattle() => Begin(AfterBattleOffers.ShowWhenReady());
    public static void SetGraphicQuality() => QualityChoice.ApplyFrameRate();

    /// <summary>Reloads the menu if the player has changed the language, or if the profile from the server has another one.</summary>
    public void ReloadIfLanguageChanged()
    {
        if (_menuLanguage != UserSettings.Instance.Translation && !Scenes.IsChanging) LanguageReload.Start();
    }

    /// <summary>Opens the main menu. New players are asked to choose the announcer's voice first.</summary>
    public void ShowPanelEra()
    {
        if (UserSettings.Instance.IsSelectVoiceLanguage)
        {
            EraSelectorController.Instance?.ShowEraPanel();
            if (ExternalServices.IsAvailable(ExternalServices.MotionController)) RunAfter(ControllerPromptDelaySeconds, SetBlasterFirst);
        }
        else RunAfter(VoicePromptDelaySeconds, GameWindow.VoiceSelection.Show);
    }

    /// <summary>Offers to set up the motion controller, but only once. Later, players can do this in the options.</summary>
    public static void SetBlasterFirst()
    {
        var settings = UserSettings.Instance;
        if (settings.IsBlasterSet || WindowManager.IsActiveWindowGameMenuOrOptions) return;
        settings.IsBlasterSet = true;
        SetBlaster();
    }

    public static void SetBlaster() => WindowManager.ShowWindowSystemMessage()?.SetLabelSetupBlaster();

    /// <summary>
    /// Shows the news if the player hasn't seen it yet. If a window is open, or the chat panel after a platoon battle or clan war, the news
    /// appears the next time the menu is shown. New players don't see any news before their first battle.
    /// </summary>
    public void ShowNewsPanel()
    {
        var settings = UserSettings.Instance;
        if (settings.LastNewsDateHour >= AppConstant.NewsDateHour || UserSettings.Instance.OwnedVehicles.CountBattles() == 0) return;
        if (WindowManager.IsActiveWindowGameMenuOrOptions || TeamPlay.BackFromTeamGame) return;
        settings.LastNewsDateHour = AppConstant.NewsDateHour;
        WindowManager.ShowWindowNewsBonus();
    }
}
