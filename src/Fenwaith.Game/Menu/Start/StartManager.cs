namespace Fenwaith.Game;

/// <summary>Sets up the main menu when the game starts and after each battle, without waiting for the server.</summary>
public sealed partial class StartManager : Component, IRegistered
{
    private const double VoicePromptDelaySeconds = 0.5, ControllerPromptDelaySeconds = 1.5, PremiumCheckSeconds = 1;
    private const int UpgradeDelayFrames = 3;

    private readonly UserSettings _settings = UserSettings.Instance;
    private readonly MenuPrompts _prompts = new(UserSettings.Instance);

    /// <summary>Language of the menu's text. It is set when the menu is created.</summary>
    private readonly string _menuLanguage = UserSettings.Instance.Translation;
    private readonly ServerSession _session = BackEndManager.Session;

    /// <summary>Whether this is the first menu since the game was started. Otherwise, the player returns to it.</summary>
    private bool _isFirstMenu;

    public required BackEndManager BackEnd { get; init; }
    public required ChatManager Chat { get; init; }
    public required AchievementController Achievements { get; init; }
    public required HangarMusic Music { get; init; }

    public override void OnCreated()
    {
        Chat.LobbyAttemptEnded += CompleteStart;
        _isFirstMenu = !GameStart.IsDone;
        if (_isFirstMenu) StartSession();
        CompleteUpgrades();
        SoundSetting.Apply();
    }

    public override void OnStarted()
    {
        AppManager.AppState = AppStateEnum.OutOfGame;
        Achievements.Setup();
        if (_isFirstMenu) OpenFirstMenu();
        else if (LanguageReload.IsUnderWay) ReopenInNewLanguage();
        else ReturnFromBattle();
        ReloadIfLanguageChanged(); // the player may have chosen another language while the menu was loading
        Begin(EndPremiumAccountInTime());
    }

    private void StartSession()
    {
        _settings.FirstShowComm = 0;
        _settings.ApplicationAfterBattle = 0;
        _settings.ApplicationStarted++;
        GameStart.Prepare();
        if (ExternalServices.Permissions.IsGranted(IMotionController.Permission)) ExternalServices.MotionController.Start();
    }

    private void OpenFirstMenu()
    {
        BackEnd.SignIn.Start();
        OpenMenu();
    }

    private void ReturnFromBattle()
    {
        ReopenMenu();
        Social.Instance.PlatoonReunion.AwaitTeammate();
        BattleReturn.ReturnToTeam();
        ShowMessages();
    }

    private void ReopenInNewLanguage()
    {
        ReopenMenu();
        BattleReturn.ReturnToTeam();
        LanguageReload.Finish();
    }

    private void ReopenMenu()
    {
        BattleReturn.UploadProgress(BackEnd, _settings.SelectedTankId);
        Chat.Setup();
        MenuManager.Instance?.Welcome.IsPending = false;
        OpenMenu();
    }

    /// <summary>Shows the news, once per session and even if the player couldn't join the lobby room.</summary>
    private void CompleteStart()
    {
        if (_session.HasReachedMenu || AccountPanelController.Instance is { IsShown: true }) return;
        _session.HasReachedMenu = true;
        ShowNewsPanel();
    }

    /// <summary>Shows what the player has to know or might like to, unless they are about to fight with their platoon again.</summary>
    private void ShowMessages()
    {
        if (EndedSession.WarnIfCannotPlay() || LostName.AskOwner() || TeamPlay.IsMyPlayerInTeamPlay) return;
        if (_session.HasReachedMenu) _prompts.ShowUnreadNews(); // otherwise, CompleteStart shows the news
        ShowMessageAfterBattle();
    }

    /// <summary>Opens the main menu. New players are asked to choose the announcer's voice first.</summary>
    public void OpenMenu()
    {
        if (!_settings.IsSelectVoiceLanguage)
        {
            RunAfter(VoicePromptDelaySeconds, GameWindow.VoiceSelection.Show);
            return;
        }
        EraSelectorController.Instance?.OpenOrSkip();
        if (ExternalServices.IsAvailable(ExternalServices.MotionController))
            RunAfter(ControllerPromptDelaySeconds, _prompts.OfferControllerSetup);
    }

    /// <summary>Reloads the menu if the player has changed the language, or if the profile from the server has another one.</summary>
    public void ReloadIfLanguageChanged()
    {
        if (_menuLanguage != _settings.Translation && !Scenes.IsChanging) LanguageReload.Start();
    }

    /// <summary>Completes upgrades that finished while the player was away or on another computer.</summary>
    public void CompleteUpgrades() => Begin(CompleteUpgradesAfterDelay());

    /// <summary>
    /// Completes finished upgrades after a few frames. Before that, the menu's cards complete those of the selected vehicle and play an
    /// effect.
    /// </summary>
    private IEnumerator<Wait> CompleteUpgradesAfterDelay()
    {
        yield return Wait.ForFrames(UpgradeDelayFrames);
        _settings.OwnedVehicles.CompleteUpgrades();
        _settings.OwnedWeapons.CompleteUpgrades();
    }

    private IEnumerator<Wait> EndPremiumAccountInTime()
    {
        var account = new PremiumAccount(_settings);
        while (true)
        {
            if (account.TryEnd()) BackEnd.Profiles.Backup();
            yield return Wait.ForSeconds(PremiumCheckSeconds);
        }
    }
}
