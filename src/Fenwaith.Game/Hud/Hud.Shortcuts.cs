/*
 * Maps a second set of names onto the classes for the HUD, sound, camera and input. Partial
 * classes add the names to the class itself, while sealed subclasses add them to a base class, so
 * only objects created as the subclass have them. The shortcuts look up their target at each
 * access, so they follow a part that is replaced. Button events pass from GameGuiManager to its
 * ControlPanel or straight to PlayerCommands, which checks for a battle and a vehicle. Some
 * members also convert their arguments, choose between targets or handle a part that is null.
 */
namespace Fenwaith.Game;

// Older names of members, and shortcuts to parts of a class. New code uses the members behind them.

public sealed class AssistedAimingActiveIndicator : LeadMarker
{
    /// <summary>
    /// Returns the whole marker widget, whereas the property of the same name in
    /// AssistedAimingStaticIndicator returns a list of parts.
    /// </summary>
    public Widget gunsight => Marker;
    public void Activate(Vector3 enemyPosition, Vector3 leadPoint, float size, bool isAimed) =>
        Show(enemyPosition, leadPoint, size, isAimed);
    public Color ActiveColor => AimedColor;
}

/// <summary>
/// Code that holds the marker as an EnemyMarker, as GameHudController.assistedStaticAiming does,
/// must use the base class's names or cast.
/// </summary>
public sealed class AssistedAimingStaticIndicator : EnemyMarker
{
    public IReadOnlyList<Widget> gunsight => ColoredParts;
    public float PercentualSize => SizePercent;
    public float InSniperModeMultiplier => SniperScale;
    public float AlphaInSniperMode => SniperOpacity;
    /// <summary>
    /// Leaving out isLocked passes false, so a caller that marks a locked enemy has to pass true
    /// itself.
    /// </summary>
    public void Activate(VehicleController enemy, float radius, float distance, bool isLocked = false) =>
        Show(enemy, radius, distance, isLocked);
    /// <summary>
    /// A question, not a command: it reads IsVisible and shows nothing.
    /// </summary>
    public bool Activated() => IsVisible;
    public void Deactivate() => HideAtOnce();
    /// <summary>
    /// Returns the marker's PlayerId. There is no separate numbering of enemies here.
    /// </summary>
    public int EnemyID => PlayerId;
    /// <summary>
    /// Can be null, so check it before changing the image.
    /// </summary>
    public Widget? Lock => LockImage;
}

public partial class AudioController
{
    /// <summary>
    /// Logs a divider before the sound, so the log marks the moment of the call even if nothing is
    /// heard.
    /// </summary>
    public void PlayStart()
    {
        Log.Info("------------PLAY----------");
        Play(Announcement.Start);
    }
    /// <summary>
    /// Like the methods below, it only fixes the Announcement value. Whether and how the sound is
    /// played is up to Play.
    /// </summary>
    public void PlayKilledEnemy() => Play(Announcement.KilledEnemy);
    public void PlayLetsGo() => Play(Announcement.LetsGo);
    public void PlayWeAreHitLoaded() => Play(Announcement.WeAreHitLoaded);
    public void PlayEnemySightedLoaded() => Play(Announcement.EnemySightedLoaded);
    /// <summary>
    /// The method and the enum member are spelled differently at the end, so a text search for one
    /// misses the other.
    /// </summary>
    public void PlayVehicleScoreIs70Loades() => Play(Announcement.VehicleScoreIs70Loaded);
    /// <summary>Played when 60 % of the vehicle's hit points are left, not at 50 % as the name says.</summary>
    public void PlayhpLeft50() => Play(Announcement.hpLeft50);
    /// <summary>
    /// No hit points are checked here: the caller decides when the announcement is due.
    /// </summary>
    public void PlayhpLeft30() => Play(Announcement.hpLeft30);
    public void PlayVictory() => Play(Announcement.Victory);
    public void PlayDefeat() => Play(Announcement.Defeat);
    /// <summary>
    /// A separate announcement from Victory, not an addition to it. The caller chooses one by how
    /// the battle was won.
    /// </summary>
    public void PlayVictoryWithFlag() => Play(Announcement.VictoryVoiceWithFlag);
    public void PlayDefeatWithFlag() => Play(Announcement.DefeatVoiceWithFlag);
    public void PlayAsteroidsIncoming() => Play(Announcement.AsteroidsIncoming);
    public void PlayMeteorstormIncoming() => Play(Announcement.MeteorStormIncoming);
    public void PlayEnemyFlagStolen() => Play(Announcement.EnemyFlagStolen);
    public void PlayFriendlyFlagStolen() => Play(Announcement.FriendlyFlagStolen);
    public void PlayFlagReturned() => Play(Announcement.FlagReturned);
    public void PlayMoveFlagFromVehicleToVehicle() => Play(Announcement.MoveFlagFromVehicleToVehicle);
    public void PlayEnemyFlagCaptured() => Play(Announcement.EnemyFlagCaptured);
    public void PlayFriendFlagCaptured() => Play(Announcement.FriendFlagCaptured);
    public void PlayOurBaseStolenStart() => Play(Announcement.OurBaseStolenStart);
    public void PlayEnemyBaseStolenStart() => Play(Announcement.EnemyBaseStolenStart);
    public void PlayWelcome() => Play(Announcement.Welcome);
    public void PlayAccountManagement() => Play(Announcement.AccountManagement);
    public void PlayOptions() => Play(Announcement.Options);
    public void PlayThankYou() => Play(Announcement.ThankYou);
    public void PlayStatistics() => Play(Announcement.Statistics);
    public void PlayShopping() => Play(Announcement.Shopping);
    public void PlayNewAchievement() => Play(Announcement.NewAchievement);
    public void PlaySelectVehicle() => Play(Announcement.SelectVehicle);
    public void PlayCompareVehicle() => Play(Announcement.CompareVehicle);
    public void PlayScreenshotTaken() => Play(Announcement.ScreenshotTaken);
    public void PlayUpgradeComplete() => Play(Announcement.UpgradeComplete);
    public void PlayCommCenter() => Play(Announcement.CommCenter);
    public void PlayCongratulations() => Play(Announcement.Congratulations);
    public void PlaySystemMessage() => Play(Announcement.SystemMessage);
}

