/*
 * Forwards calls and properties to members with other names, so the state stays in the classes
 * behind them and a setter here changes it there. Some names are added to partial classes, others
 * sit in sealed classes derived from the component that does the work. Several of those have an
 * Instance, which asks the Registry at each access and can be null; static shortcuts that go
 * through it with ?. then do nothing. A few members add logic of their own: the fire type, the
 * sign-in check, closing the era page, and the event that is emptied when a game starts.
 */
global using TourStep = Fenwaith.Game.TapPointer;

namespace Fenwaith.Game;

// Older names of members, and shortcuts to parts of a class. New code uses the members behind them.

public sealed class AccountPanelController : AccountPage
{
    /// <summary>
    /// Typed as this class, so a component that is only an AccountPage can't be found here.
    /// </summary>
    public static AccountPanelController? Instance => Registry<AccountPanelController>.NewestComponent;
    public void SetLoginInfoMenu() => ShowOverview();
    /// <summary>
    /// Runs OnSignedIn, so it isn't a neutral way to dismiss the page.
    /// </summary>
    public void CloseAccountPanel() => OnSignedIn();
    public void SendEmail() => OfferMail();
    public void OnClickChangeUser() => SignIn();
    public static void OnClickGetCoins() => ShopPanelController.Instance?.Open(ShoppingEnum.Coins);
    public static void PlayCashRegen() => MenuSounds.PlayPurchase();
    public static void OnClickLoginInGoogle() => BackEndManager.Instance?.Services.LinkOrReplace(SocialId.GooglePlay);
    public static void OnClickLoginInFacebook() => BackEndManager.Instance?.Services.LinkOrReplace(SocialId.Facebook);
    public void SetLabelCreateAccount() => OfferNewAccount();
    public void SetLabelWrongPassword() => OtherAccount.ShowWrongPassword();
    public void SetLabelIsBanned() => OtherAccount.ShowBanned();
    public void SetLabelNickExist() => ShowNickTaken();
    public void SetLabelIncorrectNick() => ShowIncorrectNick();
    public void SetLabelIncorrectMail() => Mail.ShowIncorrectMail();
}

public partial class BackendMessage
{
    /// <summary>
    /// The result can be null, so check it before use.
    /// </summary>
    public static BackendMessageDto? ParseJsonToDto(string json) => BackendMessageDto.Parse(json);
}

public sealed class BottomPanelController : HangarBottomPanel
{
    public static BottomPanelController? Instance => Registry<BottomPanelController>.NewestComponent;
    public UpgradeCard firePower => GetCard(TankUpgradeEnum.Weapon);
    /// <summary>
    /// Go by the enum value, not the property's name: protection is the Missiles card, and crew is
    /// the Shield card.
    /// </summary>
    public UpgradeCard protection => GetCard(TankUpgradeEnum.Missiles);
    public UpgradeCard crew => GetCard(TankUpgradeEnum.Shield);
    public UpgradeCard mobility => GetCard(TankUpgradeEnum.Engine);
    public UpgradeCard viewRange => GetCard(TankUpgradeEnum.Range);
    public void RefreshMenu() => Refresh();
    public void PlayParticleBurst(TankUpgradeEnum upgrade) => GetCard(upgrade).CompletionEffect.Play();
    public void OnClickPlayButton() => BattleLauncher.StartNextBattle();
    /// <summary>
    /// Not interchangeable with OnClickPlayButton, which goes to StartNextBattle.
    /// </summary>
    public static void GoPlay() => BattleLauncher.StartSoloBattle();
    public static void StartTutorial() => BattleLauncher.StartTutorial();
}

public sealed class EraSelectorController : EraSelectionPage
{
    public static EraSelectorController? Instance => Registry<EraSelectorController>.NewestComponent;
    public void ShowEraPanel() => OpenOrSkip();
    public Node btnBackEra => ReturnButton;
}

public partial class FramePanel
{
    public bool ShowNow => IsShown;
    public void HidePanel() => SetVisible(isVisible: false);
    public void ShowPanel() => SetVisible(isVisible: true);
    /// <summary>
    /// Flips the current state and plays nothing by itself: a shown panel gets SetVisible(false), a
    /// hidden one SetVisible(true).
    /// </summary>
    public void PlayAnimation() => SetVisible(!IsShown);
    /// <summary>
    /// A constant can only be built from another constant, so StateParameter has to stay one too.
    /// </summary>
    public const string STATE_NAME = StateParameter;
}

public partial class HangarMusic
{
    public Speaker? musicAmbient => AmbientSpeaker;
}

public partial class HangarPage
{
    public bool ShowNow => IsOpen;
    public void HidePanel() => Close();
    public void ShowPanel() => Open();
    public void PlayAnimation() => Toggle();
}

public partial class LoginActivator
{
    public Animator anim => Animator;
}

public sealed class MenuManager : MainMenu
{
    public static MenuManager? Instance => Registry<MenuManager>.NewestComponent;

