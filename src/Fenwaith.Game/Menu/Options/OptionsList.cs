namespace Fenwaith.Game;

/// <summary>
/// Base class for the game's options, in the main menu and during a battle. Each change applies immediately and is saved.
/// </summary>
public abstract class OptionsList : ProfilePanel
{
    private const string SoundPreferenceKey = "sound";

    /// <summary>The announcer's voices, as they appear in the names of the sound files.</summary>
    public static readonly ImmutableArray<string> Voices = ["EN", "RUS", "DE", "male", "female"];
    private static readonly ImmutableArray<string> _languages = [StaticIdentifiers.EN_TRANS, StaticIdentifiers.RU_TRANS];

    private readonly List<Action> _refreshActions = [];

    protected static UserSettings Settings => UserSettings.Instance;

    public static bool IsSoundOn => Preferences.GetInteger(SoundPreferenceKey, 1) != 0;
    public static bool IsQualityHigh => !Settings.IsGameGraphicsLowQuality;
    public static bool IsAutoAimOn => Settings.AutomaticGunSight != AutoAimSwitcher.ModeOff;
    public static int CameraSensitivity => (int)Settings.CameraRotationSpeed;
    public static int VoiceIndex => Voices.IndexOf(Settings.Language);
    public static int Translation => _languages.IndexOf(Settings.Translation);

    /// <summary>Turns the game's sound on or off, according to the settings. Also called when the game starts.</summary>
    public static void ApplySound()
    {
        Speaker.MasterVolume = IsSoundOn ? 1 : 0;
        Button.ClickSound = Library.Find<Sound>("SOUNDS/Click");
    }

    /// <summary>
    /// Registers an action that updates a control to show its setting. It runs whenever a setting changes, for example when a backup is
    /// restored.
    /// </summary>
    public void RegisterRefresh(Action refreshAction) => _refreshActions.Add(refreshAction);

    protected override void Show() => _refreshActions.ForEach(static refresh => refresh());

    public void OnChangeCamSensitivity(int step) => ApplyChange(() =>
    {
        var speed = CameraSensitivity + step;
        Settings.CameraRotationSpeed = Math.Clamp(speed, Settings.CameraRotationSpeedMin, Settings.CameraRotationSpeedMax);
    });

    public void OnChangeCamVerticalAxis(bool isInverted) => ApplyChange(() => Settings.CameraSwitchAxisY = isInverted);

    public void OnChangeAutoAim(bool isOn) => ApplyChange(() =>
    {
        Settings.AutomaticGunSight = isOn ? AutoAimSwitcher.ModeVerticalOnly : AutoAimSwitcher.ModeOff;
        Settings.IsAutomaticGunSight = isOn;
    });

    /// <summary>
    /// Sets whether weapons are fired by a button or by a tap. This currently has no effect, because the game always uses the button.
    /// </summary>
    public void OnChangeFireType(bool usesButton) =>
        ApplyChange(() => Settings.FireType = usesButton ? FireTypeEnum.Button : FireTypeEnum.Tap);

    /// <summary>
    /// Changes the graphics quality. Also records that the player has chosen it, so that the game doesn't adjust it after their first
    /// battle.
    /// </summary>
    public void OnChangeQualityLow(bool isHighQuality) => ApplyChange(() =>
    {
        Settings.IsGameGraphicsLowQuality = !isHighQuality;
        QualityChoice.MarkAsMade();
    });

    /// <summary>Turns the music on or off, in the menu as well as in the lobby.</summary>
    public void OnChangeMusic(bool isOn) => ApplyChange(() =>
    {
        Settings.IsMusic = isOn;
        Settings.IsLobbySound = isOn;
    });

    public void OnChangeVoiceMessagesEnabled(bool isOn) => ApplyChange(() => Settings.IsVoiceMesagesEnabled = isOn);
    public void OnChangeJoyType(bool isAnalog) => ApplyChange(() => Settings.JoyType = isAnalog ? JoyTypeEnum.Analog : JoyTypeEnum.Digital);

    /// <summary>
    /// Opens the settings of the motion controller. In the menu, this can also search for a controller that isn't connected yet.
    /// </summary>
    public static void OnClickController()
    {
        if (MenuManager.Instance != null) StartManager.SetBlaster();
        else GameWindow.ControllerKeys.Show<BlasterSetControls>()?.Show();
    }

    public void OnChangeSound(bool isOn)
    {
        SaveSoundEnabled(isOn);
        ApplySound();
        Refresh();
    }

    public static void SaveSoundEnabled(bool isOn) => Preferences.Set(SoundPreferenceKey, isOn ? 1 : 0);

    /// <summary>Changes the announcer's voice and plays a sample of it.</summary>
    public void OnChangeVoiceMessagesLanguage(int voiceIndex)
    {
        ApplyChange(() => Settings.Language = Voices[voiceIndex]);
        AudioController.Instance?.Play(Announcement.LetsGo);
    }

    protected void SetTranslation(int languageIndex) => ApplyChange(() => Settings.Translation = _languages[languageIndex]);

    protected abstract void ApplyChanges();

    private void ApplyChange(Action changeSetting)
    {
        changeSetting();
        Refresh();
        ApplyChanges();
    }
}
