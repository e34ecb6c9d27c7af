namespace Fenwaith.Game;

// Shortcuts to the parts of the screen.
public sealed partial class GameGuiManager
{
    public Label debugFpsLabel => FrameRate.Label;
    public Label timeLeft => Score.TimeLeft;
    public IReadOnlyList<Label> MyTeamScores => Score.OwnTeamCounts;
    public IReadOnlyList<Label> RivalsScores => Score.EnemyTeamCounts;
    public TeamIconsController teamIconsCtrl => Score.TeamIcons;
    public Node flash => OwnHits.Flash.Node;
    public Node HitIndicator => OwnHits.DamageIndicator.Node;
    public Node RicoIndicator => OwnHits.RicochetIndicator.Node;
    public Node WaitingForPlayers => WaitingPanel.Node;
    public Label waitingForPlayersText => WaitingPanel.Caption;
    public Label waitingForStartText => WaitingPanel.Countdown;
    public RoundedPanel waitingForPlayersBar => WaitingPanel.ProgressBar;
    public PanelTeamListuUI panelTeamList => WaitingPanel.Teams;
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
    public BaseProgressbar MainBaseProgressbar => BaseProgressBars.Large;
    public BaseProgressbar SecondaryBaseProgressbar => BaseProgressBars.Small;
    public Node cameraButton => GunSights.CameraButton;
    public Node sniperBlackBorder => GunSights.SniperBorder;
    public AutoAimSwitcher AutoAimController => gameHudController.AimAssistSwitch;

    public Shooting? Shooting => gameHudController.Touch?.Shooting;
    public static bool IsMuteVoiceEnemyDestroy => GameManager.Instance is not { } battle || BattleCommentary.IsKillMuted(battle);

    // Optional parts
    public Label? score { get; init; }
    public Node? sniperBar { get; init; }
    public Node? PingIndicator { get; init; }
    public JoyOnTouch? tankJoy { get; init; }

    public void SetupMyTankController(VehicleController vehicle) => gameHudController.Setup(_ownVehicle = vehicle);
    public void ApplyUserSettings()
    {
        Log.Info("GameGui ApplyUserSettings");
        gameHudController.SetWeaponButtonsVisible(_ownVehicle is not { IsDestroyed: true });
    }

    public void ActivateFireShooting() => gameHudController.SetWeaponButtonsVisible(areVisible: true);
    public void DeActivateFireShooting() => gameHudController.SetWeaponButtonsVisible(areVisible: false);
    public void ActivateAnalogJoy() => tankJoy?.Activate();
    public void DeActivateAnalogJoy() => tankJoy?.DeActivate();
    public void TurnLeft() => gameHudController.Commands.StrafeLeft();
    public void TurnRight() => gameHudController.Commands.StrafeRight();
    public void StopStrafing() => gameHudController.Commands.StopStrafing();
    public void DeActivateChat() => gameHudController.Chat.HideButtons();
    public void SetupSpectatedTankInfo(VehicleController vehicle) => gameHudController.Spectator.Watch(vehicle);
    public void UpdateSpectatedTankInfo() => gameHudController.Spectator.Refresh();

