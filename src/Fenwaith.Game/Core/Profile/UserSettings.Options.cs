using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Options for controls, camera, display, sound and language.</summary>
public sealed partial class UserSettings
{
    private const int AllHelpPointersMask = 0xFFFFF; // one bit for each of the 20 pointers
    private const float DefaultCameraSpeed = 15, DefaultCameraDistance = 9, MinCameraDistance = 2, MaxCameraDistance = 14;

    /// <summary>Default type of joystick. Desktops use the digital one, because a keyboard can't control the speed gradually.</summary>
    private static JoyTypeEnum DefaultJoyType => SystemUtils.IsMobilePlatform ? JoyTypeEnum.Analog : JoyTypeEnum.Digital;

    /// <summary>Default aim assist. The highest level also turns the camera, which conflicts with a mouse.</summary>
    private static AimAssistMode DefaultAimAssist => SystemUtils.IsMobilePlatform ? AimAssistMode.Full : AimAssistMode.VerticalOnly;

    public JoyTypeEnum JoyType { get => (JoyTypeEnum)GetInt(Keys.Joystick, (int)DefaultJoyType); set => Set(Keys.Joystick, (int)value); }

    // How fast the camera follows the mouse or a finger, as shown in the options. The distance is in metres.
    public float CameraRotationSpeedMin => 1;
    public float CameraRotationSpeedMax => 100;

    public float CameraRotationSpeed
    {
        get => GetFloat(Keys.CameraRotationSpeed, DefaultCameraSpeed, CameraRotationSpeedMin, CameraRotationSpeedMax);
        set => Set(Keys.CameraRotationSpeed, value);
    }

    public float CameraDistance
    {
        get => GetFloat(Keys.CameraDistance, DefaultCameraDistance, MinCameraDistance, MaxCameraDistance);
        set => Set(Keys.CameraDistance, value);
    }

    public bool IsCameraInverted { get => GetBool(Keys.IsCameraInvertedKey); set => Set(Keys.IsCameraInvertedKey, value); }

    /// <summary>The setting of older versions for aim assist. Only servers still get it.</summary>
    public bool IsAutomaticGunSight { get => GetBool(Keys.IsAimAssistOnKey); set => Set(Keys.IsAimAssistOnKey, value); }

    public AimAssistMode AimAssist
    {
        get => (AimAssistMode)GetInt(Keys.AimAssistKind, (int)DefaultAimAssist);
        set => Set(Keys.AimAssistKind, (int)value);
    }

    /// <summary>Whether the graphics are simplified, so that slow machines can show more frames.</summary>
    public bool IsLowQuality
    {
        get => GetBool(Keys.IsLowQualityKey, SystemUtils.IsMobilePlatform);
        set => Set(Keys.IsLowQualityKey, value);
    }

    public bool IsMusicOn { get => GetBool(Keys.IsMusicKey, defaultValue: true); set => Set(Keys.IsMusicKey, value); }

    /// <summary>Whether the lobby plays sounds. The default is the music setting.</summary>
    public bool IsLobbySoundOn { get => GetBool(Keys.IsLobbySoundKey, defaultValue: IsMusicOn); set => Set(Keys.IsLobbySoundKey, value); }

    public bool IsAnnouncerOn
    {
        get => GetBool(Keys.IsAnnouncerOnKey, defaultValue: true);
        set => Set(Keys.IsAnnouncerOnKey, value);
    }

    /// <summary>The announcer's language and voice.</summary>
    public string VoiceLanguage { get => GetString(Keys.VoiceLanguage, TextLanguages.English); set => Set(Keys.VoiceLanguage, value); }
    public bool HasChosenVoice { get => GetBool(Keys.HasChosenVoiceKey); set => Set(Keys.HasChosenVoiceKey, value); }

    /// <summary>Language of the user interface. The default is Russian or English, depending on the system's language.</summary>
    public string TextLanguage
    {
        get => GetString(Keys.TextLanguage, Locale.Instance.IsRussianVoices ? TextLanguages.Russian : TextLanguages.English);
        set => Set(Keys.TextLanguage, value);
    }

    /// <summary>The help pointers in the menu that the player hasn't followed yet, as a bit mask.</summary>
    public int HelpPointers { get => GetInt(Keys.HelpPointers, AllHelpPointersMask); set => Set(Keys.HelpPointers, value); }

    /// <summary>Stores the initial settings of a new player, which then take precedence over the defaults in the code.</summary>
    public void SaveStartingValue()
    {
        CameraRotationSpeed = DefaultCameraSpeed;
        CameraDistance = DefaultCameraDistance;
        IsCameraInverted = false;
        IsLowQuality = false;
        JoyType = DefaultJoyType;
        IsAnnouncerOn = true;
        IsMusicOn = true;
        FireType = FireTypeEnum.Button;
        HelpPointers = AllHelpPointersMask;
        SelectedTankId = Tanks.StarterId;
        Selection.ModernVehicleId = Tanks.StarterId; // each era has its own selection
        VoiceLanguage = TextLanguages.English;
        Premium.End();
        IsAutomaticGunSight = false;
        AimAssist = DefaultAimAssist;
        new Wallet(this).SetStartBalance(Wallet.StartCoins, Wallet.StartGold);
    }
}
