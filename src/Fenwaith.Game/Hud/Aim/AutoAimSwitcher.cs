namespace Fenwaith.Game;

/// <summary>
/// The button that switches aim help, and what it tells. With a helped gun there are two kinds; else help holds the camera,
/// wholly or only its height.
/// </summary>
public sealed class AutoAimSwitcher : Component, IBattleListener
{
    public const int Off = 0, HeightOnly = 1, Full = 2;

    private const float MessageDelayAfterStart = 4.5f, anim_delay = 1.4f;

    /// <summary>
    /// So long after T, or Enter, which opens the chat in other games, an H may be part of a word to the team. All other keys that it
    /// presses are forgotten after the battle.
    /// </summary>
    private const double SecondsOfWord = 5;

    private double LastAction;

    /// <summary>
    /// When the first message comes, and when its blinking ends. Both outlast a menu, which takes the button away meanwhile.
    /// </summary>
    private double _tellsAt = double.PositiveInfinity, _calmsAt = double.PositiveInfinity;
    private double _writesUntil;
    private int _shown = -1;
    private Node? CurrentMessage;

    /// <summary>What stands on the button, for each kind, and behind them for the helped gun.</summary>
    public required IReadOnlyList<Node> Icons { get; init; }

    /// <summary>In the same order.</summary>
    public required IReadOnlyList<Node> Messages { get; init; }
    public float MessageVisibleDelay { get; init; } = 2;

    /// <summary>What blinks with the first message.</summary>
    public Motions? BlinkingAnimations { get; init; }

    /// <summary>Keeps fingers from the button until then.</summary>
    public Node? BlockCollider { get; init; }

    private static bool HasHelpedGun => AssistedAimingController.Instance is { UseAssistedAiming: true };

    private static int Mode
    {
        get => UserSettings.Instance.AutomaticGunSight;
        set => UserSettings.Instance.AutomaticGunSight = value;
    }

    private static int Shown => Mode != Off && HasHelpedGun ? Full + 1 : Math.Clamp(Mode, Off, Full);

    public override void Started()
    {
        if (HasHelpedGun && Mode == Full) Mode = HeightOnly;
        if (GameConfig.IsTutorial) BlockCollider?.IsOn = false; // nothing is told there
    }

    public override void Frame()
    {
        if (Controls.WentDown(Key.T) || Controls.WentDown(Key.Enter)) _writesUntil = Clock.Now + SecondsOfWord;
        if (Controls.WentDown(Key.H) && Clock.Now >= _writesUntil) OnClick();
        if (_shown != Shown) ShowIcon(); // the options switch it too
        if (Clock.Now >= _tellsAt) ShowFirstMessage();
        if (Clock.Now >= _calmsAt) Blink(isOn: false);
        if (CurrentMessage != null && Clock.Now >= LastAction + MessageVisibleDelay) HideMessage();
    }

    BattleTurn IBattleListener.Turn => BattleTurn.Buttons;

    /// <summary>Once the large words have gone.</summary>
    void IBattleListener.BattleStarted()
    {
        if (!GameConfig.IsTutorial) _tellsAt = Clock.Now + MessageDelayAfterStart;
    }

    private void ShowFirstMessage()
    {
        _tellsAt = double.PositiveInfinity;
        BlockCollider?.IsOn = false;
        Blink(isOn: true);
        Tell(Messages[Shown]);
    }

    private void Blink(bool isOn)
    {
        _calmsAt = isOn ? Clock.Now + anim_delay : double.PositiveInfinity;
        BlinkingAnimations?.Set("State", isOn ? 1 : 0);
    }

    public void OnClick()
    {
        GameManager.Instance?.playerCamera?.RestartAutoaim();
        if (HasHelpedGun) Mode = Mode == Off ? HeightOnly : Off;
        else Mode = (Mode + Full) % (Full + 1);
        BackEndManager.Instance?.UploadSetup();
        Tell(Messages[Shown]);
    }

    private void ShowIcon()
    {
        _shown = Shown;
        for (var i = 0; i < Icons.Count; i++) Icons[i].IsOn = i == _shown;
    }

    public void HideMessage()
    {
        CurrentMessage?.IsOn = false;
        CurrentMessage = null;
    }

    /// <summary>In place of whatever was told before, here or about the chat.</summary>
    private void Tell(Node message)
    {
        HideMessage();
        PanelGameChat.Instance?.HideMessage();
        message.IsOn = true;
        CurrentMessage = message;
        LastAction = Clock.Now;
    }
}
