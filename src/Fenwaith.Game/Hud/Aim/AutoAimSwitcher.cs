namespace Fenwaith.Game;

/// <summary>
/// The button that switches between the modes of aim assist, and the messages that explain them. For a vehicle whose gun aims itself, aim
/// assist is either on or off. For others, it turns the camera towards an enemy, either completely or only vertically.
/// </summary>
public sealed partial class AutoAimSwitcher : Component, IBattleListener
{
    private const float FirstMessageDelaySeconds = 4.5f, BlinkSeconds = 1.4f;
    private const double Never = double.PositiveInfinity;

    private readonly TypingDetector _typingDetector = new();
    private readonly UserSettings _settings = UserSettings.Instance;
    private PlayerCamera? _camera;
    private SettingsReports? _settingsReports;
    private bool _hasAssistedGun; // whether the player's gun aims itself

    // When the first message appears, and when the button stops blinking after it.
    private double _firstMessageTime = Never, _blinkingEndTime = Never;
    private ModeView? _shownView; // what the button shows. Null before the first frame

    public sealed record ModeView(Node Icon, Node Message);

    /// <summary>The icons and messages, indexed by <see cref="AimAssistMode"/>.</summary>
    public required IReadOnlyList<ModeView> CameraModes { get; init; }
    public required ModeView GunMode { get; init; }
    public required BriefNotice Notice { get; init; }
    public float MessageSeconds { get; init; } = 2;

    /// <summary>Makes the button blink when the first message appears, while its parameter "State" is 1.</summary>
    public required Animator BlinkingAnimations { get; init; }

    /// <summary>Blocks clicks on the button until the first message appears.</summary>
    public required Node ClickBlocker { get; init; }

    private ModeView CurrentView => _hasAssistedGun && _settings.AimAssist != AimAssistMode.Off
        ? GunMode
        : CameraModes[Math.Clamp((int)_settings.AimAssist, 0, CameraModes.Count - 1)];

    /// <summary>The mode after the next click. For a gun that aims itself, <see cref="AimAssistMode.VerticalOnly"/> means "on".</summary>
    private AimAssistMode NextMode => _settings.AimAssist switch
    {
        AimAssistMode.Off => _hasAssistedGun ? AimAssistMode.VerticalOnly : AimAssistMode.Full,
        AimAssistMode.Full when !_hasAssistedGun => AimAssistMode.VerticalOnly,
        _ => AimAssistMode.Off,
    };

    public override void OnStarted()
    {
        _camera = GameManager.Instance?.View.Camera;
        _settingsReports = Registry<BackEndManager>.NewestComponent?.Settings;
        _hasAssistedGun = AssistedAimingController.Instance is { Settings.IsEnabled: true };
        // A gun that aims itself has no other mode besides "off".
        if (_hasAssistedGun && _settings.AimAssist == AimAssistMode.Full) _settings.AimAssist = AimAssistMode.VerticalOnly;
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
        _firstMessageTime = Never;
        ClickBlocker.IsOn = false;
        SetBlinking(isBlinking: true);
        ShowMessage();
    }

    private void SetBlinking(bool isBlinking)
    {
        _blinkingEndTime = isBlinking ? Clock.Now + BlinkSeconds : Never;
        BlinkingAnimations.Set("State", isBlinking ? 1 : 0);
    }

    public void OnClick()
    {
        _camera?.Targets.ReleaseAutoAim();
        _settings.AimAssist = NextMode;
        _settingsReports?.UploadOptions();
        ShowMessage();
    }

    private void ShowIcon(ModeView view)
    {
        _shownView?.Icon.IsOn = false;
        view.Icon.IsOn = true;
        _shownView = view;
    }

    private void ShowMessage() => Notice.Show(CurrentView.Message, MessageSeconds);
}
