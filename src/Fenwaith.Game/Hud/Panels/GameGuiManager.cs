namespace Fenwaith.Game;

/// <summary>
/// The HUD of a battle, on the node "GameGui". All other classes of the battle update the screen only through this class. Buttons and
/// gauges belong to the <see cref="GameHudController"/>.
/// </summary>
public sealed partial class GameGuiManager : Component, IRegistered, IBattleListener
{
    private GameManager? gameManager;
    private VehicleController? myTankCtrl;
    private bool IsBlasterSniperPressed;
    private float _wheelSteps;

    /// <summary>The HUD of the current battle. Null outside battles.</summary>
    public static GameGuiManager? Instance => Registry<GameGuiManager>.NewestComponent;

    public required GameHudController gameHudController { get; init; }

    /// <summary>The parent of the labels over the vehicles.</summary>
    public Node? OtmLayer => field ??= SceneNodeUtils.GetChildByName(Node, "OtmLayer");

    /// <summary>Shows the ping to the server. Hidden on mobile devices.</summary>
    public Node? PingIndicator { get; init; }

    /// <summary>Fires the gun when the player taps the screen. Null without touch controls.</summary>
    public Shooting? Shooting { get; init; }
    /// <summary>The joystick that appears under the finger. Null without touch controls.</summary>
    public JoyOnTouch? tankJoy { get; init; }

    public AutoAimSwitcher? AutoAimController { get; init; }

    /// <summary>The zoom control in the sniper view.</summary>
    public Node? sniperBar { get; init; }

    /// <summary>The panel that shows the state of the player's vehicle.</summary>
    public OwnVehiclePanel? ownVehiclePanel { get; init; }

    private bool HasControl => gameManager is { IsEnabledMyTankControll: true };

    public override void OnCreated()
    {
        if (!SystemUtils.IsMobilePlatform)
        {
            DeactivateZoomingGui();
            PingIndicator?.IsOn = true;
        }
        flash?.IsOn = false;
        debugFpsLabel?.Node.IsOn = AppManager.IsDebugFps;
        HideBanners();
    }

    public override void OnStarted() => gameManager = GameManager.Instance;

    /// <summary>Connects the HUD to the player's vehicle.</summary>
    public void Setup(VehicleController vehicle)
    {
        myTankCtrl = vehicle;
        SetupGunSights(vehicle);
        gameHudController.Setup(vehicle);
        ownVehiclePanel?.Setup(vehicle);
    }

    public void SetupMyTankController(VehicleController vehicle)
    {
        myTankCtrl = vehicle;
        gameHudController.Setup(vehicle);
    }

    public override void OnFrame()
    {
        if (gameManager == null) return;
        if (!gameManager.IsGameOver) UpdateTimeLeft(gameManager.GetGameTimeElapsed());
        if (myTankCtrl.OrNull() == null) return;
        ReadSniperKeys(gameManager, myTankCtrl!);
        ReadZoomKeys(gameManager);
        VisibleGunSight?.UpdateGui();
        ShowFps();
        if (flash is { IsOn: true } && Clock.Now >= last_flash + fade_delay) flash.IsOn = false;
    }

    public void ApplyUserSettings()
    {
        FWDebug.Log("GameGui ApplyUserSettings");
        if (myTankCtrl is { IsDestroyed: true }) DeActivateFireShooting();
        else ActivateFireShooting();
    }

    public void ActivateFireShooting() => gameHudController.ActivateFireButton();
    public void DeActivateFireShooting() => gameHudController.DeActivateFireButton();

    public void DeactivateZoomingGui()
    {
        if (sniperBar is { ChildCount: 1 }) sniperBar.Child(0).IsOn = false;
    }

    public void OnClickSniperButton() => gameHudController.OnClickSniperButton();

    public void ActivateAnalogJoy() => tankJoy?.Activate();
    public void DeActivateAnalogJoy() => tankJoy?.DeActivate();

    public void TurnLeft() => myTankCtrl?.ParametersController?.SetLeftStrafing();
    public void TurnRight() => myTankCtrl?.ParametersController?.SetRightStrafing();

    /// <summary>Stops strafing. The speed of a robot that isn't strafing doesn't change.</summary>
    public void StopStrafing()
    {
        if (myTankCtrl?.ParametersController is not { } parameters) return;
        if (parameters.IsStrafe) parameters.StopStrafing();
        parameters.LeftStrafing = parameters.RightStrafing = false;
    }

    /// <summary>Shows the button for quick chat messages if the player has switched the chat on.</summary>
    public void ActivateChat()
    {
        var isChatOn = PanelGameChat.Instance is { chatBoard.IsOn: true };
        if (isChatOn && gameManager is { IsGameStarted: true }) gameHudController.ActivateChat();
    }

    public void DeActivateChat() => gameHudController.DeActivateChat();

    /// <summary>Switches to the spectator's HUD after the player's vehicle has been destroyed.</summary>
    public void ShowOnKillSPectate()
    {
        if (myTankCtrl == null) return;
        gameHudController.ShowOnKillSPectate(myTankCtrl);
        ownVehiclePanel?.Hide();
    }

    /// <summary>Switches to the spectator's HUD for a client that has no vehicle in this battle.</summary>
    public void StartSpectating(VehicleController vehicle)
    {
        gameHudController.ShowOnKillSPectate(vehicle);
        DeActivateFireShooting();
        ownVehiclePanel?.Hide();
    }

    public void SetupSpectatedTankInfo(VehicleController vehicle) => gameHudController.SetupSpectatedTankInfo(vehicle);
    public void UpdateSpectatedTankInfo() => gameHudController.UpdateSpectatedTankInfo();

    private void ReadSniperKeys(GameManager battle, VehicleController vehicle)
    {
        if (ExternalServices.MotionController is { IsConnected: true })
        {
            var isPressed = UserSettings.Instance.GetBlasterKey(UserSettings.Instance.SniperButton);
            if (isPressed && !IsBlasterSniperPressed) ToggleSniper(battle);
            IsBlasterSniperPressed = isPressed;
            return;
        }
        var isShiftReleased = Controls.WentUp(Key.LeftShift) || Controls.WentUp(Key.RightShift);
        if (isShiftReleased && HasControl && vehicle is { isMine: true, IsDestroyed: false }) ToggleSniper(battle);
    }

    /// <summary>
    /// Zooms the camera after each full step of the mouse wheel. Touchpads and high-resolution wheels send many small steps, which are
    /// added up.
    /// </summary>
    private void ReadZoomKeys(GameManager battle)
    {
        if (battle.IsActiveSniper) return;
        if (_wheelSteps * Controls.WheelNotches < 0) _wheelSteps = 0;
        _wheelSteps += Controls.WheelNotches;
        if (_wheelSteps >= 1 || Controls.WentUp(Key.PadPlus)) battle.playerCamera?.ZoomIn();
        else if (_wheelSteps <= -1 || Controls.WentUp(Key.PadMinus)) battle.playerCamera?.ZoomOut();
        _wheelSteps %= 1;
    }

    internal static void ToggleSniper(GameManager battle)
    {
        if (battle.IsActiveSniper) battle.DeactivateSniper();
        else battle.ActivateSniper();
    }
}