/// <summary>
/// Gives the lists as IReadOnlyList, so callers can read the sounds through these names but can't
/// add or remove any.
/// </summary>
public sealed class AudioGroup : AnnouncementSounds
{
    public IReadOnlyList<string> Samples => Recordings;
    public IReadOnlyList<string> SecondSamples => AccompanyingSounds;
    /// <summary>
    /// Null if the group has no short sound. Check this before using PlayAlternativeXTimes, which
    /// counts its repetitions.
    /// </summary>
    public string? Alternative => ShortSound;
    public int PlayAlternativeXTimes => ShortSoundCount;
    /// <summary>
    /// A list of sounds, not a switch as the name may suggest.
    /// </summary>
    public IReadOnlyList<string> Without_VOICE_OPTIONS => Signals;
}

public sealed class AudioList : AnnouncerVoice
{
    public string LanguageIndicator => Voice;
    public Speaker MainSource => VoiceSpeaker;
    /// <summary>
    /// Reads the voice setting at each call and passes it to Play, so a change in the settings
    /// counts from the next announcement on.
    /// </summary>
    public void PlayAudio(AnnouncementSounds group) => Play(group, UserSettings.Instance.IsVoiceMesagesEnabled);
}

public sealed class AutoAimSwitcher : AimAssistButton
{
    /// <summary>
    /// A duration in seconds, not a moment in time.
    /// </summary>
    public float MessageVisibleDelay => MessageSeconds;
    /// <summary>
    /// Returns the node that blocks clicks, not a collider component. It belongs to the
    /// introduction, as do the animations below.
    /// </summary>
    public Node BlockCollider => Introduction.ClickBlocker;
    public Animator BlinkingAnimations => Introduction.BlinkingAnimator;
}

/// <summary>
/// Splits ShowProgress and ShowAttack into one method for each side, with the side fixed by
/// isEnemyBase.
/// </summary>
public sealed class BaseProgressbar : BaseCaptureBar
{
    public bool ShowNow => IsVisible;
    public void ActivateProgressbar() => IsVisible = true;
    public void DeactivateProgressbar() => IsVisible = false;
    /// <summary>
    /// The progress is passed on as it is, without a range check here. It changes the fill only;
    /// visibility is set by ActivateProgressbar.
    /// </summary>
    public void SetMyProgressbar(float progress) => ShowProgress(isEnemyBase: false, progress);
    public void SetEnemyProgressbar(float progress) => ShowProgress(isEnemyBase: true, progress);
    /// <summary>
    /// The name says captured, but the flag it sets is isAttacked: the warning belongs to an attack
    /// on the player's base.
    /// </summary>
    public void SetWarrningAsMyBaseCaptured() => ShowAttack(isEnemyBase: false, isAttacked: true);
    /// <summary>
    /// Ends the warning for the player's base only. A warning for the enemy's base needs its own
    /// call.
    /// </summary>
    public void DeactivateWarrningMyBaseCaptured() => ShowAttack(isEnemyBase: false, isAttacked: false);
    public void SetWarrningAsEnemyBaseCaptured() => ShowAttack(isEnemyBase: true, isAttacked: true);
    public void DeactivateWarrningEnemyBaseCapture() => ShowAttack(isEnemyBase: true, isAttacked: false);
    public Gauge MyProgress => OwnProgress;
    /// <summary>
    /// Null if the bar has no label for the percentage.
    /// </summary>
    public Label? Percents => PercentLabel;
    public Widget WarrningImage => WarningImage;
}

/// <summary>
/// Open is inherited from ControllerKeyEditor, so calling it through either class name runs the
/// same static method.
/// </summary>
public sealed class BlasterSetControls : ControllerKeyEditor
{
    public Label textInstruction => Instruction;
}

public partial class ChatBoardManager
{
    /// <summary>
    /// Check this before using Instance, which is null as long as there is no chat board.
    /// </summary>
    public static bool IsReady => Instance != null;
    public IReadOnlyList<Label> chatMessages => Board.LineLabels;
    public Widget Background => Board.Background;
    public Speaker Sound => Board.Sound;
    public void ClearMessagesOnBoard() => Board.Clear();
    /// <summary>
    /// The colour is given as text, not as a Color, and is passed on without being checked here.
    /// </summary>
    public void AddLocalInfoMessage(string message, string color, bool with_audio) => AddText(message, color, with_audio);
    /// <summary>
    /// For messages that start on this device. It takes the same arguments as AddRemoteChatMessage
    /// but calls another method, so mixing them up still compiles.
    /// </summary>
    public void AddLocalChatMessage(int playerId, int messageIndex) => AddChatMessage(playerId, messageIndex);
    public void AddRemoteChatMessage(int playerId, int messageIndex) => ReceiveChatMessage(playerId, messageIndex);
}

public partial class ChatSecurity
{
    /// <summary>
    /// Never null. While there is no chat board, each access creates a new object, so what one
    /// access records in its object is not found by the next. Once a board exists, its own Security
    /// is shared.
    /// </summary>
    public static ChatSecurity Instance => ChatBoardManager.Instance?.Security ?? new();
    /// <summary>
    /// Banned means muted here: the answer comes from IsMuted.
    /// </summary>
    public bool IsPlayerBanned(int playerId) => IsMuted(playerId);
    /// <summary>
    /// Counts one message per call, so call it once for each message.
    /// </summary>
    public void RegisterNextChatCall(int playerId) => CountMessage(playerId);
}

/// <summary>
/// Offers the joystick as two axes: vertical is the throttle and horizontal is the steering.
/// JoyOnTouch uses the same mapping.
/// </summary>
public sealed class DigitalJoyuUI : DriveJoystick
{
    public float axisVertical => Throttle;
    public float axisHorizontal => Steering;
    public Node CenterJoy => Knob;
}

public partial class FireButton
{
    public Gauge fireButtonIndicator => GunGauge;
    public Gauge fireRocketButtonIndicator => RocketGauge;
    public void SetupFireButtons() => HideUnneededButtons();
    /// <summary>
    /// Searched for at each access, starting from the parent node. The result is null if the button
    /// has no parent, so callers need a null check.
    /// </summary>
    public GameHudController? gameHudCtrl => Node.Parent?.Get<GameHudController>();
    /// <summary>
    /// The weapon type comes as a number. For example, rocket with 0.5 goes to
    /// ShowRocketProgress(0.5), while light with 0.5 sets GunGauge.Fill to 0.5.
    /// </summary>
    public void UpdateFireButtonIndicator(int weaponType, float fill)
    {
        // Only rocket is singled out. Any other number, even one without a WeaponType, ends up in
        // the gun gauge.
        if (weaponType == (int)WeaponType.rocket) ShowRocketProgress(fill);
        else GunGauge.Fill = fill;
    }
}