    public PanelState? CurrentPanel => SidePanels.OpenPanel;
    /// <summary>
    /// Reads and writes the flag in Welcome, so setting it here changes what Welcome itself sees.
    /// </summary>
    public bool CanPlayWelcome { get => Welcome.IsPending; set => Welcome.IsPending = value; }
    public bool FirstStart { get => Welcome.IsVoiceJustChosen; set => Welcome.IsVoiceJustChosen = value; }
    /// <summary>
    /// Without an open panel the left side is null, so the answer is false for any real name.
    /// </summary>
    public bool IsPanelShowNow(string panelName) => CurrentPanel?.PanelName == panelName;
    public void PlayAnimation(string panelName) => SidePanels.Toggle(panelName);
    public void QuitGame() => GameExit.QuitFromMenu(this);
    public void RefreshScreen() => HangarFrame.Refresh();
    /// <summary>
    /// Closes the era page if there is one, and shows the menu in either case.
    /// </summary>
    public void HideSelectedEraPanel()
    {
        EraSelectorController.Instance?.Close();
        ShowMenu();
    }
    /// <summary>
    /// Passes on the result of WebLinks.Open, which the forum and privacy policy shortcuts drop.
    /// </summary>
    public static bool ShowFenwaithFBLink() => WebLinks.Open(AppConstant.FacebookUrl);
    public static void ShowFenwaithForum() => WebLinks.Open(AppConstant.ForumUrl);
    public static void ShowFenwaithPrivacyPolicy() => WebLinks.Open(AppConstant.PrivacyPolicyUrl);
    /// <summary>
    /// Unlike SendEmail of AccountPanelController, which calls OfferMail, this one writes to the
    /// developers.
    /// </summary>
    public static void SendEmail() => WebLinks.WriteToDevelopers();
    public void PlayGoldIndicator() => GoldIndicatorController.SetHighlighted(isHighlighted: true);
    public void StopGoldIndicator() => GoldIndicatorController.SetHighlighted(isHighlighted: false);
    public void PlayAudioNegative() => MenuSounds.PlayError();
    public void PlayAudioCashRegen() => MenuSounds.PlayPurchase();
    public void SetAsBan() => OnBanned();
    public void HidePanels() => GoBack();
    public bool EnableBackButton { get => IsBackEnabled; set => IsBackEnabled = value; }
}

public partial class ObbLoaderPanel
{
    public string nextScene => NextScene;
    public Label? labelInfo => InfoLabel;
    public Node? downloadButton => DownloadButton;
}

public partial class OptionsList
{
    /// <summary>
    /// Takes a step by which to change the setting, not its new value.
    /// </summary>
    public void OnChangeCamSensitivity(int step) => ChangeCameraSensitivity(step);
    public void OnChangeCamVerticalAxis(bool isInverted) => Switch(SwitchOption.InvertedCamera, isInverted);
    public void OnChangeAutoAim(bool isOn) => Switch(SwitchOption.AimAssist, isOn);
    /// <summary>
    /// True turns high quality on, whatever the method's name suggests.
    /// </summary>
    public void OnChangeQualityLow(bool isHighQuality) => Switch(SwitchOption.HighQuality, isHighQuality);
    public void OnChangeMusic(bool isOn) => Switch(SwitchOption.Music, isOn);
    public void OnChangeVoiceMessagesEnabled(bool isOn) => Switch(SwitchOption.VoiceMessages, isOn);
    public void OnChangeVoiceMessagesLanguage(int voiceIndex) => SelectVoice(voiceIndex);
    public void OnChangeJoyType(bool isAnalog) => Switch(SwitchOption.AnalogJoystick, isAnalog);
    public void OnChangeFireType(bool usesButton)
    {
        // The setting is one of two enum values, not a SwitchOption, so it is written directly:
        // true gives Button, false gives Tap.
        UserSettings.Instance.FireType = usesButton ? FireTypeEnum.Button : FireTypeEnum.Tap;
        // Has to follow the write, so that whatever reacts to the change reads the new fire type.
        OnChanged();
    }
    /// <summary>
    /// An index of the text language, not a translated text.
    /// </summary>
    public static int Translation => TextLanguageIndex;
}

public sealed class StartManager : MenuStart
{
    public static StartManager? Instance => Registry<StartManager>.NewestComponent;
    public void ShowNewsPanel() => Prompts.ShowUnreadNews();
    public void ShowMessageAfterBattle() => ShowOfferOrAd();
    /// <summary>
    /// Being static, it can't use the Prompts of a StartManager, so it builds its own from the
    /// current settings and session. SetBlaster skips the offer and shows the setup directly.
    /// </summary>
    public static void SetBlasterFirst() => new MenuPrompts(UserSettings.Instance, BackEndManager.Session).OfferControllerSetup();
    public static void SetBlaster() => MenuPrompts.ShowControllerSetup();
    /// <summary>
    /// Only applies the frame rate; the quality switch itself is in OptionsList.
    /// </summary>
    public static void SetGraphicQuality() => QualityChoice.ApplyFrameRate();
    public void ShowPanelEra() => OpenMenu();
}

