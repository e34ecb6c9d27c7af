using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Settings for touch controls, camera, display, sound and language.</summary>
public sealed partial class UserSettings
{
    public const int JoystickXDefault = -650, JoystickYDefault = -300;
    public const int FireXDefault = 570, FireYDefault = -300;
    public const int FireX02Default = 435, FireY02Default = -175;
    public const int FireX03Default = 680, FireY03Default = -50;
    public const int ShieldXDefault = 393, ShieldYDefault = -345;
    private const int MaxControlX = 800, MaxControlY = 450; // beyond these coordinates, a touch control would be off the screen

    private const int AllHelpPointersMask = 0xFFFFF;
    private const float DefaultCameraSpeed = 15, DefaultCameraDistance = 9;

    /// <summary>Default type of joystick. Desktops use the digital one, because a keyboard can't control the speed gradually.</summary>
    private static JoyTypeEnum DefaultJoyType => SystemUtils.IsMobilePlatform ? JoyTypeEnum.Analog : JoyTypeEnum.Digital;

    /// <summary>
    /// Default level of aim assist. The highest level also turns the camera, which conflicts with the mouse, so desktops use less.
    /// </summary>
    private static int DefaultAimAssist => SystemUtils.IsMobilePlatform ? 2 : 1;

    // Positions of the touch controls on the battle screen, in layout units
    public int JoystickX { get => GetInt(Keys.JoystickX, JoystickXDefault, -MaxControlX, MaxControlX); set => Set(Keys.JoystickX, value); }
    public int JoystickY { get => GetInt(Keys.JoystickY, JoystickYDefault, -MaxControlY, MaxControlY); set => Set(Keys.JoystickY, value); }
    public int FireX { get => GetInt(Keys.FireX, FireXDefault, -MaxControlX, MaxControlX); set => Set(Keys.FireX, value); }
    public int FireY { get => GetInt(Keys.FireY, FireYDefault, -MaxControlY, MaxControlY); set => Set(Keys.FireY, value); }
    public int FireX02 { get => GetInt(Keys.FireX02, FireX02Default, -MaxControlX, MaxControlX); set => Set(Keys.FireX02, value); }
    public int FireY02 { get => GetInt(Keys.FireY02, FireY02Default, -MaxControlY, MaxControlY); set => Set(Keys.FireY02, value); }
    public int FireX03 { get => GetInt(Keys.FireX03, FireX03Default, -MaxControlX, MaxControlX); set => Set(Keys.FireX03, value); }
    public int FireY03 { get => GetInt(Keys.FireY03, FireY03Default, -MaxControlY, MaxControlY); set => Set(Keys.FireY03, value); }
    public int ShieldX { get => GetInt(Keys.ShieldX, ShieldXDefault, -MaxControlX, MaxControlX); set => Set(Keys.ShieldX, value); }
    public int ShieldY { get => GetInt(Keys.ShieldY, ShieldYDefault, -MaxControlY, MaxControlY); set => Set(Keys.ShieldY, value); }

    public JoyTypeEnum JoyType { get => (JoyTypeEnum)GetInt(Keys.JoyType, (int)DefaultJoyType); set => Set(Keys.JoyType, (int)value); }

    /// <summary>
    /// How the player fires: always with the fire button. Older profiles may contain another method, which is no longer supported.
    /// </summary>
    public FireTypeEnum FireType { get => FireTypeEnum.Button; set => Set(Keys.FireType, (int)value); }

    public float CameraRotationSpeed
    {
        get => GetFloat(Keys.CameraRotationSpeed, DefaultCameraSpeed, CameraRotationSpeedMin, CameraRotationSpeedMax);
        set => Set(Keys.CameraRotationSpeed, value);
    }

    public float CameraDistance
    {
        get => GetFloat(Keys.CameraDistance, DefaultCameraDistance, min: 2, max: 14);
        set => Set(Keys.CameraDistance, value);
    }

    public bool CameraSwitchAxisY { get => GetBool(Keys.CameraSwitchAxisY); set => Set(Keys.CameraSwitchAxisY, value); }
    public bool IsAutomaticGunSight { get => GetBool(Keys.IsAutomaticGunSightKey); set => Set(Keys.IsAutomaticGunSightKey, value); }
    public int AutomaticGunSight { get => GetInt(Keys.AutomaticGunSight, DefaultAimAssist); set => Set(Keys.AutomaticGunSight, value); }
    public AimAssistMode AimAssist { get => (AimAssistMode)AutomaticGunSight; set => AutomaticGunSight = (int)value; }

    public bool IsGameGraphicsLowQuality
    {
        get => GetBool(Keys.IsGameGraphicsLowQualityKey, SystemUtils.IsMobilePlatform);
        set => Set(Keys.IsGameGraphicsLowQualityKey, value);
    }

    public bool IsMusic { get => GetBool(Keys.IsMusicKey, defaultValue: true); set => Set(Keys.IsMusicKey, value); }

    /// <summary>Whether the lobby plays sounds. The default is the music setting.</summary>
    public bool IsLobbySound { get => GetBool(Keys.IsLobbySoundKey, defaultValue: IsMusic); set => Set(Keys.IsLobbySoundKey, value); }

    public bool IsVoiceMesagesEnabled
    {
        get => GetBool(Keys.IsVoiceMessagesEnabledKey, defaultValue: true);
        set => Set(Keys.IsVoiceMessagesEnabledKey, value);
    }

    public string Language { get => GetString(Keys.Language, StaticIdentifiers.EN_TRANS); set => Set(Keys.Language, value); }
    public bool IsSelectVoiceLanguage { get => GetBool(Keys.IsSelectVoiceLanguageKey); set => Set(Keys.IsSelectVoiceLanguageKey, value); }

    /// <summary>Language of the user interface. The default is Russian or English, depending on the system's language.</summary>
    public string Translation
    {
        get => GetString(Keys.Translation, Locale.Instance.IsRussianVoices ? StaticIdentifiers.RU_TRANS : StaticIdentifiers.EN_TRANS);
        set => Set(Keys.Translation, value);
    }

    /// <summary>The tutorial's help pointers that the player hasn't followed yet, as a bit mask.</summary>
    public int HelpHand { get => GetInt(Keys.HelpHand, AllHelpPointersMask); set => Set(Keys.HelpHand, value); }
    public string TapPointersInScene => GetString(Keys.TapPointersInScene, "17;3");
}
