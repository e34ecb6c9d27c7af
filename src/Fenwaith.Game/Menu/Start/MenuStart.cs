namespace Fenwaith.Game;

/// <summary>Opens the main menu when the game starts, after each battle, and after a change of language.</summary>
public class MenuStart : Component, IRegistered
{
    /// <summary>Why the menu opens.</summary>
    private enum Occasion { GameStart, LanguageChange, BattleEnd }

    private const double VoicePromptDelaySeconds = 0.5, ControllerPromptDelaySeconds = 1.5;

    private readonly UserSettings _profile = UserSettings.Instance;
    private readonly ProfileDeadlines _deadlines;
    private readonly string _menuLanguage; // the language in which the menu was created
    private Occasion _occasion;

    public MenuStart()
    {
        Prompts = new(_profile, BackEndManager.Session);
        _deadlines = new(_profile);
        _menuLanguage = _profile.Options.TextLanguage;
    }

    public required BackEndManager BackEnd { get; init; }
    public required ChatManager Chat { get; init; }
    public required AchievementController Achievements { get; init; }
    public required HangarMusic Music { get; init; }
    private protected MenuPrompts Prompts { get; }

    public override void OnCreated()
    {
        Chat.LobbyAttemptEnded += Prompts.ShowFirstNews;
        _occasion = FindOccasion();
        if (_occasion == Occasion.GameStart) PrepareGame(); // before other components use the profile
        CompleteUpgrades();
        SoundSetting.Apply();
    }

    private static Occasion FindOccasion()
    {
        if (!GameStart.IsDone) return Occasion.GameStart;
        return LanguageReload.IsUnderWay ? Occasion.LanguageChange : Occasion.BattleEnd;
    }

    public override void OnStarted()
    {
        GameScenes.IsInBattle = false;
        Achievements.FetchRewardsAndUpdate();

        switch (_occasion)
        {
            case Occasion.GameStart:
                BackEnd.SignIn.Start();
                OpenMenu();
                break;
            case Occasion.LanguageChange:
                UploadProgressAndOpenMenu();
                BattleReturn.ReturnToTeam();
                LanguageReload.Finish();
                break;
            case Occasion.BattleEnd:
                UploadProgressAndOpenMenu();
                Social.Instance.PlatoonActions.Reunion.AwaitTeammate();
                BattleReturn.ReturnToTeam();
                ShowMessagesAfterBattle();
                break;
        }

        ReloadIfLanguageChanged(); // the player may have chosen another language while the menu was loading
        Begin(_deadlines.WatchPremiumAccount(BackEnd.Profiles));
    }

    private void PrepareGame()
    {
        _profile.FirstShowComm = 0; // only older versions read this
        _profile.BattlesSinceAdvert = 0;
        _profile.StartCount++;
        GameStart.Prepare();
        var canUseController = ExternalServices.Permissions.IsGranted(IMotionController.Permission);
        if (canUseController) ExternalServices.MotionController.Start();
    }

    private void UploadProgressAndOpenMenu()
    {
        BattleReturn.UploadProgress(BackEnd, _profile.SelectedTankId);
        Chat.Setup();
        MenuManager.Instance?.Welcome.IsPending = false; // the announcer only welcomes the player when the game starts
        OpenMenu();
    }

    /// <summary>Shows warnings, news and offers. Players who fight in a platoon only see the warnings.</summary>
    private void ShowMessagesAfterBattle()
    {
        if (EndedSession.WarnIfCannotPlay()) return;
        if (LostName.AskOwner() || TeamPlay.IsMyPlayerInTeamPlay) return;
        Prompts.ShowNewsAfterBattle();
        ShowOfferOrAd();
    }

    /// <summary>Shows the hangar or the page for selecting eras. New players first choose the announcer's voice.</summary>
    public void OpenMenu()
    {
        if (!_profile.HasChosenVoice)
        {
            RunAfter(VoicePromptDelaySeconds, GameWindow.VoiceSelection.Show); // the choice then opens the menu
            return;
        }
        EraSelectorController.Instance?.OpenOrSkip();
        if (ExternalServices.IsAvailable(ExternalServices.MotionController))
            RunAfter(ControllerPromptDelaySeconds, Prompts.OfferControllerSetup);
    }

    /// <summary>Reloads the menu if the player, or a profile from the server, has changed the language.</summary>
    public void ReloadIfLanguageChanged()
    {
        if (_menuLanguage != _profile.Options.TextLanguage && !Scenes.IsChanging) LanguageReload.Start();
    }

    /// <summary>Completes upgrades that finished while the player was away or on another computer.</summary>
    public void CompleteUpgrades() => Begin(_deadlines.CompleteUpgrades());

    /// <summary>After certain numbers of battles, shows an offer. Otherwise, sometimes shows an ad.</summary>
    public void ShowOfferOrAd() => Begin(new AfterBattleOffers(_profile, BackEndManager.Session).ShowWhenReady());
}
