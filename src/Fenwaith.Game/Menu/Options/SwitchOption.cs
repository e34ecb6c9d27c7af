namespace Fenwaith.Game;

public sealed record SwitchOption(Phrase Name, Func<UserSettings, bool> IsOn, Action<UserSettings, bool> Set)
{
    public static readonly SwitchOption InvertedCamera = new(UiText.InvertCamera,
        static settings => settings.IsCameraInverted, static (settings, isOn) => settings.IsCameraInverted = isOn);

    public static readonly SwitchOption AimAssist = new(UiText.AimHelp,
        static settings => settings.AimAssist != AimAssistMode.Off,
        static (settings, isOn) =>
        {
            settings.AimAssist = isOn ? AimAssistMode.VerticalOnly : AimAssistMode.Off;
            settings.IsAutomaticGunSight = isOn;
        });

    public static readonly SwitchOption AnalogJoystick = new(UiText.SmoothJoystick,
        static settings => settings.JoyType == JoyTypeEnum.Analog,
        static (settings, isOn) => settings.JoyType = isOn ? JoyTypeEnum.Analog : JoyTypeEnum.Digital);

    public static readonly SwitchOption HighQuality = new(UiText.HighQuality,
        static settings => !settings.IsLowQuality,
        static (settings, isOn) =>
        {
            settings.IsLowQuality = !isOn;
            QualityChoice.MarkAsMade(); // the game no longer adjusts the quality by itself
        });

    public static readonly SwitchOption Music = new(UiText.Music,
        static settings => settings.IsMusicOn,
        static (settings, isOn) =>
        {
            settings.IsMusicOn = isOn;
            settings.IsLobbySoundOn = isOn;
        });

    public static readonly SwitchOption VoiceMessages = new(UiText.VoiceMessages,
        static settings => settings.IsAnnouncerOn, static (settings, isOn) => settings.IsAnnouncerOn = isOn);
}