public partial class GameGuiManager
{
    public Label debugFpsLabel => FrameRate.Label;
    public Label timeLeft => Score.TimeLeft;
    public IReadOnlyList<Label> MyTeamScores => Score.OwnTeamCounts;
    public IReadOnlyList<Label> RivalsScores => Score.EnemyTeamCounts;
    public TeamIcons teamIconsCtrl => Score.TeamIcons;
    /// <summary>
    /// This node and the two below belong to OwnHits, which shows hits on the player's own vehicle.
    /// </summary>
    public Node flash => OwnHits.Flash.Node;
    public Node HitIndicator => OwnHits.DamageIndicator.Node;
    public Node RicoIndicator => OwnHits.RicochetIndicator.Node;
    public Node WaitingForPlayers => WaitingPanel.Node;
    public Label waitingForPlayersText => WaitingPanel.Caption;
    public Label waitingForStartText => WaitingPanel.Countdown;
    public RoundedPanel waitingForPlayersBar => WaitingPanel.ProgressBar;
    public TeamLists panelTeamList => WaitingPanel.Teams;
    public Node start => Banners.Start;
    public Node draw => Banners.Draw;
    public Node victory => Banners.Victory.Node;
    public Node victoryFlag => Banners.Victory.ObjectiveReason;
    public Node victoryTanks => Banners.Victory.DestructionReason;
    public Node defeat => Banners.Defeat.Node;
    public Node defeatFlag => Banners.Defeat.ObjectiveReason;
    public Node defeatTanks => Banners.Defeat.DestructionReason;
    public Node friendlyFlagMissing => FlagMessages.OwnFlagMissing;
    public Node ctfFriendlyFlagReturned => FlagMessages.OwnFlagReturned;
    public Node ctfFriendlyFlagStolen => FlagMessages.OwnFlagTaken;
    public Node ctfEnemyFlagStolen => FlagMessages.EnemyFlagTaken;
    public Node ctfDeliverTheFlag => FlagMessages.BringFlagHome;
    /// <summary>
    /// Main stands for the large bar and secondary for the small one. The progress methods further
    /// down rely on this pairing.
    /// </summary>
    public BaseCaptureBar MainBaseProgressbar => BaseProgressBars.Large;
    public BaseCaptureBar SecondaryBaseProgressbar => BaseProgressBars.Small;
    public Node cameraButton => GunSights.CameraButton;
    public Node sniperBlackBorder => GunSights.SniperBorder;
    public AimAssistButton AutoAimController => ControlPanel.AimAssistButton;
    /// <summary>
    /// Null if the control panel has no touch controls.
    /// </summary>
    public Shooting? Shooting => ControlPanel.Touch?.Shooting;
    /// <summary>
    /// True without a battle or when no enemy is left alive. With one living enemy the count is 1
    /// and the result is false; after that enemy is destroyed it is 0 and the result is true.
    /// </summary>
    public static bool IsMuteVoiceEnemyDestroy =>
        GameManager.Instance is not { } battle || battle.Vehicles.FindLivingEnemies().Count == 0;
    /// <summary>
    /// This and the next three properties are optional: they stay null unless the object
    /// initializer sets them, so their users must check.
    /// </summary>
    public Label? score { get; init; }
    public Node? sniperBar { get; init; }
    public Node? PingIndicator { get; init; }
    public JoyOnTouch? tankJoy { get; init; }
    public void Setup(VehicleController vehicle) => SetVehicle(vehicle);
    /// <summary>
    /// The assignment is evaluated before the call, so _ownVehicle is already set when
    /// ShowVehicleControls runs. ApplyUserSettings and ShowOnKillSPectate read that field later.
    /// </summary>
    public void SetupMyTankController(VehicleController vehicle) => ControlPanel.ShowVehicleControls(_ownVehicle = vehicle);
    public void ApplyUserSettings()
    {
        Log.Info("GameGui ApplyUserSettings");
        // Only a destroyed vehicle hides the buttons. If _ownVehicle is null, the pattern doesn't
        // match it either, and the buttons are shown.
        ControlPanel.SetWeaponButtonsVisible(_ownVehicle is not { IsDestroyed: true });
    }
    /// <summary>
    /// Shows the buttons without looking at the vehicle, unlike ApplyUserSettings, which hides them
    /// after its destruction.
    /// </summary>
    public void ActivateFireShooting() => ControlPanel.SetWeaponButtonsVisible(areVisible: true);
    public void DeActivateFireShooting() => ControlPanel.SetWeaponButtonsVisible(areVisible: false);
    /// <summary>
    /// Does nothing if no tankJoy was set.
    /// </summary>
    public void ActivateAnalogJoy() => tankJoy?.Show();
    public void DeActivateAnalogJoy() => tankJoy?.Hide();
    /// <summary>
    /// Strafes rather than turns. PlayerCommands ignores it without a battle, an own vehicle or a
    /// Drive.
    /// </summary>
    public void TurnLeft() => ControlPanel.Commands.StrafeLeft();
    public void TurnRight() => ControlPanel.Commands.StrafeRight();
    /// <summary>
    /// Takes effect only if the vehicle's Drive is a TrackStrafeController, because PlayerCommands
    /// casts it to that type.
    /// </summary>
    public void StopStrafing() => ControlPanel.Commands.StopStrafing();
    public void DeActivateChat() => ControlPanel.Chat.HideButtonAndList();
    /// <summary>
    /// Chooses the vehicle to be shown. UpdateSpectatedTankInfo takes no vehicle and refreshes the
    /// one chosen here.
    /// </summary>
    public void SetupSpectatedTankInfo(VehicleController vehicle) => ControlPanel.Spectator.Watch(vehicle);
    public void UpdateSpectatedTankInfo() => ControlPanel.Spectator.Refresh();
    public void ActivateGunSight() => GunSights.ShowNormalSight();
    /// <summary>
    /// Turns on the reticle alone, whereas ActivateGunSight works on the sights as a whole.
    /// </summary>
    public void ActivateGunSightIndicator() => GunSights.Reticle.IsVisible = true;
    public void DeactivateGunSights() => GunSights.Hide();
    public void ActivateGunsightCenter() => GunSights.Highlight();
    public void DeactivateGunsightCenter() => GunSights.RemoveHighlight();
    /// <summary>
    /// Switches the sights only. The player's command goes through OnClickSniperButton to the
    /// battle's View instead.
    /// </summary>
    public void ActivateSniper() => GunSights.SwitchView(isSniper: true);
    public void DeactivateSniper() => GunSights.SwitchView(isSniper: false);
    /// <summary>
    /// Reads the state of the sights. IsActivateSniper below has almost the same name but asks
    /// whether the black border is switched on, so don't swap them without checking the caller.
    /// </summary>
    public bool IsActiveSniper() => GunSights.IsSniperView;
    public bool IsActivateSniper() => GunSights.SniperBorder.IsOn;
    public Vector3 ResolveGunSightScreenPointForRaycast() => GunSights.AimPixel;
    /// <summary>
    /// Uses GunPixel, while the method above uses AimPixel. Only the word Indicator tells the names
    /// apart, so check which point a ray needs.
    /// </summary>
    public Vector3 ResolveGunSightIndicatorScreenPointForRaycast() => GunSights.GunPixel;
    /// <summary>
    /// Driving backwards widens the reticle like driving forwards: -0.5 and 0.5 both give 0.5.
    /// </summary>
    public void SetSpeedAspectGunSinghtIndicator(float speedFraction) => GunSights.Reticle.Spread.SpeedFraction = Math.Abs(speedFraction);
    /// <summary>
    /// Keeps only whether there is movement: 0.1 and 1 both give true, and just 0 gives false.
    /// </summary>
    public void SetMoveAspectGunSinghtIndicator(float movementFraction) => GunSights.Reticle.Spread.IsGunTurning = movementFraction != 0;
    public void SetFireAspect() => GunSights.Reticle.WidenAfterShot();
    public void SetMaxMoveAspectGunSinghtIndicator() => GunSights.Reticle.Spread.WidenFully();
    public void SetGunSighIndicatorToPosition(Vector3 position) => GunSights.Reticle.Node.Position = position;
    public Vector3 GetGunSighIndicatorPosition() => GunSights.Reticle.Node.Position;
    /// <summary>
    /// Hides the first child and leaves the bar itself on, so the order of its children matters.
    /// Without a sniperBar, nothing happens.
    /// </summary>
    public void DeactivateZoomingGui() => sniperBar?.Child(0).IsOn = false;
    /// <summary>
    /// Passes through the control panel to PlayerCommands.ToggleSniperView, which ignores the click
    /// while the player's controls are disabled.
    /// </summary>
    public void OnClickSniperButton() => ControlPanel.OnClickSniperButton();
    public void ShowHitFlash() => OwnHits.Flash.Play();
    public void UpdateScore(int myteamAlive, int enemiesAlive) => Score.ShowTeams(myteamAlive, enemiesAlive);
    public void DeActivateScore() => Score.HideTeams();
    /// <summary>
    /// Hides the label's node only. The text can still be updated, but isn't seen until the node is
    /// switched on again.
    /// </summary>
    public void DeActivateTimeLeft() => timeLeft.Node.IsOn = false;
    /// <summary>
    /// Clicks aren't counted here: each call counts as one OnClick for the frame rate display.
    /// </summary>
    public void OnDoubleClickOnScore() => FrameRate.OnClick();
    public void ShowWaitingForPlayers() => WaitingPanel.Show();
    public void HideWaitingForPlayers() => WaitingPanel.Hide();
    public void DeactivateWaitingForPlayersBar() => WaitingPanel.HideProgressBar();
    public void ShowPanelTeamList() => WaitingPanel.ShowTeams();
    /// <summary>
    /// Hides the whole waiting panel, not just the lists, exactly as HideWaitingForPlayers does.
    /// </summary>
    public void HidePanelTeamList() => WaitingPanel.Hide();
    /// <summary>
    /// Expects the number of seconds, not a fraction of the waiting time.
    /// </summary>
    public void UpdateStartCountDown(float seconds) => WaitingPanel.CountDown(seconds);
    /// <summary>
    /// Like the four methods below, it picks the message's node and leaves showing and hiding it to
    /// ShowBriefly.
    /// </summary>
    public void ShowFriendlyFlagStolen() => FlagMessages.ShowBriefly(FlagMessages.OwnFlagTaken);
    public void ShowEnemyFlagStolen() => FlagMessages.ShowBriefly(FlagMessages.EnemyFlagTaken);
    public void ShowDeliverTheFlag() => FlagMessages.ShowBriefly(FlagMessages.BringFlagHome);
    public void ShowFriendlyFlagReturned() => FlagMessages.ShowBriefly(FlagMessages.OwnFlagReturned);
    public void ShowNoFriendsFlag() => FlagMessages.ShowBriefly(FlagMessages.OwnFlagMissing);
    /// <summary>
    /// Sets the progress on the large bar. The bar isn't made visible here; that takes
    /// ActivateMainBaseProgressbar.
    /// </summary>
    public void SetMyMainBaseProgress(float progress) => MainBaseProgressbar.ShowProgress(isEnemyBase: false, progress);
    public void SetEnemyMainBaseProgress(float progress) => MainBaseProgressbar.ShowProgress(isEnemyBase: true, progress);
    public void SetMySecondarynBaseProgress(float progress) => SecondaryBaseProgressbar.ShowProgress(isEnemyBase: false, progress);
    public void SetEnemySecondaryBaseProgress(float progress) => SecondaryBaseProgressbar.ShowProgress(isEnemyBase: true, progress);
    public void ActivateMainBaseProgressbar() => MainBaseProgressbar.IsVisible = true;
    public void DeactivateMainBaseProgressbar() => MainBaseProgressbar.IsVisible = false;
    public void ActivateSecondaryProgressbar() => SecondaryBaseProgressbar.IsVisible = true;
    public void DeactivateSecondaryProgressbar() => SecondaryBaseProgressbar.IsVisible = false;
    /// <summary>
    /// Goes to BaseProgressBars rather than to one bar, so the caller doesn't choose between large
    /// and small.
    /// </summary>
    public void ActivateMyBaseAnimation() => BaseProgressBars.ShowAttack(isEnemyBase: false, isAttacked: true);
    public void DeactivateMyBaseAnimation() => BaseProgressBars.ShowAttack(isEnemyBase: false, isAttacked: false);
    public void ActivateEnemyBaseAnimation() => BaseProgressBars.ShowAttack(isEnemyBase: true, isAttacked: true);
    public void DeactivateEnemyBaseAnimation() => BaseProgressBars.ShowAttack(isEnemyBase: true, isAttacked: false);
    /// <summary>
    /// The same object as ControlPanel, so changes made through either name are seen through both.
    /// </summary>
    public GameHudController gameHudController => ControlPanel;
    public void ShowStartFewSecs(float secondsToHide) => AnnounceStart(secondsToHide);
    public Node OtmLayer => LabelLayer;
    public void ActivateChat() => ShowChatButton();
    public void ShowOnKillSPectate()
    {
        // Spectating starts from the player's own vehicle, so nothing happens before one has been
        // set.
        if (_ownVehicle != null) StartSpectating(_ownVehicle);
    }
    public void ShowResults(GameResultEnum gameResult, GameResultEnum ctfGameResult) =>
        ShowResult(gameResult, isDecidedByObjective: gameResult == ctfGameResult);
}