public partial class TapHereIndicator
{
    public Animator anim => Animator;
}

public sealed class TapPointerController : MenuTour
{
    public static TapPointerController? Instance => Registry<TapPointerController>.NewestComponent;
    /// <summary>
    /// The coins of the tour's reward. As a constant it is copied into calling code at compile
    /// time, so other assemblies need a rebuild when it changes.
    /// </summary>
    public const int Price = TourReward.Coins;
    public void ShowTapPointer() => ShowNextStep();
    public void CheckBackPointer(string panelName) => OnPageClosed(panelName);
}

public sealed class TargetControl : TargetArrow
{
    public Node arrow => Arrow;
    /// <summary>
    /// These three setters write straight through to the arrow's own limits and speed.
    /// </summary>
    public float minY { get => MinHeight; set => MinHeight = value; }
    public float maxY { get => MaxHeight; set => MaxHeight = value; }
    public float speed { get => Speed; set => Speed = value; }
}

public sealed class TutorialManager : Tutorial
{
    public static TutorialManager? Instance => Registry<TutorialManager>.NewestComponent;
    public IReadOnlyList<TutorialMission> missions => Missions;
    public TutorialInstructions uiManager => Instructions;
    public int bonus { get => RewardCoins; set => RewardCoins = value; }
    /// <summary>
    /// Sounds like a question but is a command: each call starts the next mission, so call it once
    /// for each finished one.
    /// </summary>
    public void MissionIsComplete() => StartNextMission();
    public void SetMissionText(string text) => Instructions.ShowText(text);
}

public partial class TutorialMission
{
    public Phrase missionText => Text;
    public TutorialMissionState stateMission => State;
    public void StartMission(TutorialBattle battle) => Start(battle);
    public void StopMission() => End();
    public void UpdateMission(TutorialBattle battle) => Update(battle);
}

public partial class TutorialMissionDestroy
{
    public Node targetPoint => Marker;
}

public partial class TutorialMissionMoveTo
{
    public Node targetPoint => Marker;
}

public sealed class UITutorialManager : TutorialInstructions
{
    public Label missionText => TextLabel;
    public void setMissionTextText(string text) => ShowText(text);
    public Node exitTutorialButton => ExitButton;
}

public sealed class UpgradeButtonsuUI : UpgradeCard
{
    /// <summary>
    /// Accepts null and hands it on to Show, which decides what a card without an upgrade looks
    /// like.
    /// </summary>
    public void SetProgres(UpgradableItem? upgrade) => Show(upgrade);
    public Animator particleBurst => CompletionEffect;
}

public partial class WaitingController
{
    public Node waitingSprite => Indicator;
}

public partial class WindowGameReconnect
{
    public void GameDoesNotExist() => ShowBattleIsOver();
}

public partial class WindowOnDisconnect
{
    /// <summary>
    /// Only sets a flag and opens nothing by itself, so call it before the window acts on
    /// OpensResults.
    /// </summary>
    public void ActivateGoToGameResults() => OpensResults = true;
}

public partial class WindowTurnOnNet
{
    /// <summary>
    /// A static event keeps its subscribers alive as long as the program runs, so they are all
    /// dropped whenever GameStarting is raised. Handlers added before that are lost and must be
    /// added again. The static constructor runs once, before the class is first used, so this
    /// handler is registered only once.
    /// </summary>
    static WindowTurnOnNet() => GameHost.GameStarting += static () => onCloseEvent = null;
    public static event Action? onCloseEvent;
}

/// <summary>
/// Adds no members but is still a type of its own: a plain NewsWindow can't be cast to it, so code
/// that asks for this name needs an instance of this class. The other empty classes below work the
/// same way.
/// </summary>
public sealed class PanelNewsDynauUI : NewsWindow;

public sealed class PanelLoginDynauUI : SignInMethodWindow
{
    /// <summary>
    /// Both checks have to pass. A valid nick with an invalid password gives false, and so does a
    /// missing page or a null OtherAccount, because the pattern doesn't match null.
    /// </summary>
    public static bool IsValidInputValues => AccountPanelController.Instance?.OtherAccount is { HasValidNick: true, HasValidPassword: true };

    public static void OnClickSignInBackend()
    {
        // With invalid input the click does nothing, and no message is shown from here.
        if (IsValidInputValues) AccountPanelController.Instance?.SignIn();
    }

    public static void ForgotPassword() => AccountPanelController.Instance?.RequestCode();
}

public sealed class PanelOptionsuUI : BattleOptions;

public sealed class WindowBackendMessageuUI : DeveloperMessageWindow;

public sealed class PopUpMenuuUI : DropDownList;
