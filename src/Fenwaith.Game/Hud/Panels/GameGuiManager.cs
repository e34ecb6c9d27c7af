namespace Fenwaith.Game;

/// <summary>
/// The HUD of a battle, on the node "GameGui". All other classes of the battle update the screen only through this class. Buttons and
/// gauges belong to the <see cref="GameHudController"/>.
/// </summary>
public sealed partial class GameGuiManager : Component, IRegistered, IBattleListener
{
    private readonly ViewKeys _viewKeys = new();
    private GameManager? gameManager;
    private VehicleController? myTankCtrl;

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
        _gunSights.Setup(vehicle, gameHudController);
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
        if (myTankCtrl.OrNull() is not { } ownVehicle) return;
        _viewKeys.Update(gameManager, ownVehicle);
        _gunSights.Current?.UpdateGui();
        if (debugFpsLabel != null) _frameRateSwitch.Update(debugFpsLabel);
        if (flash != null) _hitFlash.Update(flash);
    }

    public void ApplyUserSettings()
    {
        Log.Info("GameGui ApplyUserSettings");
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
}