public partial class GameHudController
{
    public FireButton fireBtnCtr => WeaponButtons.Fire;
    public Node fireButton => WeaponButtons.Fire.Node;
    public Node fireButtonLight => WeaponButtons.Fire.LightFireButton;
    public Node fireButtonRockets => WeaponButtons.Fire.RocketFireButton;
    public Node shieldButton => WeaponButtons.Shield;
    public ButtonIndicator ShiedButtonIndicator => WeaponButtons.ShieldGauge;
    public Node SniperButton => WeaponButtons.Scope;
    /// <summary>
    /// Null without touch controls, like cameraTouchPad below.
    /// </summary>
    public DriveJoystick? digitalJoy => Touch?.Joystick;
    public CameraTouchPad? cameraTouchPad => Touch?.CameraPad;
    public Node lockImage => AimMarkers.RocketLock;
    public EnemyMarker assistedStaticAiming => AimMarkers.TargetRing;
    public LeadMarker assistedActiveAiming => AimMarkers.LeadMarker;
    public Node chatButtons => Chat.MessageList;
    public Node commandsButton => Chat.OpenListButton;
    public Node onKillSPectate => Spectator.Node;
    public Label spectatedTankistInfo => Spectator.VehicleLabel;
    public Label RocketCapacity => Rockets.Label;
    /// <summary>
    /// Differs from Boosters only in its first letter: this is the node, and Boosters is the object
    /// that owns it.
    /// </summary>
    public Node boosters => Boosters.Node;
    public Node centerGunSight => GunSights.NormalParent;
    public Node SniperGunSightParent => GunSights.SniperParent;
    public Reticle gunSightIndicator => GunSights.Reticle;
    public Template assistedOtherAimingTemplate => AimMarkers.OtherEnemies.Template;
    public void ActivateDigitalJoy() => Touch?.SetJoystickVisible(isVisible: true);
    /// <summary>
    /// Hiding the joystick also releases it first, so it doesn't stay deflected while the player
    /// can't see it.
    /// </summary>
    public void DeActivateDigitalJoy() => Touch?.SetJoystickVisible(isVisible: false);
    public void ActivateFireButton() => SetWeaponButtonsVisible(areVisible: true);
    public void DeActivateFireButton() => SetWeaponButtonsVisible(areVisible: false);
    /// <summary>
    /// Switches on the button that opens the list; the message list itself isn't opened.
    /// DeActivateChat hides both.
    /// </summary>
    public void ActivateChat() => Chat.OpenListButton.IsOn = true;
    public void DeActivateChat() => Chat.HideButtonAndList();
    public void SetupSpectatedTankInfo(VehicleController vehicle) => Spectator.Watch(vehicle);
    public void UpdateSpectatedTankInfo() => Spectator.Refresh();
    /// <summary>
    /// Shows the given number of rockets. GetActualRocketCapacity reads the count back from the
    /// same display, not from the vehicle.
    /// </summary>
    public void SetRocketCapacity(int capacity) => Rockets.Show(capacity);
    public int GetActualRocketCapacity() => Rockets.Count;
    /// <summary>
    /// ButtonIndicator.Setup copies the value to the gauge unchanged, so the caller must supply a
    /// suitable fill.
    /// </summary>
    public void SetShieldIndicator(float fill) => WeaponButtons.ShieldGauge.Setup(fill);
    public void UpdateFireButtonIndicator(int weaponType, float fill) => fireBtnCtr.UpdateFireButtonIndicator(weaponType, fill);
    public void CreateOtherAimings(IReadOnlyList<VehicleController> enemies) => AimMarkers.OtherEnemies.Prepare(enemies);
    public void ActivateOtherAiming(VehicleController enemy, float radius, float distance) =>
        AimMarkers.OtherEnemies.Show(enemy, radius, distance);
    /// <summary>
    /// Takes an id, whereas ActivateOtherAiming takes the vehicle, so a marker can be hidden
    /// without having the vehicle at hand.
    /// </summary>
    public void DeactivateOtherAiming(int enemyID) => AimMarkers.OtherEnemies.Hide(enemyID);
    public void DestroyAllOtherAiming() => AimMarkers.OtherEnemies.HideAll();
    /// <summary>
    /// Without a weapon type, all guns are fired. The overload below fires only the given weapon.
    /// </summary>
    public void OnClickFireButton() => Commands.FireGuns();
    /// <summary>
    /// The cast doesn't check the number, as C# also accepts values without an enum member, so the
    /// caller must pass a valid type.
    /// </summary>
    public void OnClickFireButton(int weaponType) => Commands.Fire((WeaponType)weaponType);
    /// <summary>
    /// Stops all weapons at once, as the counterpart of OnClickFireButton without arguments.
    /// PlayerCommands ignores it while the player can't control the vehicle.
    /// </summary>
    public void OnExitFireButton() => Commands.StopAllWeapons();
    public void OnExitFireButton(int weaponType) => Commands.StopFire((WeaponType)weaponType);
    /// <summary>
    /// Pair it with OnExitLightFireButton: the first starts the weapon and the second stops it.
    /// </summary>
    public void OnClickLightFireButton() => Commands.Fire(WeaponType.light);
    public void OnExitLightFireButton() => Commands.StopFire(WeaponType.light);
    public void OnClickRocketFireButton() => Commands.Fire(WeaponType.rocket);
    public void OnExitRocketFireButton() => Commands.StopFire(WeaponType.rocket);
    /// <summary>
    /// The shield rises only if it has reloaded. Without a battle or an own vehicle, nothing
    /// happens.
    /// </summary>
    public void OnClickShieldActivate() => Commands.RaiseShield();
    public void OnClickSniperButton() => Commands.ToggleSniperView();
    /// <summary>
    /// Works as a toggle. With a lockable enemy, the first call locks and the second releases;
    /// without one, the result is unlocked in both cases.
    /// </summary>
    public void LockAiming() => Commands.ToggleAimLock();
    public void OnClickCameraButton() => Commands.ChangeCameraDistance();
    public void OnClickFollowTeammateButton() => Commands.WatchNextTeammate();
    public void OnClickMenuButton() => Commands.OpenMenu();
    /// <summary>
    /// Only opens the confirmation window. The game isn't left here.
    /// </summary>
    public void OnClickQuitButton() => WindowManager.ShowWindowConfirmQuitGame();
    /// <summary>
    /// Static, like Reconnect below, because both act on the connection and need no HUD.
    /// </summary>
    public static void OnClickDisconnectButton() => ConnectionTest.Disconnect();
    public static void OnClickReconnectButton() => ConnectionTest.Reconnect();
    public Node menuButton => MenuButton;
    public void Setup(VehicleController vehicle) => ShowVehicleControls(vehicle);
    public void SetupDigitalJoy() => ArrangeTouchControls();
    public void ShowOnKillSPectate(VehicleController vehicle) => ShowSpectatorControls(vehicle);
}

