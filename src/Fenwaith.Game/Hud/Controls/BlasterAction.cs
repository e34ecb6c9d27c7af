namespace Fenwaith.Game;

/// <summary>An action that can be assigned to a key of the motion controller.</summary>
public sealed record BlasterAction(
    Phrase Name, BlasterKeyEnum DefaultKey, Func<UserSettings, BlasterKeyEnum> Key, Action<UserSettings, BlasterKeyEnum> Bind)
{
    /// <summary>All actions, in the order in which the player assigns their keys.</summary>
    public static readonly ImmutableArray<BlasterAction> All =
    [
        new(Words.Play,         UserSettings.blasterPlayButtonDefault,         static keys => keys.PlayButton,         static (keys, key) => keys.PlayButton = key),
        new(Words.Menu,         UserSettings.blasterMenuButtonDefault,         static keys => keys.MenuButton,         static (keys, key) => keys.MenuButton = key),
        new(Words.Fire,         UserSettings.blasterFireButtonDefault,         static keys => keys.FireButton,         static (keys, key) => keys.FireButton = key),
        new(Words.FirePrimary,  UserSettings.blasterFirePrimaryButtonDefault,  static keys => keys.FirePrimaryButton,  static (keys, key) => keys.FirePrimaryButton = key),
        new(Words.FireRocket,   UserSettings.blasterFireRocketButtonDefault,   static keys => keys.FireRocketButton,   static (keys, key) => keys.FireRocketButton = key),
        new(Words.Sniper,       UserSettings.blasterSniperButtonDefault,       static keys => keys.SniperButton,       static (keys, key) => keys.SniperButton = key),
        new(Words.Shield,       UserSettings.blasterShieldButtonDefault,       static keys => keys.ShieldButton,       static (keys, key) => keys.ShieldButton = key),
        new(Words.MoveForward,  UserSettings.blasterMoveForwardButtonDefault,  static keys => keys.MoveForwardButton,  static (keys, key) => keys.MoveForwardButton = key),
        new(Words.MoveBackward, UserSettings.blasterMoveBackwardButtonDefault, static keys => keys.MoveBackwardButton, static (keys, key) => keys.MoveBackwardButton = key),
        new(Words.MoveLeft,     UserSettings.blasterMoveLeftButtonDefault,     static keys => keys.MoveLeftButton,     static (keys, key) => keys.MoveLeftButton = key),
        new(Words.MoveRight,    UserSettings.blasterMoveRightButtonDefault,    static keys => keys.MoveRightButton,    static (keys, key) => keys.MoveRightButton = key),
    ];
}
