using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Button assignments of the motion controller.</summary>
public sealed partial class UserSettings
{
    public const BlasterKeyEnum
        blasterPlayButtonDefault = BlasterKeyEnum.THUMB1,
        blasterMenuButtonDefault = BlasterKeyEnum.THUMB2,
        blasterFireButtonDefault = BlasterKeyEnum.FIRE,
        blasterFirePrimaryButtonDefault = BlasterKeyEnum.D,
        blasterFireRocketButtonDefault = BlasterKeyEnum.B,
        blasterSniperButtonDefault = BlasterKeyEnum.X,
        blasterShieldButtonDefault = BlasterKeyEnum.E,
        blasterMoveForwardButtonDefault = BlasterKeyEnum.FORWARD,
        blasterMoveBackwardButtonDefault = BlasterKeyEnum.BACKWARD,
        blasterMoveLeftButtonDefault = BlasterKeyEnum.Y,
        blasterMoveRightButtonDefault = BlasterKeyEnum.F;

    public const bool isBlasterSetDefault = false;

    // The profile's keys. A battle reads these settings in every frame, so the keys are created only once.
    private static readonly string
        _fire = Keys.GetControllerButtonKey(1), _play = Keys.GetControllerButtonKey(2), _menu = Keys.GetControllerButtonKey(3),
        _forward = Keys.GetControllerButtonKey(4), _back = Keys.GetControllerButtonKey(5),
        _left = Keys.GetControllerButtonKey(6), _right = Keys.GetControllerButtonKey(7),
        _isSet = Keys.GetControllerButtonKey(8), _sniper = Keys.GetControllerButtonKey(9),
        _cannon = Keys.GetControllerButtonKey(10), _rocket = Keys.GetControllerButtonKey(11), _shield = Keys.GetControllerButtonKey(12);

    public bool IsBlasterSet { get => GetBool(_isSet, isBlasterSetDefault); set => Set(_isSet, value); }
    public BlasterKeyEnum FireButton { get => Button(_fire, blasterFireButtonDefault); set => Set(_fire, (int)value); }
    public BlasterKeyEnum PlayButton { get => Button(_play, blasterPlayButtonDefault); set => Set(_play, (int)value); }
    public BlasterKeyEnum MenuButton { get => Button(_menu, blasterMenuButtonDefault); set => Set(_menu, (int)value); }
    public BlasterKeyEnum MoveForwardButton { get => Button(_forward, blasterMoveForwardButtonDefault); set => Set(_forward, (int)value); }
    public BlasterKeyEnum MoveBackwardButton { get => Button(_back, blasterMoveBackwardButtonDefault); set => Set(_back, (int)value); }
    public BlasterKeyEnum MoveLeftButton { get => Button(_left, blasterMoveLeftButtonDefault); set => Set(_left, (int)value); }
    public BlasterKeyEnum MoveRightButton { get => Button(_right, blasterMoveRightButtonDefault); set => Set(_right, (int)value); }
    public BlasterKeyEnum SniperButton { get => Button(_sniper, blasterSniperButtonDefault); set => Set(_sniper, (int)value); }
    public BlasterKeyEnum FirePrimaryButton { get => Button(_cannon, blasterFirePrimaryButtonDefault); set => Set(_cannon, (int)value); }
    public BlasterKeyEnum FireRocketButton { get => Button(_rocket, blasterFireRocketButtonDefault); set => Set(_rocket, (int)value); }
    public BlasterKeyEnum ShieldButton { get => Button(_shield, blasterShieldButtonDefault); set => Set(_shield, (int)value); }

    private BlasterKeyEnum Button(string key, BlasterKeyEnum defaultButton) => (BlasterKeyEnum)GetInt(key, (int)defaultButton);

    /// <summary>Whether a button of the motion controller is held down. Always false while a window is open.</summary>
    public bool GetBlasterKey(BlasterKeyEnum key)
    {
        if (key is <= BlasterKeyEnum.NONE or > BlasterKeyEnum.FORWARD) return false;
        return ExternalServices.MotionController.IsDown((int)key) && !GameWindow.IsAnyOpen;
    }
}
