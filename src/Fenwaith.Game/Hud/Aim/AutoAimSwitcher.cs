namespace Fenwaith.Game;

/// <summary>
/// The button that switches aim assist, and its messages. For a vehicle with an assisted gun it's either on or off. For others it holds the
/// camera on an enemy, either fully or only up and down.
/// </summary>
public sealed class AutoAimSwitcher : Component, IBattleListener
{
    public const int Off = 0, HeightOnly = 1, Full = 2;

    private const float MessageDelayAfterStart = 4.5f, anim_delay = 1.4f;

    /// <summary>
    /// Seconds in which the H key is ignored after T, or after Enter, which opens the chat in other games: the player may be trying to type
    /// a message. Other keys don't need this, because their effects end with the battle.
    /// </summary>
    private const double TypingSeconds = 5;

    private double LastAction;

    /// <summary>
    /// When the first message appears, and when its blinking ends. These are stored as times because a menu may hide the button meanwhile.
    /// </summary>
    private double _firstMessageAt = double.PositiveInfinity, _blinkingEndsAt = double.PositiveInfinity;
    private double _typingUntil;
    private int _shownIcon = -1;
    private Node? CurrentMessage;

    /// <summary>Icons of the button: one for each mode, and the last one for an assisted gun.</summary>
    public required IReadOnlyList<Node> Icons { get; init; }

    /// <summary>The message for each icon, in the same order.</summary>
    public required IReadOnlyList<Node> Messages { get; init; }
    public float MessageVisibleDelay { get; init; } = 2;

    /// <summary>The animation that blinks with the first message.</summary>
    public Animator? BlinkingAnimations { get; init; }

    /// <summary>Blocks taps on the button until the first message.</summary>
    public Node? BlockCollider { get; init; }

    private static bool HasAssistedGun => AssistedAimingController.Instance is { UseAssistedAiming: true };

    private static int Mode
    {
        get => UserSettings.Instance.AutomaticGunSight;
        set => UserSettings.Instance.AutomaticGunSight = value;
    }

    private static int Shown => Mode != Off && HasAssistedGun ? Full + 1 : Math.Clamp(Mode, Off, Full);

    public override void Started()
    {
        if (HasAssistedGun && Mode == Full) Mode = HeightOnly;
        if (GameConfig.IsTutorial) BlockCollider?.IsOn = false; // the tutorial has no messages
    }

    public override void Frame()
    {
        if (Controls.WentDown(Key.T) || Controls.WentDown(Key.Enter)) _typingUntil = Clock.Now + TypingSeconds;
        if (Controls.WentDown(Key.H) && Clock.Now >= _typingUntil) OnClick();
        if (_shownIcon != Shown) ShowIcon(); // the options can change it too
        if (Clock.Now >= _firstMessageAt) ShowFirstMessage();
        if (Clock.Now >= _blinkingEndsAt) Blink(isOn: false);
        if (CurrentMessage != null && Clock.Now >= LastAction + MessageVisibleDelay) HideMessage();
    }

    ListenerOrder IBattleListener.Turn => ListenerOrder.Buttons;

    /// <summary>Schedules the first message for the time when the large messages have disappeared.</summary>
    void IBattleListener.BattleStarted()
    {
        if (!GameConfig.IsTutorial) _firstMessageAt = Clock.Now + MessageDelayAfterStart;
    }

    private void ShowFirstMessage()
    {
        _firstMessageAt = double.PositiveInfinity;
        BlockCollider?.IsOn = false;
        Blink(isOn: true);
        Tell(Messages[Shown]);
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
        Tell(Messages[Shown]);
    }

    private void ShowIcon()
    {
        _shownIcon = Shown;
        for (var i = 0; i < Icons.Count; i++) Icons[i].IsOn = i == _shownIcon;
    }

    public void HideMessage()
    {
        CurrentMessage?.IsOn = false;
        CurrentMessage = null;
    }

    /// <summary>Replaces any message shown before, including those about the chat.</summary>
    private void Tell(Node message)
    {
        HideMessage();
        PanelGameChat.Instance?.HideMessage();
        message.IsOn = true;
        CurrentMessage = message;
        LastAction = Clock.Now;
    }
}