public sealed class GunSightIndicator : Reticle
{
    public Gauge? spriteReload { get; init; }
    /// <summary>
    /// The width of the area that shots can hit, not the size of the reticle's image.
    /// </summary>
    public float ReticleSizeForFire => HitAreaWidth;
    public float actualAspect => Spread.Value;
    /// <summary>
    /// Uses the width only, so for a reticle that isn't square the height is left out.
    /// </summary>
    public float gunsightSize => OriginalSize.X;
    /// <summary>
    /// Works on the reticle's shape for one gun. The arguments go to AdaptTo in the same order.
    /// </summary>
    public void SetGunSightDimesions(int barrelId, StretchingReticleSettings settings, float burstSeconds, bool isBurstFire) =>
        AdaptTo(barrelId, settings, burstSeconds, isBurstFire);
    /// <summary>
    /// The burst starts at the current Clock.Now, so call this when firing begins, not in each
    /// frame. SetStopFire ends it.
    /// </summary>
    public void SetStartFire() => Spread.StartBurst(Clock.Now);
    public void SetStopFire() => Spread.StopBurst();
    /// <summary>
    /// Reduces the fraction to moving or not moving, so small and large movements have the same
    /// effect.
    /// </summary>
    public void SetMoveAspect(float movementFraction) => Spread.IsGunTurning = movementFraction != 0;
    /// <summary>
    /// Drops the sign, so reversing at -0.3 counts as 0.3.
    /// </summary>
    public void SetSpeedAspect(float speedFraction) => Spread.SpeedFraction = Math.Abs(speedFraction);
    public void SetMaxMoveAspect() => Spread.WidenFully();
    public void SetFireAspect() => WidenAfterShot();
    /// <summary>
    /// Without a spriteReload the assignment is skipped, so a reticle may do without a reload
    /// gauge.
    /// </summary>
    public void SetReloadIndicator(float fill) => spriteReload?.Fill = fill;
    public bool IsTargetColor() => IsOnEnemy;
    /// <summary>
    /// Sets a state rather than a colour: IsTargetColor returns it, and SetBasicColor clears it.
    /// </summary>
    public void SetTargetColor() => IsOnEnemy = true;
    public void SetBasicColor() => IsOnEnemy = false;
    public void ActivateSniper() => IsZoomed = true;
    public void DeactivateSniper() => IsZoomed = false;
    public void Show() => IsVisible = true;
    public void Hide() => IsVisible = false;
    /// <summary>
    /// Computed from the reticle's own node, so it follows the place where the reticle is drawn.
    /// </summary>
    public Vector3 ResolveGunSightIndicatorScreenPointForRaycast() => GuiUtils.GetScreenPointOfCenteredGuiTexture(Node);
    public IReadOnlyList<Widget> sprite => ColoredParts;
    public Color targetColor => OnEnemyColor;
}

