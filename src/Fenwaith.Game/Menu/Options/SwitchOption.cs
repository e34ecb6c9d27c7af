namespace Fenwaith.Game;

public sealed record SwitchOption(Phrase Name, Func<PlayerOptions, bool> IsOn, Action<PlayerOptions, bool> Set)
{
    public static readonly SwitchOption InvertedCamera = new(UiText.InvertCamera,
        static options => options.IsCameraInverted, static (options, isOn) => options.IsCameraInverted = isOn);

    public static readonly SwitchOption AimAssist = new(UiText.AimHelp,
        static options => options.AimAssist != AimAssistMode.Off,
        static (options, isOn) =>
        {
            options.AimAssist = isOn ? AimAssistMode.VerticalOnly : AimAssistMode.Off;
            options.IsAimAssistOn = isOn;
        });

    public static readonly SwitchOption AnalogJoystick = new(UiText.SmoothJoystick,
        static options => options.JoyType == JoyTypeEnum.Analog,
        static (options, isOn) => options.JoyType = isOn ? JoyTypeEnum.Analog : JoyTypeEnum.Digital);

    public static readonly SwitchOption HighQuality = new(UiText.HighQuality,
        static options => !options.IsLowQuality,
        static (options, isOn) =>
        {
            options.IsLowQuality = !isOn;
            QualityChoice.MarkAsMade(); // the game no longer adjusts the quality by itself
        });

    public static readonly SwitchOption Music = new(UiText.Music,
        static options => options.IsMusicOn,
        static (options, isOn) =>
        {
            options.IsMusicOn = isOn;
            options.IsLobbySoundOn = isOn;
        });

    public static readonly SwitchOption VoiceMessages = new(UiText.VoiceMessages,
        static options => options.IsAnnouncerOn, static (options, isOn) => options.IsAnnouncerOn = isOn);
}
