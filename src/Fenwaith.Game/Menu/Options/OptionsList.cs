namespace Fenwaith.Game;

/// <summary>The game's options. The menu and a running battle show the same list. Each change applies at once and is saved.</summary>
public abstract class OptionsList : ProfilePanel
{
    private const string SoundPreference = "sound";

    /// <summary>The announcers' voices, as they appear in the names of their clips.</summary>
    public static readonly ImmutableArray<string> Voices = ["EN", "RUS", "DE", "male", "female"];
    private static readonly ImmutableArray<string> _languages = [StaticIdentifiers.EN_TRANS, StaticIdentifiers.RU_TRANS];

    private readonly List<Action> _refreshActions = [];

    protected static UserSettings Settings => UserSettings.Instance;

    public static bool IsSoundOn => Preferences.GetInteger(SoundPreference, 1) != 0;
    public static bool IsQualityHigh => !Settings.IsGameGraphicsLowQuality;
    public static bool IsAutoAimOn => Settings.AutomaticGunSight != AutoAimSwitcher.Off;
    public static int Sensitivity => (int)Settings.CameraRotationSpeed;
    public static int Voice => Voices.IndexOf(Settings.Language);
    public static int Translation => _languages.IndexOf(Settings.Translation);

    /// <summary>Applies the sound setting. Also called when the game starts, before any list of options has been opened.</summary>
    public static void ApplySound()
    {
        Speaker.MasterVolume = IsSoundOn ? 1 : 0;
        Button.ClickSound = Library.Find<Sound>("SOUNDS/Click");
    }

    /// <summary>
    /// Registers an action that shows a control's setting. It also runs when the setting changes elsewhere, for example when a backup is
    /// loaded.
    /// </summary>
    public void RegisterRefresh(Action show) => _refreshActions.Add(show);

    protected override void Show() => _refreshActions.ForEach(static show => show());

    public void OnChangeCamSensitivity(int step) => ApplyChange(() =>
    {
        var speed = Sensitivity + step;
        Settings.CameraRotationSpeed = Math.Clamp(speed, Settings.CameraRotationSpeedMin, Settings.CameraRotationSpeedMax);
    });

    public void OnChangeCamVerticalAxis(bool isInverted) => ApplyChange(() => Settings.CameraSwitchAxisY = isInverted);

    public void OnChangeAutoAim(bool isOn) => ApplyChange(() =>
    {
        Settings.AutomaticGunSight = isOn ? AutoAimSwitcher.HeightOnly : AutoAimSwitcher.Off;
        Settings.IsAutomaticGunSight = isOn;
    });

    /// <summary>Only stores the setting. The game always fires by button, so the options don't show it.</summary>
    public void OnChangeFireType(bool isButton) => ApplyChange(() => Settings.FireType = isButton ? FireTypeEnum.Button : FireTypeEnum.Tap);

    /// <summary>Also records that the player has chosen the quality, so that the game doesn't choose it after their first battle.</summary>
    public void OnChangeQualityLow(bool isHigh) => ApplyChange(() =>
    {
        Settings.IsGameGraphicsLowQuality = !isHigh;
        Preferences.Set(StartManager.QualityChosenKey, 1);
    });

    /// <summary>Also sets the music in the lobby, whatever was chosen there before.</summary>
    public void OnChangeMusic(bool isOn) => ApplyChange(() =>
    {
        Settings.IsMusic = isOn;
        Settings.IsLobbySound = isOn;
    });

    public void OnChangeVoiceMessagesEnabled(bool isOn) => ApplyChange(() => Settings.IsVoiceMesagesEnabled = isOn);
    public void OnChangeJoyType(bool isAnalog) => ApplyChange(() => Settings.JoyType = isAnalog ? JoyTypeEnum.Analog : JoyTypeEnum.Digital);

    /// <summary>In the menu, the controller may still have to be found. During a battle it is either connected or not.</summary>
    public static void OnClickController()
    {
        if (MenuManager.Instance != null) StartManager.SetBlaster();
        else WindowManager.ShowWindowBlasterSetControls();
    }

    public void OnChangeSound(bool isOn)
    {
        SaveSoundEnabled(isOn);
        ApplySound();
        Refresh();
    }

    public static void SaveSoundEnabled(bool isOn) => Preferences.Set(SoundPreference, isOn ? 1 : 0);

    /// <summary>Also plays a sample of the new voice.</summary>
    public void OnChangeVoiceMessagesLanguage(int voice)
    {
        ApplyChange(() => Settings.Language = Voices[voice]);
        AudioController.Instance?.PlayLetsGo();
    }

    protected void SetTranslation(int language) => ApplyChange(() => Settings.Translation = _languages[language]);

    protected abstract void ApplyChanges();

    private void ApplyChange(Action set)
    {
        set();
        Refresh();
        ApplyChanges();
    }
}
