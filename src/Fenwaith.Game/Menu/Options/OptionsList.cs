namespace Fenwaith.Game;

/// <summary>
/// Base class for the game's options, in the main menu and during a battle. Each change applies immediately and is saved.
/// </summary>
public abstract partial class OptionsList : ProfilePanel
{
    private static readonly ImmutableArray<string> _languages = [StaticIdentifiers.EN_TRANS, StaticIdentifiers.RU_TRANS];

    private readonly List<Action> _refreshActions = [];

    protected static UserSettings Settings => UserSettings.Instance;

    public static int CameraSensitivity => (int)Settings.CameraRotationSpeed;
    public static int VoiceIndex => AudioController.Voices.IndexOf(Settings.Language);
    public static int TranslationIndex => _languages.IndexOf(Settings.Translation);

    /// <summary>
    /// Registers an action that updates a control to show its setting. It runs whenever a setting changes, for example when a backup is
    /// restored.
    /// </summary>
    public void RegisterRefresh(Action refreshAction) => _refreshActions.Add(refreshAction);

    protected override void ShowValues() => _refreshActions.ForEach(static refresh => refresh());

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
    /// <param name="voiceIndex">Index into <see cref="AudioController.Voices"/>.</param>
    public void SelectVoice(int voiceIndex)
    {
        Settings.Language = AudioController.Voices[voiceIndex];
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

    /// <summary>Makes the changed settings take effect.</summary>
    protected abstract void ApplyChanges();

    private void OnChanged()
    {
        Refresh();
        ApplyChanges();
    }
}
