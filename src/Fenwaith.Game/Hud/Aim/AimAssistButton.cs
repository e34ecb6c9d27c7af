namespace Fenwaith.Game;

/// <summary>
/// The button that switches between the modes of aim assist, and the messages that explain them. A gun that aims itself is either on or off.
/// For other vehicles, aim assist turns the camera towards an enemy, either completely or only vertically.
/// </summary>
public class AimAssistButton : Component, IBattleListener
{
    private const float FirstMessageDelaySeconds = 4.5f, BlinkSeconds = 1.4f;
    private const AimAssistMode GunIsOn = AimAssistMode.VerticalOnly; // what the settings contain while the gun aims itself

    private readonly TypingDetector _typingDetector = new(); // the player may want to write an H instead of pressing the button
    private readonly PlayerOptions _options = UserSettings.Instance.Options;
    private PlayerCamera? _camera;
    private SettingsReports? _settingsReports;
    private bool _canGunAimItself;

    // When the first message appears, and when the button stops blinking after it. Null if that isn't going to happen.
    private double? _firstMessageTime, _blinkingEndTime;
    private ModeView? _shownView; // what the button shows. Null before the first frame

    public required ModeView OffView { get; init; }
    public required ModeView VerticalCameraView { get; init; }
    public required ModeView CameraView { get; init; }
    public required ModeView GunView { get; init; }
    public required BriefNotice Notice { get; init; }
    public float MessageSeconds { get; init; } = 2;

    /// <summary>Makes the button blink when the first message appears, while its parameter "State" is 1.</summary>
    public required Animator BlinkingAnimator { get; init; }

    /// <summary>Blocks clicks on the button until the first message appears.</summary>
    public required Node ClickBlocker { get; init; }

    private ModeView CurrentView => _options.AimAssist switch
    {
        AimAssistMode.Off => OffView,
        _ when _canGunAimItself => GunView,
        AimAssistMode.VerticalOnly => VerticalCameraView,
        _ => CameraView,
    };

    public override void OnStarted()
    {
        _camera = GameManager.Instance?.View.Camera;
        _settingsReports = Registry<BackEndManager>.NewestComponent?.Settings;
        _canGunAimItself = AssistedAimingController.Instance is { Settings.IsEnabled: true };
        if (_canGunAimItself && _options.AimAssist == AimAssistMode.Full) _options.AimAssist = GunIsOn;
        if (GameConfig.IsTutorial) ClickBlocker.IsOn = false; // in the tutorial, the message that unblocks the button never appears
    }

    public override void OnFrame()
    {
        _typingDetector.Update();
        if (Controls.WentDown(Key.H) && !_typingDetector.IsTyping) OnClick();
        if (_shownView != CurrentView) ShowIcon(CurrentView); // the player can also change the mode in the options
        if (Clock.Now >= _firstMessageTime) ShowFirstMessage();
        if (Clock.Now >= _blinkingEndTime) SetBlinking(isBlinking: false);
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Buttons;

    /// <summary>Schedules the first message. It appears once the large banners at the start of the battle have disappeared.</summary>
    void IBattleListener.OnBattleStarted()
    {
        if (!GameConfig.IsTutorial) _firstMessageTime = Clock.Now + FirstMessageDelaySeconds;
    }

    private void ShowFirstMessage()
    {
        _firstMessageTime = null;
        ClickBlocker.IsOn = false;
        SetBlinking(isBlinking: true);
        ShowMessage();
    }

    private void SetBlinking(bool isBlinking)
    {
        _blinkingEndTime = isBlinking ? Clock.Now + BlinkSeconds : null;
        BlinkingAnimator.Set("State", isBlinking ? 1 : 0);
    }

    public void OnClick()
    {
        _camera?.Targets.StopCameraAssist(); // the new mode selects a target of its own
        _options.AimAssist = _canGunAimItself ? ToggleGun(_options.AimAssist) : GetNextCameraMode(_options.AimAssist);
        _settingsReports?.UploadOptions();
        ShowMessage();
    }

    private static AimAssistMode ToggleGun(AimAssistMode mode) => mode == AimAssistMode.Off ? GunIsOn : AimAssistMode.Off;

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