/// <summary>
/// Reload and Burst are read directly, whereas Status may be null, so the members that use it each
/// have a fallback.
/// </summary>
public sealed class GunSightuUI : GunSight
{
    public bool IsActive => Node.IsOn;
    public void Setup(VehicleController vehicle) => SetVehicle(vehicle);
    public Label? reloadTime => Reload.TimeLabel;
    public IReadOnlyList<Gauge> reloadTimeIndicator => Reload.Gauges;
    public Color colorEmpty => Reload.LoadingColor;
    public Color colorFull => Reload.ReadyColor;
    public Gauge BurstFull => Burst.RemainingShotsGauge;
    public Gauge BurstEmpty => Burst.AllShotsGauge;
    public int ShotsInSprite => Burst.GaugeCapacity;
    /// <summary>
    /// Empty instead of null if there is no Status, so a loop over the gauges simply has no passes.
    /// </summary>
    public IReadOnlyList<Gauge> HpIndicator => Status?.HealthGauges ?? [];
    /// <summary>
    /// Without Status, this and the two colours below return Color's default value, so the caller
    /// can't recognise a missing Status by a null.
    /// </summary>
    public Color HPcolorEmpty => Status?.HealthColors.Low ?? default;
    public Color HPcolorMedium => Status?.HealthColors.Medium ?? default;
    public Color HPcolorFull => Status?.HealthColors.High ?? default;
    public Label? tankHP => Status?.HealthLabel;
    public Label? speed => Status?.SpeedLabel;
    /// <summary>
    /// Does nothing if the sight has no Status.
    /// </summary>
    public void Reset() => Status?.Reset();
    public void Activate() => Show();
    public void DeActivate() => Hide();
    public void ActivateCenter() => Highlight();
    public void DeactivateCenter() => RemoveHighlight();
    public Vector3 ResolveGunSightScreenPointForRaycast() => GetAimPixel();
    public void UpdateGui() => Refresh();
    public Widget CenterGunsight => Centre;
    public Color CenterGunsightActiveColor => HighlightColor;
    /// <summary>
    /// Shares its name with the base class. Inside this class, a plain GunSight in an expression
    /// therefore means this node, not the type.
    /// </summary>
    public Node GunSight => AimNode;
}

public partial class HealthBar
{
    /// <summary>
    /// The newest registered health bar, or null if there is none. Fetch it again instead of
    /// keeping it, because a newer one may take its place.
    /// </summary>
    public static HealthBar? Instance => Registry<HealthBar>.NewestComponent;
    public HitPointBar EnemyHealth => Bar;
    /// <summary>
    /// Minimum and maximum refer to the distance: Near supplies the first and Far the second. The
    /// sniper offsets follow the same pattern.
    /// </summary>
    public float MinYOffset => NormalHeight.Near;
    public float MaxYOffset => NormalHeight.Far;
    public float MinSniperOffset => SniperHeight.Near;
    public float MaxSniperOffset => SniperHeight.Far;
    public float sniperMultiplier => SniperScale;
}

