using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

public enum JoyTypeEnum { Analog, Digital }
public enum FireTypeEnum { Tap, Button } // only the button is still in use

/// <summary>The player's options for controls, camera, graphics, sound and language. Stored in the profile.</summary>
public sealed class PlayerOptions(ProfileStore store)
{
    public const float MinCameraRotationSpeed = 1, MaxCameraRotationSpeed = 100;
    private const float DefaultCameraRotationSpeed = 15;
    private const float DefaultCameraDistance = 9, MinCameraDistance = 2, MaxCameraDistance = 14;

    /// <summary>Desktops use the digital joystick, because a keyboard can't control the speed gradually.</summary>
    private static JoyTypeEnum DefaultJoyType => SystemUtils.IsMobilePlatform ? JoyTypeEnum.Analog : JoyTypeEnum.Digital;

    /// <summary>The highest level of aim assist also turns the camera, which conflicts with a mouse.</summary>
    internal static AimAssistMode DefaultAimAssist =>
        SystemUtils.IsMobilePlatform ? AimAssistMode.Full : AimAssistMode.VerticalOnly;

    public JoyTypeEnum JoyType
    {
        get => (JoyTypeEnum)store.ReadInt(Keys.Joystick, (int)DefaultJoyType);
        set => store.WriteInt(Keys.Joystick, (int)value);
    }

    /// <summary>How fast the camera follows the mouse or a finger, as shown in the options.</summary>
    public float CameraRotationSpeed
    {
        get => store.ReadFloat(
            Keys.CameraRotationSpeed, DefaultCameraRotationSpeed, MinCameraRotationSpeed, MaxCameraRotationSpeed);
        set => store.WriteFloat(Keys.CameraRotationSpeed, value);
    }

    /// <summary>Metres from the vehicle to the camera.</summary>
    public float CameraDistance
    {
        get => store.ReadFloat(Keys.CameraDistance, DefaultCameraDistance, MinCameraDistance, MaxCameraDistance);
        set => store.WriteFloat(Keys.CameraDistance, value);
    }

    public bool IsCameraInverted
    {
        get => store.ReadBool(Keys.IsCameraInvertedKey, defaultValue: false);
        set => store.WriteBool(Keys.IsCameraInvertedKey, value);
    }

    public AimAssistMode AimAssist
    {
        get => (AimAssistMode)store.ReadInt(Keys.AimAssistKind, (int)DefaultAimAssist);
        set => store.WriteInt(Keys.AimAssistKind, (int)value);
    }

    /// <summary>The setting of older versions for aim assist. Only servers still get it.</summary>
    public bool IsAimAssistOn
    {
        get => store.ReadBool(Keys.IsAimAssistOnKey, defaultValue: false);
        set => store.WriteBool(Keys.IsAimAssistOnKey, value);
    }

    /// <summary>Whether the graphics are simplified, so that slow machines can show more frames.</summary>
    public bool IsLowQuality
    {
        get => store.ReadBool(Keys.IsLowQualityKey, defaultValue: SystemUtils.IsMobilePlatform);
        set => store.WriteBool(Keys.IsLowQualityKey, value);
    }

    public bool IsMusicOn
    {
        get => store.ReadBool(Keys.IsMusicKey, defaultValue: true);
        set => store.WriteBool(Keys.IsMusicKey, value);
    }

    public bool IsLobbySoundOn
    {
        get => store.ReadBool(Keys.IsLobbySoundKey, defaultValue: IsMusicOn);
        set => store.WriteBool(Keys.IsLobbySoundKey, value);
    }

    public bool IsAnnouncerOn
    {
        get => store.ReadBool(Keys.IsAnnouncerOnKey, defaultValue: true);
        set => store.WriteBool(Keys.IsAnnouncerOnKey, value);
    }

    /// <summary>The announcer's language and voice.</summary>
    public string VoiceLanguage
    {
        get => store.ReadString(Keys.VoiceLanguage, TextLanguages.English);
        set => store.WriteString(Keys.VoiceLanguage, value);
    }

    /// <summary>Language of the user interface. The default depends on the system's language.</summary>
    public string TextLanguage
    {
        get => store.ReadString(
            Keys.TextLanguage, Locale.Instance.IsRussianVoices ? TextLanguages.Russian : TextLanguages.English);
        set => store.WriteString(Keys.TextLanguage, value);
    }

    /// <summary>Stores most of a new player's options, which then take precedence over the defaults in the code.</summary>
    public void SaveInitialValues()
    {
        CameraRotationSpeed = DefaultCameraRotationSpeed;
        CameraDistance = DefaultCameraDistance;
        IsCameraInverted = false;
        IsLowQuality = false;
        JoyType = DefaultJoyType;
        IsAnnouncerOn = true;
        IsMusicOn = true;
        store.WriteInt(Keys.FireButton, (int)FireTypeEnum.Button);
    }
}
