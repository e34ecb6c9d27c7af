namespace Fenwaith.Game;

/// <summary>
/// The button that switches between the modes of aim assist, and the messages that explain them. For a vehicle whose gun aims itself, aim
/// assist is either on or off. For others, it turns the camera towards an enemy, either completely or only vertically.
/// </summary>
public sealed class AutoAimSwitcher : Component, IBattleListener
{
    public const int Off = 0, HeightOnly = 1, Full = 2;

    private const float MessageDelayAfterStart = 4.5f, anim_delay = 1.4f;

    /// <summary>
    /// Seconds for which the H key is ignored after T or Enter, because the player may be trying to type a message: Enter opens the chat in
    /// other games. Other keys don't need this, because their effects end with the battle.
    /// </summary>
    private const double TypingSeconds = 5;

    private double LastAction;

    /// <summary>
    /// When the first message appears. This is a time instead of a timer, because a menu may hide the button in the meantime.
    /// </summary>
    private double _firstMessageAt = double.PositiveInfinity;

    /// <summary>When the button stops blinking after the first message.</summary>
    private double _blinkingEndsAt = double.PositiveInfinity;
    private double _typingUntil;
    private int _shownIcon = -1;
    private Node? CurrentMessage;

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

    private static int ShownIndex => Mode != Off && HasAssistedGun ? Full + 1 : Math.Clamp(Mode, Off, Full);

    public override void Started()
    {
        if (HasAssistedGun && Mode == Full) Mode = HeightOnly;
        if (GameConfig.IsTutorial) BlockCollider?.IsOn = false; // the tutorial doesn't show the messages
    }

    public override void Frame()
    {
        if (Controls.WentDown(Key.T) || Controls.WentDown(Key.Enter)) _typingUntil = Clock.Now + TypingSeconds;
        if (Controls.WentDown(Key.H) && Clock.Now >= _typingUntil) OnClick();
        if (_shownIcon != ShownIndex) ShowIcon(); // the player can also change the mode in the options
        if (Clock.Now >= _firstMessageAt) ShowFirstMessage();
        if (Clock.Now >= _blinkingEndsAt) Blink(isOn: false);
        if (CurrentMessage != null && Clock.Now >= LastAction + MessageVisibleDelay) HideMessage();
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Buttons;

    /// <summary>Schedules the first message. It appears once the large banners at the start of the battle have disappeared.</summary>
    void IBattleListener.BattleStarted()
    {
        if (!GameConfig.IsTutorial) _firstMessageAt = Clock.Now + MessageDelayAfterStart;
    }

    private void ShowFirstMessage()
    {
        _firstMessageAt = double.PositiveInfinity;
        BlockCollider?.IsOn = false;
        Blink(isOn: true);
        ShowMessage(Messages[ShownIndex]);
    }

    private void Blink(bool isOn)
    {
        _blinkingEndsAt = isOn ? Clock.Now + anim_delay : double.PositiveInfinity;
        BlinkingAnimations?.Set("State", isOn ? 1 : 0);
    }

    public void OnClick()
    {
        GameManager.Instance?.playerCamera?.RestartAutoaim();
        if (HasAssistedGun) Mode = Mode == Off ? HeightOnly : Off;
        else Mode = (Mode + Full) % (Full + 1);
        BackEndManager.Instance?.UploadSetup();
        ShowMessage(Messages[ShownIndex]);
    }

    private void ShowIcon()
    {
        _shownIcon = ShownIndex;
        for (var i = 0; i < Icons.Count; i++) Icons[i].IsOn = i == _shownIcon;
    }

    public void HideMessage()
    {
        CurrentMessage?.IsOn = false;
        CurrentMessage = null;
    }

    /// <summary>Shows a message and hides any other one, including those about the chat.</summary>
    private void ShowMessage(Node message)
    {
        HideMessage();
        PanelGameChat.Instance?.HideMessage();
        message.IsOn = true;
        CurrentMessage = message;
        LastAction = Clock.Now;
    }
}