public sealed class HitOTM : DamageNumber
{
    public Label guiText => Text;
}

/// <summary>
/// The constructor's parameters only go to the base class. The members read Vehicle and the like
/// from there, because using a parameter here would store it a second time in this class.
/// </summary>
public sealed class HudMapItem(VehicleController vehicle, Node mapImage, MinimapScale scale) : MinimapIcon(vehicle, mapImage, scale)
{
    public VehicleController tankController => Vehicle;
    public Node miniMapTankIcon => Node;
    /// <summary>
    /// Null for an icon without a view cone.
    /// </summary>
    public Node? miniMapEyeShotIcon => ViewCone?.Node;
    public bool areIconsDestroyed => Node.IsGone;
    public bool isBlinking => IsBlinking;
    public void DestroyIcons() => Destroy();
    /// <summary>
    /// Replaces the whole Scale at once, so its numbers can't get out of step. For example, (2, 3,
    /// 100) gives the factors 2 and 3 with a map height of 100.
    /// </summary>
    public void SetupKoef(float widthScale, float heightScale, float mapHeight) => Scale = new(new(widthScale, heightScale), mapHeight);
}

public partial class HudMiniMap
{
    /// <summary>
    /// Null if no minimap is registered.
    /// </summary>
    public static HudMiniMap? Instance => Registry<HudMiniMap>.NewestComponent;
    public Node miniMapSprite => MapImage;
    /// <summary>
    /// Builds the icons anew instead of updating them, so don't hold on to an icon from before the
    /// call.
    /// </summary>
    public void RefreshTankList() => RecreateIcons();
    public void BlinkingIconByPlayerId(int playerId) => BlinkIcon(playerId);
}

public partial class InGameControlsEditor
{
    /// <summary>
    /// Typed as the base class LayoutIndicator, so names that only SwitchEditor has need a cast.
    /// </summary>
    public LayoutIndicator EditorSwitch => EditIndicator;
}

public partial class Joy
{
    /// <summary>
    /// Only releases the stick. It doesn't show or hide it.
    /// </summary>
    public void Restart() => Release();
}

/// <param name="findHud">Finds the HUD of the current battle, because each battle has its own.</param>
public sealed class JoyManager(ControllerButtons buttons, Func<GameHudController?> findHud) : DrivingInput(buttons, findHud)
{
    /// <summary>
    /// Hides the base class's property to return the narrower type. The cast throws an
    /// InvalidCastException if the shared instance was created as another type, so that instance
    /// must be a JoyManager. A null passes through the cast unchanged.
    /// </summary>
    public static new JoyManager Instance => (JoyManager)DrivingInput.Instance;
    public float Accel => Throttle;
    public float Steer => Steering;
    public void Setup() => SelectDevice();
    /// <summary>
    /// Does the same as Setup: the input device is selected again, whatever was in use before.
    /// </summary>
    public void ActivateJoy() => SelectDevice();
    /// <summary>
    /// Hides the touch controls and selects no other device, so it isn't an exact reversal of
    /// ActivateJoy.
    /// </summary>
    public void DeActivateJoy() => HideTouchControls();
}

public partial class JoyOnTouch
{
    public float axisVertical => Throttle;
    public float axisHorizontal => Steering;
    public Node CenterJoy => Knob;
    public Node joyRing => Ring;
    public void Activate() => Show();
    public void DeActivate() => Hide();
}

public partial class LookAtCameraManager
{
    /// <summary>
    /// Reads and writes MaxDistance directly, so both names share one value.
    /// </summary>
    public float ignoreObjectsOverDistance { get => MaxDistance; set => MaxDistance = value; }
}

public sealed class OtmManager : OverheadLabels
{
    /// <summary>
    /// Answers whether the player's own vehicle has a label, which the name doesn't reveal.
    /// </summary>
    public bool MagmaUsed => HasOwnLabel;
    public Template otmEnemyTemplate => Templates.EnemyLabel;
    public Template otmFriendTemplate => Templates.FriendLabel;
    /// <summary>
    /// The template for OtherDamage only, not for each kind of damage number: TankItem receives the
    /// damage by the player separately.
    /// </summary>
    public Template otmHitTemplate => Templates.OtherDamage;
    /// <summary>
    /// Hides the label for a short time only, so it isn't a way to remove it.
    /// </summary>
    public void HideOTM(VehicleController vehicle) => HideBriefly(vehicle);
    public void RefreshTankList() => RecreateLabels();
    /// <summary>
    /// The distance is stored as given, without squaring or taking a root: 50 sets MaxDistance to
    /// 50.
    /// </summary>
    public void SetsqrCameraDistanceToCull(float distance) => MaxDistance = distance;
}

public partial class PanelGameChat
{
    public Node chatBoard => ChatBoard.Node;
    public void HideButtons() => HideButtonAndList();
    /// <summary>
    /// Opens the list if it is closed and closes it if it is open, so two clicks cancel out.
    /// </summary>
    public void OnClickCommandsButton() => ToggleMessageList();
    /// <summary>
    /// The message buttons differ only in the MessagesEnum value they send. A new button needs such
    /// a value and a method like this one.
    /// </summary>
    public void OnClickHelpButton() => Send(MessagesEnum.Help);
    public void OnClickAttackButton() => Send(MessagesEnum.Attack);
    public void OnClickFollowMeButton() => Send(MessagesEnum.FollowMe);
    public void OnClickFallbackButton() => Send(MessagesEnum.FallBack);
    public void OnClickReturnOurFlagButton() => Send(MessagesEnum.ReturnOurFlag);
    public void OnClickAffirmativeButton() => Send(MessagesEnum.Affirmative);
    public void OnClickThanksButton() => Send(MessagesEnum.Thanks);
    // The first button says that the chat is off, and the second one that it's on.
    public void OnClickChatOffButton() => SwitchOn();
    public void OnClickChatOnButton() => SwitchOff();
    /// <summary>
    /// Static, so a message can be turned into text without a chat panel.
    /// </summary>
    public static string ConvertChatMessageToString(int messageIndex) => GetText(messageIndex);
    public Node chatButtons => MessageList;
    public Node chatButton => OpenListButton;
    /// <summary>
    /// Shown for a chat that is on, and so it holds the way to switch it off. chatOff is the
    /// reverse.
    /// </summary>
    public Node chatOn => SwitchOffRow;
    public Node chatOff => SwitchOnButton;
    public Node OnMessage => SwitchedOnNotice;
    public Node OffMessage => SwitchedOffNotice;
    /// <summary>
    /// Tells only that a message has just been sent. Nothing is locked here, so code that fires has
    /// to check it.
    /// </summary>
    public bool IsLockFire => HasJustSentMessage;
    public float MessageVisibleDelay => NoticeSeconds;
}

