namespace Fenwaith.Game;

/// <summary>
/// The button that switches between the modes of aim assist, and the messages that explain them.
/// Some guns can aim themselves. For these, aim assist is only switched on or off. For others, it turns the camera
/// to an enemy, either completely or only vertically.
/// </summary>
public class AimAssistButton : Component, IBattleListener
{
    // Guns that aim themselves have no mode of their own in the options: this one stands for them.
    private const AimAssistMode GunAssistOn = AimAssistMode.VerticalOnly;

    private readonly TypingDetector _typingDetector = new(); // an H may be part of a text
    private readonly PlayerOptions _options = UserSettings.Instance.Options;
    private PlayerCamera? _camera;
    private SettingsReports? _settingsReports;
    private bool _canGunAimItself;
    private ModeView? _shownView; // what the button shows. Null before the first frame

    public required ModeView OffView { get; init; }
    public required ModeView VerticalCameraView { get; init; }
    public required ModeView CameraView { get; init; }
    public required ModeView GunView { get; init; }
    public required BriefNotice Notice { get; init; }
    public float MessageSeconds { get; init; } = 2;

    /// <summary>Draws attention to the button after the start of a battle, together with the first message.</summary>
    public required ButtonIntroduction Introduction { get; init; }

    private ModeView CurrentView
    {
        get
        {
            var mode = _options.AimAssist;
            if (mode == AimAssistMode.Off) return OffView;
            if (_canGunAimItself) return GunView;
            return mode == AimAssistMode.VerticalOnly ? VerticalCameraView : CameraView;
        }
    }

    public override void OnStarted()
    {
        _camera = GameManager.Instance?.View.Camera;
        _settingsReports = Registry<BackEndManager>.NewestComponent?.Settings;
        _canGunAimItself = AssistedAimingController.Instance is { Settings.IsEnabled: true };
        if (_canGunAimItself && _options.AimAssist == AimAssistMode.Full) _options.AimAssist = GunAssistOn;
        if (GameConfig.IsTutorial) Introduction.Skip();
    }

    public override void OnFrame()
    {
        _typingDetector.Update();
        if (Controls.WentDown(Key.H) && !_typingDetector.IsTyping) OnClick();
        if (_shownView != CurrentView) ShowIcon(CurrentView); // the player can also change the mode in the options
        if (Introduction.Update()) ShowMessage();
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Buttons;

    void IBattleListener.OnBattleStarted()
    {
        if (!GameConfig.IsTutorial) Introduction.Schedule();
    }

    public void OnClick()
    {
        _camera?.Targets.StopCameraAssist(); // the new mode selects a target of its own
        _options.AimAssist = _canGunAimItself ? ToggleGun(_options.AimAssist) : GetNextCameraMode(_options.AimAssist);
        _settingsReports?.UploadOptions();
        ShowMessage();
    }

    private static AimAssistMode ToggleGun(AimAssistMode mode) =>
        mode == AimAssistMode.Off ? GunAssistOn : AimAssistMode.Off;

    private static AimAssistMode GetNextCameraMode(AimAssistMode mode) => mode switch
    {
        AimAssistMode.Off => AimAssistMode.Full,
        AimAssistMode.Full => AimAssistMode.VerticalOnly,
        _ => AimAssistMode.Off,
    };

    private void ShowIcon(ModeView view)
    {
        _shownView?.Icon.IsOn = false;
        view.Icon.IsOn = true;
        _shownView = view;
    }

    private void ShowMessage() => Notice.Show(CurrentView.Message, MessageSeconds);
}

/// <summary>What represents a mode of aim assist: its icon on the button, and the message that explains it.</summary>
public sealed record ModeView(Node Icon, Node Message);
