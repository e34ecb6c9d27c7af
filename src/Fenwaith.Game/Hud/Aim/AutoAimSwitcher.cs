namespace Fenwaith.Game;

/// <summary>
/// The button that switches between the modes of aim assist, and the messages that explain them. For a vehicle whose gun aims itself, aim
/// assist is either on or off. For others, it turns the camera towards an enemy, either completely or only vertically.
/// </summary>
public sealed class AutoAimSwitcher : Component, IBattleListener
{
    public const int ModeOff = 0, ModeVerticalOnly = 1, ModeFull = 2;

    private const float MessageDelayAfterStart = 4.5f, anim_delay = 1.4f;

    /// <summary>
    /// The H key is ignored for this many seconds after T or Enter, because players who expect a text chat may be typing a message.
    /// </summary>
    private const double TypingSeconds = 5;

    private readonly BriefNotice _notice = new();

    /// <summary>When the first message appears. Null before the battle, and once the message has appeared.</summary>
    private double? _firstMessageTime;

    /// <summary>When the button stops blinking. Null while it isn't blinking.</summary>
    private double? _blinkingEndTime;
    private double _typingEndTime;

    /// <summary>Index of the icon on the button. Null before the first frame.</summary>
    private int? _shownIconIndex;

    /// <summary>The button's icons: one for each mode, and the last one for guns that aim themselves.</summary>
    public required IReadOnlyList<Node> Icons { get; init; }

    /// <summary>The message for each icon, in the same order.</summary>
    public required IReadOnlyList<Node> Messages { get; init; }
    public float MessageVisibleDelay { get; init; } = 2;

    /// <summary>The blinking animation that plays when the first message appears.</summary>
    public Animator? BlinkingAnimations { get; init; }

    /// <summary>Blocks clicks on the button until the first message appears.</summary>
    public Node? BlockCollider { get; init; }

    private static bool HasAssistedGun => AssistedAimingController.Instance is { UseAssistedAiming: true };

    private static int Mode
    {
        get => UserSettings.Instance.AutomaticGunSight;
        set => UserSettings.Instance.AutomaticGunSight = value;
    }

    private static int CurrentIconIndex => Mode != ModeOff && HasAssistedGun ? ModeFull + 1 : Math.Clamp(Mode, ModeOff, ModeFull);

    public override void OnStarted()
    {
        if (HasAssistedGun && Mode == ModeFull) Mode = ModeVerticalOnly;
        if (GameConfig.IsTutorial) BlockCollider?.IsOn = false; // in the tutorial, the message that unblocks the button never appears
    }

    public override void OnFrame()
    {
        if (Controls.WentDown(Key.T) || Controls.WentDown(Key.Enter)) _typingEndTime = Clock.Now + TypingSeconds;
        if (Controls.WentDown(Key.H) && Clock.Now >= _typingEndTime) OnClick();
        if (_shownIconIndex != CurrentIconIndex) ShowIcon(); // the player can also change the mode in the options
        if (Clock.Now >= _firstMessageTime) ShowFirstMessage();
        if (Clock.Now >= _blinkingEndTime) SetBlinking(isBlinking: false);
        _notice.Update();
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Buttons;

    /// <summary>Schedules the first message. It appears once the large banners at the start of the battle have disappeared.</summary>
    void IBattleListener.OnBattleStarted()
    {
        if (!GameConfig.IsTutorial) _firstMessageTime = Clock.Now + MessageDelayAfterStart;
    }

    private void ShowFirstMessage()
    {
        _firstMessageTime = null;
        BlockCollider?.IsOn = false;
        SetBlinking(isBlinking: true);
        ShowMessage(Messages[CurrentIconIndex]);
    }

    private void SetBlinking(bool isBlinking)
    {
        _blinkingEndTime = isBlinking ? Clock.Now + anim_delay : null;
        BlinkingAnimations?.Set("State", isBlinking ? 1 : 0);
    }

    public void OnClick()
    {
        GameManager.Instance?.playerCamera?.Targets.ReleaseAutoAim();
        if (HasAssistedGun) Mode = Mode == ModeOff ? ModeVerticalOnly : ModeOff;
        else Mode = (Mode + ModeFull) % (ModeFull + 1);
        BackEndManager.Instance?.Settings.UploadOptions();
        ShowMessage(Messages[CurrentIconIndex]);
    }

    private void ShowIcon()
    {
        _shownIconIndex = CurrentIconIndex;
        for (var i = 0; i < Icons.Count; i++) Icons[i].IsOn = i == _shownIconIndex;
    }

    /// <summary>Hides the message about the mode of aim assist.</summary>
    public void HideNotice() => _notice.Hide();

    /// <summary>Shows a message and hides any other one, including those about the chat.</summary>
    private void ShowMessage(Node message)
    {
        PanelGameChat.Instance?.HideNotice();
        _notice.Show(message, MessageVisibleDelay);
    }
}
