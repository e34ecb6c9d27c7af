namespace Fenwaith.Game;

/// <summary>Opens the main menu: when the game starts, after each battle, and in another language. Doesn't wait for the server.</summary>
public sealed partial class StartManager : Component, IRegistered
{
    private const double VoicePromptDelaySeconds = 0.5, ControllerPromptDelaySeconds = 1.5;

    private readonly UserSettings _settings = UserSettings.Instance;
    private readonly ServerSession _session = BackEndManager.Session;
    private readonly MenuPrompts _prompts = new(UserSettings.Instance);
    private readonly ProfileDeadlines _deadlines = new(UserSettings.Instance);
    private readonly string _menuLanguage = UserSettings.Instance.TextLanguage; // the language in which the menu was created
    private Occasion _occasion;

    /// <summary>Why the menu opens.</summary>
    private enum Occasion { GameStart, LanguageChange, BattleEnd }

    public static StartManager? Instance => Registry<StartManager>.NewestComponent;

    public required BackEndManager BackEnd { get; init; }
    public required ChatManager Chat { get; init; }
    public required AchievementController Achievements { get; init; }
    public required HangarMusic Music { get; init; }

    public override void OnCreated()
    {
        Chat.LobbyAttemptEnded += ShowFirstNews;
        if (!GameStart.IsDone) _occasion = Occasion.GameStart;
        else _occasion = LanguageReload.IsUnderWay ? Occasion.LanguageChange : Occasion.BattleEnd;
        if (_occasion == Occasion.GameStart) StartSession();
        CompleteUpgrades();
        SoundSetting.Apply();
    }

    public override void OnStarted()
    {
        GameScenes.IsInBattle = false;
        Achievements.Setup();
        if (_occasion == Occasion.GameStart)
        {
            BackEnd.SignIn.Start();
            OpenMenu();
        }
        else Reopen();
        ReloadIfLanguageChanged(); // the player may have chosen another language while the menu was loading
        Begin(_deadlines.EndPremiumAccount(BackEnd));
    }

    private void StartSession()
    {
        _settings.FirstShowComm = 0;
        _settings.BattlesSinceAd = 0;
        _settings.StartCount++;
        GameStart.Prepare();
        if (ExternalServices.Permissions.IsGranted(IMotionController.Permission)) ExternalServices.MotionController.Start();
    }

    private void Reopen()
    {
        BattleReturn.UploadProgress(BackEnd, _settings.SelectedTankId);
        Chat.Setup();
        MenuManager.Instance?.Welcome.IsPending = false;
        OpenMenu();
        if (_occasion == Occasion.BattleEnd) Social.Instance.PlatoonReunion.AwaitTeammate();
        BattleReturn.ReturnToTeam();
        if (_occasion == Occasion.BattleEnd) ShowMessages();
        else LanguageReload.Finish();
    }

    /// <summary>Shows the news when the menu is ready for the first time, even if the player couldn't join the lobby room.</summary>
    private void ShowFirstNews()
    {
        if (_session.HasReachedMenu || AccountPanelController.Instance is { IsShown: true }) return;
        _session.HasReachedMenu = true;
        _prompts.ShowUnreadNews();
    }

    /// <summary>Shows what the player has to know or might like to, unless they are about to fight with their platoon again.</summary>
    private void ShowMessages()
    {
        if (EndedSession.WarnIfCannotPlay()) return;
        if (LostName.AskOwner()) return;
        if (TeamPlay.IsMyPlayerInTeamPlay) return;
        if (_session.HasReachedMenu) _prompts.ShowUnreadNews(); // otherwise, ShowFirstNews does this
        Begin(AfterBattleOffers.ShowWhenReady());
    }

    /// <summary>Shows the hangar, or the page for choosing an era. New players are first asked to choose the announcer's voice.</summary>
    public void OpenMenu()
    {
        if (!_settings.HasChosenVoice)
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
        if (_menuLanguage != _settings.TextLanguage && !Scenes.IsChanging) LanguageReload.Start();
    }

    /// <summary>Completes upgrades that finished while the player was away or on another computer.</summary>
    public void CompleteUpgrades() => Begin(_deadlines.CompleteUpgrades());
}

/// <summary>Ends what has a deadline in the player's profile, while the menu is open.</summary>
internal sealed class ProfileDeadlines(UserSettings settings)
{
    private const double PremiumCheckSeconds = 1;
    private const int UpgradeDelayFrames = 3;

    /// <summary>Waits a few frames, in which the menu's cards complete the selected vehicle's upgrades with an effect.</summary>
    public IEnumerator<Wait> CompleteUpgrades()
    {
        yield return Wait.ForFrames(UpgradeDelayFrames);
        settings.OwnedVehicles.CompleteUpgrades();
        settings.OwnedWeapons.CompleteUpgrades();
    }

    public IEnumerator<Wait> EndPremiumAccount(BackEndManager backEnd)
    {
        var account = new PremiumAccount(settings);
        while (true)
        {
            if (account.TryEnd()) backEnd.Profiles.Backup();
            yield return Wait.ForSeconds(PremiumCheckSeconds);
        }
    }
}
