namespace Fenwaith.Game;

/// <summary>
/// The button that switches between the modes of aim assist, and the messages that explain them. For a vehicle whose gun aims itself, aim
/// assist is either on or off. For others, it turns the camera towards an enemy, either completely or only vertically.
/// </summary>
public sealed class AutoAimSwitcher : Component, IBattleListener
{
    private const float FirstMessageDelay = 4.5f, BlinkSeconds = 1.4f;

    private readonly BriefNotice _notice = new();
    private readonly TypingDetector _typingDetector = new();

    /// <summary>When the first message appears. Null before the battle, and once the message has appeared.</summary>
    private double? _firstMessageTime;

    /// <summary>When the button stops blinking. Null while it isn't blinking.</summary>
    private double? _blinkingEndTime;

    /// <summary>What the button shows. Null before the first frame.</summary>
    private ModeView? _shownView;

    /// <summary>The icon on the button and the message for one mode.</summary>
    public sealed record ModeView(Node Icon, Node Message);

    /// <summary>The icons and messages, indexed by <see cref="AimAssistMode"/>.</summary>
    public required IReadOnlyList<ModeView> CameraModes { get; init; }

    /// <summary>The icon and the message for a gun that aims itself.</summary>
    public required ModeView GunMode { get; init; }
    public float MessageVisibleDelay { get; init; } = 2;

    /// <summary>The blinking animation that plays when the first message appears.</summary>
    public required Animator BlinkingAnimations { get; init; }

    /// <summary>Blocks clicks on the button until the first message appears.</summary>
    public required Node BlockCollider { get; init; }

    public static AimAssistMode Mode
    {
        get => (AimAssistMode)UserSettings.Instance.AutomaticGunSight;
        set => UserSettings.Instance.AutomaticGunSight = (int)value;
    }

    private static bool HasAssistedGun => AssistedAimingController.Instance is { UseAssistedAiming: true };

    private ModeView CurrentView => Mode != AimAssistMode.Off && HasAssistedGun
        ? GunMode
        : CameraModes[Math.Clamp((int)Mode, 0, CameraModes.Count - 1)];

    public override void OnStarted()
    {
        if (HasAssistedGun && Mode == AimAssistMode.Full) Mode = AimAssistMode.VerticalOnly;
        if (GameConfig.IsTutorial) BlockCollider.IsOn = false; // in the tutorial, the message that unblocks the button never appears
    }

    public override void OnFrame()
    {
        _typingDetector.Update();
        if (Controls.WentDown(Key.H) && !_typingDetector.IsTyping) OnClick();
        if (_shownView != CurrentView) ShowIcon(CurrentView); // the player can also change the mode in the options
        if (Clock.Now >= _firstMessageTime) ShowFirstMessage();
        if (Clock.Now >= _blinkingEndTime) SetBlinking(isBlinking: false);
        _notice.Update();
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Buttons;

    /// <summary>Schedules the first message. It appears once the large banners at the start of the battle have disappeared.</summary>
    void IBattleListener.OnBattleStarted()
    {
        if (!GameConfig.IsTutorial) _firstMessageTime = Clock.Now + FirstMessageDelay;
    }

    private void ShowFirstMessage()
    {
        _firstMessageTime = null;
        BlockCollider.IsOn = false;
        SetBlinking(isBlinking: true);
        ShowMessage();
    }

    private void SetBlinking(bool isBlinking)
    {
        _blinkingEndTime = isBlinking ? Clock.Now + BlinkSeconds : null;
        BlinkingAnimations.Set("State", isBlinking ? 1 : 0);
    }

    public void OnClick()
    {
        GameManager.Instance?.playerCamera?.Targets.ReleaseAutoAim();
        Mode = GetNextMode();
        BackEndManager.Instance?.Settings.UploadOptions();
        ShowMessage();
    }

    private static AimAssistMode GetNextMode()
    {
        if (HasAssistedGun) return Mode == AimAssistMode.Off ? AimAssistMode.VerticalOnly : AimAssistMode.Off;
        return Mode switch
        {
            AimAssistMode.Off => AimAssistMode.Full,
            AimAssistMode.Full => AimAssistMode.VerticalOnly,
            _ => AimAssistMode.Off,
        };
    }

    private void ShowIcon(ModeView view)
    {
        _shownView?.Icon.IsOn = false;
        view.Icon.IsOn = true;
        _shownView = view;
    }

    /// <summary>Hides the message about the mode of aim assist.</summary>
    public void HideNotice() => _notice.Hide();

    /// <summary>Explains the current mode, and hides any other message, including those about the chat.</summary>
    private void ShowMessage()
    {
        PanelGameChat.Instance?.HideNotice();
        _notice.Show(CurrentView.Message, MessageVisibleDelay);
    }
}
