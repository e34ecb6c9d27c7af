namespace Fenwaith.Game;

/// <summary>
/// Base class for the game's options, in the main menu and during a battle. Each change applies immediately and is saved.
/// </summary>
public abstract partial class OptionsList : ProfilePanel
{
    /// <summary>The announcer's voices, as they appear in the names of the sound files.</summary>
    public static readonly ImmutableArray<string> Voices = ["EN", "RUS", "DE", "male", "female"];
    private static readonly ImmutableArray<string> _languages = [StaticIdentifiers.EN_TRANS, StaticIdentifiers.RU_TRANS];

    private readonly List<Action> _refreshActions = [];

    protected static UserSettings Settings => UserSettings.Instance;

    public static int CameraSensitivity => (int)Settings.CameraRotationSpeed;
    public static int VoiceIndex => Voices.IndexOf(Settings.Language);
    public static int Translation => _languages.IndexOf(Settings.Translation);

    /// <summary>
    /// Registers an action that updates a control to show its setting. It runs whenever a setting changes, for example when a backup is
    /// restored.
    /// </summary>
    public void RegisterRefresh(Action refreshAction) => _refreshActions.Add(refreshAction);

    protected override void Show() => _refreshActions.ForEach(static refresh => refresh());

    public void Switch(SwitchOption option, bool isOn)
    {
        option.Set(Settings, isOn);
        OnChanged();
    }

    public void SwitchSound(bool isOn)
    {
        SoundSetting.IsOn = isOn;
        SoundSetting.Apply();
        Refresh();
    }

    /// <summary>Changes the announcer's voice and plays a sample of it.</summary>
    /// <param name="voiceIndex">Index into <see cref="Voices"/>.</param>
    public void SelectVoice(int voiceIndex)
    {
        Settings.Language = Voices[voiceIndex];
        OnChanged();
        AudioController.Instance?.Play(Announcement.LetsGo);
    }

    public void ChangeCameraSensitivity(int step)
    {
        var speed = CameraSensitivity + step;
        Settings.CameraRotationSpeed = Math.Clamp(speed, Settings.CameraRotationSpeedMin, Settings.CameraRotationSpeedMax);
        OnChanged();
    }

    protected void SetTranslation(int languageIndex)
    {
        Settings.Translation = _languages[languageIndex];
        OnChanged();
    }

    /// <summary>
    /// Opens the settings of the motion controller. In the menu, this can also search for a controller that isn't connected yet.
    /// </summary>
    public static void OpenMotionControllerSettings()
    {
        if (MenuManager.Instance != null) StartManager.SetBlaster();
        else GameWindow.ControllerKeys.Show<BlasterSetControls>()?.Show();
    }

    /// <summary>Makes the changed settings take effect.</summary>
    protected abstract void ApplyChanges();

    private void OnChanged()
    {
        Refresh();
        ApplyChanges();
    }
}