/// <summary>
/// Teammates and rivals use separate templates, which are exposed here under names that start with
/// template.
/// </summary>
public sealed class PanelTeamListuUI : TeamLists
{
    public Template templateTeammate => TeammateTemplate;
    public Template templateRival => EnemyTemplate;
    public void InitTeamList() => ShowTeams();
}

public partial class PlayerCamera
{
    public void ZoomIn() => Zoom.MoveCloser();
    public void ZoomOut() => Zoom.MoveAway();
    public void NextCameraPosition() => Zoom.SelectNext();
    /// <summary>
    /// This property and the ones below write to Targets as well as read from it, so a change is
    /// seen at once by other code that uses the same Targets.
    /// </summary>
    public bool IsAutoAim { get => Targets.IsCameraAssisted; set => Targets.IsCameraAssisted = value; }
    public VehicleController? SelectedAutoAimTank { get => Targets.CameraAssistEnemy; set => Targets.CameraAssistEnemy = value; }
    public VehicleController? SelectedAssistedAimTank { get => Targets.AssistedEnemy; set => Targets.AssistedEnemy = value; }
    /// <summary>
    /// The enemy that the aim lock can take: PlayerCommands.ToggleAimLock locks only if this isn't
    /// null.
    /// </summary>
    public VehicleController? NearestTank { get => Targets.LockableEnemy; set => Targets.LockableEnemy = value; }
    /// <summary>
    /// Holds a vehicle for the label display and is separate from NearestTank, so setting one
    /// leaves the other as it is.
    /// </summary>
    public VehicleController? NearestTankToOTM { get => Targets.NearestVehicle; set => Targets.NearestVehicle = value; }
    public VehicleController? TankToHealtProgressbar { get => Targets.OutlinedVehicle; set => Targets.OutlinedVehicle = value; }
    public void RestartAutoaim() => Targets.StopCameraAssist();
    /// <summary>
    /// Turns by the given degrees, rather than to a direction. UpdateCameraPositionBySemiAim turns
    /// vertically only.
    /// </summary>
    public void UpdateCameraPositionByAutoAim(float degreesRight, float degreesUp) => Turn(degreesRight, degreesUp);
    public void UpdateCameraPositionBySemiAim(float degreesUp) => TurnVertically(degreesUp);
    /// <summary>
    /// Calls the same method as ActivateSniperCamera, so a blaster gets no different treatment
    /// here.
    /// </summary>
    public void ActivateSniperCameraForBlaster(Vector3 aimPoint) => OpenSniperView(aimPoint);
    public void DeactivateSniperCameraForBlaster(Vector3 aimPoint) => CloseSniperView(aimPoint);
    public void SetSniperFieldOfView(float zoomLevel) => Lens.SetZoomLevel(zoomLevel);
    public void ChangeOptimalDistance(float newDistance) => _rig.Orbit.SelectDistance(newDistance);
    /// <summary>
    /// Moves the spectator's view, like the button handled by OnClickFollowTeammateButton.
    /// </summary>
    public void MoveCameraToNextLiveTank() => Spectator.WatchNextVehicle();
    public void PlaySwingCameraHitAnim() => _shake.Start();
    public void ShowHitIndicator(Vector3 shooterPosition) =>
        GameGuiManager.Instance?.OwnHits.DamageIndicator.PointTo(shooterPosition, Node);
    public void ShowRicoIndicator(Vector3 shooterPosition) =>
        GameGuiManager.Instance?.OwnHits.RicochetIndicator.PointTo(shooterPosition, Node);
    public void SetRotationByTank(Node vehicle) => LookAlong(vehicle);
    public void SetPositionByStartPos(Node? startPos) => ShowStartPosition(startPos);
    /// <summary>
    /// Calls LetPlayerTakeOver instead of setting IsAutoAim to false, so keep the two apart.
    /// </summary>
    public void DisableIsAutoAim() => LetPlayerTakeOver();
    public void ActivateSniperCamera(Vector3 gunSightTarget) => OpenSniperView(gunSightTarget);
    public void DeactivateSniperCamera(Vector3 gunSightTarget) => CloseSniperView(gunSightTarget);
    /// <summary>
    /// Takes no distance, despite the name: it restores one through Zoom.
    /// </summary>
    public void SetTargetDistance() => Zoom.Restore();
    /// <summary>
    /// Accepts null, which is passed on to Follow.
    /// </summary>
    public void SetTarget(Node? cameraTarget) => Follow(cameraTarget);
}

public partial class Shooting
{
    /// <summary>
    /// The area where taps are recognised, not a joystick.
    /// </summary>
    public CameraTouchPad joy => TapArea;
}

public sealed class StrafeButtonController : StrafeButton
{
    public void OnEnterStrafeButton() => OnPressed();
    public void OnLeaveStrafeButton() => OnReleased();
    /// <summary>
    /// True only while the button is held. Whether the vehicle can strafe isn't checked.
    /// </summary>
    public bool CanDoAction => IsHeld;
    public StrafeType TypeOfStrafe => Direction;
}

public sealed class SwitchEditor : LayoutIndicator
{
    public Icon image => Icon;
    public bool EditorOn => IsEdited;
    /// <summary>
    /// Compares the settings with the defaults again, so it replaces a state set by SetAsEdited or
    /// SetAsDefault.
    /// </summary>
    public void Setup() => Refresh();
    public void SetAsEdited() => ShowAsEdited();
    public void SetAsDefault() => ShowAsDefault();
    public static void OnClickSwitchEditor() => ControllerKeyEditor.Open();
}

/// <summary>
/// Passes its parameters on to VehicleLabel and keeps none itself, so tankController reads the base
/// class's Vehicle.
/// </summary>
internal sealed class TankItem(VehicleController vehicle, OverheadLabel label, DamageNumber damageByPlayer, DamageNumber otherDamage)
    : VehicleLabel(vehicle, label, damageByPlayer, otherDamage)
{
    public VehicleController tankController => Vehicle;
}

public sealed class TeamIconsController : TeamIcons
{
    /// <summary>
    /// The player's own team comes first. Both arguments are whole numbers, so swapping them would
    /// compile and show the counts on the wrong sides.
    /// </summary>
    public void SetIcons(int teamCount, int enemyCount) => Show(teamCount, enemyCount);
    public IReadOnlyList<Node> MyTeamIcons => OwnTeamIcons;
}