    public void ActivateGunSight() => GunSights.ShowNormalSight();
    public void ActivateGunSightIndicator() => GunSights.Reticle.IsVisible = true;
    public void DeactivateGunSights() => GunSights.Hide();
    public void ActivateGunsightCenter() => GunSights.Highlight();
    public void DeactivateGunsightCenter() => GunSights.RemoveHighlight();
    public void ActivateSniper() => GunSights.SwitchView(isSniper: true);
    public void DeactivateSniper() => GunSights.SwitchView(isSniper: false);
    public bool IsActiveSniper() => GunSights.IsSniperView;
    public bool IsActivateSniper() => GunSights.SniperBorder.IsOn;
    public Vector3 ResolveGunSightScreenPointForRaycast() => GunSights.AimPosition;
    public Vector3 ResolveGunSightIndicatorScreenPointForRaycast() => GunSights.Reticle.ResolveGunSightIndicatorScreenPointForRaycast();
    public void SetSpeedAspectGunSinghtIndicator(float speedFraction) => GunSights.Reticle.SetSpeedAspect(speedFraction);
    public void SetMoveAspectGunSinghtIndicator(float movementFraction) => GunSights.Reticle.SetMoveAspect(movementFraction);
    public void SetFireAspect() => GunSights.Reticle.OpenAfterShot();
    public void SetMaxMoveAspectGunSinghtIndicator() => GunSights.Reticle.Spread.OpenFully();
    public void SetGunSighIndicatorToPosition(Vector3 position) => GunSights.Reticle.Node.Position = position;
    public Vector3 GetGunSighIndicatorPosition() => GunSights.Reticle.Node.Position;
    public void DeactivateZoomingGui() => sniperBar?.Child(0).IsOn = false;
    public void OnClickSniperButton() => gameHudController.OnClickSniperButton();

    public void ShowHitFlash() => OwnHits.Flash.Play();
    public void UpdateScore(int myteamAlive, int enemiesAlive) => Score.ShowTeams(myteamAlive, enemiesAlive);
    public void DeActivateScore() => Score.HideTeams();
    public void DeActivateTimeLeft() => timeLeft.Node.IsOn = false;
    public void OnDoubleClickOnScore() => FrameRate.OnClick();
    public void ShowWaitingForPlayers() => WaitingPanel.Show();
    public void HideWaitingForPlayers() => WaitingPanel.Hide();
    public void DeactivateWaitingForPlayersBar() => WaitingPanel.HideProgressBar();
    public void ShowPanelTeamList() => WaitingPanel.ShowTeams();
    public void HidePanelTeamList() => WaitingPanel.Hide();
    public void UpdateStartCountDown(float seconds) => WaitingPanel.CountDown(seconds);

    public void ShowFriendlyFlagStolen() => FlagMessages.ShowBriefly(FlagMessages.OwnFlagTaken);
    public void ShowEnemyFlagStolen() => FlagMessages.ShowBriefly(FlagMessages.EnemyFlagTaken);
    public void ShowDeliverTheFlag() => FlagMessages.ShowBriefly(FlagMessages.BringFlagHome);
    public void ShowFriendlyFlagReturned() => FlagMessages.ShowBriefly(FlagMessages.OwnFlagReturned);
    public void ShowNoFriendsFlag() => FlagMessages.ShowBriefly(FlagMessages.OwnFlagMissing);

    public void SetMyMainBaseProgress(float progress) => MainBaseProgressbar.SetMyProgressbar(progress);
    public void SetEnemyMainBaseProgress(float progress) => MainBaseProgressbar.SetEnemyProgressbar(progress);
    public void SetMySecondarynBaseProgress(float progress) => SecondaryBaseProgressbar.SetMyProgressbar(progress);
    public void SetEnemySecondaryBaseProgress(float progress) => SecondaryBaseProgressbar.SetEnemyProgressbar(progress);
    public void ActivateMainBaseProgressbar() => MainBaseProgressbar.IsVisible = true;
    public void DeactivateMainBaseProgressbar() => MainBaseProgressbar.IsVisible = false;
    public void ActivateSecondaryProgressbar() => SecondaryBaseProgressbar.IsVisible = true;
    public void DeactivateSecondaryProgressbar() => SecondaryBaseProgressbar.IsVisible = false;
    public void ActivateMyBaseAnimation() => BaseProgressBars.ShowAttack(isEnemyBase: false, isAttacked: true);
    public void DeactivateMyBaseAnimation() => BaseProgressBars.ShowAttack(isEnemyBase: false, isAttacked: false);
    public void ActivateEnemyBaseAnimation() => BaseProgressBars.ShowAttack(isEnemyBase: true, isAttacked: true);
    public void DeactivateEnemyBaseAnimation() => BaseProgressBars.ShowAttack(isEnemyBase: true, isAttacked: false);
}
