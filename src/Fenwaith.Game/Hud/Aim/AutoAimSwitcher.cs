namespace Fenwaith.Game;

/// <summary>The button that switches aim help, and what it tells. With a helped gun there are two kinds; else help holds the camera, wholly or only its height.</summary>
public sealed class AutoAimSwitcher : Component, IBattleListener
{
    public const int Off = 0, HeightOnly = 1, Full = 2;

    private const float MessageDelayAfterStart = 4.5f;

    private double _hidesAt;
    private int _shown = -1;
    private Node? _message;

    /// <summary>What stands on the button, for each kind, and behind them for the helped gun.</summary>
    public required IReadOnlyList<Node> Icons { get; init; }

    /// <summary>In the same order.</summary>
    public required IReadOnlyList<Node> Messages { get; init; }
    public float MessageVisibleDelay { get; init; } = 2;

    private static bool HasHelpedGun => AssistedAimingController.Instance is { UseAssistedAiming: true };

    private static int Mode { get => UserSettings.Instance.AutomaticGunSight; set => UserSettings.Instance.AutomaticGunSight = value; }

    private static int Shown => Mode != Off && HasHelpedGun ? Full + 1 : Math.Clamp(Mode, Off, Full);

    public override void Started()
    {
        if (HasHelpedGun && Mode == Full) Mode = HeightOnly;
    }

    public override void Frame()
    {
        if (Controls.WentDown(Key.H)) OnClick();
        if (_shown != Shown) ShowIcon(); // the options switch it too
        if (_message != null && Clock.Now >= _hidesAt) Tell(message: null);
    }

    BattleTurn IBattleListener.Turn => BattleTurn.Buttons;

    /// <summary>Once the large words have gone.</summary>
    void IBattleListener.BattleStarted()
    {
        if (!GameConfig.IsTutorial) After(MessageDelayAfterStart, () => Tell(Messages[Shown]));
    }

    public void OnClick()
    {
        GameManager.Instance?.playerCamera?.RestartAutoaim();
        Mode = HasHelpedGun ? Mode == Off ? HeightOnly : Off : (Mode + Full) % (Full + 1);
        BackEndManager.Instance?.UploadSetup();
        Tell(Messages[Shown]);
    }

    private void ShowIcon()
    {
        _shown = Shown;
        for (var i = 0; i < Icons.Count; i++) Icons[i].IsOn = i == _shown;
    }

    private void Tell(Node? message)
    {
        _message?.IsOn = false;
        message?.IsOn = true;
        (_message, _hidesAt) = (message, Clock.Now + MessageVisibleDelay);
    }
}
