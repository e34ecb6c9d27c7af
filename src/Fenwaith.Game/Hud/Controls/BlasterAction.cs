namespace Fenwaith.Game;

/// <summary>An action that can be assigned to a key of the motion controller.</summary>
public sealed record BlasterAction(
    Phrase Name, BlasterKeyEnum DefaultKey, Func<UserSettings, BlasterKeyEnum> Key, Action<UserSettings, BlasterKeyEnum> SetKey)
{
    /// <summary>All actions, in the order in which the player assigns their keys.</summary>
    public static readonly ImmutableArray<BlasterAction> All =
    [
        new(UiText.Play,         UserSettings.blasterPlayButtonDefault,         static settings => settings.PlayButton,         static (settings, key) => settings.PlayButton = key),
        new(UiText.Menu,         UserSettings.blasterMenuButtonDefault,         static settings => settings.MenuButton,         static (settings, key) => settings.MenuButton = key),
        new(UiText.Fire,         UserSettings.blasterFireButtonDefault,         static settings => settings.FireButton,         static (settings, key) => settings.FireButton = key),
        new(UiText.FirePrimary,  UserSettings.blasterFirePrimaryButtonDefault,  static settings => settings.FirePrimaryButton,  static (settings, key) => settings.FirePrimaryButton = key),
        new(UiText.FireRocket,   UserSettings.blasterFireRocketButtonDefault,   static settings => settings.FireRocketButton,   static (settings, key) => settings.FireRocketButton = key),
        new(UiText.Sniper,       UserSettings.blasterSniperButtonDefault,       static settings => settings.SniperButton,       static (settings, key) => settings.SniperButton = key),
        new(UiText.Shield,       UserSettings.blasterShieldButtonDefault,       static settings => settings.ShieldButton,       static (settings, key) => settings.ShieldButton = key),
        new(UiText.MoveForward,  UserSettings.blasterMoveForwardButtonDefault,  static settings => settings.MoveForwardButton,  static (settings, key) => settings.MoveForwardButton = key),
        new(UiText.MoveBackward, UserSettings.blasterMoveBackwardButtonDefault, static settings => settings.MoveBackwardButton, static (settings, key) => settings.MoveBackwardButton = key),
        new(UiText.MoveLeft,     UserSettings.blasterMoveLeftButtonDefault,     static settings => settings.MoveLeftButton,     static (settings, key) => settings.MoveLeftButton = key),
        new(UiText.MoveRight,    UserSettings.blasterMoveRightButtonDefault,    static settings => settings.MoveRightButton,    static (settings, key) => settings.MoveRightButton = key),
    ];
}
